/*
 * Turns the list tables of the file into numbering definitions, level formats and lists of the
 * document. Template codes, names and linked styles are read first, because a definition looks
 * them up by its place in the file. Definitions come next, and the lists last, as they find their
 * definition by lsid. Levels of definitions and levels that a list overrides both go through
 * AddLevel, which registers a format and answers its index. On the way, styles that levels name
 * are collected for FindLevel.
 */
#include "write/filter/doc/read/ListTables.h"

#include <algorithm>
#include <utility>

#include "base/io/ByteReader.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/StringTable.h"
#include "write/filter/doc/records/LFO.h"
#include "write/filter/doc/records/LFOData.h"
#include "write/filter/doc/records/Lstsf.h"
#include "write/model/Document.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;

namespace {

int GetNumberFormat(uint8_t nfc) {
    // This value means no number at all; the others are passed on unchanged.
    constexpr uint8_t NO_NUMBER = 255;
    return nfc == NO_NUMBER ? NumberingFormat::FORMAT_NONE : nfc;
}

uint8_t GetSuffix(uint8_t ixchFollow) {
    constexpr NumberingFormat::SUFFIX SUFFIXES[] = {NumberingFormat::SUFFIX_TAB,
                                                    NumberingFormat::SUFFIX_SPACE,
                                                    NumberingFormat::SUFFIX_NOTHING};
    // A value outside the table counts as a tab.
    return ixchFollow < std::size(SUFFIXES) ? SUFFIXES[ixchFollow] : NumberingFormat::SUFFIX_TAB;
}

NumberingFormat::Legacy GetLegacy(const LVL& record) {
    NumberingFormat::Legacy legacy;
    // Without the flag the saved indent means nothing, and the result stays at its defaults.
    if (LVL::INDENT_SAV.Get(record.flags)) {
        legacy.SetLegacy(true);
        legacy.SetLegacyIndent(static_cast<int16_t>(record.dxaIndentSav));
    }
    return legacy;
}

int GetMultiLevelType(const LSTF& header) {
    // The hybrid flag goes first: a list with both flags is hybrid and not single-level.
    if (LSTF::HYBRID.Get(header.flags))
        return NumberingDef::HYBRID_MULTILEVEL;
    return LSTF::SIMPLE_LIST.Get(header.flags) ? NumberingDef::SINGLE_LEVEL
                                               : NumberingDef::MULTILEVEL;
}

}  // namespace

ListTables::ListTables(DocImportContext& context)
    : context_(context),
      numbering_(context.document.GetNumberingManager()),
      formats_(context.document, context.reader.GetDataStream(), context.storage) {}

std::vector<int> ListTables::Read() {
    ReadTemplates();
    ReadNames();
    ReadStyles();
    ReadDefinitions();

    const std::vector<uint8_t> table = context_.reader.ReadTable(FIB::PLF_LFO);
    qro_base::ByteReader data(table);
    const size_t count = std::min<size_t>(data.ReadUInt32(), data.GetLeft() / LFO::SIZE);
    // All headers stand together, and the data of the lists follows in the same order. Two readers
    // therefore move side by side, and AddList has to use up exactly the data of its own list.
    qro_base::ByteReader headers = data.ReadPart(count * LFO::SIZE);
    std::vector<int> lists;
    while (!headers.IsAtEnd()) {
        LFO header;
        headers.Read(header);
        // A list is added for every header, even without a definition, so that the index in the
        // result is the place in the file.
        lists.push_back(AddList(header, data));
    }
    return lists;
}

std::optional<int> ListTables::FindLevel(int style) const {
    const auto level = styleLevels_.find(style);
    return level != styleLevels_.end() ? std::optional(level->second) : std::nullopt;
}

void ListTables::ReadTemplates() {
    constexpr uint16_t WIDE_TEXT = 0xFFFF;
    const std::vector<uint8_t> table = context_.reader.ReadTable(FIB::STTB_RGTPLC);
    qro_base::ByteReader in(table);
    // Without this mark the table is left aside, and definitions get no template codes for their
    // levels.
    if (in.ReadUInt16() != WIDE_TEXT)
        return;
    const size_t count = in.ReadUInt16();
    in.Skip(2);
    while (templates_.size() < count && !in.IsAtEnd()) {
        const bool hasTemplates = in.ReadUInt16() > 0;
        // An entry without templates still takes its place, or the following ones would belong to
        // the wrong definitions.
        templates_.emplace_back();
        if (hasTemplates)
            in.Read(templates_.back().emplace());
    }
}

void ListTables::ReadNames() {
    const std::vector<uint8_t> table = context_.reader.ReadTable(FIB::STTB_LIST_NAMES);
    // The place in the table is that of the definition, so empty names have to stay in.
    for (StringTable::Entry& entry : StringTable::Read(table))
        names_.push_back(std::move(entry.text));
}

void ListTables::ReadStyles() {
    constexpr uint32_t LIST_STYLES = 6;
    const std::vector<uint8_t> table = context_.reader.ReadTable(FIB::RG_DOFR);
    qro_base::ByteReader in(table);
    in.Skip(4);
    // A table of another kind holds other records, which must not be read as list styles.
    if (in.ReadUInt32() != LIST_STYLES)
        return;
    const int32_t count = in.ReadInt32();
    const qro_write::StyleManager& styles = context_.document.GetStyleManager();
    // A negative count reads nothing, and one that is too large stops at the end of the table.
    for (int32_t i = 0; i < count && !in.IsAtEnd(); ++i) {
        Lstsf record;
        in.Read(record);
        const int index =
            context_.storage.FindStyle(static_cast<int>(Lstsf::ISTD.Get(record.style)));
        // The default style stands for none.
        const qro_write::Style* style = styles.GetStyle(index);
        // The first style that links to a definition stays if another one names the same.
        if (style && !style->GetDefault())
            styles_.emplace(record.ilst, index);
    }
}

void ListTables::ReadDefinitions() {
    // The levels follow the headers but do not count in the size of the table, so the bytes behind
    // it are needed as well.
    const std::vector<uint8_t> table = context_.reader.ReadTableAndRest(FIB::PLF_LST);
    qro_base::ByteReader levels(table);
    const size_t count = levels.ReadUInt16();
    // After this, `levels` stands at the first level of the first definition.
    qro_base::ByteReader headers = levels.ReadPart(count * LSTF::SIZE);
    for (int index = 0; !headers.IsAtEnd(); ++index) {
        LSTF header;
        headers.Read(header);
        AddDefinition(index, header, levels);
    }
}

void ListTables::AddDefinition(int index, const LSTF& header, qro_base::ByteReader& levels) {
    const size_t place = static_cast<size_t>(index);
    NumberingDef definition;
    definition.SetMultiLevelType(GetMultiLevelType(header));
    definition.SetIdentifier(static_cast<uint32_t>(header.lsid));
    definition.SetTemplateCode(header.tplc.value);
    if (place < names_.size())
        definition.SetName(names_[place]);
    if (const auto style = styles_.find(index); style != styles_.end())
        definition.SetStyleLink(style->second);

    const int levelCount = static_cast<int>(header.CountLevels());
    // The levels of the next definition follow directly, so all records of this one must be read,
    // whether or not their values are of use.
    for (int level = 0; level < levelCount && !levels.IsAtEnd(); ++level) {
        LVL record;
        levels.Read(record);
        NumberingFormat format;
        // The tables before may be shorter than this one; a definition beyond their end goes
        // without their values.
        if (place < templates_.size() && templates_[place])
            format.SetTemplateCode((*templates_[place])[level].value);
        const int style = context_.storage.FindStyle(header.rgistdPara[level]);
        // A negative index means that the level names no style. If several levels name the same
        // style, FindLevel answers the first of them.
        if (style >= 0) {
            format.SetStyleIndex(style);
            styleLevels_.emplace(style, level);
        }
        definition.SetLevel(level, AddLevel(level, record, std::move(format)));
    }

    const int definitionIndex = numbering_.GetNumberingDefs().Register(definition);
    numbering_.KeepDefinition(definitionIndex);
    // Hybrid and single-level definitions are not entered by their template code.
    if (definition.GetMultiLevelType() == NumberingDef::MULTILEVEL)
        numbering_.RegistDefTplc(definition.GetTemplateCode(), definitionIndex);
    // With a repeated lsid, lists use the first definition.
    definitions_.emplace(header.lsid, definitionIndex);
}

// The format comes with what the record does not hold: template code and style for a level of a
// definition, nothing for one that a list overrides.
int ListTables::AddLevel(int level, const LVL& record, NumberingFormat format) {
    const LevelFormats formats = formats_.ReadLevel(record);
    format.SetParagraphFormatIndex(formats.paragraphFormat);
    format.SetRunFormatIndex(formats.runFormat);
    if (formats.bulletPicture)
        format.SetPictureBulletId(static_cast<int>(*formats.bulletPicture));

    const int jc = static_cast<int>(LVL::JC.Get(record.flags));
    format.SetJustification(static_cast<uint8_t>(doc_values::ALIGNMENTS.GetValue(jc)));
    format.SetLegal(LVL::LEGAL.Get(record.flags));
    format.SetTentative(LVL::TENTATIVE.Get(record.flags));
    format.SetLegacy(GetLegacy(record));
    format.SetStart(record.iStartAt);
    format.SetNumberFormat(GetNumberFormat(record.nfc));
    // Without the flag the limit is the level itself, so level 2 gets 2; with it, the record's own
    // value counts.
    format.SetRestartLimit(LVL::NO_RESTART.Get(record.flags) ? record.ilvlRestartLim : level);
    format.SetSuffix(GetSuffix(record.ixchFollow));
    format.SetLevelText(record.GetLevelText(level));
    return numbering_.GetNumberingFormats().Register(format);
}

int ListTables::AddList(const LFO& header, qro_base::ByteReader& data) {
    const auto definition = definitions_.find(header.lsid);
    // An unknown lsid gives a list with definition -1 and not a missing one.
    qro_write::NumberingIns list(definition != definitions_.end() ? definition->second : -1,
                                 numbering_.IncreaseSerialNumber());
    LFOData changes;
    // This is read even when the definition is unknown, because the reader must get to the data of
    // the next list.
    changes.Read(data, header.clfolvl);
    for (const LFOLVL& change : changes.levels) {
        const int level = static_cast<int>(LFOLVL::ILVL.Get(change.flags));
        if (change.lvl)
            list.SetLevelOverride(level, AddLevel(level, *change.lvl, {}));
        // A full level brings its own start, which goes before the one of the override. A change
        // may also set just the start and leave the level as it is.
        if (LFOLVL::START_AT.Get(change.flags))
            list.SetStartOverride(level, change.lvl ? change.lvl->iStartAt : change.iStartAt);
    }
    const int index = numbering_.GetNumberingInstances().Register(list);
    numbering_.KeepList(index);
    return index;
}

}  // namespace qro_write_filter

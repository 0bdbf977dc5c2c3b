/*
 * Writes the numbering of the document as tables: definitions with their levels, the lists that
 * use them, and the names, template codes and styles of the definitions. CollectDefinitions goes
 * first and keeps each definition that a list in use refers to once. The other steps walk
 * definitions_ or the lists in the same order, because the tables refer to one another by position
 * or by an id derived from it. GetLevel makes the record of a level both for definitions and for
 * the changes that single lists make to them.
 */
#include "write/filter/doc/write/ListWriter.h"

#include <algorithm>
#include <string>

#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/LFO.h"
#include "write/filter/doc/records/LFOData.h"
#include "write/filter/doc/records/LSTF.h"
#include "write/filter/doc/records/Lstsf.h"
#include "write/filter/doc/records/PChgTabsOperand.h"
#include "write/filter/doc/records/PbiGrfOperand.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/SttbWriter.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_common::Find;
using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;

namespace {

// Any suffix other than a space or nothing gets 0, the file's default.
uint8_t GetFollow(int suffix) {
    switch (suffix) {
        case NumberingFormat::SUFFIX_SPACE:
            return 1;
        case NumberingFormat::SUFFIX_NOTHING:
            return 2;
        default:
            return 0;
    }
}

// The text with characters from 0 to 8 in place of %1 to %9, and where these stand.
void SetText(const std::u16string& text, LVL& record) {
    // "%1.%2" becomes the characters 0, a full stop and 1, with the places 1 and 3. Places count
    // from 1.
    size_t count = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isNumber =
            text[i] == u'%' && i + 1 < text.size() && NumberingDef::IsLevel(text[i + 1] - u'1');
        if (!isNumber) {
            record.xst.text += text[i];
            continue;
        }
        // Steps over the digit as well, so a number that is dropped below leaves neither its sign
        // nor its digit in the text.
        const char16_t digit = text[++i];
        // Places are single bytes, of which there are nine.
        const size_t place = record.xst.text.size() + 1;
        if (count == record.rgbxchNums.size() || place > UINT8_MAX)
            continue;
        record.rgbxchNums[count++] = static_cast<uint8_t>(place);
        record.xst.text += static_cast<char16_t>(digit - u'1');
    }
}

}  // namespace

ListWriter::ListWriter(DocExportContext& context)
    : context_(context),
      numbering_(context.document.GetNumberingManager()),
      runs_(context),
      paragraphs_(context) {}

// The lists and styles of the context must have their numbers by now, since they are only looked
// up here. Without lists the first two tables are left out, while the other three are still
// written with no entries.
void ListWriter::Write() {
    CollectDefinitions();
    if (!definitions_.empty()) {
        WriteDefinitions();
        WriteLists();
    }
    WriteNames();
    WriteTemplates();
    WriteStyles();
}

void ListWriter::CollectDefinitions() {
    for (const int index : context_.lists.GetIndices()) {
        const NumberingIns& list = *numbering_.GetNumberingInstances().Get(index);
        // The number equals the size only for a definition not met before, which keeps
        // definitions_[n] the one with number n. Lists with the definitions 7, 3 and 7 get 0, 1
        // and 0, and two definitions are kept. The first list to use a definition is the one
        // through which its levels are resolved.
        const auto number = static_cast<size_t>(definitionNumbers_.Add(list.GetDefinitionIndex()));
        if (number == definitions_.size())
            definitions_.push_back(GetDefinition(index));
    }
}

ListWriter::Definition ListWriter::GetDefinition(int list) const {
    static const NumberingDef NONE;
    const int index = numbering_.GetNumberingInstances().Get(list)->GetDefinitionIndex();
    const NumberingDef* source = Find(numbering_.GetNumberingDefs(), index);
    // The empty definition is static because the pointer outlives this call.
    Definition definition = {source ? source : &NONE, {}};
    // The file has no links to numbering styles, whose levels take the place of missing ones.
    const int reference =
        numbering_.GetNumberingRefs().Register(qro_write::NumberingRef(list, -1, false));
    // Each level gets an entry, null where no format is found, so that the index in the vector is
    // the level.
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        const NumberingDef* owner = GetNumberingDef(reference, level, context_.document);
        definition.levels.push_back(
            owner ? Find(numbering_.GetNumberingFormats(), owner->GetLevel(level)) : nullptr);
    }
    // Some documents call lists simple that aren't.
    const bool isSimple = definition.source->GetMultiLevelType() == NumberingDef::SINGLE_LEVEL &&
                          std::all_of(definition.levels.begin() + 1, definition.levels.end(),
                                      [](const NumberingFormat* level) { return !level; });
    // From here on there is either one level or the full count. WriteDefinitions derives the flag
    // for simple lists from this size, and readers rely on that flag to know how many levels
    // follow.
    if (isSimple)
        definition.levels.resize(1);
    return definition;
}

// The file wants all headers together and then the levels of all definitions in the same order,
// hence two buffers that are joined at the end.
void ListWriter::WriteDefinitions() {
    qro_base::ByteWriter headers;
    qro_base::ByteWriter levels;
    headers.WriteUInt16(static_cast<uint16_t>(definitions_.size()));
    int32_t lsid = 0;
    for (const Definition& definition : definitions_) {
        LSTF header;
        // Ids run from 1, one above the number of the definition. WriteLists computes the same
        // value on its own, so both must change together.
        header.lsid = ++lsid;
        header.tplc.value = definition.source->GetTemplateCode();
        // Levels that are missing or have no format keep this value.
        header.rgistdPara.fill(LSTF::NO_STYLE);
        LSTF::SIMPLE_LIST.Set(header.flags, definition.levels.size() == 1);
        LSTF::HYBRID.Set(header.flags,
                         definition.source->GetMultiLevelType() == NumberingDef::HYBRID_MULTILEVEL);
        for (size_t level = 0; level < definition.levels.size(); ++level) {
            const NumberingFormat* format = definition.levels[level];
            if (format)
                header.rgistdPara[level] = GetStyle(format->GetStyleIndex());
            GetLevel(format, static_cast<int>(level)).Write(levels);
        }
        headers.Write(header);
    }
    // The size told for the table covers the count and the headers only. The levels stand behind
    // it, and readers find them by going on from there.
    const size_t toldSize = headers.GetPosition();
    headers.WriteBytes(levels.GetBytes());
    context_.AddTable(FIB::PLF_LST, headers.GetBytes(), toldSize);
}

LVL ListWriter::GetLevel(const NumberingFormat* format, int level) const {
    constexpr uint8_t NO_NUMBER = 255;
    LVL record;
    // A missing level still needs a record, as levels are found by counting. It shows no number
    // and puts nothing after it.
    if (!format) {
        record.nfc = NO_NUMBER;
        record.ixchFollow = GetFollow(NumberingFormat::SUFFIX_NOTHING);
        return record;
    }
    record.iStartAt = format->GetStart();
    record.nfc = format->GetNumberFormat() == NumberingFormat::FORMAT_NONE
                     ? NO_NUMBER
                     : static_cast<uint8_t>(format->GetNumberFormat());
    record.ixchFollow = GetFollow(format->GetSuffix());
    SetText(format->GetLevelText(), record);

    LVL::JC.Set(record.flags, format->GetJustification());
    LVL::LEGAL.Set(record.flags, format->GetLegal());
    LVL::TENTATIVE.Set(record.flags, format->GetTentative());
    // A limit that is negative or the level itself means the usual restart, and nothing is set.
    // For level 2 a limit of 0 sets the flag and stores 0.
    if (format->GetRestartLimit() >= 0 && format->GetRestartLimit() != level) {
        LVL::NO_RESTART.Set(record.flags, 1);
        record.ilvlRestartLim = static_cast<uint8_t>(format->GetRestartLimit());
    }
    if (format->GetLegacy().GetLegacy()) {
        LVL::INDENT_SAV.Set(record.flags, 1);
        record.dxaIndentSav = format->GetLegacy().GetLegacyIndent();
    }

    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    if (const auto* paragraph =
            Find(formats.GetParagraphFormats(), format->GetParagraphFormatIndex())) {
        // Programs look for the tabs of a level under another name than for those of a paragraph.
        qro_text::ParagraphFormat withoutTabs = *paragraph;
        // Works on a copy, so the format in the document keeps its tabs. The index of the tabs is
        // therefore read from the original below.
        withoutTabs.ClearTabsIndex();
        PrlWriter list;
        paragraphs_.Write(withoutTabs, -1, list);
        if (const auto* tabs = Find(formats.GetTabs(), paragraph->GetTabsIndex()))
            list.AddRecord(sprmPChgTabs, PChgTabsOperand{*tabs});
        record.grpprlPapx = list.TakeBytes();
    }
    if (const auto* run = Find(formats.GetRunFormats(), format->GetRunFormatIndex())) {
        PrlWriter list;
        runs_.Write(*run, list);
        // The two modifiers belong together: the first tells which picture, the second that the
        // bullet is one. Without a picture for this id neither is written.
        if (const auto picture = context_.FindPictureBullet(format->GetPictureBulletId())) {
            list.Add(sprmCPbiIBullet, *picture);
            PbiGrfOperand operand;
            PbiGrfOperand::PIC_BULLET.Set(operand.value, 1);
            list.AddRecord(sprmCPbiGrf, operand);
        }
        record.grpprlChpx = list.TakeBytes();
    }
    return record;
}

// All headers come first, then the changes in the same order. The count of levels in each header
// tells readers how many changes belong to that list.
void ListWriter::WriteLists() {
    constexpr uint32_t NO_POSITION = 0xFFFFFFFF;
    const std::vector<int>& lists = context_.lists.GetIndices();
    qro_base::ByteWriter headers;
    qro_base::ByteWriter changes;
    headers.WriteUInt32(static_cast<uint32_t>(lists.size()));
    for (const int index : lists) {
        const NumberingIns& list = *numbering_.GetNumberingInstances().Get(index);
        LFOData data = GetChanges(list);
        data.cp = NO_POSITION;
        LFO header;
        // The number is there for sure, because CollectDefinitions went through the same lists.
        // Definition 0 has the id 1.
        header.lsid = *definitionNumbers_.Find(list.GetDefinitionIndex()) + 1;
        header.clfolvl = static_cast<uint8_t>(data.levels.size());
        headers.Write(header);
        changes.Write(data);
    }
    headers.WriteBytes(changes.GetBytes());
    context_.AddTable(FIB::PLF_LFO, headers.GetBytes());
}

LFOData ListWriter::GetChanges(const NumberingIns& list) const {
    LFOData data;
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        const auto* format = Find(numbering_.GetNumberingFormats(), list.GetLevelOverride(level));
        const std::optional<int> start = list.GetStartOverride(level);
        // Only levels that differ from the definition get a record, so each one names its level
        // itself.
        if (!format && !start)
            continue;
        LFOLVL& change = data.levels.emplace_back();
        LFOLVL::ILVL.Set(change.flags, static_cast<uint32_t>(level));
        LFOLVL::START_AT.Set(change.flags, start.has_value());
        if (format)
            change.lvl = GetLevel(format, level);
        // A level that comes along has the start, too.
        if (start && change.lvl)
            change.lvl->iStartAt = *start;
        // Without a format there must be a start, or the level would have been skipped above. A
        // format that starts at 1 with a start of 5 gives 5 in both places; a start of 5 alone
        // gives a record without a level.
        change.iStartAt = change.lvl ? change.lvl->iStartAt : *start;
    }
    return data;
}

// Names have no id beside them. The place in the table ties a name to its definition, so the order
// must be that of WriteDefinitions.
void ListWriter::WriteNames() {
    SttbWriter names;
    for (const Definition& definition : definitions_)
        names.Add(definition.source->GetName());
    qro_base::ByteWriter table;
    names.Write(table);
    context_.AddTable(FIB::STTB_LIST_NAMES, table.GetBytes());
}

// The codes of all nine levels stand where a text would, or nothing.
void ListWriter::WriteTemplates() {
    SttbWriter templates;
    for (const Definition& definition : definitions_) {
        std::u16string codes;
        bool hasCodes = false;
        for (const NumberingFormat* level : definition.levels) {
            // A code takes two characters, the lower half first: 0x00120034 becomes 0x0034 and
            // 0x0012. A missing level gives two zeros, which keeps the later codes in their
            // places.
            const uint32_t code = level ? level->GetTemplateCode() : 0;
            codes += static_cast<char16_t>(code);
            codes += static_cast<char16_t>(code >> 16);
            hasCodes |= level && level->HasTemplateCode();
        }
        const bool isHybrid =
            definition.source->GetMultiLevelType() == NumberingDef::HYBRID_MULTILEVEL;
        // Definitions without codes get an empty text rather than none, so that the entries still
        // match the definitions by position.
        templates.Add(isHybrid && hasCodes ? codes : std::u16string());
    }
    qro_base::ByteWriter table;
    templates.Write(table);
    context_.AddTable(FIB::STTB_RGTPLC, table.GetBytes());
}

// The numbering styles that the definitions belong to.
void ListWriter::WriteStyles() {
    constexpr uint32_t LIST_STYLES = 6;
    constexpr uint32_t HEADER_COUNT = 3;
    const auto count = static_cast<uint32_t>(definitions_.size());
    qro_base::ByteWriter table;
    // The size counts these three numbers too, and each record takes as much room as one of them.
    // Two definitions give (2 + 3) * 4 = 20 bytes.
    table.WriteUInt32((count + HEADER_COUNT) * static_cast<uint32_t>(sizeof(uint32_t)));
    table.WriteUInt32(LIST_STYLES);
    table.WriteUInt32(count);
    uint16_t place = 0;
    for (const Definition& definition : definitions_) {
        Lstsf record;
        // The place of the definition among the headers, from 0, unlike the ids.
        record.ilst = place++;
        Lstsf::ISTD.Set(record.style, GetStyle(definition.source->GetStyleLink()));
        table.Write(record);
    }
    context_.AddTable(FIB::RG_DOFR, table.GetBytes());
}

// Looks a style up without adding it, so one that has no number in the file becomes NO_STYLE.
uint16_t ListWriter::GetStyle(int index) const {
    return static_cast<uint16_t>(context_.styles.Find(index).value_or(LSTF::NO_STYLE));
}

}  // namespace qro_write_filter

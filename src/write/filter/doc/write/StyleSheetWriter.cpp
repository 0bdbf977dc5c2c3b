/*
 * Numbers the styles of a document for the file and writes their definitions as the style sheet.
 * SetStyleNumbers must run before Write, because the definitions refer to each other by these
 * numbers and stand in their order. Write puts a header first and then, for each number, a
 * definition with its length. MakeDefinition joins a style's references and name with lists of
 * table, paragraph and run properties, made by the writers for those formats. Regions of table
 * styles are nested into the same lists by AddRegions.
 */
#include "write/filter/doc/write/StyleSheetWriter.h"

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/GrpPrlAndIstd.h"
#include "write/filter/doc/records/Stshi.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/RegionOperand.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleManager.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {

using qro_common::Find;
using qro_text::RunFonts;
using qro_write::Style;
using qro_write::TableStyleOverride;

namespace {

// The styles that have the same number in every file, from 0, by the identifiers of built-in
// styles.
struct FixedStyle {
    int sti;
    Style::TYPE type;
};

// The place in this array is the number in the file: 0 for Normal, 1 to 9 for the headings, then
// 10, 11 and 12. The reserved numbers are 13 and 14, so the first free one is 15. An entry put in
// between would shift those behind it.
constexpr FixedStyle FIXED_STYLES[] = {
    {0, Style::PARAGRAPH},  // Normal, and then the headings
    {1, Style::PARAGRAPH}, {2, Style::PARAGRAPH},  {3, Style::PARAGRAPH}, {4, Style::PARAGRAPH},
    {5, Style::PARAGRAPH}, {6, Style::PARAGRAPH},  {7, Style::PARAGRAPH}, {8, Style::PARAGRAPH},
    {9, Style::PARAGRAPH}, {65, Style::CHARACTER}, {105, Style::TABLE},   {107, Style::NUMBERING},
};
// Numbers behind them that no style may have.
constexpr int RESERVED_COUNT = 2;
constexpr int NO_FONT = 0xFFFF;

// Prefers a built-in style of that name to another one, and takes neither if its type is wrong.
// Only for Normal does the default paragraph style step in. The others give -1, which leads to a
// placeholder.
int FindFixedStyle(const qro_write::StyleManager& styles, const FixedStyle& fixed) {
    const std::u16string name = qro_write::StyleValue::GetStyleName(fixed.sti);
    for (const bool builtIn : {true, false}) {
        const int index = styles.FindStyleByName(name, builtIn);
        if (const Style* style = styles.GetStyle(index); style && style->GetType() == fixed.type)
            return index;
    }
    return fixed.sti == 0 ? styles.GetDefaultStyleIndex(Style::PARAGRAPH) : -1;
}

}  // namespace

StyleSheetWriter::StyleSheetWriter(DocExportContext& context)
    : context_(context), runs_(context), paragraphs_(context), tables_(context) {}

void StyleSheetWriter::SetStyleNumbers() {
    const std::set<int>& used = context_.used.GetStyles();
    FileNumbers& numbers = context_.styles;
    for (const FixedStyle& fixed : FIXED_STYLES) {
        const int index = FindFixedStyle(context_.document.GetStyleManager(), fixed);
        // A fixed number is taken up even if its style is missing or unused, as the numbers behind
        // it must not move. A style that already has a number, such as a default style found for
        // Normal that is also a heading, doesn't get a second one.
        if (used.contains(index) && !numbers.Find(index))
            numbers.Add(index);
        else
            numbers.AddPlaceholder();
    }
    for (int i = 0; i < RESERVED_COUNT; ++i)
        numbers.AddPlaceholder();
    // Readers need a style before those that are based on it. In this order the next copy is the
    // same.
    const std::vector<int> fixed = numbers.GetIndices();
    // The loop runs over a copy, because AddStyleNumbers appends to the list of numbers.
    for (const int index : fixed)
        AddStyleNumbers(context_.used.GetBaseStyle(index));
    // Must come before the loop over the used styles, which would give the doubles numbers of
    // their own.
    JoinDoubles();
    for (const int index : used)
        AddStyleNumbers(index);
}

// Lets a character style share the number of its built-in double, if both have the same run format
// and the same base. The built-in one gets its number first. It may still have none if the numbers
// have run out, and then the style isn't joined.
void StyleSheetWriter::JoinDoubles() {
    for (const int index : context_.used.GetStyles()) {
        const int builtIn = context_.used.FindBuiltInDouble(index);
        if (builtIn < 0)
            continue;
        const Style& style = *context_.used.GetStyle(index);
        const Style& other = *context_.used.GetStyle(builtIn);
        if (style.GetType() != Style::CHARACTER ||
            style.GetRunFormatIndex() != other.GetRunFormatIndex() ||
            style.GetBasedOnStyleIndex() != other.GetBasedOnStyleIndex())
            continue;
        AddStyleNumbers(builtIn);
        if (context_.styles.Find(builtIn))
            context_.styles.AddAs(index, builtIn);
    }
}

// Climbs from the style to its bases until one has a number, and then numbers the chain from the
// far end. If C is based on B, and B on A, which has 15, the chain is C, B, and B gets 16 and C
// 17.
void StyleSheetWriter::AddStyleNumbers(int index) {
    FileNumbers& numbers = context_.styles;
    if (numbers.GetIndices().size() >= StdfBase::NO_STYLE)
        return;
    std::vector<int> chain;
    for (; index >= 0 && !numbers.Find(index); index = context_.used.GetBaseStyle(index))
        chain.push_back(index);
    for (auto style = chain.rbegin(); style != chain.rend(); ++style) {
        // The chain may be longer than the room left. As bases go first, those left out are the
        // derived styles at its end.
        if (numbers.GetIndices().size() < StdfBase::NO_STYLE)
            numbers.Add(*style);
    }
}

void StyleSheetWriter::Write() {
    qro_base::ByteWriter out;
    WriteHeader(out);
    for (const int index : context_.styles.GetIndices()) {
        qro_base::ByteWriter definition;
        if (index >= 0)
            MakeDefinition(index).Write(definition);
        // A placeholder has an empty definition and is written as the length 0 alone, so that the
        // numbers behind it still fit.
        out.WriteUInt16(static_cast<uint16_t>(definition.GetPosition()));
        out.WriteBytes(definition.GetBytes());
    }
    context_.AddTable(FIB::STSHF, out.GetBytes());
    // Both pairs name the same bytes, so the table is written once. The copy has to follow
    // AddTable, which fills the first pair.
    context_.fib.SetPair(FIB::STSHF_ORIG, context_.fib.GetPair(FIB::STSHF));
}

void StyleSheetWriter::WriteHeader(qro_base::ByteWriter& out) const {
    // The fonts of text for which no format names any.
    auto& fonts = context_.document.GetFormatManager().GetRunFonts();
    const RunFonts& defaults = *fonts.Get(RunFormatResolver(context_.document).GetFontIndex(fonts));
    const auto getNumber = [&](RunFonts::SLOT slot) {
        const int font = defaults.GetFont(slot);
        return static_cast<uint16_t>(font < 0 ? NO_FONT : context_.fonts.Add(font));
    };
    Stshi header;
    // Placeholders count too, since each has an entry in the sheet.
    header.stshif.cstd = static_cast<uint16_t>(context_.styles.GetIndices().size());
    header.stshif.ftcAsci = getNumber(RunFonts::ASCII);
    header.stshif.ftcFE = getNumber(RunFonts::EAST_ASIA);
    header.stshif.ftcOther = getNumber(RunFonts::H_ANSI);
    out.WriteUInt16(Stshif::SIZE);
    out.Write(header);
}

STD StyleSheetWriter::MakeDefinition(int index) const {
    const Style& style = *context_.used.GetStyle(index);
    // The number of the base decides, not the style's own index: if the base has no number in the
    // file, this style takes the defaults itself. A style with a base gets them through it.
    const Stdf::References references = GetReferences(style, index);
    // The file has no other place for the defaults of the document.
    const bool withDefaults =
        style.GetType() == Style::PARAGRAPH && references.base == StdfBase::NO_STYLE;

    STD definition;
    definition.stdf = Stdf::FromStyle(style, references);
    // A style of the user may have the name of a built-in one, whose place it mustn't take.
    const int known = context_.document.GetStyleManager().FindStyleByName(style.GetName(), true);
    if (known >= 0 && known != index)
        StdfBase::STI.Set(definition.stdf.base.sti, qro_write::StyleValue::USER_STYLE_ID);
    // Its former properties aren't kept, and readers would look for them.
    StdfPost2000::HAS_ORIGINAL_STYLE.Set(definition.stdf.post2000.link, 0);
    definition.name.text = Xst::FromStyleName(style.GetName(), style.GetAliases()).text;
    if (style.GetType() == Style::TABLE)
        definition.properties.push_back(MakeTableList(style).TakeBytes());
    // The order of the lists is fixed: table, paragraph, run. A table style has all three, a
    // paragraph style the last two, a character style only run properties and a numbering style
    // only paragraph properties. The paragraph list begins with the style's own number, which
    // exists because Write takes its indices from the numbered ones.
    if (style.GetType() != Style::CHARACTER) {
        qro_base::ByteWriter list;
        GrpPrlAndIstd{static_cast<uint16_t>(*context_.styles.Find(index)),
                      MakeParagraphList(style, withDefaults).TakeBytes()}
            .Write(list);
        definition.properties.push_back(list.TakeBytes());
    }
    if (style.GetType() != Style::NUMBERING)
        definition.properties.push_back(MakeRunList(style, withDefaults).TakeBytes());
    return definition;
}

Stdf::References StyleSheetWriter::GetReferences(const Style& style, int index) const {
    const qro_write::StyleManager& styles = context_.document.GetStyleManager();
    const auto find = [&](int other, int unknown) {
        return static_cast<uint32_t>(context_.styles.Find(other).value_or(unknown));
    };
    Stdf::References references;
    const Style* base = styles.GetStyle(style.GetBasedOnStyleIndex());
    // A base of another type is dropped. Without a number in the file, base and next become
    // NO_STYLE, but the link becomes 0. A style that names no next style is followed by itself.
    if (base && base->GetType() == style.GetType())
        references.base = find(style.GetBasedOnStyleIndex(), StdfBase::NO_STYLE);
    references.next =
        find(style.HasNextStyleIndex() ? style.GetNextStyleIndex() : index, StdfBase::NO_STYLE);
    references.link = find(styles.FindLinkedStyle(style), 0);
    return references;
}

// What the style sets stands behind the defaults, and so holds over them.

PrlWriter StyleSheetWriter::MakeRunList(const Style& style, bool withDefaults) const {
    const auto& formats = context_.document.GetFormatManager().GetRunFormats();
    PrlWriter list;
    const auto write = [&](int index, PrlWriter& to) {
        if (const qro_text::RunFormat* format = Find(formats, index))
            runs_.Write(*format, to);
    };
    if (withDefaults) {
        // The header names the other fonts.
        const RunFonts* fonts = Find(context_.document.GetFormatManager().GetRunFonts(),
                                     context_.document.GetDefaultRunFontsIndex());
        if (fonts && !fonts->IsThemeFont(RunFonts::CS) && fonts->GetCs() >= 0)
            list.Add(sprmCFtcBi, context_.fonts.Add(fonts->GetCs()));
        // Follows the font above, so a complex script font that the default format names holds
        // over it.
        write(context_.document.GetDefaultRunFormatIndex(), list);
    }
    write(style.GetRunFormatIndex(), list);
    AddRegions(
        style, sprmCCnf,
        [&](const TableStyleOverride& region, PrlWriter& to) {
            write(region.GetRunFormatIndex(), to);
        },
        list);
    return list;
}

PrlWriter StyleSheetWriter::MakeParagraphList(const Style& style, bool withDefaults) const {
    const auto& formats = context_.document.GetFormatManager().GetParagraphFormats();
    PrlWriter list;
    constexpr int NO_BASE = -1;
    // The base style goes along because the paragraph writer asks for it. The defaults and the
    // formats of regions have none and pass -1.
    const auto write = [&](int index, int baseStyle, PrlWriter& to) {
        if (const qro_text::ParagraphFormat* format = Find(formats, index))
            paragraphs_.Write(*format, baseStyle, to);
    };
    if (withDefaults)
        write(context_.document.GetDefaultParagraphFormatIndex(), NO_BASE, list);
    write(style.GetParagraphFormatIndex(), style.GetBasedOnStyleIndex(), list);
    AddRegions(
        style, sprmPCnf,
        [&](const TableStyleOverride& region, PrlWriter& to) {
            write(region.GetParagraphFormatIndex(), NO_BASE, to);
        },
        list);
    return list;
}

PrlWriter StyleSheetWriter::MakeTableList(const Style& style) const {
    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    // A style and the formats of its regions name them alike.
    const auto write = [&](const auto& source, PrlWriter& to) {
        tables_.WriteStyle(Find(formats.GetTableFormats(), source.GetTableFormatIndex()),
                           Find(formats.GetRowFormats(), source.GetRowFormatIndex()),
                           Find(formats.GetCellFormats(), source.GetCellFormatIndex()), to);
    };
    PrlWriter list;
    write(style, list);
    AddRegions(style, sprmTCnf, write, list);
    return list;
}

// Lets the given function fill a list of its own for each region, and nests that list into the
// style's under the modifier for runs, paragraphs or tables. It runs after the style's own
// properties are in the list. A style without regions adds nothing, and neither does a region
// whose list stays empty.
void StyleSheetWriter::AddRegions(const Style& style, Sprm sprm, const WriteRegion& write,
                                  PrlWriter& list) const {
    const qro_write::StyleManager& styles = context_.document.GetStyleManager();
    const auto* regions =
        Find(styles.GetTableStyleOverrideSets(), style.GetTableStyleOverridesIndex());
    if (!regions)
        return;
    for (int type = 0; type < TableStyleOverride::TYPE_COUNT; ++type) {
        const auto* region =
            Find(styles.GetTableStyleOverrides(), regions->GetTableStyleOverride(type));
        if (!region)
            continue;
        PrlWriter properties;
        write(*region, properties);
        // The whole table has no code: what holds there is the style's own.
        if (type == TableStyleOverride::WHOLE_TABLE)
            list.Append(properties);
        else if (!properties.IsEmpty())
            list.AddRecord(sprm, RegionOperand::Make(
                                     static_cast<uint16_t>(doc_values::TABLE_REGIONS.GetCode(type)),
                                     properties));
    }
}

}  // namespace qro_write_filter

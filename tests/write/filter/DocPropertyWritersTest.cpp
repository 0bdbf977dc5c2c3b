/*
 * Writes formats of the document model as binary property lists, decodes them with the classes
 * that open files, and compares the outcome with what went in. The Reopen() overloads do this for
 * text, paragraphs, sections and table rows. Writer and reader share one document, so equal
 * formats can be compared by the indices under which they are registered. StyleSheetWriterTest
 * adds the style sheet: its Write() numbers and writes the styles, then parses them back for the
 * tests to look at. A last test checks how a list that is too long gets shortened.
 */
#include <gtest/gtest.h>

#include "common/JCValue.h"
#include "common/RunLanguage.h"
#include "platform/StartUp.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/Underline.h"
#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/Chpx.h"
#include "write/filter/doc/read/Papx.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/read/Sepx.h"
#include "write/filter/doc/records/STD.h"
#include "write/filter/doc/records/Stshi.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/ParagraphPropertiesWriter.h"
#include "write/filter/doc/write/RegionOperand.h"
#include "write/filter/doc/write/RunPropertiesWriter.h"
#include "write/filter/doc/write/SectionPropertiesWriter.h"
#include "write/filter/doc/write/StyleSheetWriter.h"
#include "write/filter/doc/write/TablePropertiesWriter.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {
namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_text::Border;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_text::ParagraphFormat;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::Underline;
using qro_write::CellFormat;
using qro_write::SectionProperties;
using qro_write::Shade;
using qro_write::Style;

// Writes formats and reads them again.
class DocPropertyWritersTest : public testing::Test {
protected:
    // Runs once before the tests of a fixture. StyleSheetWriterTest inherits it, so both calls are
    // made again for that suite in the same process and have to bear it.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    RunFormat Reopen(const RunFormat& format) {
        DocExportContext context(session_, nullptr);
        PrlWriter list;
        RunPropertiesWriter(context).Write(format, list);
        // Checked here so that each run format that a test sends through is held to the limit, not
        // just one made for it.
        EXPECT_LE(list.GetSize(), 235u);
        // Taken from the context after the writing, so that a font which the writer adds to it
        // would be included.
        PropertyStorage storage = MakeStorage(context);
        return Chpx(document_, storage, -1).Decode(list.GetBytes()).format;
    }
    ParagraphProperties Reopen(const ParagraphFormat& format) {
        DocExportContext context(session_, nullptr);
        PrlWriter list;
        ParagraphPropertiesWriter(context).Write(format, list);
        PropertyStorage storage = MakeStorage(context);
        // The bytes are a bare list of properties, without the number of the paragraph's style. A
        // style index in the format is therefore not among what comes back.
        return Papx(document_, nullptr, storage).Decode(list.GetBytes(), Papx::PROPERTIES_ONLY);
    }
    SectionProperties Reopen(const SectionProperties& section) {
        DocExportContext context(session_, nullptr);
        PrlWriter list;
        SectionPropertiesWriter(context).Write(section, list);
        return Sepx(document_).Decode(list.GetBytes());
    }
    RowProperties Reopen(const TableRowFormats& row) {
        DocExportContext context(session_, nullptr);
        PrlWriter list;
        TablePropertiesWriter(context).Write(row, list);
        // The fonts stay empty, as nothing in these rows names one.
        PropertyStorage storage;
        // A list without any row properties gives an empty row, so a test fails at its own
        // expectations and not by reading an empty optional.
        return Papx(document_, nullptr, storage)
            .Decode(list.GetBytes(), Papx::PROPERTIES_ONLY)
            .row.value_or(RowProperties());
    }

    // Stands in for the font table of an opened file. A font's number in the file is its place in
    // the context's list: with the indices {3, 5}, number 0 leads back to 3 and number 1 to 5.
    static PropertyStorage MakeStorage(const DocExportContext& context) {
        PropertyStorage storage;
        const std::vector<int>& fonts = context.fonts.GetIndices();
        for (size_t ftc = 0; ftc < fonts.size(); ++ftc)
            storage.fonts[static_cast<int>(ftc)] = fonts[ftc];
        return storage;
    }

    int AddLine(const Color& color, float width = 20) {
        BorderLine line;
        line.SetStyle(BORDER_STYLE::DOUBLE);
        line.SetWidth(width);
        line.SetColor(color);
        return formats_.GetBorderLines().Register(line);
    }
    // The sides get lines of the same style, width and colour. A border of text relies on this,
    // since it is only written when all four sides are alike.
    int AddBorder(std::initializer_list<BORDER_TYPE::Enum> sides, const Color& color) {
        Border border;
        for (const BORDER_TYPE::Enum side : sides)
            border.SetBorderIndex(side, AddLine(color));
        return formats_.GetBorders().Register(border);
    }
    int AddShade(const Color& pattern, const Color& fill) {
        Shade shade;
        shade.SetPattern(25);
        shade.SetPatternColor(pattern);
        shade.SetFill(fill);
        return formats_.GetShades().Register(shade);
    }

    const Color red_ = ColorValue::Rgb(0xFF, 0, 0);
    // Isn't in the small palette of the old colour codes, so it can only come back unchanged if
    // the exact colour is written too.
    const Color odd_ = ColorValue::Rgb(0x12, 0x34, 0x56);
    // Must be declared before the two references below. Members are initialized in the order of
    // their declaration, and document_ and formats_ are taken from the session.
    test_support::TestFilterSession session_{""};
    qro_write::Document& document_ = session_.document;
    const qro_write::FormatManager& formats_ = document_.GetFormatManager();
};

TEST_F(DocPropertyWritersTest, GivesBackTheLooksOfText) {
    RunFormat format;
    // Inverted and off are both different from a property that isn't set, so the two toggles check
    // that none of these states turns into another.
    format.SetBold(RunFormat::TOGGLE_INVERTED);
    format.SetCaps(RunFormat::TOGGLE_OFF);
    format.SetDoubleStrike(true);
    // Sizes are written in half points, which makes this 21; a whole number of points would lose
    // the half.
    format.SetSize(10.5f);
    format.SetPosition(-30);
    format.SetSpacing(-20);
    format.SetKern(56);
    format.SetEffect(2);
    format.SetColor(odd_);
    format.SetUnderlineIndex(formats_.GetUnderlines().Register({Underline::WAVE, true, {}}));
    // The file holds its own font numbers, so 3 and 5 only come back through the table from
    // MakeStorage().
    format.SetRunFontsIndex(formats_.GetRunFonts().Register({3, 5, 3, -1, -1, 0}));
    qro_common::RunLanguage language(0x0407, 0, 0);
    format.SetRunLanguageIndex(formats_.GetRunLanguages().Register(language));
    format.SetBorderIndex(AddBorder(
        {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT}, odd_));
    // One colour that old programs know and one that they don't.
    for (const auto& [pattern, fill] : {std::pair{odd_, red_}, {red_, odd_}, {red_, red_}}) {
        // Just the shade changes from one round to the next. The other looks stay set, and the
        // whole format is compared each time.
        format.SetShadeIndex(AddShade(pattern, fill));
        EXPECT_EQ(Reopen(format), format);
    }
    // A format that sets nothing must not come back with defaults spelled out, as those would then
    // hide what a style says.
    EXPECT_EQ(Reopen(RunFormat()), RunFormat());

    // Borders that aren't the same all around can't be written.
    RunFormat half;
    half.SetBorderIndex(AddBorder({BORDER_TYPE::TOP, BORDER_TYPE::BOTTOM}, red_));
    // The border is dropped whole. Nothing comes back, not even the two sides that were set.
    EXPECT_EQ(Reopen(half), RunFormat());
}

// Others take its exact form for black, which nobody sees on dark ground.
TEST_F(DocPropertyWritersTest, WritesTheAutomaticColorAsANumberOnly) {
    RunFormat format;
    // An empty colour is the automatic one. Setting it is different from leaving the colour unset,
    // which is why the last check compares the whole format.
    format.SetColor({});
    DocExportContext context(session_, nullptr);
    PrlWriter list;
    RunPropertiesWriter(context).Write(format, list);
    PrlWriter expected;
    expected.Add(sprmCIco, 0);
    // Compares the bytes, because an exact colour written next to the number would go unnoticed
    // when the list is read back.
    EXPECT_TRUE(std::ranges::equal(list.GetBytes(), expected.GetBytes()));
    EXPECT_EQ(Reopen(format), format);
}

TEST_F(DocPropertyWritersTest, GivesBackTheLooksOfParagraphs) {
    ParagraphFormat format;
    format.SetKeepNext(true);
    format.SetWidowControl(false);
    format.SetLogicalAlign(qro_common::JCValue::CENTER);
    format.SetLeft(720);
    format.SetHanging(360);
    format.SetSpacingLine(300);
    format.SetSpacingRule(ParagraphFormat::RULE_EXACT);
    format.SetSpacingAfter(200);
    format.SetOutlineLevel(2);
    format.SetShadeIndex(AddShade(odd_, red_));
    format.SetBorderIndex(AddBorder({BORDER_TYPE::TOP, BORDER_TYPE::BETWEEN}, odd_));
    EXPECT_EQ(Reopen(format).format, format);

    // A first line that doesn't stand out leaves the others hanging.
    ParagraphFormat both = format;
    // The expected value is still the format without a first line: the 0 is given up, and the
    // hanging indent of 360 stays.
    both.SetFirstLine(0);
    EXPECT_EQ(Reopen(both).format, format);

    // Offsets may be negative, and those that look like an alignment aren't one.
    for (const float offset : {-100.0f, 0.0f, -5.0f}) {
        qro_write::Frame frame;
        frame.SetXAlignment(qro_write::AnchorValue::X_NONE);
        frame.SetX(offset);
        ParagraphFormat framed;
        // The frame is registered and only its index goes into the format. The reader registers
        // what it finds in the same way, so the frame has to be looked up again below.
        framed.SetFrameIndex(formats_.GetFrames().Register(frame));
        const auto* read = Find(formats_.GetFrames(), Reopen(framed).format.GetFrameIndex());
        ASSERT_TRUE(read);
        EXPECT_EQ(read->GetXAlignment(), qro_write::AnchorValue::X_NONE);
        // One unit of play lets the writer move an offset aside that the file would take for an
        // alignment, such as 0.
        EXPECT_NEAR(read->GetX(), offset, 1);
    }

    // Some programs put a frame at the top of the page when the file says that it stands in line.
    for (const auto& [ofStyle, size] : {std::pair(qro_write::AnchorValue::Y_INLINE, 0u),
                                        std::pair(qro_write::AnchorValue::Y_TOP, 4u)}) {
        qro_write::Frame frame;
        frame.SetYAlignment(ofStyle);
        ParagraphFormat base;
        base.SetFrameIndex(formats_.GetFrames().Register(frame));
        qro_write::Style style(qro_write::Style::PARAGRAPH);
        // The size also goes into the name as plus signs, so the two rounds add styles with
        // different names, "framed" and "framed++++".
        style.SetName(u"framed" + std::u16string(size, u'+'));
        style.SetParagraphFormatIndex(formats_.GetParagraphFormats().Register(base));
        // The style has its own registered copy by now, so the same object can be changed for the
        // paragraph.
        frame.SetYAlignment(qro_write::AnchorValue::Y_INLINE);
        ParagraphFormat framed;
        framed.SetFrameIndex(formats_.GetFrames().Register(frame));
        framed.SetStyleIndex(static_cast<int16_t>(document_.GetStyleManager().AddStyle(style)));
        DocExportContext context(session_, nullptr);
        PrlWriter list;
        ParagraphPropertiesWriter(context).Write(framed, list);
        EXPECT_EQ(list.GetSize(), size);
    }

    // A list that the file doesn't hold must not become another one.
    auto& references = document_.GetNumberingManager().GetNumberingRefs();
    format = ParagraphFormat();
    // Nothing here has registered a numbering instance 7. The level is still kept, without a list.
    format.SetNumberingRefIndex(references.Register({7, 2}));
    EXPECT_EQ(Reopen(format).numbering.list, std::nullopt);
    EXPECT_EQ(Reopen(format).numbering.level, 2);
    // Taking a numbering away must come back as just that. If it were lost, the paragraph would
    // get the numbering of its style again.
    format.SetNumberingRefIndex(references.Register({-1, -1, true}));
    EXPECT_TRUE(Reopen(format).numbering.isRemoved);
}

TEST_F(DocPropertyWritersTest, GivesBackSections) {
    SectionProperties section;
    section.SetPageWidth(15840);
    section.SetPortrait(false);
    section.SetTopMargin(-1440);
    section.SetSectionType(SectionProperties::ODD_PAGE);
    section.SetVerticalAlignment(SectionProperties::ALIGN_BOTTOM);
    // More than 65535, so the start doesn't fit in two bytes and would come back as 4464 if it
    // were cut.
    section.SetPageNumberStart(70000);
    section.SetGridType(SectionProperties::GRID_LINES_AND_CHARACTERS);
    section.SetGridLinePitch(300);
    section.SetGridCharacterPitch(210);
    section.SetPageBorder(AddBorder({BORDER_TYPE::LEFT}, odd_));
    section.SetPageBorderOffsetFrom(SectionProperties::FROM_PAGE_EDGE);
    qro_write::Cols columns(true, false, 300, 2);
    columns.AddCol({4000, 500});
    // The -1 has to come back as it is and not as a 0, because the columns are compared as a
    // whole.
    columns.AddCol({3000, -1});
    section.SetCols(columns);
    // Notes are numbered as in the whole document.
    const int notes = document_.GetNoteManager().AddNoteFormat(
        {3, qro_write::NoteFormat::BENEATH_TEXT, qro_write::NoteFormat::EACH_PAGE, 1});
    // The section sets no notes of its own, so the reader can only return this format if the
    // writer spelled out what holds for the document. It also stays in force for the sections that
    // are reopened further down.
    document_.GetDocProperties().SetFootnoteFormat(notes);

    const SectionProperties read = Reopen(section);
    EXPECT_EQ(read.GetPageWidth(), 15840);
    EXPECT_FALSE(read.GetPortrait());
    EXPECT_EQ(read.GetTopMargin(), -1440);
    EXPECT_EQ(read.GetSectionType(), SectionProperties::ODD_PAGE);
    EXPECT_EQ(read.GetVerticalAlignment(), SectionProperties::ALIGN_BOTTOM);
    EXPECT_EQ(read.GetPageNumberStart(), 70000);
    EXPECT_EQ(read.GetGridType(), SectionProperties::GRID_LINES_AND_CHARACTERS);
    EXPECT_EQ(read.GetGridLinePitch(), 300);
    EXPECT_EQ(read.GetGridCharacterPitch(), 210);
    EXPECT_EQ(read.GetPageBorder(), section.GetPageBorder());
    EXPECT_EQ(read.GetPageBorderOffsetFrom(), SectionProperties::FROM_PAGE_EDGE);
    EXPECT_EQ(read.GetCols(), columns);
    EXPECT_EQ(read.GetFootnoteFormat(), notes);

    // A section that sets nothing comes back with its usual values, and -1 shows that no first
    // page number was made up.
    const SectionProperties usual = Reopen(SectionProperties());
    EXPECT_EQ(usual.GetPageNumberStart(), -1);
    EXPECT_EQ(usual.GetPageWidth(), SectionProperties().GetPageWidth());
    EXPECT_TRUE(usual.GetPortrait());

    // Usual notes, in a document that has them otherwise.
    qro_write::NoteFormat ownNotes(0, 0, 0, 0);
    ownNotes.Reset(true);
    SectionProperties own;
    own.SetFootnoteFormat(document_.GetNoteManager().AddNoteFormat(ownNotes));
    // The section's own format has to be written although it is the usual one. If it were left out
    // as a default, the different format of the document would seem to apply.
    EXPECT_EQ(Reopen(own).GetFootnoteFormat(), own.GetFootnoteFormat());
}

TEST_F(DocPropertyWritersTest, GivesBackRows) {
    TableRowFormats row;
    row.row.SetHeight({qro_write::RowHeight::EXACT, 400});
    row.row.SetHeader(true);
    row.table.SetLogicalAlign(qro_common::JCValue::CENTER);
    row.table.SetLayout(qro_write::TableFormat::LAYOUT_FIXED);
    row.cells.resize(3);
    // Covers the first two columns of the grid, so the cell is 1000 + 500 = 1500 wide.
    row.cells[0].SetGridSpan(2);
    row.cells[0].SetVMerge(CellFormat::MERGE_RESTART);
    row.cells[0].SetBorderIndex(AddBorder({BORDER_TYPE::RIGHT}, odd_));
    row.cells[1].SetMargins({200, 50, 200, 50});
    row.cells[2].SetShadeIndex(AddShade(odd_, red_));
    row.cells[2].SetWidth({qro_write::TableWidth::TWIPS, 700});
    // The last cell has no column in the grid.
    const qro_write::TableGrid grid({1000, 500, 2000});
    // The row only points to the grid, which therefore has to live until the row has been
    // reopened.
    row.grid = &grid;

    const RowProperties read = Reopen(row);
    EXPECT_EQ(read.row.GetHeight()->GetValue(), 400);
    EXPECT_EQ(read.row.GetHeight()->GetRule(), qro_write::RowHeight::EXACT);
    EXPECT_TRUE(read.row.GetHeader());
    EXPECT_EQ(read.table.GetLogicalAlign(), qro_common::JCValue::CENTER);
    EXPECT_EQ(read.table.GetLayout(), qro_write::TableFormat::LAYOUT_FIXED);
    // The row sets no margins. These are the defaults, which the writer spells out.
    EXPECT_EQ(read.table.GetMargins(), qro_write::Margins(108, 0, 108, 0));
    ASSERT_EQ(read.cells.size(), 3u);
    // The row begins at -108, to the left by the margin, so that the text lines up and not the
    // edge. Then come 1500 for the two joined columns, 2000 for the third, and 700 from the last
    // cell's own width: -108 + 1500 = 1392, + 2000 = 3392, + 700 = 4092.
    const int edges[] = {-108, 1392, 3392, 4092};
    for (size_t i = 0; i < read.cells.size(); ++i) {
        EXPECT_EQ(read.cells[i].left, edges[i]);
        EXPECT_EQ(read.cells[i].right, edges[i + 1]);
    }
    EXPECT_EQ(read.cells[0].format.GetVMerge(), CellFormat::MERGE_RESTART);
    ASSERT_EQ(read.cells[0].lines.count(BORDER_TYPE::RIGHT), 1u);
    EXPECT_EQ(read.cells[0].lines.at(BORDER_TYPE::RIGHT).GetColor(), odd_);
    // Once more, for programs that don't look for colours there.
    ASSERT_EQ(read.borders.size(), 1u);
    // Ranges of cells leave out their end, so {0, 1} is the first cell alone.
    EXPECT_EQ(read.borders[0].cells, (CellRange{0, 1}));
    const auto* line =
        Find(formats_.GetBorderLines(), read.borders[0].value.GetBorderIndex(BORDER_TYPE::RIGHT));
    ASSERT_TRUE(line);
    EXPECT_EQ(line->GetColor(), odd_);
    // One record holds one width for a set of sides. The margins of the middle cell have two
    // widths, 200 and 50, and so need two records.
    ASSERT_EQ(read.paddings.size(), 2u);
    EXPECT_EQ(read.paddings[0].cells, (CellRange{1, 2}));
    // There is an entry for each cell, also for the two without a shade, so the place in the list
    // tells the cell.
    ASSERT_EQ(read.shades.size(), 3u);
    EXPECT_EQ(read.shades[2], row.cells[2].GetShadeIndex());

    // Edges grow also where nothing is known of the widths.
    row.grid = nullptr;
    for (CellFormat& cell : row.cells)
        cell.ClearWidth();
    // The loop refers to a member of the returned row, which keeps the whole row alive until the
    // loop ends. With a function call in place of the member this wouldn't hold in C++20.
    for (const RowProperties::Cell& cell : Reopen(row).cells)
        EXPECT_GT(cell.right, cell.left + 500);
}

// Many programs only look for the side of the page.
TEST_F(DocPropertyWritersTest, NamesTheSideOfThePageThatATableStandsAt) {
    using enum qro_common::JCValue::TYPE;
    // The logical alignment follows the direction of reading, the side is that of the page. From
    // right to left they are opposite, except in the centre.
    struct Case {
        int align;
        bool isRightToLeft;
        int side;
    };
    for (const Case& test :
         {Case{LEFT, false, LEFT}, Case{CENTER, false, CENTER}, Case{RIGHT, false, RIGHT},
          Case{LEFT, true, RIGHT}, Case{CENTER, true, CENTER}, Case{RIGHT, true, LEFT}}) {
        TableRowFormats row;
        // Left is what applies when nothing is set, so these cases check that the side is named
        // even then.
        if (test.align != LEFT)
            row.table.SetLogicalAlign(test.align);
        row.table.SetLogicalBidi(test.isRightToLeft);
        // As an edited table of an old file has it.
        if (test.align == CENTER)
            row.table.SetPhysicalAlign(RIGHT);
        // The centred cases also carry a side of RIGHT that no longer fits. The logical alignment
        // has to win, so the side expected is CENTER.
        const qro_write::TableFormat read = Reopen(row).table;
        EXPECT_EQ(read.GetLogicalAlign(), test.align);
        EXPECT_EQ(read.GetPhysicalAlign(), test.side) << test.align << test.isRightToLeft;
    }
    // With only a side to go by, that side is kept and no logical alignment is invented from it.
    TableRowFormats old;
    old.table.SetPhysicalAlign(RIGHT);
    EXPECT_EQ(Reopen(old).table.GetPhysicalAlign(), RIGHT);
    EXPECT_FALSE(Reopen(old).table.HasLogicalAlign());
}

// The style sheet as its reader finds it.
class StyleSheetWriterTest : public DocPropertyWritersTest {
protected:
    int AddStyle(int type, const char16_t* name, int base, float size) {
        Style style(type);
        style.SetName(name);
        style.SetBasedOnStyleIndex(base);
        RunFormat format;
        format.SetSize(size);
        style.SetRunFormatIndex(formats_.GetRunFormats().Register(format));
        return document_.GetStyleManager().AddStyle(style);
    }
    void Write() {
        // A new context each time lets a test change the document and write again without numbers
        // left over from the last time.
        context_.emplace(session_, nullptr);
        StyleSheetWriter writer(*context_);
        // All styles get their numbers before one is written, because a style refers to its base
        // by number.
        writer.SetStyleNumbers();
        writer.Write();
        const FIB::Pair place = context_->fib.GetPair(FIB::STSHF);
        EXPECT_EQ(context_->fib.GetPair(FIB::STSHF_ORIG), place);
        qro_base::ByteReader in(context_->GetTables().GetBytes().subspan(place.fc, place.lcb));
        Stshi header;
        // Header and styles each have their length in two bytes in front. Reading from a part of
        // that length keeps a wrong record from running into the next one.
        qro_base::ByteReader headerPart = in.ReadPart(in.ReadUInt16());
        header.Read(headerPart);
        styles_.clear();
        for (int i = 0; i < header.stshif.cstd; ++i) {
            qro_base::ByteReader part = in.ReadPart(in.ReadUInt16());
            styles_.emplace_back();
            // A length of 0 marks a number that no style uses. Its empty entry stays in the list,
            // so that the place in styles_ is always the number in the file.
            if (part.GetLeft() > 0)
                styles_.back().emplace().Read(part, header.stshif);
        }
        // The lengths have to add up to the size given in the file header exactly, with nothing
        // missing and nothing left over.
        EXPECT_TRUE(in.IsIntact() && in.IsAtEnd());
    }
    int AddStyle(const char16_t* name, int base, const ParagraphFormat& format) {
        Style style(Style::PARAGRAPH);
        style.SetName(name);
        style.SetBasedOnStyleIndex(base);
        style.SetParagraphFormatIndex(formats_.GetParagraphFormats().Register(format));
        return document_.GetStyleManager().AddStyle(style);
    }
    // Takes an index of the document and finds the number in the file through the context. The
    // style must have been placed by the last Write(), and the reference ends with the next one.
    const STD& GetStyle(int index) { return *styles_.at(*context_->styles.Find(index)); }
    // For paragraph styles only: their first list holds the paragraph's looks and the second those
    // of its text. A character style has the looks of text in its first.
    ParagraphProperties GetParagraphProperties(int style) {
        PropertyStorage storage;
        return Papx(document_, nullptr, storage)
            .Decode(GetStyle(style).properties.at(0), Papx::PARAGRAPH_STYLE);
    }
    // Keeps each occurrence in the order of the file, so a default and the value that overrides it
    // are both seen. Operands are read as two bytes, which the code asked for has to match.
    static std::vector<int> GetValues(const STD::PropertyList& list, Sprm sprm) {
        std::vector<int> values;
        for (PrlReader reader{qro_base::ByteReader(list)}; const auto prl = reader.ReadNext();) {
            if (prl->sprm == sprm)
                values.push_back(prl->Get<uint16_t>());
        }
        return values;
    }

    std::optional<DocExportContext> context_;
    std::vector<std::optional<STD>> styles_;
};

TEST_F(StyleSheetWriterTest, WritesDefaultsWhereNothingIsInherited) {
    RunFormat defaults;
    defaults.SetSize(11);
    document_.SetDefaultRunFormatIndex(formats_.GetRunFormats().Register(defaults));
    const int base = AddStyle(Style::PARAGRAPH, u"Base", -1, 12);
    const int derived = AddStyle(Style::PARAGRAPH, u"Derived", base, 20);
    const int link = AddStyle(Style::CHARACTER, u"Link", -1, 9);
    Write();
    // Base inherits from nothing, so it gets the default of 11 points, written as 22, and then its
    // own 24, which wins by coming later. Derived has that through its base and writes only 40. A
    // character style gets no defaults, or it would override the paragraph it is used in.
    EXPECT_EQ(GetValues(GetStyle(base).properties.at(1), sprmCHps), (std::vector{22, 24}));
    EXPECT_EQ(GetValues(GetStyle(derived).properties.at(1), sprmCHps), std::vector{40});
    EXPECT_EQ(GetValues(GetStyle(link).properties.at(0), sprmCHps), std::vector{18});
    EXPECT_EQ(GetStyle(derived).stdf.base.GetIstdBase(),
              static_cast<uint32_t>(*context_->styles.Find(base)));
}

// Other programs look for the list and the level in one place.
TEST_F(StyleSheetWriterTest, CompletesNumberings) {
    qro_write::NumberingManager& numbering = document_.GetNumberingManager();
    const int list = numbering.GetNumberingInstances().Register({-1, 1});
    // A -1 leaves the list or the level open, and the third value takes the numbering away.
    const auto makeFormat = [&](const qro_write::NumberingRef& reference) {
        ParagraphFormat format;
        format.SetNumberingRefIndex(numbering.GetNumberingRefs().Register(reference));
        return format;
    };
    const int section = AddStyle(u"Section", -1, makeFormat({list, 1}));
    const int clause = AddStyle(u"Clause", section, makeFormat({-1, 2}));
    const int plain = AddStyle(u"Plain", clause, makeFormat({-1, -1, true}));
    const int loose = AddStyle(u"Loose", plain, makeFormat({-1, 3}));
    Write();
    // Clause names a level only and gets its list from Section. Plain takes the numbering away,
    // which also stops the search for Loose: it has level 3 but no list, although Section is
    // further up.
    const struct {
        int style;
        std::optional<int> list;
        std::optional<int> level;
        // Of a paragraph that gives a level itself.
        std::optional<int> paragraphList;
    } cases[] = {{section, 1, 1, 1}, {clause, 1, 2, 1}, {plain, {}, {}, {}}, {loose, {}, 3, {}}};
    for (const auto& test : cases) {
        const DocNumbering style = GetParagraphProperties(test.style).numbering;
        EXPECT_EQ(style.list, test.list) << test.style;
        EXPECT_EQ(style.level, test.level) << test.style;
        EXPECT_EQ(style.isRemoved, test.style == plain);
        ParagraphFormat format = makeFormat({-1, 4});
        format.SetStyleIndex(test.style);
        // The paragraph gives level 4 and no list, so the writer has to follow the chain of styles
        // for it in the same way.
        EXPECT_EQ(Reopen(format).numbering.list, test.paragraphList) << test.style;
        EXPECT_EQ(Reopen(format).numbering.level, 4) << test.style;
    }
}

// Other programs begin text at the left of the page unless the file says where.
TEST_F(StyleSheetWriterTest, AlignsRightToLeftParagraphs) {
    ParagraphFormat centered;
    centered.SetLogicalAlign(qro_common::JCValue::CENTER);
    ParagraphFormat rightToLeft;
    rightToLeft.SetBidi(true);
    const int title = AddStyle(u"Title", -1, centered);
    const int body = AddStyle(u"Body", -1, ParagraphFormat());
    ParagraphFormat leftAligned;
    leftAligned.SetLogicalAlign(qro_common::JCValue::LEFT);
    const int address = AddStyle(u"Address", -1, leftAligned);
    const int arabicTitle = AddStyle(u"Arabic Title", title, rightToLeft);
    const int arabicBody = AddStyle(u"Arabic Body", body, rightToLeft);
    Write();
    // The centre comes from Title. An alignment written here would override it.
    EXPECT_FALSE(GetParagraphProperties(arabicTitle).format.HasLogicalAlign());
    EXPECT_FALSE(GetParagraphProperties(body).format.HasLogicalAlign());
    const ParagraphFormat written = GetParagraphProperties(arabicBody).format;
    EXPECT_TRUE(written.HasLogicalAlign());
    EXPECT_EQ(written.GetLogicalAlign(), qro_common::JCValue::LEFT);

    // The same holds for a paragraph that is set from right to left itself. The alignment is left
    // out only under the centred style; it is written also where the style says left already.
    for (const int style : {title, body, address}) {
        rightToLeft.SetStyleIndex(style);
        EXPECT_EQ(Reopen(rightToLeft).format.HasLogicalAlign(), style != title);
    }
}

TEST_F(StyleSheetWriterTest, KeepsTheNumbersOfBuiltInStyles) {
    Style heading(Style::PARAGRAPH);
    heading.SetName(u"heading 2");
    heading.SetBuiltIn(true);
    const int headingIndex = document_.GetStyleManager().AddStyle(heading);
    const int own = AddStyle(Style::PARAGRAPH, u"Own", -1, 12);
    // Makes a style of the user the default, in a document where the built-in one doesn't exist.
    document_.GetStyleManager().SetDefaultStyleIndex(Style::PARAGRAPH, own);
    Write();
    // The default style takes the place of a missing one.
    EXPECT_EQ(context_->styles.Find(own), 0);
    EXPECT_EQ(context_->styles.Find(headingIndex), 2);
    EXPECT_EQ(GetStyle(headingIndex).stdf.base.GetSti(), 2u);
    // The first numbers belong to built-in styles and stay empty if the style is missing, so that
    // the others don't move up.
    EXPECT_FALSE(styles_.at(1) || styles_.at(13) || styles_.at(14));

    // A style of the user with the same name mustn't replace it when the file is opened.
    const int namesake = AddStyle(Style::PARAGRAPH, u"heading 2", -1, 12);
    AddStyle(Style::PARAGRAPH, u"Based on it", namesake, 12);
    Write();
    EXPECT_EQ(GetStyle(headingIndex).stdf.base.GetSti(), 2u);
    // The namesake loses only the identity of the built-in heading, not its place: it is written
    // as a style of the user.
    EXPECT_EQ(GetStyle(namesake).stdf.base.GetSti(),
              static_cast<uint32_t>(qro_write::StyleValue::USER_STYLE_ID));

    // Styles that are based on each other would never end.
    const int first = AddStyle(Style::PARAGRAPH, u"First", -1, 12);
    const int second = AddStyle(Style::PARAGRAPH, u"Second", first, 12);
    // Works on a copy and puts it back with SetStyle(). First could not name Second as its base
    // from the start, since Second didn't exist yet.
    Style loop = *document_.GetStyleManager().GetStyle(first);
    loop.SetBasedOnStyleIndex(second);
    document_.GetStyleManager().SetStyle(first, loop);
    Write();
    // The circle is cut at First, which loses its base, while Second keeps First as its own.
    EXPECT_EQ(GetStyle(first).stdf.base.GetIstdBase(), StdfBase::NO_STYLE);
    EXPECT_EQ(GetStyle(second).stdf.base.GetIstdBase(),
              static_cast<uint32_t>(*context_->styles.Find(first)));
    // Numbers below 15 are kept for built-in styles, apart from the default style that may take
    // number 0.
    EXPECT_GE(*context_->styles.Find(first), 15);

    // A reader takes the base first, and the next copy keeps that order.
    loop.SetBasedOnStyleIndex(AddStyle(Style::PARAGRAPH, u"Late", -1, 12));
    document_.GetStyleManager().SetStyle(first, loop);
    Write();
    // Late was added last but is needed by First, so the order of the document can't decide the
    // numbers: the base gets the lower one.
    EXPECT_LT(context_->styles.Find(loop.GetBasedOnStyleIndex()), context_->styles.Find(first));
}

TEST(RegionOperandTest, ShortensListsThatAreTooLong) {
    PrlWriter list;
    // The list begins with one colour in two forms, the old number here and the exact colour two
    // lines below, so the first can go without a loss.
    list.Add(sprmCIco, 6);
    list.Add(sprmCFBold, 1);
    list.Add(sprmCCv, 0xFF);
    // Goes just past the limit, by four bytes at most, as each size takes a code and two bytes of
    // operand.
    while (list.GetSize() <= RegionOperand::MAX_LIST)
        list.Add(sprmCHps, 20);
    const RegionOperand operand = RegionOperand::Make(1, list);
    ASSERT_LE(operand.grpprl.size(), RegionOperand::MAX_LIST);
    // Properties are taken out whole and no more of them than needed. With four bytes too many,
    // dropping the three of the old colour isn't enough, and one size of four bytes has to follow:
    // 4 - 3 - 4 leaves the list three bytes under the limit.
    EXPECT_GE(operand.grpprl.size(), RegionOperand::MAX_LIST - 4);
    // The older form of the colour goes first.
    EXPECT_EQ(PrlReader(qro_base::ByteReader(operand.grpprl)).ReadNext()->sprm, sprmCFBold);
}

}  // namespace
}  // namespace qro_write_filter

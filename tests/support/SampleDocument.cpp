/*
 * Builds two documents for tests through a DocumentBuilder: a small one with a mix of features,
 * and one of any length on small pages. The helpers at the top make formats that set one or two
 * properties, so that the rest is left to the styles and the document's defaults. Formats and
 * styles are added first, and the index that comes back is what paragraphs, runs, rows, cells and
 * later styles refer to, so each must be added before whatever names it. Content follows in
 * document order, between matching Begin and End calls.
 */
#include "support/SampleDocument.h"

#include "drawing/model/AutoShape.h"
#include "support/SmallPage.h"
#include "text/nodes/NodeType.h"
#include "write/model/Story.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/TableStyleOverride.h"

using namespace qro_write;
using qro_text::CnfStyle;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;

namespace test_support {

namespace {

RunFormat Size(float points) {
    RunFormat format;
    format.SetSize(points);
    return format;
}

// A size of 0 leaves the size unset, so the text keeps the one it inherits: Bold() adds only bold,
// Bold(16) sets both.
RunFormat Bold(float size = 0) {
    RunFormat format = size > 0 ? Size(size) : RunFormat();
    format.SetBold(RunFormat::TOGGLE_ON);
    return format;
}

RunFormat Italic() {
    RunFormat format;
    format.SetItalic(RunFormat::TOGGLE_ON);
    return format;
}

ParagraphFormat Indent(int left, int hanging) {
    ParagraphFormat format;
    format.SetLeft(left);
    format.SetHanging(static_cast<int16_t>(hanging));
    return format;
}

ParagraphFormat After(int spacing) {
    ParagraphFormat format;
    format.SetSpacingAfter(static_cast<uint16_t>(spacing));
    return format;
}

void AddList(DocumentBuilder& builder, int normal) {
    const int list =
        builder.AddList({{.paragraph = Indent(360, 360)}, {.paragraph = Indent(720, 400)}});
    ParagraphFormat first = After(0);
    first.SetNumberingRefIndex(builder.AddNumberingRef(list, 0));
    const int listStyle =
        builder.AddStyle(Style::PARAGRAPH, u"List Number", normal, {.paragraph = first});
    // Only the level: the list is that of the style below.
    ParagraphFormat second;
    second.SetNumberingRefIndex(builder.AddNumberingRef(-1, 1));
    const int subStyle =
        builder.AddStyle(Style::PARAGRAPH, u"List Number 2", listStyle, {.paragraph = second});

    ParagraphFormat format;
    format.SetStyleIndex(listStyle);
    builder.AddParagraph(u"one", builder.Add(format));
    format.SetStyleIndex(subStyle);
    builder.AddParagraph(u"one.one", builder.Add(format));
    // The object still holds the sub style, so this paragraph differs from the one before only by
    // its own left indent, 1000 where its list level has 720.
    format.SetLeft(1000);
    builder.AddParagraph(u"one.two", builder.Add(format));
}

void AddTable(DocumentBuilder& builder) {
    TableFormat bands;
    // Bands are one row high, so the rows below the first alternate between odd and even. The
    // conditions given to the rows further down follow this.
    bands.SetRowBandSize(1);
    const int base = builder.AddStyle(Style::TABLE, u"Table Base", -1,
                                      {.run = Size(9), .paragraph = After(0), .table = bands},
                                      {{TableStyleOverride::FIRST_ROW, {.run = Bold()}},
                                       {TableStyleOverride::FIRST_COLUMN, {.run = Size(7)}}});
    // Sets nothing for the table as a whole, only italic for odd bands. Size 9, the bold first row
    // and the first column in size 7 have to come from the base style.
    const int banded =
        builder.AddStyle(Style::TABLE, u"Table Banded", base, {},
                         {{TableStyleOverride::ODD_HORIZONTAL_BAND, {.run = Italic()}}});

    TableFormat table;
    table.SetStyleIndex(banded);
    // The look chooses which overrides of the style count. Vertical bands are switched off but
    // horizontal ones aren't, so the italic of the odd band can still show.
    TableLook look;
    look.SetFlag(TableLook::FIRST_ROW, true);
    look.SetFlag(TableLook::FIRST_COLUMN, true);
    look.SetFlag(TableLook::NO_VERTICAL_BANDING, true);
    table.SetLook(look);

    // A condition is the number of a bit, so one with the value 3 would give the mask 1 << 3 = 8.
    // Rows and cells state their conditions themselves, which must agree with where they really
    // stand in the table.
    const auto row = [&](CnfStyle::CONDITION condition) {
        RowFormat format;
        format.SetCnfStyle(CnfStyle(static_cast<uint16_t>(1 << condition)));
        return builder.Add(format);
    };
    CellFormat firstColumn;
    firstColumn.SetCnfStyle(CnfStyle(1 << CnfStyle::FIRST_COLUMN));
    const int firstCell = builder.Add(firstColumn);
    const int cell = builder.Add(CellFormat());

    builder.BeginTable(builder.Add(table), {2000, 3000});
    builder.BeginRow(row(CnfStyle::FIRST_ROW));
    // Two conditions meet in this cell: bold from the first row and size 7 from the first column.
    builder.AddCell(u"", firstCell);
    builder.AddCell(u"head", cell);
    builder.EndRow();
    builder.BeginRow(row(CnfStyle::ODD_HORIZONTAL_BAND));
    builder.AddCell(u"left", firstCell);
    builder.AddCell(u"odd", cell);
    builder.EndRow();
    builder.BeginRow(row(CnfStyle::EVEN_HORIZONTAL_BAND));
    builder.AddCell(u"left", firstCell);
    // Opened by hand because it holds more than one paragraph: text, a whole table, and text
    // again.
    builder.BeginCell(cell);
    builder.AddParagraph(u"even");
    // A table without a format in a cell of the other one.
    builder.BeginTable();
    builder.BeginRow();
    builder.AddCell(u"inner");
    builder.EndRow();
    builder.EndTable();
    // In Word's model a cell ends with a paragraph, so the inner table can't come last. The -1
    // gives no paragraph format; bold is set on the text directly.
    builder.AddParagraph(u"below", -1, builder.Add(Bold()));
    builder.EndCell();
    builder.EndRow();
    builder.EndTable();
}

}  // namespace

void BuildSampleDocument(Document& document) {
    DocumentBuilder builder(document);
    document.SetDefaultRunFormatIndex(builder.Add(Size(11)));
    document.SetDefaultParagraphFormatIndex(builder.Add(After(160)));

    // Sets nothing of its own, so text in this style shows the document's defaults: size 11 and a
    // spacing of 160 after.
    const int normal = builder.AddStyle(Style::PARAGRAPH, u"Normal");
    builder.SetDefaultStyle(normal);
    ParagraphFormat keep = After(80);
    keep.SetKeepNext(true);
    const int heading = builder.AddStyle(Style::PARAGRAPH, u"heading 1", normal,
                                         {.run = Bold(16), .paragraph = keep});
    // Replaces size 16 and the spacing of 80 by 13 and 40, while bold and keeping with the next
    // paragraph come down from heading 1.
    const int subheading = builder.AddStyle(Style::PARAGRAPH, u"heading 2", heading,
                                            {.run = Size(13), .paragraph = After(40)});
    const int strong = builder.AddStyle(Style::CHARACTER, u"Strong", -1, {.run = Bold()});

    ParagraphFormat styled;
    styled.SetStyleIndex(heading);
    builder.AddParagraph(u"Heading", builder.Add(styled));
    RunFormat emphasis;
    emphasis.SetStyleIndex(strong);
    styled.SetStyleIndex(subheading);
    builder.BeginParagraph(builder.Add(styled));
    builder.AddText(u"Sub");
    // Bold is a toggle: by the rules of OOXML, a paragraph style and a character style that both
    // set it cancel each other out. Here both do.
    builder.AddText(u"heading", builder.Add(emphasis));
    builder.EndParagraph();

    builder.BeginParagraph();
    builder.AddText(u"Plain, ");
    builder.AddText(u"strong", builder.Add(emphasis));
    builder.AddFootnote(u"A note.");
    builder.AddText(u" and commented");
    // 9 is the length of "commented", the word right before.
    builder.AddComment(u"A comment.", 9);
    builder.EndParagraph();
    // 0 to 7 spans "Heading", the text of the first paragraph.
    builder.AddBookmark(u"title", 0, 7);

    AddList(builder, normal);
    AddTable(builder);
    // A story in Word's model can't end with a table, so an empty paragraph closes it.
    builder.AddParagraph(u"");

    SectionProperties section;
    // The section knows its header by id, so the story must be there before the properties are
    // set.
    section.SetDefaultHeader(builder.AddStory(qro_text::NODE_HEADER, u"Page header").GetId());
    builder.SetSectionProperties(section);
}

// The length grows with the count; with 0 there are only the header, the page setup and the
// closing paragraph.
void AddChapters(DocumentBuilder& builder, int count) {
    const Story& header = builder.AddStory(qro_text::NODE_HEADER, u"");
    builder.AddPageNumber(header);
    builder.AddBoxedPageNumber(header, u"");
    builder.SetSectionProperties(MakeSmallPage(header.GetId()));
    for (int chapter = 0; chapter < count; ++chapter) {
        // The letter tells the chapters apart and starts over after 26: chapter 0 has a, 25 has z
        // and 26 has a again.
        builder.AddParagraph(std::u16string(400, u'a' + chapter % 26));
        builder.BeginParagraph();
        builder.AddText(u"Some words");
        builder.AddComment(u"A comment.", 5);
        builder.AddFootnote(u"A note.");
        builder.AddTextBox(builder.AddShape(2000, 800), u"boxed");
        builder.EndParagraph();
        builder.BeginTable(-1, {2000, 2000});
        for (int row = 0; row < 3; ++row) {
            builder.BeginRow();
            builder.AddCell(u"left");
            builder.AddCell(u"right");
            builder.EndRow();
        }
        builder.EndTable();
    }
    builder.AddParagraph(u"The end");
}

}  // namespace test_support

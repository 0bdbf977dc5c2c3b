/*
 * Builds small documents, saves them as DOC and DOCX and checks that the copies spell out what
 * other programs would not work out for themselves. The fixture keeps one open session that the
 * builder fills; SaveDoc reads its copy back into a new session, while SaveDocx keeps the package
 * open so that tests can search the XML of its parts. Some tests also import the DOCX copy again.
 * The checks therefore look at formats as they are stored in the copy, except where a style has to
 * be resolved first.
 */
#include <gtest/gtest.h>

#include <memory>
#include <regex>

#include "base/zip/ZipFile.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/shapes/ImageFill.h"
#include "ctrl/filter/ExportFilter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeFormats.h"
#include "openxml/OpenXMLImportUtils.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/SmallBitmaps.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/TextDirectionValue.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/TableStyleOverride.h"

namespace {

using qro_common::FillFormat;
using qro_common::ImageFill;
using qro_drawing::ImageFormat;
using qro_drawing::ShapeFormats;
using qro_graphics::Insets;
using qro_write_filter::WriteExportFilterFactory;
using test_support::TestFilterSession;

// Copies for programs that show less, or more, than this one does.
class ShownInCopies : public testing::Test {
protected:
    // Runs once before the first test of the suite, since the saves and the pictures need the
    // platform and the fonts.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Empties session_.ends first, so that a second save in the same test doesn't start with what
    // the first one left there. A failed assertion leaves only this method, and the caller goes
    // on.
    void Save(int format, const std::string& name) {
        session_.ends.clear();
        const std::unique_ptr<qro_filter::ExportFilter> filter(
            WriteExportFilterFactory().Create(format));
        filter->Init(&session_, new test_support::SmallBitmaps, folder_.GetPath(name), &session_);
        ASSERT_TRUE(filter->DoFilter());
    }
    // Opens the new package and keeps it in package_, where ReadPart finds it. A test that needs
    // more parts calls ReadPart after this.
    std::string SaveDocx(const std::string& part) {
        Save(WriteExportFilterFactory::DOCX, "copy.docx");
        package_ = std::make_unique<qro_base::ZipFile>(folder_.GetPath("copy.docx").c_str(), true);
        return ReadPart(part);
    }
    // Needs the package that SaveDocx has opened. The bytes become a string so that XML can be
    // searched and pictures can be written to a file.
    std::string ReadPart(const std::string& part) {
        const std::vector<uint8_t> bytes =
            qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(*package_, part);
        return {bytes.begin(), bytes.end()};
    }
    // The copy is imported into a session of its own, which the caller has to hold for as long as
    // it uses nodes or formats from it.
    std::unique_ptr<TestFilterSession> SaveDoc() {
        Save(WriteExportFilterFactory::DOC, "copy.doc");
        auto opened =
            std::make_unique<TestFilterSession>(folder_.GetPath("copy.doc"), folder_.GetPath());
        qro_write_filter::DocImportFilter filter;
        EXPECT_EQ(opened->Import(filter), 0);
        return opened;
    }

    // The order of these members matters: the session takes its paths from the folder and the
    // builder writes into the session's document. They are destroyed in reverse, so the package
    // goes before the folder that holds its file.
    test_support::TemporaryFolder folder_;
    TestFilterSession session_{folder_.GetPath("open.txt"), folder_.GetPath()};
    test_support::DocumentBuilder builder_{session_.document};
    std::unique_ptr<qro_base::ZipFile> package_;
};

// The colour of each pixel in the first row.
std::vector<uint32_t> GetRow(const qro_drawing::Image& picture) {
    // An undecodable picture gives an empty row, which fails the comparison instead of crashing
    // the test.
    const std::unique_ptr<qro_graphics::Bitmap> bitmap = qro_drawing::decodePicture(picture);
    if (!bitmap)
        return {};
    // Pixels are read as 32 bits each. The first row starts at the beginning of the buffer, so its
    // width is all that is needed.
    const auto* pixels = static_cast<const uint32_t*>(bitmap->GetPixels());
    return {pixels, pixels + bitmap->GetWidth()};
}

// Neither can say that a part of a fill's picture is cut away.
TEST_F(ShownInCopies, PicturesOfFillsAreCut) {
    constexpr uint32_t SHOWN = 0xFF00FF00;
    constexpr uint32_t SECRET = 0xFF0000FF;
    // One row of four pixels, so that a quarter of the width is exactly one pixel. The two outer
    // ones are those that a cut must remove.
    uint32_t pixels[] = {SECRET, SHOWN, SHOWN, SECRET};
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(
            pixels, 4, 1, qro_graphics::BitmapType::ARGB_8888, sizeof(pixels)));
    auto& drawings = session_.document.GetDrawingGroupContainer();
    ImageFormat format;
    format.SetImageIndex(drawings.GetImageManager().AddImage(qro_drawing::encodePicture(*bitmap)));
    // Taken from the stored picture and not from the array above, so that whatever encoding does
    // to the colours is the same on both sides of the comparisons.
    const std::vector<uint32_t> whole =
        GetRow(*drawings.GetImageManager().GetImage(format.GetImageIndex()));
    builder_.BeginParagraph();
    qro_write::ShapePosition floating;
    floating.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    // A margin and a cut, the same once more, and all of it.
    for (const Insets& crop : {Insets(0, 0.25f, 0, 0.25f), Insets(0, 0.25f, 0, 0.25f), Insets(),
                               Insets(0, -0.25f, 0, 0.5f)}) {
        // The same format serves all four shapes, so the third has to clear the crop that the
        // second has left in it.
        if (crop != Insets())
            format.SetCrop(crop);
        else
            format.ClearCrop();
        ImageFill picture;
        picture.SetMode(ImageFill::STRETCH);
        // The crop is part of the registered image format, not of the picture. The fill refers to
        // both, and a reader that looks only at the picture would show all of it.
        picture.SetImageFormatIndex(drawings.GetFormatManager().GetImageFormats().Register(format));
        FillFormat fill;
        fill.SetFillType(FillFormat::PICTURE);
        fill.SetImageId(format.GetImageIndex());
        fill.SetImageFill(picture);
        ShapeFormats(builder_.AddShape(1000, 1000, &floating), drawings.GetFormatManager())
            .Set(fill);
    }
    builder_.EndParagraph();
    const std::vector<uint32_t> shown = {whole[1], whole[2]};
    // The second and fourth insets are left and right. 0.25 on both sides leaves pixels 1 and 2.
    // The last crop has -0.25 on the left, which adds an empty pixel, and 0.5 on the right, which
    // takes two away: 4 + 1 - 2 = 3 pixels, the first of them 0.
    const std::vector<uint32_t> rows[] = {shown, shown, whole, {0, whole[0], whole[1]}};

    const std::unique_ptr<TestFilterSession> doc = SaveDoc();
    const auto& copied = doc->document.GetDrawingGroupContainer();
    const auto& nodes = doc->document.GetMainStory()->GetShapeNodeList();
    // Has to hold before the loop, which uses the same index for the shapes and for the expected
    // rows.
    ASSERT_EQ(nodes.size(), std::size(rows));
    for (size_t i = 0; i < nodes.size(); ++i) {
        const auto* fill =
            ShapeFormats(*copied.FindShape(nodes[i]->GetShapeId()), copied.GetFormatManager())
                .Get<FillFormat>();
        // Only the picture is looked at, not any crop beside it: its own pixels must already be
        // the cut ones.
        const qro_drawing::Image* image =
            fill ? copied.GetImageManager().GetImage(fill->GetImageId()) : nullptr;
        ASSERT_TRUE(image) << i;
        EXPECT_EQ(GetRow(*image), rows[i]) << i;
    }

    const std::string text = SaveDocx("word/document.xml");
    const std::string links = ReadPart("word/_rels/document.xml.rels");
    // Moves on behind each fill that was found, so that every pass gets the next one, in the order
    // in which the shapes were added.
    size_t place = 0;
    for (const std::vector<uint32_t>& row : rows) {
        const std::string begin = "<v:fill r:id=\"";
        place = text.find(begin, place);
        ASSERT_NE(place, std::string::npos) << text;
        place += begin.size();
        const std::string id = text.substr(place, text.find('"', place) - place);
        // Goes from the fill's id to its relationship and takes the first target after that id,
        // which relies on Id being written before Target. The sizeof counts the terminating zero,
        // hence - 1 to land on the first character of the target.
        const size_t target =
            links.find("Target=\"", links.find("Id=\"" + id + '"')) + sizeof("Target=\"") - 1;
        // Targets are relative to the folder of the document part, so word/ is put in front.
        const std::string file =
            ReadPart("word/" + links.substr(target, links.find('"', target) - target));
        // The picture reader takes a path, so the part goes through a file that each pass
        // overwrites.
        folder_.Write("picture.png", file);
        const auto image = qro_drawing::readPictureFile(folder_.GetPath("picture.png"));
        ASSERT_TRUE(image) << links;
        EXPECT_EQ(GetRow(*image), row) << id;
    }
}

// Others leave out what says that it is hidden, although text in it is to be seen.
TEST_F(ShownInCopies, RowsWithVisibleTextAreNotHidden) {
    qro_write::RowFormat hiddenRow;
    hiddenRow.SetHidden(qro_text::RunFormat::TOGGLE_ON);
    qro_text::RunFormat hiddenText;
    hiddenText.SetVanish(qro_text::RunFormat::TOGGLE_ON);
    builder_.BeginTable();
    // Both rows are marked as hidden. The text of the first has format 0 and is visible, that of
    // the second is hidden, so only the second row may stay hidden in the copies.
    for (const int run : {0, builder_.Add(hiddenText)}) {
        builder_.BeginRow(builder_.Add(hiddenRow));
        builder_.BeginCell();
        // The child after the text run gets the same format, so that nothing in the second
        // paragraph is left visible.
        builder_.AddParagraph(u"text", -1, run).GetChildNode(1)->SetFormatIndex(run);
        builder_.EndCell();
        builder_.EndRow();
    }
    builder_.EndTable();
    builder_.AddParagraph(u"end");

    const std::string text = SaveDocx("word/document.xml");
    // Splits the text at the second row. The mark of a hidden row must be missing before that
    // point and present after it; hidden text has an element of another name and can't be mistaken
    // for it.
    const size_t second = text.find("<w:tr>", text.find("<w:tr>") + 1);
    EXPECT_EQ(text.substr(0, second).find("<w:hidden/>"), std::string::npos) << text;
    EXPECT_NE(text.find("<w:hidden/>", second), std::string::npos) << text;

    const std::unique_ptr<TestFilterSession> doc = SaveDoc();
    const qro_text::Node* table = doc->document.GetMainStory()->GetRootNode();
    // Goes down through first children, as the table is the first thing in the document.
    while (table->GetNodeType() != qro_text::NODE_TABLE)
        table = static_cast<const qro_text::CompositeNode*>(table)->GetChildNode(0);
    const auto& rows = static_cast<const qro_text::CompositeNode&>(*table);
    ASSERT_EQ(rows.GetChildCount(), 2);
    for (int row = 0; row < 2; ++row) {
        const int format = rows.GetChildNode(row)->GetFormatIndex();
        const auto& formats = doc->document.GetFormatManager().GetRowFormats();
        // A row without a format has a negative index, which counts as not hidden.
        EXPECT_EQ(format >= 0 && formats.Get(format)->GetHidden(), row == 1) << row;
    }
}

// Whose cells don't say that their text runs as that of the page.
TEST_F(ShownInCopies, TablesOnPagesWithVerticalText) {
    using qro_text::TextDirectionValue;
    qro_write::SectionProperties page;
    builder_.SetSectionProperties(page);
    const int directions[] = {TextDirectionValue::LR_TB, TextDirectionValue::TB_RL,
                              TextDirectionValue::BT_LR};
    for (const int direction : directions) {
        page.SetTextDirection(direction);
        // The first page uses the section that is there from the start; only the turned ones begin
        // a new one.
        if (direction != TextDirectionValue::LR_TB)
            builder_.BeginSection(page);
        builder_.BeginTable();
        builder_.BeginRow();
        builder_.AddCell(u"as the page");
        // After a cell without a direction come two with their own. One of these may equal the
        // direction of the page, which is what the expected texts below depend on.
        for (const int own : {TextDirectionValue::LR_TB, TextDirectionValue::TB_RL_V}) {
            qro_write::CellFormat cell;
            cell.SetTextFlow(own);
            builder_.AddCell(u"own", builder_.Add(cell));
        }
        builder_.EndRow();
        builder_.EndTable();
    }
    // Of the cells of each page; "-" is none.
    const auto readDirections = [](qro_write::Document& document) {
        std::string directions;
        const qro_text::CompositeNode& body = *document.GetMainStory()->GetRootNode();
        const auto getChild = [](const qro_text::Node* parent, int index) {
            return static_cast<const qro_text::CompositeNode*>(parent)->GetChildNode(index);
        };
        for (int page = 0; page < body.GetChildCount(); ++page) {
            // From the page to its first table and on to the first row, which is the only one.
            const qro_text::Node* row = getChild(getChild(getChild(&body, page), 0), 0);
            for (int cell = 0; cell < 3; ++cell) {
                const qro_write::CellFormat* format =
                    qro_common::Find(document.GetFormatManager().GetCellFormats(),
                                     getChild(row, cell)->GetFormatIndex());
                const bool isSet = format && format->HasTextFlow();
                directions += isSet ? std::to_string(format->GetTextFlow()) : "-";
            }
        }
        return directions;
    };

    const std::string body = SaveDocx("word/document.xml");
    std::string written;
    // Gives one match for each cell: the lookahead keeps it from passing the start of a paragraph,
    // so it ends either at a direction, which is captured, or at the cell's first paragraph with
    // an empty capture.
    const std::regex cell(
        "<w:tc>(?:(?!<w:p[ >]).)*?(?:w:textDirection w:val=\"(\\w+)\"|<w:p[ >/])");
    for (std::sregex_iterator it(body.begin(), body.end(), cell), end; it != end; ++it)
        written += (*it)[1].str() + ' ';
    // The text starts with a space because the first cell, on a horizontal page, has no direction
    // written. The cells that follow the turned pages do get one, tbRl and btLr.
    EXPECT_EQ(written, " lrTb tbRlV tbRl lrTb tbRlV btLr lrTb tbRlV ");

    // Cells that do follow when the page changes.
    const std::string expected = "--4-0--04";
    // The temporary session lives until the end of the whole expression, which is long enough as
    // the result is a string of its own.
    EXPECT_EQ(readDirections(SaveDoc()->document), expected);
    TestFilterSession opened(folder_.GetPath("copy.docx"), folder_.GetPath());
    qro_write_filter::DocxImportFilter filter;
    EXPECT_EQ(opened.Import(filter), 0);
    EXPECT_EQ(readDirections(opened.document), expected);
}

// A style turns the cells of its tables, and some of them say otherwise.
TEST_F(ShownInCopies, CellsOfStylesThatTurnText) {
    using qro_text::TextDirectionValue;
    const auto turned = [](int direction) {
        qro_write::CellFormat cell;
        cell.SetTextFlow(direction);
        return cell;
    };
    const test_support::StyleFormats upwards = {.cell = turned(TextDirectionValue::BT_LR)};
    const int whole = builder_.AddStyle(qro_write::Style::TABLE, u"Whole", -1, upwards);
    // Unlike Whole, this style turns only the cells of the first row. That needs the FIRST_ROW
    // flag in the look of the table below, and the single row of each table is its first.
    const int head = builder_.AddStyle(qro_write::Style::TABLE, u"Head", -1, {},
                                       {{qro_write::TableStyleOverride::FIRST_ROW, upwards}});
    qro_write::SectionProperties page;
    builder_.SetSectionProperties(page);
    for (const int direction : {TextDirectionValue::LR_TB, TextDirectionValue::TB_RL}) {
        page.SetTextDirection(direction);
        if (direction != TextDirectionValue::LR_TB)
            builder_.BeginSection(page);
        for (const int style : {whole, head}) {
            qro_write::TableFormat table;
            table.SetStyleIndex(style);
            qro_write::TableLook look;
            look.SetFlag(qro_write::TableLook::FIRST_ROW, true);
            table.SetLook(look);
            builder_.BeginTable(builder_.Add(table));
            builder_.BeginRow();
            builder_.AddCell(u"as the style");
            builder_.AddCell(u"usual", builder_.Add(turned(TextDirectionValue::LR_TB)));
            builder_.EndRow();
            builder_.EndTable();
            // Keeps the two tables apart, so that each stays a table with its own style.
            builder_.AddParagraph(u"between");
        }
    }
    // Of all cells, as they are shown.
    const auto readDirections = [](qro_write::Document& document) {
        std::string directions;
        qro_write_filter::WriteFormatResolveHandler resolver(document);
        // A lambda can't name itself, so it gets itself as an argument. The return type has to be
        // written out, as it can't be deduced from a body that calls itself.
        const auto visit = [&](const auto& self, const qro_text::CompositeNode& parent) -> void {
            for (int index = 0; index < parent.GetChildCount(); ++index) {
                const qro_text::Node& child = *parent.GetChildNode(index);
                // Stays pushed while the children are visited, so at a cell the resolver knows the
                // table and the row around it and can take their style into account.
                const qro_filter::PushedNode pushed(resolver, &child);
                if (child.GetNodeType() == qro_text::NODE_CELL)
                    directions += std::to_string(resolver.GetCellResolver().GetTextFlow());
                else if (child.GetNodeType() != qro_text::NODE_PARAGRAPH && !child.IsLeaf())
                    self(self, static_cast<const qro_text::CompositeNode&>(child));
            }
        };
        visit(visit, *document.GetMainStory()->GetRootNode());
        return directions;
    };
    // Two pages with two tables of two cells. The first cell has 2, BT_LR, from the style, and the
    // second has 0, LR_TB, of its own, whatever the direction of the page is.
    const std::string expected = "20202020";
    // Checks the document before it is saved. If this fails, the comparisons with the copies would
    // mean nothing.
    ASSERT_EQ(readDirections(session_.document), expected);
    EXPECT_EQ(readDirections(SaveDoc()->document), expected);
    SaveDocx("word/document.xml");
    TestFilterSession opened(folder_.GetPath("copy.docx"), folder_.GetPath());
    qro_write_filter::DocxImportFilter filter;
    EXPECT_EQ(opened.Import(filter), 0);
    EXPECT_EQ(readDirections(opened.document), expected);
}

// Others don't ask the style for the rest of a frame, and show it elsewhere.
TEST_F(ShownInCopies, FramesAreComplete) {
    using qro_write::AnchorValue;
    using qro_write::Frame;
    auto& frames = session_.document.GetFormatManager().GetFrames();
    const auto makeFormat = [&](const Frame& frame) {
        qro_text::ParagraphFormat format;
        format.SetFrameIndex(frames.Register(frame));
        return format;
    };
    Frame whole;
    whole.SetVerticalAnchor(AnchorValue::PARAGRAPH);
    whole.SetX(721);
    Frame part;
    part.SetWidth(3000);
    // The paragraph's own frame has only a width; the anchor and the position are in the frame of
    // its style.
    qro_text::ParagraphFormat paragraph = makeFormat(part);
    paragraph.SetStyleIndex(builder_.AddStyle(qro_write::Style::PARAGRAPH, u"Framed", -1,
                                              {.paragraph = makeFormat(whole)}));
    builder_.AddParagraph(u"aside", builder_.Add(paragraph));
    builder_.AddParagraph(u"end");

    const std::unique_ptr<TestFilterSession> doc = SaveDoc();
    const qro_text::Node* first = doc->document.GetMainStory()->GetRootNode();
    while (first->GetNodeType() != qro_text::NODE_PARAGRAPH)
        first = static_cast<const qro_text::CompositeNode*>(first)->GetChildNode(0);
    const qro_write::FormatManager& formats = doc->document.GetFormatManager();
    // Asks the paragraph's own format and not a resolver, so values that were left to the style
    // would be missing here.
    const int index = formats.GetParagraphFormats().Get(first->GetFormatIndex())->GetFrameIndex();
    // A negative index means no frame, and the lookup below needs a real one.
    ASSERT_GE(index, 0);
    const Frame& read = *formats.GetFrames().Get(index);
    EXPECT_EQ(read.GetWidth(), 3000);
    EXPECT_EQ(read.GetX(), 721);
    EXPECT_EQ(read.GetVerticalAnchor(), AnchorValue::PARAGRAPH);
}

}  // namespace

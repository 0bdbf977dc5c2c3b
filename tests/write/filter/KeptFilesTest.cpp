/*
 * Saves documents as DOCX and searches the saved archive for content that has to survive the round
 * trip: inserted files, embedded fonts, drawings, properties, theme colours, text effects and
 * building blocks. Copy writes a package from strings, imports it and passes the session to Save,
 * while tests that build or edit a document in memory call Save themselves. Save leaves the new
 * archive in saved_, which GetPart, Follow and DescribeBody read, so a save has to come before
 * them and they see the latest one.
 */
#include <regex>

#include <gtest/gtest.h>

#include "ctrl/filter/ExportFilter.h"
#include "openxml/OpenXMLImportUtils.h"
#include "platform/StartUp.h"
#include "support/EditedDocument.h"
#include "support/SmallPicture.h"
#include "support/StoryPart.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/InsertedFile.h"
#include "write/model/formats/TextEffects.h"

namespace {

using qro_filter::IFilterListener;
using qro_write_filter::WriteExportFilterFactory;
using test_support::StoryPart;
using test_support::TestFilterSession;
using test_support::TestPackage;

// The three attributes are written in the order Id, Type, Target. The last piece of the type is
// the kind that Follow reports, so the expected strings repeat the word given here.
std::string Link(const std::string& id, const std::string& type, const std::string& target) {
    return "<Relationship Id=\"" + id +
           "\" Type=\"http://schemas.openxmlformats.org/officeDocument/2006/relationships/" + type +
           "\" Target=\"" + target + "\"/>";
}

std::string LinkOutside(const std::string& id, const std::string& type, const std::string& target) {
    // The target is pasted between quotes by Link, so this text closes the quote early and leaves
    // the last one open for Link to close. The target x becomes Target="x" TargetMode="External".
    return Link(id, type, target + "\" TargetMode=\"External");
}

// What a document brings that only other programs use must be in its copy.
class KeptFiles : public testing::Test {
protected:
    // Runs once before the first test of the suite, as the tests share what is started here.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Opens a package with this document part, and saves it. The links are those of that part.
    void Copy(const std::string& document, const std::string& links, TestPackage::Parts parts) {
        // These three entries replace whatever the caller put under the same names. The map was
        // passed by value, so the caller's own copy stays as it was, which HoldBuildingBlocks uses
        // to compare parts afterwards.
        parts["word/document.xml"] = StoryPart::Wrap("w:document", document);
        parts["word/_rels/document.xml.rels"] = "<Relationships>" + links + "</Relationships>";
        // Just the htm extension and the main document get a content type. Tests that look for the
        // types of fonts or SVG pictures in the saved package therefore see entries that the
        // export added.
        parts["[Content_Types].xml"] =
            R"(<Types><Default Extension="htm" ContentType="text/html"/>)"
            R"(<Override PartName="/word/document.xml" ContentType="application/)"
            R"(vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>)";
        const TestPackage package(parts);
        TestFilterSession session(package.GetPath(), folder_.GetPath());
        qro_write_filter::DocxImportFilter import;
        // ASSERT macros return from the function they stand in, which is why Copy and Save return
        // void. After a failed import nothing is saved.
        ASSERT_EQ(session.Import(import), IFilterListener::SUCCESS);
        Save(session);
    }

    // Takes the base type so that both an imported session and one from EditedDocument fit. The
    // listener is a separate session that has no document of its own here.
    void Save(qro_filter::DocumentSession& session) {
        TestFilterSession listener("");
        const std::unique_ptr<qro_filter::ExportFilter> filter(
            WriteExportFilterFactory().Create(WriteExportFilterFactory::DOCX));
        const std::string path = folder_.GetPath("saved.docx");
        session.SetStoragePath(folder_.GetPath());
        filter->Init(&session, nullptr, path, &listener);
        ASSERT_TRUE(filter->DoFilter());
        // Each save writes the same path, so the archive is opened anew once the filter is done.
        // Reading through an object from an earlier save would mix its old directory with the new
        // file.
        saved_ = std::make_unique<qro_base::ZipFile>(path.c_str(), true);
    }

    std::string GetPart(const std::string& name) const {
        const std::vector<uint8_t> bytes =
            qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(*saved_, name);
        return {bytes.begin(), bytes.end()};
    }

    // What the relationship of a saved part leads to: its kind, then the content, or the address.
    std::string Follow(const std::string& part, const std::string& id) const {
        // For word/document.xml the slash is at 4, so the name starts at 5 and the links are in
        // word/_rels/document.xml.rels. Without a slash, npos + 1 wraps to 0 and the folder is
        // empty.
        const size_t slash = part.rfind('/') + 1;
        // Has to be a named string: the match below holds iterators into it, which a temporary
        // would leave dangling.
        const std::string links =
            GetPart(part.substr(0, slash) + "_rels/" + part.substr(slash) + ".rels");
        std::smatch link;
        // Expects Id, Type and Target in this order with single blanks between them. Group 1 is
        // the last piece of the type, group 2 the target, and group 3 matches just for links that
        // lead outside. The kind may hold only word characters, so a type such as core-properties
        // gives "nothing".
        if (!std::regex_search(links, link,
                               std::regex("Id=\"" + id + "\" Type=\"[^\"]*/(\\w+)\" Target=\"" +
                                          "([^\"]*)\"( TargetMode=\"External\")?")))
            return "nothing";
        // An outside link gives its address, as in "subDocument at Chapter 1.docx". An inner one
        // gives the content of its target, which is looked up under word/ whatever folder the part
        // is in.
        return link[1].str() + " " +
               (link[3].matched ? "at " + link[2].str() : GetPart("word/" + link[2].str()));
    }

    // The texts of the saved body, and between them the files, in their order.
    std::string DescribeBody() const {
        const std::string body = GetPart("word/document.xml");
        // Group 1 is a text, groups 2 and 3 are the kind of file and its link. The start of a
        // table cell matches without a group and becomes a bar. Paragraph ends leave no trace, and
        // a text element with attributes isn't found.
        const std::regex item(R"re(<w:t>([^<]*)|<w:(altChunk|subDoc) r:id="(\w+)"|<w:tc>)re");
        std::string order;
        for (std::sregex_iterator found(body.begin(), body.end(), item), end; found != end;
             ++found) {
            const std::smatch& match = *found;
            // Group 2 is asked first, then group 1; what is left can only be a cell. A text
            // "Cover" followed by a file whose content is "order" gives Cover[aFChunk order].
            order += match[2].matched   ? "[" + Follow("word/document.xml", match[3]) + "]"
                     : match[1].matched ? match[1].str()
                                        : "|";
        }
        return order;
    }

    // Declared before the archive, so that the archive, which lies in this folder, is destroyed
    // first.
    test_support::TemporaryFolder folder_;
    // Null until the first Save.
    std::unique_ptr<qro_base::ZipFile> saved_;
};

TEST_F(KeptFiles, StandWhereTheyStood) {
    const auto paragraph = [](const std::string& text) {
        return "<w:p><w:r><w:t>" + text + "</w:t></w:r></w:p>";
    };
    const std::string order = "<w:altChunk r:id=\"a\"/>";
    const std::string terms =
        "<w:altChunk r:id=\"b\"><w:altChunkPr><w:matchSrc/></w:altChunkPr></w:altChunk>";
    // A target with a leading slash counts from the root of the package, so b leads to t/b.htm,
    // while order.htm is sought under word/. The link named missing leads to a part that no
    // package here has.
    const std::string links = Link("a", "aFChunk", "order.htm") + Link("b", "aFChunk", "/t/b.htm") +
                              Link("missing", "aFChunk", "gone.htm") +
                              LinkOutside("c", "subDocument", "Chapter 1.docx");
    // The files stand in front of text, behind it, alone, before the section properties, in a cell
    // and next to each other, where they must keep their order. In the last case one link has no
    // part and one element has no link at all: both vanish and the text around them stays.
    const struct {
        std::string body;
        std::string saved;
    } cases[] = {
        {paragraph("Cover") + terms + order + paragraph("Last"),
         "Cover[aFChunk terms][aFChunk order]Last"},
        {order, "[aFChunk order]"},
        {paragraph("Cover") + order + "<w:sectPr/>", "Cover[aFChunk order]"},
        {order + "<w:tbl><w:tr><w:tc>" + paragraph("x") + "</w:tc><w:tc>" + paragraph("y") + terms +
             "<w:p/></w:tc></w:tr></w:tbl>" + paragraph("z"),
         "[aFChunk order]|x|y[aFChunk terms]z"},
        {paragraph("a") + "<w:p><w:subDoc r:id=\"c\"/></w:p>" + paragraph("b"),
         "a[subDocument at Chapter 1.docx]b"},
        {paragraph("a") + "<w:altChunk r:id=\"missing\"/><w:altChunk/>" + paragraph("b"), "ab"},
    };
    for (const auto& [body, saved] : cases) {
        Copy("<w:body>" + body + "</w:body>", links,
             {{"word/order.htm", "order"}, {"t/b.htm", "terms"}});
        EXPECT_EQ(DescribeBody(), saved) << body;
    }
    // One more copy with a single file, since DescribeBody shows neither the properties of a file
    // nor its type. The part from t/b.htm is expected under word/ with a new name, and text/html
    // must be declared for that name.
    Copy("<w:body>" + terms + "</w:body>", links, {{"t/b.htm", "terms"}});
    EXPECT_NE(GetPart("word/document.xml").find("<w:altChunkPr><w:matchSrc/>"), std::string::npos);
    EXPECT_NE(GetPart("[Content_Types].xml").find("\"/word/afchunk1.htm\" ContentType=\"text/html"),
              std::string::npos);
}

// People type in front of them and behind, and take that back.
TEST_F(KeptFiles, StayWhileTextIsEdited) {
    using qro_write_ctrl::ActionId;
    test_support::EditedDocument edited;
    // The positions below count "one" as 0 to 2, its paragraph end as 3 and "two" as 4 to 6.
    edited.builder.AddParagraph(u"one");
    edited.builder.AddParagraph(u"two");
    edited.Open();
    qro_write::Story& story = *edited.session.GetDocument()->GetMainStory();
    auto file = std::make_shared<qro_write::InsertedFile>();
    // The file has an address and no content, so it must be saved as a link that leads outside.
    file->address = u"http://a/b";
    auto kept = std::make_shared<qro_write::KeptRange>();
    kept->kind = qro_write::KeptRange::FILE_BEFORE;
    kept->file = file;
    auto place = std::make_unique<qro_write::Bookmark>(qro_write::makeKeptName());
    place->SetKept(kept);
    // An empty range at 4, the start of "two". The file belongs in front of that paragraph.
    qro_text::NodeUtils::MakeNodeRange(*story.GetRootNode(), 4, 4, place->GetRange());
    // After release() the pointer in place is null, so name, kept data and range must be set
    // before this line.
    story.ConfirmBookmarkManager().AddBookmark(place.release());
    story.GetBookmarkManager()->UpdateBookmarks();

    // Text typed at 4 lands behind the file and text typed at 3 in front of it. Emptying either
    // paragraph leaves the file alone. Deleting 1 to 6 takes "ne", the paragraph end and "tw", and
    // with them the file between, so "oo" remains.
    const struct {
        int start;
        int end;
        std::u16string text;
        std::string saved;
    } edits[] = {
        {4, 4, u"x", "one[aFChunk at http://a/b]xtwo"},
        {3, 3, u"y", "oney[aFChunk at http://a/b]two"},
        {4, 7, u"", "one[aFChunk at http://a/b]"},
        {4, 4, u"\n", "one[aFChunk at http://a/b]two"},
        {3, 3, u"\n", "one[aFChunk at http://a/b]two"},
        {0, 3, u"", "[aFChunk at http://a/b]two"},
        {1, 6, u"", "oo"},
    };
    for (const auto& [start, end, text, saved] : edits) {
        edited.Select(start, end);
        // Taken before the edit, as it is what ExpectReversible compares with.
        const std::string before = edited.Describe();
        edited.Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()), 0,
                   false, true);
        edited.ExpectReversible(before);
        Save(edited.session);
        EXPECT_EQ(DescribeBody(), saved) << start << " " << end;
        // Each edit counts from the same "one" and "two", so this step must bring them back for
        // the next round. It also shows that the file returns to its place, even after the edit
        // that deleted it.
        ASSERT_TRUE(edited.Run(ActionId::UNDO, 1, true));
        Save(edited.session);
        EXPECT_EQ(DescribeBody(), "one[aFChunk at http://a/b]two") << start << " " << end;
    }
}

TEST_F(KeptFiles, HoldFontsAndTheTemplate) {
    // The italic font names a link that doesn't exist and must be dropped, while its two
    // neighbours stay. A font file can only be read with its key, so key and bytes have to come
    // through unchanged and together.
    const std::string fonts =
        R"(<w:font w:name="Kept Font"><w:embedRegular r:id="f" w:fontKey="{1-2}"/>)"
        R"(<w:embedBold r:id="g" w:fontKey="{3-4}" w:subsetted="1"/><w:embedItalic r:id="none"/>)"
        R"(</w:font><w:font w:name="Other"/>)";
    Copy("<w:body><w:p/></w:body>",
         Link("t", "fontTable", "fontTable.xml") + Link("s", "settings", "settings.xml"),
         {{"word/fontTable.xml", StoryPart::Wrap("w:fonts", fonts)},
          {"word/_rels/fontTable.xml.rels", "<Relationships>" + Link("f", "font", "fonts/a.odttf") +
                                                Link("g", "font", "fonts/b.odttf") +
                                                "</Relationships>"},
          {"word/fonts/a.odttf", "regular"},
          {"word/fonts/b.odttf", "bold"},
          {"word/settings.xml",
           StoryPart::Wrap("w:settings", R"(<w:attachedTemplate r:id="x"/><w:linkStyles/>)")},
          {"word/_rels/settings.xml.rels",
           "<Relationships>" + LinkOutside("x", "attachedTemplate", "file:///C:\\a%20b.dotx") +
               "</Relationships>"}});
    const std::string saved = GetPart("word/fontTable.xml");
    // The links f and g are numbered anew as rId1 and rId2. The end tag right behind the bold
    // entry proves that no italic one was written.
    EXPECT_NE(
        saved.find(R"(<w:embedRegular r:id="rId1" w:fontKey="{1-2}"/>)"
                   R"(<w:embedBold r:id="rId2" w:fontKey="{3-4}" w:subsetted="1"/></w:font>)"),
        saved.npos)
        << saved;
    // A swap of the two files would keep the elements above intact, so the content behind each
    // link is checked too.
    EXPECT_EQ(Follow("word/fontTable.xml", "rId1"), "font regular");
    EXPECT_EQ(Follow("word/fontTable.xml", "rId2"), "font bold");
    EXPECT_NE(GetPart("[Content_Types].xml").find("Extension=\"odttf\""), std::string::npos);
    EXPECT_NE(
        GetPart("word/settings.xml").find(R"(<w:attachedTemplate r:id="rId1"/><w:linkStyles/>)"),
        std::string::npos);
    // The address must keep its backslash and its %20: decoding or encoding it again would lead to
    // another file.
    EXPECT_EQ(Follow("word/settings.xml", "rId1"), "attachedTemplate at file:///C:\\a%20b.dotx");
}

// A picture that was made from a drawing, and what lists of objects call it.
TEST_F(KeptFiles, HoldDrawingsBehindPictures) {
    // The picture has a bitmap under p, and an SVG drawing under v in an extension of the same
    // blip. A second extension marks it as decorative.
    const std::string picture =
        R"(<w:body><w:p><w:r><w:drawing><wp:inline><wp:docPr id="1" name="Team photo">)"
        R"(<a:extLst><a:ext uri="{C183D7F6-B498-43B3-948B-1728B52AA6E4}"><d:decorative)"
        R"( xmlns:d="http://schemas.microsoft.com/office/drawing/2017/decorative" val="1"/>)"
        R"(</a:ext></a:extLst></wp:docPr><a:graphic><a:graphicData><pic:pic)"
        R"( xmlns:pic="http://schemas.openxmlformats.org/drawingml/2006/picture"><pic:blipFill>)"
        R"(<a:blip r:embed="p"><a:extLst><a:ext uri="{96DAC541-7B7A-43D3-8B79-37D633B846F1}">)"
        R"(<s:svgBlip xmlns:s="http://schemas.microsoft.com/office/drawing/2016/SVG/main")"
        R"( r:embed="v"/></a:ext></a:extLst></a:blip></pic:blipFill></pic:pic></a:graphicData>)"
        R"(</a:graphic></wp:inline></w:drawing></w:r></w:p></w:body>)";
    Copy(picture, Link("p", "image", "media/a.bmp") + Link("v", "image", "media/a.svg"),
         {{"word/media/a.bmp", test_support::MakeSmallPicture()}, {"word/media/a.svg", "<svg/>"}});
    const std::string saved = GetPart("word/document.xml");
    std::smatch drawing;
    // Links are numbered anew on saving, so the id is taken from the saved element and then
    // followed. The prefix s of the source is expected as asvg, and d below as adec.
    ASSERT_TRUE(
        std::regex_search(saved, drawing, std::regex("<asvg:svgBlip [^>]*r:embed=\"(\\w+)\"")))
        << saved;
    // Comparing the content shows that the link leads to the drawing and not to the bitmap.
    EXPECT_EQ(Follow("word/document.xml", drawing[1]), "image <svg/>");
    EXPECT_NE(GetPart("[Content_Types].xml").find("image/svg+xml"), std::string::npos);
    EXPECT_TRUE(std::regex_search(
        saved, std::regex("<wp:docPr id=\"1\" name=\"Team photo\"><a:extLst .*<adec:decorative "
                          "[^>]*val=\"1\"/>.*</wp:docPr>")))
        << saved;
}

TEST_F(KeptFiles, HoldPropertiesOfTheDocument) {
    // Properties hang on the package and not on the document part, so this test brings the links
    // of the root as well. The parts lie in the root here and are expected under docProps/ after
    // saving.
    const std::string links = "<Relationships>" + Link("d", "officeDocument", "word/document.xml") +
                              Link("c", "core-properties", "core.xml") +
                              Link("e", "extended-properties", "app.xml") + "</Relationships>";
    Copy("<w:body><w:p><w:r><w:pgNum/></w:r></w:p></w:body>", "",
         {{"_rels/.rels", links},
          {"core.xml",
           "<cp:coreProperties xmlns:cp=\"c\" xmlns:dc=\"d\"><cp:contentStatus>Final"
           "</cp:contentStatus><dc:language>de</dc:language><cp:version>2.1</cp:version>"
           "</cp:coreProperties>"},
          {"app.xml", "<Properties><Template>Letter.dotx</Template></Properties>"}});
    // One search for all three elements also demands that they follow each other directly in this
    // order.
    EXPECT_NE(GetPart("docProps/core.xml")
                  .find("<cp:contentStatus>Final</cp:contentStatus><dc:language>de</dc:language>"
                        "<cp:version>2.1</cp:version>"),
              std::string::npos)
        << GetPart("docProps/core.xml");
    EXPECT_NE(GetPart("docProps/app.xml").find("<Template>Letter.dotx<"), std::string::npos);
    // An old form of the page number.
    EXPECT_NE(GetPart("word/document.xml").find("> PAGE </w:instrText>"), std::string::npos);
}

// The theme's names for colours, and effects that only other programs draw.
TEST_F(KeptFiles, HoldLooksOfText) {
    const std::string theme =
        R"(<a:theme xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" name="T">)"
        R"(<a:themeElements><a:clrScheme name="C"><a:dk1><a:srgbClr val="000000"/></a:dk1><a:lt1>)"
        R"(<a:srgbClr val="FFFFFF"/></a:lt1><a:accent1><a:srgbClr val="4F81BD"/></a:accent1>)"
        R"(</a:clrScheme></a:themeElements></a:theme>)";
    // The theme defines accent1 as 4F81BD. 365F91 is a darker and DBE5F1 a paler shade of it, so
    // value and name agree. For the fill, the tint 33 is 51/255 = 0.2: the lightness 0.53 becomes
    // 0.53 * 0.2 + 0.8, about 0.9, which is that of DBE5F1.
    const std::string kept[] = {
        R"(<w:color w:val="365F91" w:themeColor="accent1" w:themeShade="BF"/>)",
        R"(<w:shd w:val="clear" w:color="auto" w:fill="DBE5F1" w:themeFill="accent1")"
        R"( w:themeFillTint="33"/>)",
        R"(<w14:glow w14:rad="63500"><w14:schemeClr w14:val="accent1"><w14:alpha w14:val="60000"/>)"
        R"(</w14:schemeClr></w14:glow><w14:ligatures w14:val="all"/><w14:stylisticSets>)"
        R"(<w14:styleSet w14:id="4"/></w14:stylisticSets><w14:cntxtAlts/>)",
    };
    // Text from a document with another theme has a name that means another colour here.
    const std::string foreign = R"(<w:color w:val="FF0000" w:themeColor="accent1"/>)";
    const std::string look = "<w:rPr>" + kept[0] + kept[1] + kept[2] + "</w:rPr>";
    // Declared on the paragraph and on the style themselves, because the effects with this prefix
    // occur in both parts.
    const std::string space =
        R"( xmlns:w14="http://schemas.microsoft.com/office/word/2010/wordml")";
    const std::string style = "<w:style" + space + R"( w:type="paragraph" w:styleId="A">)" +
                              R"(<w:name w:val="A"/>)" + look + "</w:style>";
    // The first run and the style A have the same look, so it passes through the import and export
    // of direct formatting and of styles. The second run has the foreign colour.
    Copy("<w:body><w:p" + space + "><w:r>" + look + "<w:t>a</w:t></w:r><w:r><w:rPr>" + foreign +
             "</w:rPr><w:t>b</w:t></w:r></w:p></w:body>",
         Link("t", "theme", "theme/theme1.xml") + Link("s", "styles", "styles.xml"),
         {{"word/theme/theme1.xml", theme},
          {"word/styles.xml", StoryPart::Wrap("w:styles", style)}});
    for (const std::string part : {"word/document.xml", "word/styles.xml"}) {
        const std::string saved = GetPart(part);
        // The entries are sought one by one, so their order among each other is free. Within the
        // last one, glow, ligatures, stylistic sets and alternates must be adjacent.
        for (const std::string& element : kept)
            EXPECT_NE(saved.find(element), saved.npos) << element << " in " << saved;
    }
    // The element has to close right behind the value: FF0000 isn't the accent1 of this theme, so
    // the colour stays and the name goes.
    EXPECT_NE(GetPart("word/document.xml").find(R"(<w:color w:val="FF0000"/>)"), std::string::npos);
}

// Other programs would go on showing the old fill.
TEST_F(KeptFiles, HoldNoFillOfRecoloredText) {
    using qro_common::ColorValue;
    test_support::EditedDocument edited;
    qro_write::TextEffects effects;
    // The number is the depth of an element: noFill at 1 lies inside the textFill before it, and
    // shadow at 0 stands beside that. The fill colour is the text colour for which this fill
    // holds.
    effects.elements = {{0, "w14:textFill", {}}, {1, "w14:noFill", {}}, {0, "w14:shadow", {}}};
    effects.fillColor = ColorValue::Rgb(1, 2, 3);
    qro_text::RunFormat format;
    format.SetTextEffectsIndex(
        edited.session.GetDocument()->GetFormatManager().GetTextEffects().Register(effects));
    const struct {
        ColorValue::Rgb color;
        bool isFilled;
    } cases[] = {{{1, 2, 3}, true}, {{9, 2, 3}, false}};
    // Both paragraphs use the same registered effects and differ just in colour. {1, 2, 3} equals
    // the fill colour, so the fill is written; {9, 2, 3} doesn't, so it is left out.
    for (const auto& [color, isFilled] : cases) {
        format.SetColor(color);
        edited.builder.AddParagraph(isFilled ? u"filled" : u"recolored", -1,
                                    edited.builder.Add(format));
    }
    edited.Open();
    Save(edited.session);
    const std::string saved = GetPart("word/document.xml");
    const std::regex fill(
        "<w14:textFill><w14:noFill/></w14:textFill><w14:shadow/></w:rPr>"
        "<w:t>filled");
    EXPECT_TRUE(std::regex_search(saved, fill)) << saved;
    // The shadow must follow the colour 090203 directly. That shows the fill is gone while the
    // other effect is still there.
    EXPECT_NE(saved.find("<w:color w:val=\"090203\"/><w14:shadow/></w:rPr><w:t>recolored"),
              saved.npos)
        << saved;
}

// Prompts of content controls, and pictures that they have in common with the text.
TEST_F(KeptFiles, HoldBuildingBlocks) {
    const std::string blocks = StoryPart::Wrap("w:glossaryDocument", "<w:docParts/>");
    // Left open on purpose: each case adds its own picture link, if it has one, and the end tag.
    const std::string links = "<Relationships>" + Link("s", "styles", "styles.xml");
    const TestPackage::Parts parts = {{"word/glossary/document.xml", blocks},
                                      {"word/glossary/styles.xml", "styles"},
                                      {"word/media/image1.png", "picture"}};
    // Without a picture the blocks can stay in word/. The link ../media/image1.png leads out of
    // their folder to word/media, which they have in common with the text, so they move to
    // blocks/word/, where the same relative link finds their own copy. A link from the root would
    // still lead to the old place after such a move, so nothing is kept.
    const struct {
        std::string picture;
        std::string folder;  // empty when nothing can be kept
    } cases[] = {
        {"", "word/"}, {"../media/image1.png", "blocks/word/"}, {"/word/media/image1.png", ""}};
    for (const auto& [picture, folder] : cases) {
        TestPackage::Parts all = parts;
        all["word/glossary/_rels/document.xml.rels"] =
            links + (picture.empty() ? "" : Link("p", "image", picture)) + "</Relationships>";
        Copy("<w:body><w:p/></w:body>", Link("g", "glossaryDocument", "glossary/document.xml"),
             all);
        const std::string relationships = GetPart("word/_rels/document.xml.rels");
        // The target counts from word/, so ../blocks/word/glossary/document.xml leads to
        // blocks/word/glossary/document.xml in the package.
        EXPECT_EQ(relationships.find("glossaryDocument\" Target=\"../" + folder +
                                     "glossary/document.xml\"") != relationships.npos,
                  !folder.empty())
            << relationships;
        if (folder.empty())
            continue;
        EXPECT_EQ(GetPart(folder + "glossary/document.xml"), blocks);
        // The links are expected unchanged, which works only if the parts keep their places
        // relative to each other.
        EXPECT_EQ(GetPart(folder + "glossary/_rels/document.xml.rels"),
                  all["word/glossary/_rels/document.xml.rels"]);
        EXPECT_EQ(GetPart(folder + "glossary/styles.xml"), "styles");
        // The source package has the picture in each case, but without a link from the blocks it
        // isn't copied, and reading it gives an empty string.
        EXPECT_EQ(GetPart(folder + "media/image1.png"), picture.empty() ? "" : "picture");
    }
}

}  // namespace

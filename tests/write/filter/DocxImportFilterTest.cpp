/*
 * Builds small DOCX packages from strings, imports them with DocxImportFilter and checks the
 * status, the reported steps and the resulting document. The helpers write the XML of single
 * parts, TestPackage turns a map from part name to content into a package, and a TestFilterSession
 * runs the filter and holds the document, the steps and the completion flag. Tests that need just
 * a status and the body text go through Open; others keep their own session to look at sections,
 * formats, notes or steps. The picture test calls LoadObject directly, and the last test wraps a
 * package in an encrypted compound file first.
 */
#include "write/filter/docx/read/DocxImportFilter.h"

#include <openssl/evp.h>

#include <gtest/gtest.h>

#include "common/OleData.h"
#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/StoryPart.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace {

using qro_filter::IFilterListener;
using qro_write_filter::DocxImportFilter;
using test_support::StoryPart;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;
using test_support::TestPackage;

using Parts = TestPackage::Parts;

// The text goes into the XML as it is, so a caller must not pass characters such as & or < unless
// they are meant as markup.
std::string Paragraph(const std::string& text) {
    return "<w:p><w:r><w:t>" + text + "</w:t></w:r></w:p>";
}

// The body may be empty or end in a w:sectPr; nothing is added to it, so a test can leave out
// paragraphs and section properties on purpose.
std::string Document(const std::string& body) {
    return StoryPart::Wrap("w:document", "<w:body>" + body + "</w:body>");
}

// The main part is named with a leading slash here, while the keys of Parts have none:
// "/word/document.xml" refers to the entry "word/document.xml". The kind is put into the middle of
// the content type, so "template" gives "wordprocessingml.template.main+xml".
std::string ContentTypes(const std::string& mainPart, const std::string& kind = "document") {
    return "<Types><Override PartName=\"" + mainPart +
           "\" ContentType=\"application/vnd.openxmlformats-officedocument.wordprocessingml." +
           kind + ".main+xml\"/></Types>";
}

// Writes just Id and Target, no Type, so parts listed this way can be told apart only by the id
// that the text uses or by their target. A test that depends on the type has to write its own XML.
std::string Relationships(const std::map<std::string, std::string>& targets) {
    std::string relationships = "<Relationships>";
    for (const auto& [id, target] : targets)
        relationships += "<Relationship Id=\"" + id + "\" Target=\"" + target + "\"/>";
    return relationships + "</Relationships>";
}

// The smallest package used for a successful import: the content types and the main part they
// point to. Tests add further parts to the returned map.
Parts MakeParts(const std::string& body) {
    return {{"[Content_Types].xml", ContentTypes("/word/document.xml")},
            {"word/document.xml", Document(body)}};
}

class DocxImport : public testing::Test {
protected:
    // GoogleTest runs this once before the first test of the suite, so the fonts and the other
    // global state set up here are shared by all of its tests.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Imports the parts in a session of its own and returns the status. The session ends with the
    // call, so the body text is copied out for callers that ask for it, whatever the status was.
    int Open(const Parts& parts, std::u16string* text = nullptr) {
        const TestPackage package(parts);
        TestFilterSession session(package.GetPath());
        DocxImportFilter filter;
        const int status = session.Import(filter);
        // Checked on each call, so the tests using this helper also prove that a refused package
        // is not reported as completed.
        EXPECT_EQ(session.completed, status == IFilterListener::SUCCESS);
        if (text)
            *text = session.GetBodyText();
        return status;
    }
};

TEST_F(DocxImport, FindsTheMainPart) {
    const std::string text = Document(Paragraph("text"));
    const struct {
        const char* name;
        Parts parts;
    } cases[] = {
        {"usual", MakeParts(Paragraph("text"))},
        {"template",
         {{"[Content_Types].xml", ContentTypes("/word/document.xml", "template")},
          {"word/document.xml", text}}},
        {"at the root",
         {{"[Content_Types].xml", ContentTypes("/document.xml")}, {"document.xml", text}}},
        {"other name",
         {{"[Content_Types].xml", ContentTypes("/word/document22.xml")},
          {"word/document22.xml", text}}},
    };
    // The text is the same in all cases and only the name or content type of the main part
    // differs, so a failure points to the lookup and not to the reading. The end of the paragraph
    // shows up as the line feed in "text\n".
    for (const auto& [name, parts] : cases) {
        std::u16string found;
        EXPECT_EQ(Open(parts, &found), IFilterListener::SUCCESS) << name;
        EXPECT_EQ(found, u"text\n") << name;
    }
}

// A document that lacks a part of its text must not open: the next save would destroy the rest.
TEST_F(DocxImport, RefusesDamagedPackages) {
    const std::string text = Document(Paragraph("text"));
    // The cases go from a missing part to one that breaks off. Taking 20 characters from the main
    // part removes its end tag, </w:document>, which has 13, so the paragraph is whole but the XML
    // is not. In the last case the main part is intact and the damaged footnotes alone must lead
    // to refusal.
    const struct {
        const char* name;
        Parts parts;
    } cases[] = {
        {"no content types", {{"word/document.xml", text}}},
        {"no main part", {{"[Content_Types].xml", ContentTypes("/word/document.xml")}}},
        {"empty main part",
         {{"[Content_Types].xml", ContentTypes("/word/document.xml")}, {"word/document.xml", ""}}},
        {"no XML",
         {{"[Content_Types].xml", ContentTypes("/word/document.xml")},
          {"word/document.xml", "text"}}},
        {"cut off",
         {{"[Content_Types].xml", ContentTypes("/word/document.xml")},
          {"word/document.xml", text.substr(0, text.size() - 20)}}},
        {"notes cut off",
         {{"[Content_Types].xml", ContentTypes("/word/document.xml")},
          {"word/document.xml", text},
          {"word/footnotes.xml", "<w:footnotes><w:footnote w:id=\"2\"><w:p>"}}},
    };
    for (const auto& [name, parts] : cases)
        EXPECT_EQ(Open(parts), IFilterListener::BAD_CONTENT) << name;

    // This file is not a package at all, so it is written directly instead of being built by
    // TestPackage. The folder is declared before the session and therefore outlives it.
    const TemporaryFolder folder;
    TestFilterSession session(folder.Write("text.docx", "no package"));
    DocxImportFilter filter;
    EXPECT_EQ(session.Import(filter), IFilterListener::BAD_CONTENT);
}

TEST_F(DocxImport, ReadsThePartsThatTheTextRefersTo) {
    Parts parts = MakeParts(Paragraph("body") +
                            "<w:sectPr><w:headerReference w:type=\"default\" r:id=\"rId1\"/>"
                            "<w:footerReference w:type=\"default\" r:id=\"rId2\"/>"
                            "<w:footerReference w:type=\"first\" r:id=\"rId3\"/></w:sectPr>");
    // The three targets cover different ways to resolve a name: "/word/header1.xml" starts at the
    // root of the package, "footer1.xml" is relative to the folder of the main part and becomes
    // "word/footer1.xml", and "footer9.xml" leads to no part.
    parts["word/_rels/document.xml.rels"] = Relationships(
        {{"rId1", "/word/header1.xml"}, {"rId2", "footer1.xml"}, {"rId3", "footer9.xml"}});
    parts["word/header1.xml"] = StoryPart::Wrap("w:hdr", Paragraph("header"));
    parts["word/footer1.xml"] = StoryPart::Wrap("w:ftr", Paragraph("footer"));
    const TestPackage package(parts);
    TestFilterSession session(package.GetPath());
    DocxImportFilter filter;
    ASSERT_EQ(session.Import(filter), IFilterListener::SUCCESS);
    // A complete import reports steps 1 to 10. The loop in EndsAtTheNextStepWhenStopped uses the
    // same bounds, so both tests must change when a step is added or removed.
    EXPECT_EQ(session.stepTotal, 10);
    EXPECT_EQ(session.steps.front(), 1);
    EXPECT_EQ(session.steps.back(), 10);

    // The cast is unchecked and relies on the first child of the root node being a section.
    const auto* section = static_cast<const qro_write::SectionNode*>(
        session.document.GetMainStory()->GetRootNode()->GetChildNode(0));
    const qro_write::SectionProperties& properties = *section->GetSectionProperties();
    const auto getText = [&](int story) {
        return StoryPart::GetText(*session.document.GetStory(story));
    };
    EXPECT_EQ(getText(properties.GetDefaultHeader()), u"header\n");
    EXPECT_EQ(getText(properties.GetDefaultFooter()), u"footer\n");
    // A reference to a part that does not exist leaves the story index at -1 and does not make the
    // import fail, unlike a missing main part.
    EXPECT_EQ(properties.GetFirstFooter(), -1);
}

// A package may name its parts as it likes; the kind of the relationship tells what they are.
TEST_F(DocxImport, FindsPartsUnderAnyName) {
    // Strict Open XML files use this prefix for relationship types. The kind, such as "header" or
    // "footnotes", is appended to it below.
    constexpr const char* TYPE = "http://purl.oclc.org/ooxml/officeDocument/relationships/";
    const std::string reference = "<w:r><w:footnoteReference w:id=\"2\"/></w:r>";
    Parts parts = MakeParts("<w:p>" + reference + "</w:p>" +
                            "<w:sectPr><w:headerReference w:type=\"default\" r:id=\"a\"/></w:sectPr>");
    // The relationship "b" is mentioned nowhere in the body, so the notes in remarks.xml can be
    // found by their type alone. The targets are relative to word/, which gives word/parts/top.xml
    // and word/parts/remarks.xml.
    parts["word/_rels/document.xml.rels"] =
        std::string("<Relationships><Relationship Id=\"a\" Type=\"") + TYPE +
        "header\" Target=\"parts/top.xml\"/><Relationship Id=\"b\" Type=\"" + TYPE +
        "footnotes\" Target=\"parts/remarks.xml\"/></Relationships>";
    parts["word/parts/top.xml"] = StoryPart::Wrap("w:hdr", Paragraph("header"));
    parts["word/parts/remarks.xml"] = StoryPart::Wrap(
        "w:footnotes", "<w:footnote w:id=\"2\">" + Paragraph("note") + "</w:footnote>");
    const TestPackage package(parts);
    TestFilterSession session(package.GetPath());
    DocxImportFilter filter;
    ASSERT_EQ(session.Import(filter), IFilterListener::SUCCESS);

    const auto* section = static_cast<const qro_write::SectionNode*>(
        session.document.GetMainStory()->GetRootNode()->GetChildNode(0));
    const int header = section->GetSectionProperties()->GetDefaultHeader();
    // The index is used to fetch a story next, so the test has to end here if no header was found.
    ASSERT_GE(header, 0);
    EXPECT_EQ(StoryPart::GetText(*session.document.GetStory(header)), u"header\n");
    EXPECT_EQ(session.document.GetNoteManager().GetFootNoteCount(), 1);
}

TEST_F(DocxImport, CompletesWhatTheFileLeavesOut) {
    // The body has neither a paragraph nor section properties, and the package has no styles. The
    // import must still yield one empty paragraph, a section with properties and default formats.
    const TestPackage package(MakeParts(""));
    TestFilterSession session(package.GetPath());
    DocxImportFilter filter;
    ASSERT_EQ(session.Import(filter), IFilterListener::SUCCESS);
    EXPECT_EQ(session.GetBodyText(), u"\n");
    const auto* section = static_cast<const qro_write::SectionNode*>(
        session.document.GetMainStory()->GetRootNode()->GetChildNode(0));
    ASSERT_NE(section->GetSectionProperties(), nullptr);
    EXPECT_EQ(section->GetSectionProperties()->GetGridLinePitch(), 170);

    const qro_write::FormatManager& formats = session.document.GetFormatManager();
    const int runFormat = session.document.GetDefaultRunFormatIndex();
    EXPECT_EQ(formats.GetRunFormats().Get(runFormat)->GetSize(), 12);
    EXPECT_TRUE(formats.GetRunFormats().Get(runFormat)->GetColor().IsAutomatic())
        << "it must be seen on dark shading";
    const int paragraphFormat = session.document.GetDefaultParagraphFormatIndex();
    // The default paragraph format must refer to the very run format checked above, or paragraphs
    // would start from other defaults than runs.
    EXPECT_EQ(formats.GetParagraphFormats().Get(paragraphFormat)->GetRunIndex(), runFormat);
}

TEST_F(DocxImport, EndsAtTheNextStepWhenStopped) {
    const TestPackage package(MakeParts(Paragraph("text")));
    // Each step gets a new session, as a stopped import leaves its document partly filled. That
    // the last reported step equals the one stopped at shows that no further step was begun.
    for (int step = 1; step <= 10; ++step) {
        TestFilterSession session(package.GetPath());
        session.stopAt = step;
        DocxImportFilter filter;
        EXPECT_EQ(session.Import(filter), IFilterListener::STOPPED) << step;
        EXPECT_EQ(session.steps.back(), step);
    }
}

// No element ends before the stop is seen.
TEST_F(DocxImport, EndsInsideLongPartsWhenStopped) {
    // With 200000 blanks in a comment, the parser has much to read before it reaches the first
    // paragraph or font. A stop that was noticed only at element ends would come too late.
    const std::string longComment = "<!--" + std::string(200000, ' ') + "-->";
    const std::string font = "DOCX font behind a stop";
    Parts parts = MakeParts(longComment + Paragraph("behind"));
    parts["word/fontTable.xml"] =
        StoryPart::Wrap("w:fonts", longComment + "<w:font w:name=\"" + font + "\"/>");
    const TestPackage package(parts);
    // Stopping at step 2 must keep the font out, while at step 8 the font table has been read and
    // just the body text is missing. The order matters: the font manager is shared by both
    // sessions, so a font added by the run with 8 would still be there in a later run with 2.
    for (const int step : {2, 8}) {
        TestFilterSession session(package.GetPath());
        session.stopAt = step;
        DocxImportFilter filter;
        EXPECT_EQ(session.Import(filter), IFilterListener::STOPPED);
        EXPECT_EQ(session.GetBodyText().find(u"behind"), std::u16string::npos);
        EXPECT_EQ(qro_common::FontManager::instance->GetFontIndex(font) < 0, step == 2);
    }
}

TEST_F(DocxImport, LoadsPicturesAndObjectsOnce) {
    const TestPackage package({{"word/media/a.png", "\x89PNG a"},
                               {"media/b.png", "\x89PNG b"},
                               {"word/pictures/c.PNG", "\x89PNG c"},
                               {"word/embeddings/a.bin", "object"},
                               {"word/embeddings/b.bin", ""}});
    StoryPart part;
    // Two ids share a.png, and c.PNG has its extension in capitals. The empty b.bin, the absent
    // none.bin, the theme and the web address must add neither a picture nor an object.
    const qro_filter_import_openxml::RelationshipMap relationships = {
        {u"rId1", u"media/a.png"},         {u"rId2", u"media/a.png"},
        {u"rId3", u"/media/b.png"},        {u"rId4", u"embeddings/a.bin"},
        {u"rId5", u"embeddings/b.bin"},    {u"rId6", u"theme/theme1.xml"},
        {u"rId7", u"embeddings/none.bin"}, {u"rId8", u"pictures/c.PNG"},
        {u"rId9", u"https://example.org/d.png"}};
    // The second pass must find what the first one loaded. Three pictures remain, a.png, b.png and
    // c.PNG, although four ids lead to them and they are visited twice.
    for (int i = 0; i < 2; ++i)
        DocxImportFilter::LoadObject(package.Get(), relationships, {}, part.context);

    // The pictures are looked up by the target as the relationship spells it, including the
    // leading slash of "/media/b.png", and not by the resolved part name.
    const auto& images = part.context.images;
    EXPECT_EQ(part.document.GetDrawingGroupContainer().GetImageManager().GetImageCount(), 3);
    EXPECT_NE(images.at(u"media/a.png"), images.at(u"/media/b.png"));
    EXPECT_GE(images.at(u"pictures/c.PNG"), 0);
    ASSERT_EQ(part.context.embeddedObjects.size(), 1u);
    EXPECT_NE(part.context.CopyEmbeddedObject(u"embeddings/a.bin"), nullptr);
}

// How a package is described that was encrypted with the password "solrcell", and its key.
constexpr unsigned char DESCRIPTION[] = {
    0x04, 0x00, 0x02, 0x00, 0x24, 0x00, 0x00, 0x00, 0x20, 0x00, 0x00, 0x00, 0x24, 0x00, 0x00,
    0x00, 0x00, 0x00, 0x00, 0x00, 0x0E, 0x66, 0x00, 0x00, 0x04, 0x80, 0x00, 0x00, 0x80, 0x00,
    0x00, 0x00, 0x18, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x10,
    0x00, 0x00, 0x00, 0x6A, 0xFE, 0x59, 0x73, 0xC0, 0x56, 0x7E, 0xB3, 0x79, 0xC6, 0x00, 0xC3,
    0x2F, 0xFC, 0xF9, 0x0F, 0xDF, 0x64, 0xC4, 0xD8, 0x9E, 0x07, 0xBD, 0x40, 0xC8, 0x46, 0x69,
    0x67, 0x9D, 0x80, 0x27, 0xBA, 0x14, 0x00, 0x00, 0x00, 0x7C, 0x9C, 0x46, 0xAE, 0xC4, 0x23,
    0xC5, 0xEF, 0xBE, 0x27, 0x3A, 0xB5, 0x39, 0x15, 0x60, 0x3C, 0xBD, 0x9D, 0xAA, 0xF2, 0x46,
    0x6B, 0x67, 0x7F, 0x19, 0xC0, 0x46, 0x11, 0xD4, 0xC7, 0x81, 0x90,
};
// These 16 bytes are an AES-128 key and belong to the description above and its password. Changing
// one of them without the others makes the last test fail, since Encrypt uses the key directly
// while the filter is given just the password.
constexpr unsigned char KEY[] = {
    0x42, 0x00, 0xE5, 0xE2, 0x88, 0x15, 0x10, 0xFF, 0xD9, 0x45, 0x36, 0xEC, 0x57, 0xEF, 0xB4, 0x0B,
};

// Returns the content of the EncryptedPackage stream: the length of the package in eight bytes,
// lowest first, followed by the AES blocks. A package of 1000 bytes starts with E8 03 and six zero
// bytes, and is filled up with zeros to 1008 bytes, or 63 blocks. The length must be written
// before the resize, as it tells the reader where the fill begins.
std::string Encrypt(std::string package) {
    std::string encrypted;
    for (int i = 0; i < 8; ++i)
        encrypted += static_cast<char>(package.size() >> 8 * i);
    package.resize((package.size() + 15) / 16 * 16, '\0');
    std::string blocks(package.size(), '\0');
    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    EVP_EncryptInit_ex(context, EVP_aes_128_ecb(), nullptr, KEY, nullptr);
    // The data already fills whole blocks, so OpenSSL must not add a padding block of its own.
    // EVP_EncryptUpdate then writes all the output, exactly as long as the input, and no final
    // call is needed.
    EVP_CIPHER_CTX_set_padding(context, 0);
    int size = 0;
    EVP_EncryptUpdate(context, reinterpret_cast<unsigned char*>(blocks.data()), &size,
                      reinterpret_cast<const unsigned char*>(package.data()),
                      static_cast<int>(package.size()));
    EVP_CIPHER_CTX_free(context);
    return encrypted + blocks;
}

TEST_F(DocxImport, OpensEncryptedPackagesWithTheirPassword) {
    const TestPackage package(MakeParts(Paragraph("secret")));
    std::ifstream in(package.GetPath(), std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(in), {}};
    const TemporaryFolder folder;
    const std::string path = folder.Write(
        "secret.docx", test_support::TestCompoundFile::Make(
                           {{"EncryptionInfo",
                             {reinterpret_cast<const char*>(DESCRIPTION), std::size(DESCRIPTION)}},
                            {"EncryptedPackage", Encrypt(bytes)}}));

    const std::string storage = folder.GetPath("storage");
    // The last case names a folder below a path that is a regular file, so it cannot be created.
    // The import has to succeed without that storage.
    const struct {
        std::string password;
        int expected;
        std::string storage;
    } cases[] = {
        {"", IFilterListener::PASSWORD_MISSING, storage},
        {"wrong", IFilterListener::PASSWORD_WRONG, storage},
        {"solrcell", IFilterListener::SUCCESS, storage},
        // As on a full disk, nothing can be written there.
        {"solrcell", IFilterListener::SUCCESS, path + "/no-folder"},
    };
    for (const auto& [password, expected, storagePath] : cases) {
        TestFilterSession session(path, storagePath);
        DocxImportFilter filter;
        EXPECT_EQ(session.Import(filter, password), expected);
        // Without the right password the filter must give up before it reports its first step.
        if (expected != IFilterListener::SUCCESS) {
            EXPECT_TRUE(session.steps.empty());
            continue;
        }
        EXPECT_EQ(session.GetBodyText(), u"secret\n");
        EXPECT_EQ(session.document.GetDocProperties().GetOpenPassword(), u"solrcell");
        // The decrypted copy has no name that would outlive the program.
        EXPECT_TRUE(std::filesystem::exists(session.GetActualPath()));
        // Walks the whole temporary folder, storage included. Apart from directories it may hold
        // just the encrypted file itself, even while the session is open and its actual path still
        // leads to the decrypted data.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.GetPath()))
            EXPECT_TRUE(entry.is_directory() || entry.path() == path) << entry.path();
    }
}

}  // namespace

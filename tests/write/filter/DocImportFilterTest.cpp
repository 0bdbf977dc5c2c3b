/*
 * Imports DOC files that are put together byte by byte and checks the status, the text, the
 * formats and the steps that the session gets. TestDocFile makes the streams and TestCompoundFile
 * packs them, so a test can damage, rename or encrypt a stream in between. Open writes the bytes
 * to a file, imports it into a new session and leaves that session in the fixture, where the tests
 * then look at its document.
 */
#include "write/filter/doc/read/DocImportFilter.h"

#include <gtest/gtest.h>

#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/RunFormat.h"
#include "write/filter/doc/read/DocDecryption.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/settings/DocProperties.h"

namespace {

using qro_filter::IFilterListener;
using qro_write_filter::DocDecryption;
using qro_write_filter::DocImportFilter;
using qro_write_filter::FIB;
using test_support::TemporaryFolder;
using test_support::TestCompoundFile;
using test_support::TestDocFile;
using test_support::TestFilterSession;

using Bytes = TestDocFile::Bytes;
using Streams = TestCompoundFile::Streams;

class DocImport : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Every call replaces the session, so text and formats are always those of the last file.
    // Unless a stop was asked for, the import has to be reported as completed exactly when it
    // succeeded.
    int Open(const std::string& bytes, const std::string& password = {}) {
        session_ = std::make_unique<TestFilterSession>(folder_.Write("file.doc", bytes));
        session_->stopAt = stopAt_;
        DocImportFilter filter;
        const int status = session_->Import(filter, password);
        if (stopAt_ < 0)
            EXPECT_EQ(session_->completed, status == IFilterListener::SUCCESS);
        return status;
    }
    int Open(const Streams& streams, const std::string& password = {}) {
        return Open(TestCompoundFile::Make(streams), password);
    }
    std::u16string GetText() { return session_->GetBodyText(); }

    // The formats of the first paragraph's runs.
    std::vector<qro_text::RunFormat> GetRunFormats() {
        // Goes down by first children to a paragraph and takes one format for each of its
        // children, in the order of the text.
        qro_text::CompositeNode* node = session_->document.GetMainStory()->GetRootNode();
        while (node->GetNodeType() != qro_text::NODE_PARAGRAPH)
            node = static_cast<qro_text::CompositeNode*>(node->GetChildNode(0));
        std::vector<qro_text::RunFormat> formats;
        for (int i = 0; i < node->GetChildCount(); ++i) {
            formats.push_back(*session_->document.GetFormatManager().GetRunFormats().Get(
                node->GetChildNode(i)->GetFormatIndex()));
        }
        return formats;
    }

    // The step at which the session stops the import, or a negative number for none. It is handed
    // to the session in Open, so it has to be set before.
    int stopAt_ = -1;
    TemporaryFolder folder_;
    // Declared behind the folder, so the session is gone before the folder that its file is in.
    std::unique_ptr<TestFilterSession> session_;
};

// Bytes are read as Windows-1252, so \x9C becomes U+0153 and \x80 the euro sign, and runs of 16
// bits stand beside them within one paragraph. \x1E becomes a hyphen that doesn't break, a zero is
// dropped, and the text of the footnotes stays out of the body.
TEST_F(DocImport, ReadsTheTextOfAllPieces) {
    TestDocFile file;
    // The literal is split because the digit 2 would otherwise belong to the escape. The view
    // below needs its length of 6, as the zero would end it.
    file.AddBytes(
            "\x9Cuvre \xA5 \x80 1\x1E"
            "2")
        .AddRun(std::u16string_view(u"\u0416\0\u001E x\r", 6))
        .EndParagraph();
    file.AddBytes("two\r").EndParagraph().AddBytes("three").AddRun(u" \u4E00\r").EndParagraph();
    file.BeginPart(FIB::FOOTNOTES);
    file.AddBytes("not here\r").EndParagraph();
    EXPECT_EQ(Open(file.Make()), IFilterListener::SUCCESS);
    EXPECT_EQ(GetText(), u"\u0153uvre \u00A5 \u20AC 1\u20112\u0416\u2011 x\ntwo\nthree \u4E00\n");
    EXPECT_EQ(session_->steps, (std::vector{1, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
}

// Files exist whose property pages tell other places for the ends of paragraphs, or none.
TEST_F(DocImport, FindsParagraphsWithoutTheirProperties) {
    TestDocFile file;
    // The first properties end in the middle of "three", and "ee" and "four" have none. The marks
    // in the text alone decide, which gives four paragraphs.
    file.AddBytes("one\rtwo\rthr").EndParagraph().AddBytes("ee\rfour\r");
    EXPECT_EQ(Open(file.Make()), IFilterListener::SUCCESS);
    EXPECT_EQ(GetText(), u"one\ntwo\nthree\nfour\n");
}

TEST_F(DocImport, FindsStreamsWhateverTheirCase) {
    const Streams streams = TestDocFile().AddBytes("text\r").MakeStreams();
    EXPECT_EQ(Open(Streams{{"WORDDOCUMENT", streams.at("WordDocument")},
                           {"1table", streams.at("1Table")}}),
              IFilterListener::SUCCESS);
    EXPECT_EQ(GetText(), u"text\n");
}

// Files that were saved fast keep old pages, and tell what has changed since with the pieces.
TEST_F(DocImport, AppliesTheModifiersOfPieces) {
    const Bytes bold = {0x35, 0x08, 1};
    // An even modifier holds one property itself: its number above the lowest bit and its value in
    // the upper byte. An odd one is the number of a list, shifted by one, so 1 means list 0 and 9
    // << 1 | 1 = 19 means list 9, which doesn't exist.
    constexpr uint16_t ITALIC = 0x56 << 1 | 1 << 8;
    constexpr uint16_t FIRST_LIST = 1;
    constexpr uint16_t MISSING_LIST = 9 << 1 | 1;
    TestDocFile file;
    // A property of paragraphs stands before the one of characters.
    file.AddModifiers({0x05, 0x24, 1, 0x43, 0x4A, 40, 0});
    file.AddBytes("a", bold).SetModifier(ITALIC);
    file.AddBytes("b", bold).SetModifier(FIRST_LIST);
    file.AddBytes("c\r", bold).EndParagraph().SetModifier(MISSING_LIST);
    ASSERT_EQ(Open(file.Make()), IFilterListener::SUCCESS);
    const auto formats = GetRunFormats();
    // The letters and the mark give four formats. They have to be there before the test looks at
    // single ones.
    ASSERT_EQ(formats.size(), 4);
    for (const auto& format : formats)
        EXPECT_TRUE(format.GetBold());
    EXPECT_TRUE(formats[0].GetItalic());
    EXPECT_FALSE(formats[1].GetItalic());
    EXPECT_EQ(formats[1].GetSize(), 20);
    // A list that doesn't exist changes nothing, and the bold type from the pages stays.
    EXPECT_NE(formats[2].GetSize(), 20);
}

TEST_F(DocImport, RefusesWhatItCannotRead) {
    constexpr size_t VERSION = 2;
    constexpr size_t FLAGS = 11;
    const Streams streams = TestDocFile().AddBytes("text\r").MakeStreams();
    // Changes one byte in a copy, so each case differs from a good file in a single place.
    const auto change = [&](size_t offset, int value) {
        Streams changed = streams;
        changed["WordDocument"][offset] = static_cast<char>(value);
        return changed;
    };
    Streams withoutTable = streams;
    withoutTable.erase("1Table");
    Streams withoutPieces = streams;
    withoutPieces["1Table"].clear();
    const struct {
        const char* name;
        Streams streams;
        int status;
    } cases[] = {
        {"no document", {{"Workbook", "x"}}, IFilterListener::BAD_CONTENT},
        {"no table stream", withoutTable, IFilterListener::BAD_CONTENT},
        {"the other table stream", change(FLAGS, 0x50), IFilterListener::BAD_CONTENT},
        {"no piece table", withoutPieces, IFilterListener::BAD_CONTENT},
        {"older than Word 97", change(VERSION, 191), IFilterListener::OLD_FORMAT},
        {"Word 97", change(VERSION, 192), IFilterListener::SUCCESS},
    };
    for (const auto& [name, content, status] : cases)
        EXPECT_EQ(Open(content), status) << name;
    EXPECT_EQ(Open("no compound file"), IFilterListener::BAD_CONTENT);
}

// Saving would destroy the rest.
TEST_F(DocImport, ReportsMissingText) {
    const std::string text(8000, 'a');
    Streams streams = TestDocFile().AddBytes(text + "\r").MakeStreams();
    // Each character takes one byte here, so 5000 of them are left behind the FIB. The import
    // returns an error, but what it could read is in the document and ends with a paragraph.
    streams["WordDocument"].resize(FIB::SIZE + 5000);
    EXPECT_EQ(Open(streams), IFilterListener::BAD_CONTENT);
    EXPECT_EQ(GetText(), std::u16string(5000, u'a') + u'\n');
}

// The last paragraph has no mark, and the place behind it is the greatest number.
TEST_F(DocImport, EndsWithTheTextWhateverLengthIsClaimed) {
    constexpr size_t TEXT_LENGTH = 76;
    Streams streams = TestDocFile().AddBytes("one\rtwo").MakeStreams();
    // The length becomes 0x7FFFFFFF, lowest byte first. Any sum with it would overflow an int, and
    // the text must still end where the file has no more.
    streams["WordDocument"].replace(TEXT_LENGTH, 4, "\xFF\xFF\xFF\x7F");
    EXPECT_EQ(Open(streams), IFilterListener::SUCCESS);
    EXPECT_EQ(GetText(), u"one\ntwo\n");
}

TEST_F(DocImport, OpensProtectedFiles) {
    // How a file with this password begins its table stream.
    constexpr unsigned char HEADER[] = {
        0x01, 0x00, 0x01, 0x00, 0xC2, 0x46, 0xA0, 0x14, 0xC0, 0x65, 0x3D, 0xA9, 0x98,
        0x64, 0x62, 0xF3, 0xD9, 0x68, 0xA5, 0xEA, 0xF0, 0x7E, 0x57, 0x64, 0x3C, 0x87,
        0xEA, 0xBD, 0xD7, 0x15, 0x4D, 0x02, 0x97, 0x60, 0xD8, 0x5D, 0xF7, 0x6F, 0x82,
        0x9B, 0x7E, 0x38, 0x54, 0x44, 0xE1, 0x61, 0xE3, 0xEF, 0xA5, 0x88, 0xF8, 0xE2};
    // Split so that the digits behind \xA4 don't become part of the escape. The password is given
    // as UTF-8 and is kept in the document as UTF-16.
    constexpr char PASSWORD[] =
        "P\xC3\xA4"
        "55wort";
    const Bytes header(std::begin(HEADER), std::end(HEADER));
    TestDocFile file;
    // The header is put in as a table, so that its place in the stream is reserved and the offsets
    // of the other tables allow for it.
    file.AddBytes("secret\r").SetTable(FIB::STSHF_ORIG, header);
    Streams streams = file.MakeStreams();
    // Marks the file as encrypted.
    streams["WordDocument"][11] |= 1;
    // The cipher is the same both ways.
    const auto cipher = DocDecryption::Open(FIB(), header, PASSWORD);
    ASSERT_NE(cipher, nullptr);
    std::string& main = streams["WordDocument"];
    std::string& table = streams["1Table"];
    cipher->DecryptMainStream({reinterpret_cast<uint8_t*>(main.data()), main.size()});
    cipher->Decrypt({reinterpret_cast<uint8_t*>(table.data()), table.size()});
    // The header has to be readable without the password. It went through the cipher with the
    // rest, which keeps the places of the bytes behind it right, and is now written back as it
    // was.
    table.replace(0, header.size(), reinterpret_cast<const char*>(HEADER), header.size());

    EXPECT_EQ(Open(streams, PASSWORD), IFilterListener::SUCCESS);
    EXPECT_EQ(GetText(), u"secret\n");
    // The next save protects it again.
    EXPECT_EQ(session_->document.GetDocProperties().GetOpenPassword(), u"P\u00E455wort");
    EXPECT_EQ(Open(streams, "wrong"), IFilterListener::PASSWORD_WRONG);
    // No password gives the same status as a wrong one, so a caller can ask for it in both cases.
    EXPECT_EQ(Open(streams), IFilterListener::PASSWORD_WRONG);
}

TEST_F(DocImport, StopsWhenAsked) {
    const std::string bytes = TestDocFile().AddBytes("text\r").Make();
    // Goes through the ten steps that a whole import reports. The last step seen must be the one
    // that asked for the stop, so nothing may go on behind it.
    for (stopAt_ = 1; stopAt_ <= 10; ++stopAt_) {
        EXPECT_EQ(Open(bytes), IFilterListener::STOPPED) << stopAt_;
        EXPECT_EQ(session_->steps.back(), stopAt_);
    }
}

}  // namespace

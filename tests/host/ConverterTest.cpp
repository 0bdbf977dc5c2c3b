/*
 * Runs the Converter from input file to output files in a temporary folder and checks its exit
 * code, its message and what it wrote. The fixture keeps one set of arguments, which the tests
 * change between calls to Convert. Results are often checked by converting a saved file once more,
 * to text or to an image. Tests that read an output first assert that the conversion ended with
 * DONE.
 */
#include "host/Converter.h"

#include <gtest/gtest.h>

#include "base/Log.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestDocFile.h"
#include "support/TestFonts.h"

namespace {

class ConverterTest : public testing::Test {
protected:
    // The cache path is set before the fonts start, so that what is cached under it lands in the
    // temporary folder. Logging is off because the tests compare what is written to stderr and
    // count its lines.
    ConverterTest() {
        setenv("XDG_CACHE_HOME", folder.GetPath("cache").c_str(), 1);
        test_support::StartTestFonts();
        qro_base::SetLogging(false);
    }
    ~ConverterTest() override {
        qro_base::SetLogging(true);
        unsetenv("XDG_CACHE_HOME");
    }

    // Keeps what the converter says.
    qro_host::ExitCode Convert(const std::string& input, const std::vector<std::string>& outputs) {
        // Only input and outputs are replaced. Options such as encoding, password or pages stay as
        // the test last set them. An empty input name gives the folder itself.
        arguments.input = folder.GetPath(input);
        arguments.outputs.clear();
        for (const std::string& output : outputs)
            arguments.outputs.push_back(folder.GetPath(output));
        testing::internal::CaptureStderr();
        const qro_host::ExitCode code = qro_host::Converter(arguments, folder.GetPath()).Run();
        message = testing::internal::GetCapturedStderr();
        return code;
    }

    const test_support::TemporaryFolder folder;
    qro_host::Arguments arguments;
    std::string message;
};

TEST_F(ConverterTest, ReadsTextInTheEncodingOfItsMark) {
    using std::string_literals::operator""s;
    // The suffix s keeps the zero bytes of the UTF-16 texts. As plain literals they would end at
    // the first zero. The first text is UTF-8 without a mark.
    for (const std::string& text : {"gr\u00FCn\nrot"s, "\xFF\xFEg\0r\0\xFC\0n\0\n\0r\0o\0t\0"s,
                                    "\xFE\xFF\0g\0r\0\xFC\0n\0\n\0r\0o\0t"s}) {
        folder.Write("in.txt", text);
        ASSERT_EQ(Convert("in.txt", {"out.txt"}), qro_host::DONE) << message;
        EXPECT_EQ(folder.Read("out.txt"), "gr\u00FCn\r\nrot");
        EXPECT_EQ(message, "");
    }
}

// Gives the guess more to work with: ten bytes become 200.
std::string Repeat(const std::string& text) {
    std::string repeated;
    for (int i = 0; i < 20; ++i)
        repeated += text;
    return repeated;
}

// Text files say nothing about their encoding. No guess may lose a character.
TEST_F(ConverterTest, ReadsTextInOlderEncodings) {
    // In the second case the telling bytes come after 100,000 line breaks, so looking at the start
    // of the file isn't enough. The last case names its encoding: 0xE9 is then a Cyrillic letter
    // and not é as in the first.
    const struct {
        std::string bytes;
        std::string encoding;
        std::string text;
    } cases[] = {
        {"caf\xE9 na\xEFve", "", "caf\u00E9 na\u00EFve"},
        {std::string(100'000, '\n') + "\x93\x80\x94", "", "\u201C\u20AC\u201D"},
        {Repeat("\x93\xFA\x96\x7B\x8C\xEA\x82\xCC\x95\xB6"), "",
         Repeat("\u65E5\u672C\u8A9E\u306E\u6587")},
        {"\xE9", "windows-1251", "\u0439"},
    };
    for (const auto& [bytes, encoding, text] : cases) {
        folder.Write("in.txt", bytes);
        arguments.encoding = encoding;
        ASSERT_EQ(Convert("in.txt", {"out.txt"}), qro_host::DONE) << message;
        EXPECT_TRUE(folder.Read("out.txt").ends_with(text)) << text;
    }
    // An encoding that doesn't exist is an error of the caller, not of the file.
    arguments.encoding = "none";
    EXPECT_EQ(Convert("in.txt", {"out.txt"}), qro_host::WRONG_USE);
}

TEST_F(ConverterTest, SaysInOneLineWhatWentWrong) {
    folder.Write("in.txt", "text");
    folder.Write("in.docx", "PK\x03\x04");
    folder.Write("in.exe", "MZ");
    auto streams = test_support::TestDocFile().AddBytes("text\r").MakeStreams();
    // The lowest bit of byte 11 marks a Word file as encrypted.
    streams["WordDocument"][11] |= 1;
    folder.Write("protected.doc", test_support::TestCompoundFile::Make(streams));
    // Changes the version in the same streams, so old.doc still has the encryption bit. It must be
    // reported as too old and not as lacking a password.
    streams["WordDocument"][2] = 101;
    folder.Write("old.doc", test_support::TestCompoundFile::Make(streams));
    const struct {
        const char* input;
        const char* output;
        qro_host::ExitCode code;
        const char* reason;
    } cases[] = {
        {"missing.txt", "out.txt", qro_host::FILE_ERROR, "missing.txt: No such file"},
        {"", "out.txt", qro_host::FILE_ERROR, "Is a directory"},
        {"in.txt", "missing/out.txt", qro_host::FILE_ERROR, "out.txt: can't be written"},
        {"in.txt", "missing/out.pdf", qro_host::FILE_ERROR, "out.pdf: can't be written"},
        {"in.txt", "missing/out.png", qro_host::FILE_ERROR, "out-1.png: can't be written"},
        {"in.exe", "out.txt", qro_host::BAD_CONTENT, "can't be opened"},
        {"in.docx", "out.txt", qro_host::BAD_CONTENT, "can't be opened"},
        {"old.doc", "out.txt", qro_host::BAD_CONTENT, "before Word 97"},
        {"protected.doc", "out.txt", qro_host::PASSWORD_MISSING, "needs a password"},
    };
    for (const auto& [input, output, code, reason] : cases) {
        EXPECT_EQ(Convert(input, {output}), code) << input;
        EXPECT_NE(message.find(reason), std::string::npos) << message;
        // One line break means one line: a second message or a log entry would fail here.
        EXPECT_EQ(std::count(message.begin(), message.end(), '\n'), 1) << message;
    }
}

TEST_F(ConverterTest, SavesDocuments) {
    folder.Write("in.txt", "text");
    arguments.newPassword = "secret";
    ASSERT_EQ(Convert("in.txt", {"protected.docx"}), qro_host::DONE) << message;
    // The new password only applies to saving, so opening the file without a password has to fail.
    EXPECT_EQ(Convert("protected.docx", {"out.txt"}), qro_host::PASSWORD_MISSING);
    arguments.password = "secret";
    // With no new password the copy is saved open. The arguments are then emptied to show that it
    // can be read without one.
    arguments.newPassword = "";
    ASSERT_EQ(Convert("protected.docx", {"open.docx"}), qro_host::DONE) << message;
    arguments = {};
    ASSERT_EQ(Convert("open.docx", {"out.txt"}), qro_host::DONE) << message;
    EXPECT_EQ(folder.Read("out.txt"), "text");
}

// Files say more than a new document: its options and fonts for what nobody chose must be in them.
TEST_F(ConverterTest, SavesDocumentsThatLookTheSameAgain) {
    folder.Write("in.html",
                 "<meta charset=\"utf-8\"><p>\u4E00\u4E8C\u4E09</p>"
                 "<table><tr><td><p>one</p><p>two</p></td><td>three</td></tr></table><p>end</p>");
    // One run writes the image and both documents, so they come from the same layout. Each
    // document is then drawn again and must give the same bytes.
    ASSERT_EQ(Convert("in.html", {"before.png", "saved.docx", "saved.doc"}), qro_host::DONE)
        << message;
    for (const char* saved : {"saved.docx", "saved.doc"}) {
        ASSERT_EQ(Convert(saved, {"after.png"}), qro_host::DONE) << message;
        EXPECT_EQ(folder.Read("after-1.png"), folder.Read("before-1.png")) << saved;
    }
    // Read gives an empty text for a missing file, so two missing images would compare equal
    // above. This makes sure that there was a picture.
    EXPECT_EQ(folder.Read("before-1.png").substr(1, 3), "PNG");
}

TEST_F(ConverterTest, DrawsThePagesAskedFor) {
    folder.Write("in.txt", std::string(150, '\n') + "end");
    ASSERT_EQ(Convert("in.txt", {"out.pdf", "out.txt"}), qro_host::DONE) << message;
    EXPECT_EQ(folder.Read("out.pdf").substr(0, 5), "%PDF-");
    // Line breaks are written as two characters: 150 × 2 + 3 for "end" = 303.
    EXPECT_EQ(folder.Read("out.txt").size(), 303u);

    arguments.pages = {2, 3};
    arguments.dpi = 30;
    ASSERT_EQ(Convert("in.txt", {"out.png"}), qro_host::DONE) << message;
    // Images keep the number of their page, so a range from 2 to 3 writes no out-1.png.
    EXPECT_EQ(folder.Read("out-1.png"), "");
    EXPECT_EQ(folder.Read("out-2.png").substr(1, 3), "PNG");
    EXPECT_EQ(folder.Read("out-3.png").substr(1, 3), "PNG");
    // The document has no page 1000, which counts as wrong use.
    arguments.pages = {1000, 0};
    EXPECT_EQ(Convert("in.txt", {"out.png"}), qro_host::WRONG_USE);
}

}  // namespace

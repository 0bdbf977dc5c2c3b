/*
 * Checks how the factory tells file types from content and name, which files it calls large and
 * which filters it makes. The tests write small files, compound files and packages with just the
 * bytes that matter and pass their paths to GetFileType or IsLargeFile. Content can overrule a
 * name, as with a web page called .txt, while the name decides about content that fits several
 * types. The memory test swaps a checker in the shared environment and has to put a usual one
 * back.
 */
#include "write/filter/WriteImportFilterFactory.h"

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "ctrl/filter/ImportFilter.h"
#include "platform/NativeMemoryChecker.h"
#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"
#include "support/TestPackage.h"

namespace {

using qro_write_filter::getLimitFileSize;
using qro_write_filter::WriteImportFilterFactory;
using test_support::TemporaryFolder;
using test_support::TestCompoundFile;
using test_support::TestPackage;

// The start of a DOC document's main stream.
std::string MakeDocStream(int version, int flags, uint32_t textLength = 0) {
    // The fields sit at fixed offsets: the low byte of the version at 2, flags at 11 and the
    // length of the text at 76, lowest byte first. A length of 300001, hexadecimal 493E1, is
    // stored as E1 93 04 00.
    std::string stream(2048, '\0');
    stream[2] = static_cast<char>(version);
    stream[11] = static_cast<char>(flags);
    for (int i = 0; i < 4; ++i)
        stream[76 + i] = static_cast<char>(textLength >> 8 * i);
    return stream;
}

// The type goes in without "application/" and ".main+xml", which are added here, and the part name
// without its leading slash.
std::string MakeContentTypes(
    const std::string& mainPart,
    const std::string& type = "vnd.openxmlformats-officedocument.wordprocessingml.document") {
    return "<Types><Override PartName=\"/" + mainPart + "\" ContentType=\"application/" + type +
           ".main+xml\"/></Types>";
}

TEST(WriteImportFilterFactory, TellsTheTypeOfAFile) {
    using Factory = WriteImportFilterFactory;
    // An empty file is text whatever its name. RTF needs the six bytes up to the 1; five are too
    // few. For compound files the streams inside decide, and for a DOC its version and flag. With
    // the unknown ending .dat, a tag that comes after 4096 blanks no longer makes a page. In a
    // .txt file <html> at the start does, behind a byte order mark and blanks too, but <b> or a
    // <p> further on doesn't.
    const struct {
        const char* name;
        std::string bytes;
        int type;
    } cases[] = {
        {"empty.png", "", Factory::TEXT},
        {"five.doc", "{\\rtf", Factory::UNSUPPORTED},
        {"a.doc", "{\\rtf1", Factory::RTF},
        {"new.doc", TestCompoundFile::Make({{"WordDocument", MakeDocStream(193, 0)}}),
         Factory::DOC},
        {"secret.doc", TestCompoundFile::Make({{"WordDocument", MakeDocStream(193, 1)}}),
         Factory::ENCRYPTED_DOC},
        {"old.doc", TestCompoundFile::Make({{"WordDocument", MakeDocStream(101, 0)}}),
         Factory::OLD_DOC},
        {"secret.docx",
         TestCompoundFile::Make({{"EncryptionInfo", "x"}, {"EncryptedPackage", "x"}}),
         Factory::ENCRYPTED_DOCX},
        {"a.xls", TestCompoundFile::Make({{"Workbook", "x"}}), Factory::OTHER_COMPOUND_FILE},
        {"page.dat", "<!DOCTYPE html>\n<HTML><p class=\"a\">", Factory::HTML},
        {"page.dat", "<html lang=\"en\">a > b", Factory::UNSUPPORTED},
        {"page.dat", std::string(4096, ' ') + "<p>", Factory::UNSUPPORTED},
        {"notes.TXT", "a", Factory::TEXT},
        {"notes.txtx", "a", Factory::TEXT},
        {"data.xml", "<a>", Factory::XML},
        // Notes that mention a tag, and a page that somebody gave the name of a text.
        {"notes.txt", "Shopping\n- milk\nuse <p> for paragraphs\n", Factory::TEXT},
        {"code.txt", "#include <span>\n", Factory::TEXT},
        {"page.txt", "\xEF\xBB\xBF\r\n <html><p>a", Factory::HTML},
        {"page.txt", "<b>a", Factory::TEXT},
        {"page.htm", "a <p> b", Factory::HTML},
        {"page", "a <p> b", Factory::HTML},
        {"archive.backup", "a", Factory::TEXT},
        {"README", "a", Factory::TEXT},
        {"image.png", "a", Factory::UNSUPPORTED},
        {"c.tx", "a", Factory::UNSUPPORTED},
    };
    const TemporaryFolder folder;
    for (const auto& [name, bytes, type] : cases)
        EXPECT_EQ(Factory::GetFileType(folder.Write(name, bytes).c_str()), type) << name;
    EXPECT_EQ(Factory::GetFileType(folder.GetPath("missing.txt").c_str()), Factory::UNREADABLE);
    // A folder exists but can't be read as a file, so it gets the same answer as a missing one.
    EXPECT_EQ(Factory::GetFileType(folder.GetPath().c_str()), Factory::UNREADABLE);
}

// Programs and servers give such names to all that a word processor may open.
TEST(WriteImportFilterFactory, OpensWhatIsOnlyCalledADocFile) {
    using Factory = WriteImportFilterFactory;
    const std::string archive =
        "Date: Mon, 3 Mar 2025\r\nMIME-Version: 1.0\r\nContent-Type: multipart/related;\r\n"
        " boundary=x\r\n\r\n--x\r\nContent-Type: text/html\r\n\r\n<html><head>M=C3=BCller";
    const std::string page = "<html xmlns:w=\"urn\">\n<body lang=DE><p class=MsoNormal>a";
    // Makes little-endian UTF-16 with its mark by putting a zero after each byte. That is right
    // for ASCII alone, which is what the callers pass.
    const auto widen = [](const std::string& text) {
        std::string wide = "\xFF\xFE";
        for (const char c : text)
            wide += {c, '\0'};
        return wide;
    };
    // Lines such as To: and From: don't make a .doc file a mail, but a Content-Type header does,
    // and then it is refused. The same archive passes as text when it is called .txt. The zero in
    // binary.doc comes after 5000 letters, so a look at the first 4096 bytes would miss it.
    const struct {
        const char* name;
        std::string bytes;
        int type;
    } cases[] = {
        {"letter.doc", "Dear Sir,\r\nyes.", Factory::TEXT},
        {"memo.DOC", "To: John\nFrom: Mary\n\nLunch?", Factory::TEXT},
        {"letter.doc", widen("Dear Sir"), Factory::TEXT},
        {"page.doc", page, Factory::HTML},
        {"page.doc", widen(page), Factory::HTML},
        // These would open as code, and lose what they are with the next save.
        {"data.doc", "<?xml version=\"1.0\"?><w:wordDocument>", Factory::UNSUPPORTED},
        {"print.doc", "%PDF-1.4", Factory::UNSUPPORTED},
        {"mail.doc", "Subject: a\nContent-Type: text/plain\n\na=3D", Factory::UNSUPPORTED},
        {"binary.doc", std::string(5000, 'a') + '\0', Factory::UNSUPPORTED},
        {"wiki.doc", archive, Factory::UNSUPPORTED},
        {"page.mhtml", archive, Factory::UNSUPPORTED},
        {"page.htm", "\r\n" + archive, Factory::UNSUPPORTED},
        {"mail.txt", archive, Factory::TEXT},
        {"letter.docx", "Dear Sir", Factory::UNSUPPORTED},
        // What servers put in front.
        {"a.rtf", "\xEF\xBB\xBF{\\rtf1 a}", Factory::RTF},
        {"a.doc", "\r\n{\\rtf1 a}", Factory::RTF},
    };
    const TemporaryFolder folder;
    for (const auto& [name, bytes, type] : cases) {
        EXPECT_EQ(Factory::GetFileType(folder.Write(name, bytes).c_str()), type)
            << name << ": " << bytes.substr(0, 40);
    }
}

TEST(WriteImportFilterFactory, RefusesPackagesWithEndlessLists) {
    using Factory = WriteImportFilterFactory;
    // These are 9 MiB. Blanks after the root element are valid XML, so for the list of content
    // types nothing but the length speaks against the package.
    const std::string blanks(9 << 20, ' ');
    for (const char* list : {"[Content_Types].xml", "_rels/.rels"}) {
        TestPackage::Parts parts = {{"word/document.xml", "x"},
                                    {"[Content_Types].xml", MakeContentTypes("word/document.xml")}};
        parts[list] += blanks;
        const TestPackage package(parts);
        EXPECT_EQ(Factory::GetFileType(package.GetPath().c_str()), Factory::UNSUPPORTED) << list;
        EXPECT_TRUE(Factory::IsLargeFile(package.GetPath().c_str(), Factory::DOCX, 5)) << list;
    }
}

TEST(WriteImportFilterFactory, FindsTheTextOfPackages) {
    using Factory = WriteImportFilterFactory;
    // The main part is found through the content types and not by a fixed name: document22.xml is
    // accepted, while word/document.xml without a list is not. A list that names a missing part is
    // refused, even though another part exists.
    const std::pair<TestPackage::Parts, int> cases[] = {
        {{{"word/document.xml", "x"}}, Factory::UNSUPPORTED},
        {{{"word/document.xml", "x"},
          {"[Content_Types].xml", MakeContentTypes("word/document.xml")}},
         Factory::DOCX},
        // Saving would lose the macros.
        {{{"word/document.xml", "x"},
          {"[Content_Types].xml",
           MakeContentTypes("word/document.xml", "vnd.ms-word.document.macroEnabled")}},
         Factory::UNSUPPORTED},
        {{{"word/document22.xml", "x"},
          {"[Content_Types].xml", MakeContentTypes("word/document22.xml")}},
         Factory::DOCX},
        {{{"word/other.xml", "<p>"}, {"[Content_Types].xml", MakeContentTypes("word/missing.xml")}},
         Factory::UNSUPPORTED},
    };
    for (const auto& [parts, type] : cases)
        EXPECT_EQ(Factory::GetFileType(TestPackage(parts).GetPath().c_str()), type)
            << parts.begin()->first;
}

TEST(WriteImportFilterFactory, KnowsWhichFilesAreLarge) {
    // The limits are whole MiB: 60, 42 and 15.
    EXPECT_EQ(getLimitFileSize(-1, 100), 62914560);
    EXPECT_EQ(getLimitFileSize(2, 60), 44040192);
    EXPECT_EQ(getLimitFileSize(0, 50), 15728640);

    const TemporaryFolder folder;
    const auto isLarge = [&](const std::string& bytes, int type) {
        return WriteImportFilterFactory::IsLargeFile(folder.Write("file", bytes).c_str(), type, 0);
    };
    // A DOC is judged by the length of text that its stream states, not by its size: 300000 is
    // still accepted and 300001 is large, though both files have equally long streams.
    for (const uint32_t length : {300000u, 300001u}) {
        const std::string file =
            TestCompoundFile::Make({{"WordDocument", MakeDocStream(193, 0, length)}});
        EXPECT_EQ(isLarge(file, WriteImportFilterFactory::DOC), length > 300000);
    }
    // For text the limit is 10 MiB, and a file of exactly that size isn't large yet.
    EXPECT_FALSE(isLarge(std::string(10485760, 'a'), WriteImportFilterFactory::TEXT));
    EXPECT_TRUE(isLarge(std::string(10485761, 'a'), WriteImportFilterFactory::TEXT));

    // The main part is one byte longer than 14 MiB.
    const TestPackage package({{"word/document.xml", std::string(14680065, 'a')},
                               {"[Content_Types].xml", MakeContentTypes("word/document.xml")}});
    EXPECT_TRUE(WriteImportFilterFactory::IsLargeFile(package.GetPath().c_str(),
                                                      WriteImportFilterFactory::DOCX, 0));
}

TEST(WriteImportFilterFactory, RefusesWhatNeedsTooMuchMemory) {
    qro_ni::StartUp();
    const std::string blanks(100000, ' ');
    const TestPackage package(
        {{"word/document.xml", "x"},
         {"[Content_Types].xml", blanks + MakeContentTypes("word/document.xml")}});
    const char* path = package.GetPath().c_str();
    const auto isLarge = [&] {
        return WriteImportFilterFactory::IsLargeFile(path, WriteImportFilterFactory::DOCX, 0);
    };
    // With the usual checker the package passes, so the two results after the swap are due to the
    // checker alone.
    EXPECT_FALSE(isLarge());
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker(1));
    EXPECT_EQ(WriteImportFilterFactory::GetFileType(path), WriteImportFilterFactory::UNSUPPORTED);
    EXPECT_TRUE(isLarge());
    // The environment outlives this test, so the strict checker would make later tests refuse
    // their packages too.
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
}

TEST(WriteImportFilterFactory, MakesFiltersByType) {
    WriteImportFilterFactory factory;
    // The pairs are the requested type and the type of the filter made. Types 5 and 6 have no
    // filter of their own and share those of 2 and 3.
    const std::pair<int, int> types[] = {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {5, 2}, {6, 3}};
    for (const auto& [requested, made] : types) {
        const std::unique_ptr<qro_filter::ImportFilter> filter(factory.Create("", requested));
        ASSERT_NE(filter, nullptr);
        EXPECT_EQ(filter->GetType(), made);
    }
    // Types without a filter give a null pointer, so callers have to check the result before using
    // it.
    for (const int type : {-1, 4, 7, 8, 9, 16})
        EXPECT_EQ(factory.Create("", type), nullptr);
}

}  // namespace

/*
 * These tests check that a DocumentFolder gives out pictures that lie in the folder of its
 * document and nothing else on the disk. The fixture builds a real tree with files, neighbours of
 * similar names and symbolic links. Files inside and outside differ in the text after their
 * signature, so each read shows which file was reached, if one was.
 */
#include "drawing/model/DocumentFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;
using qro_drawing::DocumentFolder;

// Both start with the same eight bytes of a PNG signature, so both pass as pictures and only their
// place can make the difference.
constexpr std::string_view OWN = "\x89PNG\r\n\x1a\nown";
constexpr std::string_view PRIVATE = "\x89PNG\r\n\x1a\nprivate";

// A document at "doc/letter", with pictures in its folder and elsewhere.
class DocumentFolderTest : public testing::Test {
protected:
    // No file "letter" is ever written, so a folder must work from the path of its document alone.
    DocumentFolderTest() {
        for (const char* name : {"doc/below", "doc2", "elsewhere"})
            fs::create_directories(folder_.GetPath(name));
        // "..own.png" is an ordinary name that starts with two dots, and mustn't be taken for a
        // way to the parent.
        for (const char* name : {"doc/own.png", "doc/below/own.png", "doc/..own.png"})
            folder_.Write(name, OWN);
        // "doc2" and "doc.png" begin like "doc", which would deceive a plain comparison of the
        // path's start.
        for (const char* name : {"photo.png", "doc2/photo.png", "elsewhere/photo.png", "doc.png"})
            folder_.Write(name, PRIVATE);
        folder_.Write("doc/notes.txt", "no picture");
        const auto link = [&](const char* target, const char* name) {
            fs::create_symlink(folder_.GetPath(target), folder_.GetPath(name));
        };
        // These links lead out of the folder, back into it, to the folder itself and, last, to
        // themselves, which can't be resolved.
        link("elsewhere/photo.png", "doc/link.png");
        link("elsewhere", "doc/link");
        link("doc/own.png", "doc/ownlink.png");
        link("doc/own.png", "elsewhere/back.png");
        link("doc", "entrance");
        link("doc/loop", "doc/loop");
    }

    // Which of the pictures it is; empty for none.
    static std::string Read(const DocumentFolder& folder, const std::string& name) {
        // The first eight bytes are the signature, so what is left is "own" or "private".
        const auto picture = folder.ReadPicture(name);
        return picture ? std::string(picture->GetData() + 8, picture->GetSize() - 8) : "";
    }

    const test_support::TemporaryFolder folder_;
};

TEST_F(DocumentFolderTest, GivesOnlyWhatLiesInIt) {
    const std::string root = folder_.GetPath();
    // What counts is where a path ends after links are followed. "link/../photo.png" looks like a
    // file in the folder, but the link leads to "elsewhere", whose parent holds the private photo.
    // The name of 21 characters has a zero after "../photo.png" (12), with "/own.png" (8) behind
    // it, so a check of the whole name and a C function would see different files.
    const struct {
        std::string name;
        std::string picture;
    } cases[] = {
        {"own.png", "own"},
        {"./below/../own.png", "own"},
        {"below/own.png", "own"},
        {"..own.png", "own"},
        {"../doc/own.png", "own"},
        {root + "/doc/own.png", "own"},
        {root + "/entrance/below/own.png", "own"},
        {root + "/elsewhere/back.png", "own"},
        {"ownlink.png", "own"},
        {"../photo.png", ""},
        {"below/../../photo.png", ""},
        {"../elsewhere/photo.png", ""},
        {"../doc2/photo.png", ""},
        {"../doc.png", ""},
        {root + "/elsewhere/photo.png", ""},
        {root + "/doc2/photo.png", ""},
        {root + "/doc/../photo.png", ""},
        {"//" + root + "/photo.png", ""},
        {"/proc/self/root" + root + "/photo.png", ""},
        {"link.png", ""},
        {"link/photo.png", ""},
        {"link/../photo.png", ""},
        {std::string("../photo.png\0/own.png", 21), ""},
        {"loop", ""},
        {"missing.png", ""},
        {"notes.txt", ""},
        {".", ""},
        {"", ""},
    };
    // The ways to the document make no difference.
    for (const char* way :
         {"/doc/letter", "/entrance/letter", "/doc2/../doc/letter", "//doc/letter"}) {
        const DocumentFolder folder(root + way);
        for (const auto& [name, picture] : cases)
            EXPECT_EQ(Read(folder, name), picture) << name << " of " << way;
    }
}

// A relative path counts from the current folder. "letter" has no folder part at all, and still
// must find the pictures beside it.
TEST_F(DocumentFolderTest, IsFoundFromWhereTheProgramRuns) {
    const fs::path before = fs::current_path();
    fs::current_path(folder_.GetPath("doc"));
    for (const char* path : {"letter", "./letter", "below/../letter"}) {
        const DocumentFolder folder(path);
        EXPECT_EQ(Read(folder, "own.png"), "own") << path;
        EXPECT_EQ(Read(folder, "../photo.png"), "") << path;
    }
    // Neither has a folder: a new document, and one whose folder is gone.
    for (const char* path : {"", "gone/letter"}) {
        // The current folder does hold own.png here, but an empty path must not be taken for it.
        EXPECT_EQ(Read(DocumentFolder(path), "own.png"), "") << path;
        EXPECT_EQ(Read(DocumentFolder(path), folder_.GetPath("photo.png")), "") << path;
    }
    // The current folder belongs to the whole process and lies in the temporary tree, so it is set
    // back before that goes away.
    fs::current_path(before);
}

}  // namespace

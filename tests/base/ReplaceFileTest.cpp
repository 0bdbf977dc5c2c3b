#include "base/io/ReplaceFile.h"

#include <algorithm>
#include <filesystem>

#include <gtest/gtest.h>

#include "base/io/OutputStream.h"
#include "base/io/UnnamedFile.h"
#include "support/TemporaryFolder.h"

namespace {

TEST(ReplaceFile, ReplacesAWholeFileOrNothing) {
    const test_support::TemporaryFolder folder;
    const std::string path = folder.Write("file", "the old text");
    const auto writeNew = [](qro_base::OutputStream& stream) { return stream.Write("new", 3); };
    const auto giveUp = [](qro_base::OutputStream& stream) { return !stream.Write("half", 4); };

    EXPECT_FALSE(qro_base::ReplaceFile(path, giveUp));
    EXPECT_EQ(folder.Read("file"), "the old text");
    EXPECT_TRUE(qro_base::ReplaceFile(path, writeNew));
    EXPECT_EQ(folder.Read("file"), "new");
    EXPECT_FALSE(qro_base::ReplaceFile(folder.GetPath("missing/file"), writeNew));
    const std::filesystem::directory_iterator entries(folder.GetPath());
    EXPECT_EQ(std::distance(begin(entries), end(entries)), 1);
}

// Whatever ends the program while it writes.
TEST(ReplaceFile, LeavesNothingBesideTheFileWhileItWrites) {
    const test_support::TemporaryFolder folder;
    if (!qro_base::UnnamedFile::CreateNameable(folder.GetPath()))
        GTEST_SKIP() << "The file system has no files without names.";
    const std::string path = folder.GetPath("file");
    EXPECT_TRUE(qro_base::ReplaceFile(path, [&](qro_base::OutputStream& stream) {
        return std::filesystem::is_empty(folder.GetPath()) && stream.Write("new", 3);
    }));
    EXPECT_EQ(folder.Read("file"), "new");
}

TEST(ReplaceFile, KeepsLinksAndPermissions) {
    namespace fs = std::filesystem;
    const test_support::TemporaryFolder folder;
    const fs::path file = folder.Write("file", "the old text");
    const fs::path link = folder.GetPath("link");
    fs::create_symlink(file, link);
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);

    for (const fs::path& path : {file, link}) {
        const std::string text = path.filename();
        EXPECT_TRUE(qro_base::ReplaceFile(path, [&](qro_base::OutputStream& stream) {
            return stream.Write(text.data(), text.size());
        }));
        EXPECT_EQ(folder.Read("file"), text);
        EXPECT_TRUE(fs::is_symlink(link));
        EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    }
}

}  // namespace

#include "base/io/ReplaceFile.h"

#include <fcntl.h>
#include <signal.h>
#include <unistd.h>
#include <algorithm>
#include <chrono>
#include <filesystem>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/io/CopyFile.h"
#include "base/io/MemoryOutputStream.h"
#include "base/io/OutputStream.h"
#include "base/io/UnnamedFile.h"
#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;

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

// Each is a way to the file "old"; a host names a file that another program has handed over by its
// descriptor.
class ReplaceFileThrough : public testing::TestWithParam<const char*> {
protected:
    ReplaceFileThrough() {
        fs::permissions(file_, fs::perms::owner_read | fs::perms::owner_write);
        fs::create_directory(folder_.GetPath("links"));
        fs::create_symlink("../old", folder_.GetPath("links/link"));
        fs::create_symlink("links/link", folder_.GetPath("second"));
        fs::create_symlink(descriptor_, folder_.GetPath("held"));
    }
    ~ReplaceFileThrough() override { close(held_); }

    std::string GetPath() const {
        return std::string_view(GetParam()) == "descriptor" ? descriptor_
                                                            : folder_.GetPath(GetParam());
    }

    const test_support::TemporaryFolder folder_;
    const fs::path file_ = folder_.Write("old", "the old text");
    const int held_ = open(file_.c_str(), O_RDWR | O_CLOEXEC);
    const std::string descriptor_ = "/proc/self/fd/" + std::to_string(held_);
};

TEST_P(ReplaceFileThrough, WritesAllOrNothing) {
    const std::string path = GetPath();
    const auto write = [&](const std::string& text) {
        return qro_base::ReplaceFile(path, [&](qro_base::OutputStream& stream) {
            return stream.Write(text.data(), text.size());
        });
    };
    const auto giveUp = [](qro_base::OutputStream& stream) { return !stream.Write("half", 4); };
    EXPECT_FALSE(qro_base::ReplaceFile(path, giveUp));
    EXPECT_EQ(folder_.Read("old"), "the old text");
    EXPECT_EXIT(qro_base::ReplaceFile(path,
                                      [](qro_base::OutputStream& stream) {
                                          const std::string half(100'000, 'x');
                                          stream.Write(half.data(), half.size());
                                          return raise(SIGKILL) == 0;
                                      }),
                testing::KilledBySignal(SIGKILL), "");
    EXPECT_EQ(folder_.Read("old"), "the old text");

    for (const std::string& text : {std::string(100'000, 'y'), std::string("new")}) {
        EXPECT_TRUE(write(text));
        EXPECT_EQ(folder_.Read("old"), text);
        EXPECT_TRUE(fs::is_symlink(folder_.GetPath("links/link")));
        EXPECT_TRUE(fs::is_symlink(folder_.GetPath("second")));
        EXPECT_EQ(fs::status(file_).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    }
    // Whoever has handed it over reads what he has got.
    if (path == descriptor_ || path.ends_with("held")) {
        char text[4] = {};
        EXPECT_EQ(pread(held_, text, sizeof(text), 0), 3);
        EXPECT_STREQ(text, "new");
    }
}

INSTANTIATE_TEST_SUITE_P(Ways, ReplaceFileThrough,
                         testing::Values("old", "links/link", "second", "held", "descriptor"),
                         [](const auto& way) {
                             std::string name = way.param;
                             std::erase(name, '/');
                             return name;
                         });

// Nobody is stopped by permissions who may do everything.
class UsualUser {
public:
    UsualUser() : isSet_(geteuid() == 0 && seteuid(NOBODY) == 0) {}
    ~UsualUser() {
        if (isSet_ && seteuid(0) != 0)
            abort();
    }

private:
    static constexpr uid_t NOBODY = 65534;
    const bool isSet_;
};

TEST(ReplaceFile, RespectsWhatIsProtected) {
    const test_support::TemporaryFolder folder;
    const auto write = [](qro_base::OutputStream& stream) { return stream.Write("new", 3); };
    fs::create_directory(folder.GetPath("closed"));
    folder.Write("contract", "signed");
    folder.Write("closed/letter", "a longer text");
    fs::permissions(folder.GetPath(), fs::perms::all);
    fs::permissions(folder.GetPath("contract"), fs::perms(0444));
    fs::permissions(folder.GetPath("closed/letter"), fs::perms(0666));
    fs::permissions(folder.GetPath("closed"), fs::perms(0555));
    {
        const UsualUser user;
        bool isAsked = false;
        EXPECT_FALSE(
            qro_base::ReplaceFile(folder.GetPath("contract"), [&](qro_base::OutputStream& stream) {
                isAsked = true;
                return write(stream);
            }));
        EXPECT_FALSE(isAsked) << "the work would be for nothing";
        // A file may be written to where none may be added.
        EXPECT_TRUE(qro_base::ReplaceFile(folder.GetPath("closed/letter"), write));
        EXPECT_FALSE(qro_base::ReplaceFile(folder.GetPath("closed/new"), write));
    }
    fs::permissions(folder.GetPath("closed"), fs::perms::all);
    EXPECT_EQ(folder.Read("contract"), "signed");
    EXPECT_EQ(folder.Read("closed/letter"), "new");
}

TEST(ReplaceFile, RemovesWhatKilledProcessesLeft) {
    const test_support::TemporaryFolder folder;
    const auto old = fs::file_time_type::clock::now() - std::chrono::hours(2);
    for (const char* name : {".qro-21763-14", "letter.docx.2024-12", ".qro-notes", ".qro-1-b"})
        fs::last_write_time(folder.Write(name, "text"), old);
    folder.Write(".qro-21763-15", "somebody is writing it");
    // As long as names can be.
    const std::string name(255, 'n');
    EXPECT_TRUE(qro_base::ReplaceFile(folder.GetPath(name), [](qro_base::OutputStream& stream) {
        return stream.Write("new", 3);
    }));
    std::vector<std::string> names;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder.GetPath()))
        names.push_back(entry.path().filename());
    EXPECT_THAT(names, testing::UnorderedElementsAre(name, "letter.docx.2024-12", ".qro-notes",
                                                     ".qro-1-b", ".qro-21763-15"));
}

TEST(CopyFile, CopiesWhatCannotBeMeasured) {
    const test_support::TemporaryFolder folder;
    std::vector<char> bytes(1 << 16);
    qro_base::MemoryOutputStream out(bytes.data(), static_cast<unsigned int>(bytes.size()));
    ASSERT_TRUE(qro_base::CopyFile("/proc/self/status", out));
    EXPECT_GT(out.Tell(), 100u);
    EXPECT_FALSE(qro_base::CopyFile(folder.GetPath("missing"), out));
}

}  // namespace

/*
 * Checks that ReplaceFile gives a file its new content completely or leaves the old one, whether
 * the callback gives up, the process is killed or access is denied. The callback writes to a
 * stream, and its result decides whether the new content takes effect. The file may be reached
 * through links or an open descriptor, and must then remain the same way to the content. Further
 * tests cover temporary files that ended processes have left, which are removed without touching
 * those of running ones, and copying a file whose size isn't known beforehand.
 */
#include "base/io/ReplaceFile.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "base/io/CopyFile.h"
#include "base/io/MemoryOutputStream.h"
#include "base/io/OutputStream.h"
#include "base/io/TemporaryFiles.h"
#include "base/io/UnnamedFile.h"
#include "support/SmallDisk.h"
#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;

TEST(ReplaceFile, ReplacesAWholeFileOrNothing) {
    const test_support::TemporaryFolder folder;
    const std::string path = folder.Write("file", "the old text");
    const auto writeNew = [](qro_base::OutputStream& stream) { return stream.Write("new", 3); };
    // The write itself succeeds; the negation makes the callback report failure after part of the
    // text is out.
    const auto giveUp = [](qro_base::OutputStream& stream) { return !stream.Write("half", 4); };

    EXPECT_FALSE(qro_base::ReplaceFile(path, giveUp));
    EXPECT_EQ(folder.Read("file"), "the old text");
    EXPECT_TRUE(qro_base::ReplaceFile(path, writeNew));
    EXPECT_EQ(folder.Read("file"), "new");
    EXPECT_FALSE(qro_base::ReplaceFile(folder.GetPath("missing/file"), writeNew));
    // Only the file itself may be left, with no temporary file from the attempts that failed.
    const std::filesystem::directory_iterator entries(folder.GetPath());
    EXPECT_EQ(std::distance(begin(entries), end(entries)), 1);
}

// Whatever ends the program while it writes.
TEST(ReplaceFile, LeavesNothingBesideTheFileWhileItWrites) {
    const test_support::TemporaryFolder folder;
    // Without such files the new text needs a name while it is being written, and the folder
    // couldn't be empty.
    if (!qro_base::UnnamedFile::CreateNameable(folder.GetPath()))
        GTEST_SKIP() << "The file system has no files without names.";
    const std::string path = folder.GetPath("file");
    EXPECT_TRUE(qro_base::ReplaceFile(path, [&](qro_base::OutputStream& stream) {
        // Looks at the folder in the middle of the work. Any entry makes the callback fail, and
        // with it ReplaceFile.
        return std::filesystem::is_empty(folder.GetPath()) && stream.Write("new", 3);
    }));
    EXPECT_EQ(folder.Read("file"), "new");
}

// Each is a way to the file "old"; a host names a file that another program has handed over by its
// descriptor.
class ReplaceFileThrough : public testing::TestWithParam<const char*> {
protected:
    // The chain goes from second to links/link to old. Relative targets count from the folder of
    // the link, hence the "../". The link named held leads to the descriptor instead.
    ReplaceFileThrough() {
        fs::permissions(file_, fs::perms::owner_read | fs::perms::owner_write);
        fs::create_directory(folder_.GetPath("links"));
        fs::create_symlink("../old", folder_.GetPath("links/link"));
        fs::create_symlink("links/link", folder_.GetPath("second"));
        fs::create_symlink(descriptor_, folder_.GetPath("held"));
    }
    ~ReplaceFileThrough() override { close(held_); }

    // All parameters but "descriptor" are names in the folder.
    std::string GetPath() const {
        return std::string_view(GetParam()) == "descriptor" ? descriptor_
                                                            : folder_.GetPath(GetParam());
    }

    // The order of these members matters, as they are initialized from top to bottom: the folder,
    // the file in it, the descriptor of that file, and the path made from its number.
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
    // The callback kills its process in the middle of writing, which EXPECT_EXIT does in a child.
    // The text is longer than the old one and unlike it, so writing straight into the file would
    // show below. The comparison only gives the lambda a bool to return, since raise doesn't come
    // back here.
    EXPECT_EXIT(qro_base::ReplaceFile(path,
                                      [](qro_base::OutputStream& stream) {
                                          const std::string half(100'000, 'x');
                                          stream.Write(half.data(), half.size());
                                          return raise(SIGKILL) == 0;
                                      }),
                testing::KilledBySignal(SIGKILL), "");
    EXPECT_EQ(folder_.Read("old"), "the old text");

    // The short text comes after the long one, so the file must also shrink: anything left of the
    // 100,000 characters would fail the comparison.
    for (const std::string& text : {std::string(100'000, 'y'), std::string("new")}) {
        EXPECT_TRUE(write(text));
        EXPECT_EQ(folder_.Read("old"), text);
        // Renaming a new file onto the path would put a plain file in place of the link.
        EXPECT_TRUE(fs::is_symlink(folder_.GetPath("links/link")));
        EXPECT_TRUE(fs::is_symlink(folder_.GetPath("second")));
        EXPECT_EQ(fs::status(file_).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    }
    // Whoever has handed it over reads what he has got.
    if (path == descriptor_ || path.ends_with("held")) {
        // Four bytes are asked for and three must come, so the file ends there, and the last zero
        // terminates the text. Since pread takes its own offset, the position of the descriptor
        // doesn't matter. The new text is visible here only if it went into the very file that was
        // opened.
        char text[4] = {};
        EXPECT_EQ(pread(held_, text, sizeof(text), 0), 3);
        EXPECT_STREQ(text, "new");
    }
}

INSTANTIATE_TEST_SUITE_P(Ways, ReplaceFileThrough,
                         testing::Values("old", "links/link", "second", "held", "descriptor"),
                         [](const auto& way) {
                             std::string name = way.param;
                             // Names of tests may not contain slashes: "links/link" becomes
                             // "linkslink".
                             std::erase(name, '/');
                             return name;
                         });

// Nobody is stopped by permissions who may do everything.
class UsualUser {
public:
    // Changes only the effective user, so that the process may become root again later. For any
    // user but root nothing happens, and isSet_ stays false.
    UsualUser() : isSet_(geteuid() == 0 && seteuid(NOBODY) == 0) {}
    ~UsualUser() {
        // The tests that follow would otherwise run as the wrong user.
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
    // The folder is open to everybody, so the other user could rename a new file over the
    // contract. Its own permissions have to prevent that. The folder named closed gets its
    // permissions last, after its letter has been written.
    fs::permissions(folder.GetPath(), fs::perms::all);
    fs::permissions(folder.GetPath("contract"), fs::perms(0444));
    fs::permissions(folder.GetPath("closed/letter"), fs::perms(0666));
    fs::permissions(folder.GetPath("closed"), fs::perms(0555));
    {
        // Lives only in this block: the permissions below have to be changed by the owner of the
        // folder again.
        const UsualUser user;
        // Records whether the callback ran at all; the refusal has to come before it.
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
    // As long as the folder can't be written to, a user other than root can't delete its entries.
    fs::permissions(folder.GetPath("closed"), fs::perms::all);
    EXPECT_EQ(folder.Read("contract"), "signed");
    EXPECT_EQ(folder.Read("closed/letter"), "new");
}

TEST(ReplaceFile, RemovesWhatKilledProcessesLeft) {
    const test_support::TemporaryFolder folder;
    const auto old = fs::file_time_type::clock::now() - std::chrono::hours(2);
    // Only the first two names consist of the prefix and numbers alone, and these are the ones
    // that go. The others must stay however old they are.
    for (const char* name :
         {".qro-21763-14", ".qro-21763-1-14", "letter.docx.2024-12", ".qro-notes", ".qro-1-b"})
        fs::last_write_time(folder.Write(name, "text"), old);
    // Has the same form as the removed ones but is new, so its age has to protect it.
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

// A full disk may have no room for the new file otherwise.
TEST(ReplaceFile, RemovesWhatAKilledProcessLeftBeforeItWrites) {
    const test_support::TemporaryFolder folder;
    const std::string path = folder.Write("file", "the old text");
    // Makes a temporary file as ReplaceFile may do and returns its path. Closing it doesn't remove
    // it, so it looks like one that was left behind.
    const auto leave = [&] {
        std::string name;
        const int file = qro_base::CreateTemporaryFile(folder.GetPath() + "/", 0600, name);
        EXPECT_GE(file, 0);
        close(file);
        return name;
    };
    // Belongs to this process, which is still running, so it has to survive.
    const std::string living = leave();
    // As if the same process had run on another device.
    const std::string foreign = folder.Write(".qro-2147483647-1-0", "somebody is writing it");
    // The child makes its file and dies at once. The extra parentheses turn the comma expression
    // into a single argument of the macro.
    EXPECT_EXIT((leave(), raise(SIGKILL)), testing::KilledBySignal(SIGKILL), "");
    const auto count = [&] {
        return std::distance(fs::directory_iterator(folder.GetPath()), fs::directory_iterator());
    };
    // The old file, the living one, the foreign one and that of the dead child.
    ASSERT_EQ(count(), 4);

    const bool isUnnamed = qro_base::UnnamedFile::CreateNameable(folder.GetPath()) != nullptr;
    EXPECT_TRUE(qro_base::ReplaceFile(path, [&](qro_base::OutputStream& stream) {
        // Counted while the new text is being written. The file of the dead child must be gone by
        // now; where the new file needs a name, that is the fourth entry.
        EXPECT_EQ(count(), isUnnamed ? 3 : 4);
        return stream.Write("new", 3);
    }));
    EXPECT_EQ(count(), 3);
    EXPECT_TRUE(fs::exists(living));
    EXPECT_TRUE(fs::exists(foreign));
}

TEST(ReplaceFile, RemovesWhatAProcessLeftThatNobodyWaitsFor) {
    const test_support::TemporaryFolder folder;
    const pid_t process = fork();
    if (process == 0) {
        std::string name;
        close(qro_base::CreateTemporaryFile(folder.GetPath() + "/", 0600, name));
        // Ends the child here, so that it never runs the rest of the test.
        raise(SIGKILL);
    }
    siginfo_t end;
    // WNOWAIT waits for the end of the child but doesn't collect it. It remains as a zombie whose
    // number is still taken, so asking whether the process exists isn't enough to find out that it
    // has ended.
    ASSERT_EQ(waitid(P_PID, static_cast<id_t>(process), &end, WEXITED | WNOWAIT), 0);
    const auto count = [&] {
        return std::distance(fs::directory_iterator(folder.GetPath()), fs::directory_iterator());
    };
    // Shows that the child had made its file before it died.
    EXPECT_EQ(count(), 1);
    qro_base::RemoveLeftOverTemporaryFiles(folder.GetPath());
    EXPECT_EQ(count(), 0);
    // Collects the child at last, which frees its number.
    waitpid(process, nullptr, 0);
}

TEST(ReplaceFile, WritesThroughADescriptorWhatTheStorageCannotHold) {
    const test_support::TemporaryFolder folder;
    const std::string storage = folder.GetPath("storage");
    fs::create_directory(storage);
    const int held = open(folder.Write("file", "old").c_str(), O_RDWR);
    // The storage lies on a disk of 4 MiB and the text has 8 MiB, so no full copy of it fits
    // there. The file itself is outside that disk.
    const int end = test_support::RunWithSmallDisk(storage, 4 << 20, [&] {
        // The environment takes over the string, so it isn't deleted here.
        qro_base::Environment::GetInstance()->SetFileStoragePath(new std::string(storage));
        const std::string text(8 << 20, 'x');
        const auto write = [&](qro_base::OutputStream& stream) {
            return stream.Write(text.data(), text.size());
        };
        const std::string path = "/proc/self/fd/" + std::to_string(held);
        // The second time the old file is as large.
        return qro_base::ReplaceFile(path, write) && qro_base::ReplaceFile(path, write) ? 0 : 1;
    });
    close(held);
    if (end == test_support::NO_DISK)
        GTEST_SKIP() << "The system lets nobody mount a small disk.";
    EXPECT_EQ(end, 0);
    EXPECT_EQ(fs::file_size(folder.GetPath("file")), 8u << 20);
}

TEST(CopyFile, CopiesWhatCannotBeMeasured) {
    const test_support::TemporaryFolder folder;
    std::vector<char> bytes(1 << 16);
    // Files in /proc report a size of 0, so a copy that went by the size would stay empty. The
    // buffer of 64 KiB leaves ample room for the status.
    qro_base::MemoryOutputStream out(bytes.data(), static_cast<unsigned int>(bytes.size()));
    ASSERT_TRUE(qro_base::CopyFile("/proc/self/status", out));
    EXPECT_GT(out.Tell(), 100u);
    EXPECT_FALSE(qro_base::CopyFile(folder.GetPath("missing"), out));
}

}  // namespace

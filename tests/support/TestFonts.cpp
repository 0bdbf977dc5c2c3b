#include "support/TestFonts.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <filesystem>

#include <gtest/gtest.h>

#include "platform/host/HostFontInfoFileExtracter.h"
#include "platform/host/HostFontManager.h"
#include "platform/host/HostFonts.h"
#include "support/TemporaryFolder.h"

namespace test_support {

namespace {

namespace fs = std::filesystem;

// Answers the folder of the cache that all test programs share, after one of them has built it.
fs::path PrepareSharedCache() {
    const fs::path folder =
        fs::temp_directory_path() / ("qro-test-fonts-" + std::to_string(getuid()));
    fs::create_directories(folder);
    const int lock = open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    flock(lock, LOCK_EX);
    qro_host::HostFontManager manager(
        new qro_host::HostFontInfoFileExtracter(folder.string() + "/"),
        qro_host::GetHostFontFolders());
    if (manager.IsModified())
        manager.Initialize(true);
    close(lock);
    return folder;
}

bool StartFonts() {
    static const TemporaryFolder storage;
    // Links cost no time, and the font service replaces files instead of changing them.
    fs::copy(PrepareSharedCache() / "FInfo", fs::path(storage.GetPath()) / "FInfo",
             fs::copy_options::recursive | fs::copy_options::create_hard_links);
    return qro_host::StartHostFonts(storage.GetPath());
}

}  // namespace

void StartTestFonts() {
    static const bool started = StartFonts();
    ASSERT_TRUE(started);
}

}  // namespace test_support

/*
 * Checks how the font cache in the storage folder is filled and used, with a fake host in place of
 * the application. An extracter asks the host for the fonts and for qfont.zip when it is
 * constructed, unless an earlier request succeeded, and later unpacks single entries of that
 * archive into FInfo on demand. The font manager builds its list of folders on the same storage
 * path. The last tests start the process-wide manager, which needs either a cache or fonts that
 * were found beforehand.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "base/ScopedValue.h"
#include "base/zip/ZipEntryOutputStream.h"
#include "platform/fonts/AndroidFontInfoFileExtracter.h"
#include "platform/fonts/AndroidFontManager.h"
#include "platform/fonts/AndroidFonts.h"
#include "platform/fonts/IFontExtracter.h"
#include "support/TemporaryFolder.h"

namespace qro_ni {
namespace {

namespace fs = std::filesystem;

// Records each request and leaves its files behind even when it reports failure. So an extracter
// that only looked for the folder or the archive would take a half-finished request for a complete
// one.
class FakeHost final : public IFontExtracter {
public:
    bool Extract(const std::string& fontFolder) override {
        fs::create_directories(fontFolder);
        calls.push_back(fontFolder);
        return hasRoom;
    }
    bool CopyFontInfo(const std::string& storageFolder) override {
        // The name is appended without a separator, so the storage path has to end with a slash,
        // as storage_ does.
        qro_base::ZipEntryOutputStream out((storageFolder + "qfont.zip").c_str());
        for (const auto& [name, content] : entries) {
            qro_base::ZipEntry entry(name.c_str());
            out.PutNextEntry(entry);
            out.Write(content.data(), content.size());
            out.CloseEntry();
        }
        out.Close();
        calls.push_back(storageFolder);
        return hasRoom;
    }

    std::vector<std::pair<std::string, std::string>> entries;
    // The folders asked for, in order: first the one for fonts, then the storage itself.
    std::vector<std::string> calls;
    bool hasRoom = true;
};

class AndroidFontsTest : public testing::Test {
protected:
    // Entries can be unpacked only into folders that exist; the fixture makes both levels in
    // advance.
    AndroidFontsTest() { fs::create_directories(storage_ + "FInfo/Fdata"); }

    // Declared before storage_, whose initial value is taken from it.
    const test_support::TemporaryFolder folder_;
    const std::string storage_ = folder_.GetPath() + "/";
    FakeHost host_;
};

TEST_F(AndroidFontsTest, AsksTheHostOnlyForWhatIsMissing) {
    AndroidFontInfoFileExtracter first(&host_, storage_);
    const std::vector<std::string> both = {storage_ + "AFonts/", storage_};
    EXPECT_EQ(host_.calls, both);
    host_.calls.clear();
    AndroidFontInfoFileExtracter second(&host_, storage_);
    EXPECT_TRUE(host_.calls.empty());

    // Changes only what the host would write next. The archive on the disk still has no such
    // entry, so the table cannot be extracted until Reload has fetched a new archive.
    host_.entries = {{"Ftable", "new"}};
    EXPECT_FALSE(second.ExtractFontTable());
    second.Reload();
    EXPECT_EQ(host_.calls, both);
    EXPECT_TRUE(second.ExtractFontTable());
    EXPECT_EQ(folder_.Read("FInfo/Ftable"), "new");

    // Without a host, Reload must keep the archive.
    AndroidFontInfoFileExtracter alone(nullptr, storage_);
    alone.Reload();
    EXPECT_TRUE(alone.ExtractFontTable()) << "nothing would bring back what is there";
}

TEST_F(AndroidFontsTest, AsksAgainForWhatTheHostCouldNotUnpack) {
    const std::vector<std::string> both = {storage_ + "AFonts/", storage_};
    host_.hasRoom = false;
    // The second start finds the folder and the archive that the first one left, and must ask
    // again all the same, because the host had answered no.
    for (int start = 0; start < 2; ++start) {
        AndroidFontInfoFileExtracter full(&host_, storage_);
        EXPECT_EQ(std::exchange(host_.calls, {}), both);
    }
    host_.hasRoom = true;
    AndroidFontInfoFileExtracter roomy(&host_, storage_);
    EXPECT_EQ(std::exchange(host_.calls, {}), both);
    AndroidFontInfoFileExtracter later(&host_, storage_);
    EXPECT_TRUE(host_.calls.empty());

    // A failed Reload must also cancel the earlier success, or the next start would trust an
    // archive that may be incomplete. The requests of Reload itself are cleared first, so that
    // only those of the last start count.
    host_.hasRoom = false;
    later.Reload();
    host_.calls.clear();
    AndroidFontInfoFileExtracter last(&host_, storage_);
    EXPECT_EQ(host_.calls, both);
}

TEST_F(AndroidFontsTest, ExtractsEntriesWhole) {
    const std::string large(100'000, 'x');
    host_.entries = {{"fc", "chains"}, {"sf_ko-KR", "scripts"}, {"df", ""}, {"Fdata/12", large}};
    AndroidFontInfoFileExtracter extracter(&host_, storage_);
    EXPECT_TRUE(extracter.ExtractFontChain());
    EXPECT_TRUE(extracter.ExtractScriptDefaultFontsList("ko-KR"));
    extracter.ExtractFontInfoData(12);
    EXPECT_EQ(folder_.Read("FInfo/fc"), "chains");
    EXPECT_EQ(folder_.Read("FInfo/sf_ko-KR"), "scripts");
    EXPECT_EQ(folder_.Read("FInfo/Fdata/12"), large);

    // An empty entry counts as extracted but leaves no file, while an entry missing from the
    // archive is a failure.
    EXPECT_TRUE(extracter.ExtractDefaultFontsList());
    EXPECT_FALSE(extracter.ExtractScriptDefaultFontsList());
    EXPECT_FALSE(fs::exists(storage_ + "FInfo/df"));
    EXPECT_FALSE(fs::exists(storage_ + "FInfo/sf"));

    fs::remove_all(storage_ + "FInfo");
    EXPECT_FALSE(extracter.ExtractFontChain()) << "there is no room for the file";
}

TEST_F(AndroidFontsTest, LooksForFontsInTheFoldersOfThePhone) {
    // The paths are compared as text, so the double slash, from storage_ and the part appended to
    // it, belongs to the expected value.
    std::vector<std::string> folders = {"/system/fonts/", storage_ + "/fonts/",
                                        storage_ + "/AFonts/"};
    const AndroidFontManager manager(new AndroidFontInfoFileExtracter(&host_, storage_));
    EXPECT_EQ(manager.GetFontDirectoryPathList(), folders);

    // The shared folder joins the list, at its end, only now that it exists.
    folders.push_back(storage_ + "/Pelvane9/Shared/Fonts/");
    fs::create_directories(folders.back());
    const AndroidFontManager sharing(new AndroidFontInfoFileExtracter(nullptr, storage_));
    EXPECT_EQ(sharing.GetFontDirectoryPathList(), folders);
}

TEST_F(AndroidFontsTest, DoesNotStartWithoutACache) {
    // The manager is a static pointer shared by the whole process, so the test sets it to null
    // before it looks at what a start does to it.
    const qro_base::ScopedValue<qro_common::FontManager*> fonts(qro_common::FontManager::instance,
                                                                nullptr);
    EXPECT_FALSE(StartAndroidFonts(nullptr, storage_));
    EXPECT_EQ(qro_common::FontManager::instance, nullptr);
}

TEST_F(AndroidFontsTest, StartsWithWhatWasFoundWhenThereIsNoRoomForACache) {
    const qro_base::ScopedValue<qro_common::FontManager*> fonts(qro_common::FontManager::instance,
                                                                nullptr);
    fs::remove_all(storage_ + "FInfo");
    // A plain file under this name keeps the cache folder from being created.
    folder_.Write("FInfo", "in place of the folder");
    fs::create_directory(storage_ + "fonts");
    fs::create_symlink("/usr/share/fonts/truetype/liberation/LiberationSans-Regular.ttf",
                       storage_ + "fonts/sans.ttf");
    EXPECT_TRUE(BuildAndroidFonts(nullptr, storage_));
    // What was found holds only for the storage path it was found in, so a start with another path
    // fails.
    EXPECT_FALSE(StartAndroidFonts(nullptr, storage_ + "other/"));
    ASSERT_TRUE(StartAndroidFonts(nullptr, storage_));
    const auto& manager = *qro_common::FontManager::instance;
    EXPECT_NE(manager.GetFontFilePath("Liberation Sans", false, false), nullptr);
    // Has to run while the pointer still names the manager started here, that is, before fonts
    // goes out of scope.
    StopAndroidFonts();
}

}  // namespace
}  // namespace qro_ni

/*
 * Keeps the one font manager that the engine uses. A start loads it from the cache, a build scans
 * the folders and keeps its manager aside only when the cache couldn't be stored, and the next
 * start for the same folder then takes that one.
 */
#include "platform/fonts/AndroidFonts.h"

#include <array>
#include <memory>

#include "platform/fonts/AndroidFontInfoFileExtracter.h"
#include "platform/fonts/AndroidFontManager.h"
#include "platform/standin/metafile/Winmf.h"

namespace qro_ni {

namespace {

// Making the extracter already unpacks fonts and opens the archive, so the storage may change
// here, before Initialize is called.
std::unique_ptr<AndroidFontManager> MakeManager(IFontExtracter* host, const std::string& folder) {
    return std::make_unique<AndroidFontManager>(new AndroidFontInfoFileExtracter(host, folder));
}

// What a scan has found, when the storage has no room for its cache. It waits to be started.
std::unique_ptr<AndroidFontManager> g_scannedFonts;

// Metafiles name these fonts, which the phone hardly has.
void GiveFontsToMetafiles(qro_common::FontManager& manager) {
    constexpr std::array NAMES = {"Symbol", "Times New Roman", "MT Extra", "Cambria Math", "Arial"};
    std::array<const char*, NAMES.size()> names = NAMES;
    std::array<const char*, NAMES.size()> paths;
    for (size_t i = 0; i < NAMES.size(); ++i) {
        const std::string* path =
            manager.ResolveFontFilePath(manager.GetFontIndex(NAMES[i]), false, false);
        // A font without a file gets an empty path, so that paths and names stay in step.
        paths[i] = path ? path->c_str() : "";
    }
    qro_winmf::Winmf::SetExFontsPaths(paths.data(), names.data(), static_cast<int>(NAMES.size()));
}

}  // namespace

bool StartAndroidFonts(IFontExtracter* host, const std::string& storageFolder) {
    if (qro_common::FontManager::instance)
        return true;
    auto manager = MakeManager(host, storageFolder);
    if (!manager->Initialize(false)) {
        // A kept scan counts only for the folder it was made for.
        if (!g_scannedFonts || g_scannedFonts->GetStoragePath() != storageFolder)
            return false;
        manager = std::move(g_scannedFonts);
    }
    g_scannedFonts.reset();
    GiveFontsToMetafiles(*manager);
    // The shared pointer owns the manager from here on; StopAndroidFonts deletes it.
    qro_common::FontManager::instance = manager.release();
    return true;
}

bool BuildAndroidFonts(IFontExtracter* host, const std::string& storageFolder) {
    g_scannedFonts.reset();
    auto manager = MakeManager(host, storageFolder);
    if (!manager->Initialize(true))
        return false;
    if (manager->IsModified())
        g_scannedFonts = std::move(manager);
    return true;
}

void StopAndroidFonts() {
    delete qro_common::FontManager::instance;
    // The null lets the next start install a manager, and makes a second stop do nothing.
    qro_common::FontManager::instance = nullptr;
}

}  // namespace qro_ni

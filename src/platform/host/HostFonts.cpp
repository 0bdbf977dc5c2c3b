/*
 * Finds the font folders and runs the single font service that FontManager::instance publishes.
 * Starting tries the cache first, scans the folders if that fails, and then loads the fresh cache
 * with a new manager. The global pointer owns the manager from then until StopHostFonts deletes
 * it.
 */
#include "platform/host/HostFonts.h"

#include <filesystem>
#include <memory>
#include <sstream>

#include "platform/host/HostFontInfoFileExtracter.h"
#include "platform/host/HostFontManager.h"

// The build passes the folders that it finds.
#ifndef QRO_FONT_FOLDERS
#define QRO_FONT_FOLDERS                                                          \
    "/usr/share/fonts/truetype/liberation:/usr/share/fonts/truetype/liberation2:" \
    "/usr/share/fonts/truetype/crosextra:/usr/share/fonts/truetype/noto:"         \
    "/usr/share/fonts/truetype/dejavu:/usr/share/fonts/opentype/noto"
#endif

namespace qro_host {

namespace {

std::unique_ptr<HostFontManager> MakeManager(const std::string& storageFolder,
                                             const std::vector<std::string>& folders) {
    // The extracter appends names directly to this path, so it has to end in a slash.
    const std::string folder = storageFolder.ends_with('/') ? storageFolder : storageFolder + "/";
    return std::make_unique<HostFontManager>(new HostFontInfoFileExtracter(folder), folders);
}

}  // namespace

std::vector<std::string> GetHostFontFolders() {
    std::vector<std::string> folders;
    std::istringstream list(QRO_FONT_FOLDERS);
    for (std::string folder; std::getline(list, folder, ':');) {
        // This also drops empty pieces of the list, as an empty path is no directory.
        if (std::filesystem::is_directory(folder))
            folders.push_back(folder);
    }
    return folders;
}

bool StartHostFonts(const std::string& storageFolder, const std::vector<std::string>& folders) {
    if (qro_common::FontManager::instance)
        return true;
    // Each attempt gets a manager of its own, so nothing half loaded by a failed one is carried
    // over.
    auto manager = MakeManager(storageFolder, folders);
    if (!manager->Initialize(false)) {
        auto scanning = MakeManager(storageFolder, folders);
        // Nothing has been published yet, so after a failure a later call can try again.
        if (!scanning->Initialize(true))
            return false;
        manager = MakeManager(storageFolder, folders);
        // Without room for the cache, what the scan has found has to do.
        if (!manager->Initialize(false))
            manager = std::move(scanning);
    }
    qro_common::FontManager::instance = manager.release();
    return true;
}

// Does no harm when no service runs. The reset to null lets StartHostFonts start a new one.
void StopHostFonts() {
    delete qro_common::FontManager::instance;
    qro_common::FontManager::instance = nullptr;
}

}  // namespace qro_host

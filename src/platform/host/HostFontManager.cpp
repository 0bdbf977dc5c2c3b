/*
 * Sets up the engine's font manager with its storage path and those font folders that exist, and
 * limits it to faces with outlines.
 */
#include "platform/host/HostFontManager.h"

#include <filesystem>

#include "base/io/File.h"
#include "fonts/files/FontFileAnalyzer.h"
#include "fonts/files/FontInfoFileExtracter.h"

namespace qro_host {

HostFontManager::HostFontManager(qro_common::FontInfoFileExtracter* extracter,
                                 const std::vector<std::string>& folders)
    : FontManager(extracter) {
    // The extracter is the one source of the storage path, so both work in the same folder.
    const std::string& storageFolder = *extracter->GetFontStoragePath();
    qro_base::confirmFilePathExists(storageFolder.c_str());
    SetStoragePath(storageFolder);
    for (const std::string& folder : folders) {
        if (std::filesystem::is_directory(folder))
            AddFontDirectoryPath(folder);
    }
}

// Turns down faces without outlines, such as those that hold only bitmaps.
bool HostFontManager::CanDraw(const qro_common::FontFileAnalyzer& face) const {
    return face.HasOutlines();
}

}  // namespace qro_host

#include "platform/host/HostFontManager.h"

#include <filesystem>

#include "base/io/File.h"
#include "fonts/files/FontInfoFileExtracter.h"

namespace qro_host {

HostFontManager::HostFontManager(qro_common::FontInfoFileExtracter* extracter,
                                 const std::vector<std::string>& folders)
    : FontManager(extracter) {
    const std::string& storageFolder = *extracter->GetFontStoragePath();
    qro_base::confirmFilePathExists(storageFolder.c_str());
    SetStoragePath(storageFolder);
    for (const std::string& folder : folders) {
        if (std::filesystem::is_directory(folder))
            AddFontDirectoryPath(folder);
    }
}

}  // namespace qro_host

/*
 * Sets up the engine's font manager for the phone: takes the storage folder from the extracter,
 * makes sure that it exists, and registers the font folders, the system's before the
 * application's.
 */
#include "platform/fonts/AndroidFontManager.h"

#include <cstdlib>
#include <string>

#include "base/io/File.h"
#include "fonts/files/FontInfoFileExtracter.h"
#include "fonts/files/FontSettings.h"

namespace qro_ni {

AndroidFontManager::AndroidFontManager(qro_common::FontInfoFileExtracter* extracter)
    : FontManager(extracter) {
    const std::string storage = *extracter->GetFontStoragePath();
    qro_base::confirmFilePathExists(storage.c_str());
    SetStoragePath(storage);
    const char* system = std::getenv("ANDROID_ROOT");  // phones say where theirs lies
    AddFontDirectoryPath(std::string(system ? system : "/system") + "/fonts/");
    AddFontDirectoryPath(storage + "/fonts/");
    AddFontDirectoryPath(storage + "/" + qro_common::getAssetFontStorageName());
    const std::string shared = storage + "/Pelvane9/Shared/Fonts/";
    // Unlike the folders above, which are added untested, this one is added only when it exists.
    if (qro_base::isFileExists(shared.c_str()))
        AddFontDirectoryPath(shared);
}

}  // namespace qro_ni

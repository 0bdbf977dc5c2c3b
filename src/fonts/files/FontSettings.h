#pragma once

#include <string>

namespace qro_common {

// Names of the font cache. Paths join them to the storage folder as they stand.
constexpr const char* getFontInfoStorageName() {
    return "FInfo/";
}
constexpr const char* getFontInfoTableName() {
    return "Ftable";
}
// A table without this file counts as sound: prepared ones come alone.
constexpr const char* getFontInfoChecksumName() {
    return "Fsum";
}
constexpr const char* getFontInfoDataDirectoryName() {
    return "Fdata/";
}
constexpr const char* getDefaultFontInfoFileName() {
    return "fi";
}
constexpr const char* getDefaultFontsName() {
    return "df";
}
constexpr const char* getScriptDefaultFontsName() {
    return "sf";
}
constexpr const char* getFontChainName() {
    return "fc";
}
constexpr const char* getAssetFontStorageName() {
    return "AFonts/";
}
constexpr const char* getCompressedFontInfoFileName() {
    return "qfont.zip";
}

// A font-info table of another version is built anew.
constexpr const char* getFontInfoVersion() {
    return "Table Version 2.060";
}

// The Windows language code of the user interface, 0 when its language and country have none.
unsigned int getUILangCode();

// Whether the path contains the extension of a font file.
bool isFontFile(const std::string& path);

}  // namespace qro_common

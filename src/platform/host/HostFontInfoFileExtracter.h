#pragma once

#include <string>

#include "fonts/files/FontInfoFileExtracter.h"

namespace qro_host {

// Gives the font manager built-in settings that fit Debian's fonts. There is no prepared font
// table: the font folders are scanned.
class HostFontInfoFileExtracter : public qro_common::FontInfoFileExtracter {
public:
    // The storage folder ends in "/".
    explicit HostFontInfoFileExtracter(const std::string& storageFolder);

    const std::string* GetFontStoragePath() const override { return &storageFolder_; }
    void Reload() override {}
    bool ExtractFontTable() override { return false; }
    bool ExtractFontChain() override;
    bool ExtractDefaultFontsList() override;
    bool ExtractScriptDefaultFontsList() override;
    bool ExtractScriptDefaultFontsList(const char*) override { return false; }
    void ExtractFontInfoData(int) override {}

private:
    bool Place(const char* name, const std::string& text) const;

    std::string storageFolder_;
};

}  // namespace qro_host

#pragma once

#include <memory>
#include <string>

#include "fonts/files/FontInfoFileExtracter.h"

namespace qro_base {
class ZipFile;
}

namespace qro_ni {

class IFontExtracter;

// Takes the font cache out of the archive that the application brings along.
class AndroidFontInfoFileExtracter : public qro_common::FontInfoFileExtracter {
public:
    // The storage folder ends in "/". Without a host, what is there already has to do; it must
    // outlive the extracter.
    AndroidFontInfoFileExtracter(IFontExtracter* host, const std::string& storageFolder);
    ~AndroidFontInfoFileExtracter() override;

    const std::string* GetFontStoragePath() const override { return &storageFolder_; }
    void Reload() override;
    bool ExtractFontTable() override;
    bool ExtractFontChain() override;
    bool ExtractDefaultFontsList() override;
    bool ExtractScriptDefaultFontsList() override;
    bool ExtractScriptDefaultFontsList(const char* languageTag) override;
    void ExtractFontInfoData(int number) override;

private:
    void Load(bool reload);
    void UnpackFonts(bool again);
    bool Extract(const std::string& name);

    IFontExtracter* const host_;
    const std::string storageFolder_;
    std::unique_ptr<qro_base::ZipFile> archive_;
};

}  // namespace qro_ni

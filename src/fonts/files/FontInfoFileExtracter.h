#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_common {

// Places the font information that ships with the application into the cache folder, one file at a
// time, whenever the font manager asks for it. The platform implements it.
class FontInfoFileExtracter : public qro_base::NonCopyable {
public:
    virtual ~FontInfoFileExtracter() = default;

    // The font storage folder, ending in "/"; owned by the extracter.
    virtual const std::string* GetFontStoragePath() const = 0;

    // Prepares to extract again, from fresh copies of the shipped files.
    virtual void Reload() = 0;

    virtual bool ExtractFontTable() = 0;
    virtual bool ExtractFontChain() = 0;
    virtual bool ExtractDefaultFontsList() = 0;
    virtual bool ExtractScriptDefaultFontsList() = 0;

    // False when there is no list for the language, given as a tag such as "ko-KR".
    virtual bool ExtractScriptDefaultFontsList(const char* languageTag) = 0;

    // Places the data file of the description with this number.
    virtual void ExtractFontInfoData(int number) = 0;
};

}  // namespace qro_common

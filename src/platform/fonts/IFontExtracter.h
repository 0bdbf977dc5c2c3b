#pragma once

#include <string>

namespace qro_ni {

// The host, which carries fonts and a prepared font cache inside the application. Folders end in
// "/". Both answer false when the files may be missing or cut short.
class IFontExtracter {
public:
    virtual ~IFontExtracter() = default;

    // Unpacks the fonts into the folder.
    virtual bool Extract(const std::string& fontFolder) = 0;
    // Copies the archive of the prepared cache into the storage folder.
    virtual bool CopyFontInfo(const std::string& storageFolder) = 0;
};

}  // namespace qro_ni

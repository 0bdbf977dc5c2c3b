/*
 * Declares the manager that shares converters by name and names the encodings of Windows numbers.
 */
#pragma once

#include "base/characters/CharsetConverterManager.h"

#include <map>
#include <mutex>

namespace qro_ni {

class ICUCharsetConverterManager : public qro_base::CharsetConverterManager {
public:
    // The result stays the manager's.
    qro_base::ICharsetConverter* Get(const std::string& name) override;
    const char* GetEncodingFromWindowsCharset(int charset) override;
    const char* GetEncodingFromWindowsCodePage(int codePage) override;
    // Doesn't touch the shared converters, so it takes no lock.
    std::unique_ptr<qro_base::ICharsetConverter> Create(const std::string& name) override;

private:
    // Guards the map, not the conversions.
    std::mutex mutex_;
    std::map<std::string, std::unique_ptr<qro_base::ICharsetConverter>> converters_;
};

}  // namespace qro_ni

#pragma once

#include "base/NonCopyable.h"
#include "base/characters/ICharsetConverter.h"

#include <memory>
#include <string>

namespace qro_base {

// Hands out charset converters by encoding name, such as "UTF-16LE", "Cp1252" or "euc-kr".
class CharsetConverterManager : public NonCopyable {
public:
    // A shared converter, owned by the manager; null for an unknown encoding. Use it for whole
    // texts only: the stream form keeps state, so each stream needs a converter from Create.
    virtual ICharsetConverter* Get(const std::string& name) = 0;

    // Encoding names that Get accepts; unlisted numbers give a Western default, never null.
    virtual const char* GetEncodingFromWindowsCharset(int charset) = 0;
    virtual const char* GetEncodingFromWindowsCodePage(int codePage) = 0;

    // A converter for the caller alone; null for an unknown encoding.
    virtual std::unique_ptr<ICharsetConverter> Create(const std::string& /*name*/) {
        return nullptr;
    }
};

}  // namespace qro_base

#pragma once

#include "base/characters/ICharsetConverter.h"

#include <mutex>

struct UConverter;

namespace qro_ni {

// One encoding. Conversions of whole texts may run on several threads at once; a stream needs a
// converter of its own.
class ICUCharsetConverter : public qro_base::ICharsetConverter {
public:
    // A null or unknown name gives a converter that is not valid and converts nothing.
    explicit ICUCharsetConverter(const char* name);
    ICUCharsetConverter(const ICUCharsetConverter&) = delete;
    ICUCharsetConverter& operator=(const ICUCharsetConverter&) = delete;
    ~ICUCharsetConverter() override;

    char16_t* ToUTF16(const char* source, size_t length) override;
    char16_t* ToUTF16(const char* source, size_t length, size_t& outLength) override;
    int64_t ToUTF16(const char* source, size_t length, char16_t* dest, size_t capacity) override;
    bool ToUTF16(const char** source, const char* sourceLimit, char16_t** dest,
                 const char16_t* destLimit, bool flush) override;
    bool IsValid() override { return converter_ != nullptr; }
    int64_t FromUTF16(const char16_t* source, size_t length, char* dest, size_t capacity) override;

private:
    UConverter* converter_ = nullptr;
    std::mutex mutex_;
};

}  // namespace qro_ni

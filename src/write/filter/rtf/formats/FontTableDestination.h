#pragma once

#include <string>
#include <string_view>

#include "write/filter/rtf/Destination.h"
#include "write/filter/rtf/tokens/TextDecoder.h"

namespace qro_write_filter {

struct FontFamily;

// \fonttbl: the fonts, each with its name and a semicolon at its end.
class FontTableDestination final : public Destination {
public:
    using Destination::Destination;

    // For a font that the file uses without an entry.
    static void AddFont(RTFContext& context, int number, std::u16string name);

    void OnWord(const ControlWord& word) override;
    void OnText(std::u16string_view text) override;
    void OnEnd() override;

private:
    struct Entry {
        int number = -1;
        int charset = TextDecoder::DEFAULT_CHARSET;
        int pitch = 0;
        const FontFamily* family = nullptr;
        std::u16string name;
    };

    void EndEntry();
    // False for a font whose name is only that of its character set.
    static bool CleanName(Entry& entry);
    static void Register(const Entry& entry, RTFContext& context);

    Entry entry_;
};

}  // namespace qro_write_filter

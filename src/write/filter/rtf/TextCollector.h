#pragma once

#include <string>
#include <string_view>

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// A destination whose text counts as a whole, whatever words and groups stand between its pieces: a
// title, the instruction of a field.
class TextCollector : public Destination {
public:
    using Destination::Destination;

    void OnText(std::u16string_view text) final { text_ += text; }
    void OnEnd() final { OnWholeText(text_); }

private:
    virtual void OnWholeText(std::u16string& text) = 0;

    std::u16string text_;
};

}  // namespace qro_write_filter

#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "write/filter/rtf/formats/TextState.h"

namespace qro_write_filter {

class RTFContext;

// The number or bullet before the text of a paragraph, as files write it out for readers that don't
// know lists. Each story has one, which waits until it is clear whether the paragraph has a list.
class ListText {
public:
    void Add(std::u16string_view text, const TextState& state);

    // To be called before anything goes into a paragraph, and before it ends. The text is written
    // where the state in force names no list that the file defines, and dropped elsewhere.
    void Release(RTFContext& context);

private:
    struct Piece {
        std::u16string text;  // tabs included
        qro_base::CopyOnWrite<CharacterState> characters;
    };

    std::vector<Piece> pieces_;
};

}  // namespace qro_write_filter

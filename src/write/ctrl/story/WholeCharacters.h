#pragma once

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

// What a person takes for one character in a story: the halves of a surrogate pair, and all of an
// emoji, which may have a colour, a variant, further persons or a second letter of a flag. Accents
// and vowel signs are characters of their own, as they are typed one by one.

// Where the character begins, and ends, that a position lies in; the position itself between two.
int findCharacterStart(const qro_text::CompositeNode& root, int position);
int findCharacterEnd(const qro_text::CompositeNode& root, int position);

}  // namespace qro_write_ctrl

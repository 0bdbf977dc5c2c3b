#pragma once

namespace qro_write_filter {

class RTFContext;
struct ControlWord;

// Changes the state in force by a word about characters or paragraphs, wherever it stands: in any
// story or in a style. False for all other words.
//
// The lines of borders belong to what was named last. Whoever knows another owner, such as a cell,
// selects the side there and sets TextState::borderOwner; then these words are left to it.
bool ApplyFormatWord(const ControlWord& word, RTFContext& context);

// Its two halves.
bool ApplyCharacterWord(const ControlWord& word, RTFContext& context);
bool ApplyParagraphWord(const ControlWord& word, RTFContext& context);

}  // namespace qro_write_filter

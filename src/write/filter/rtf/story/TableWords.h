#pragma once

namespace qro_write_filter {

class RTFContext;
struct ControlWord;
struct RowState;

// Takes up a word about a table, its row or the next cell of that. False for all other words.
bool ApplyTableWord(const ControlWord& word, RowState& row, RTFContext& context);

}  // namespace qro_write_filter

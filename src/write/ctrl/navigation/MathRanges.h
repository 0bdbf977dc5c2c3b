#pragma once

namespace qro_write {
class Document;
}

namespace qro_write_ctrl {

class Range;

// A selection takes an equation as a whole, or stays out of it.

// Whether the range starts in an equation.
bool IsMathRange(const Range& range, const qro_write::Document& document);
// Widens such a range: over the whole equation when it starts there, else from the equation's start
// to the character at the start of the range. False for any other range.
bool GetMathRange(Range& range, const qro_write::Document& document);
// Widens a range that cuts an equation, and takes a caret out of it.
void KeepEquationsWhole(Range& range, const qro_write::Document& document);
// Turns a range that touches an equation into a caret outside of it.
void ExcludeMathRangeForSelectionRange(Range& range, const qro_write::Document& document);

}  // namespace qro_write_ctrl

#pragma once

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;

// Removes the innermost field around a position: its marks and its instruction go, its result
// stays. `resultEnd` receives where that ends then. False when there is no field, or when it can't
// go.
bool removeField(WriteDocumentSession& session, int storyId, int position,
                 qro_ctrl::CompoundEdit* edit, int& resultEnd);

// Templates ask for text by a button that says where to click. It can't hold more than a paragraph,
// and other programs show notes and fields in it elsewhere or not at all, so it becomes text when
// such are put into it; the range moves along. Elsewhere nothing happens. False when the button
// can't go.
bool turnButtonIntoText(WriteDocumentSession& session, Range& range, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl

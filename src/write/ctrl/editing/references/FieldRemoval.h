#pragma once

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Removes the innermost field around a position: its marks and its instruction go, its result
// stays. `resultEnd` receives where that ends then. False when there is no field, or when it can't
// go.
bool removeField(WriteDocumentSession& session, int storyId, int position,
                 qro_ctrl::CompoundEdit* edit, int& resultEnd);

}  // namespace qro_write_ctrl

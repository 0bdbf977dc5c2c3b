#pragma once

#include <string>
#include <vector>

namespace qro_write_ctrl {
class WriteDocumentSession;
}

namespace test_support {

// What a caret did that a reader wouldn't expect.
struct CaretReport {
    int characterCount = 0;  // that were tapped
    int stopCount = 0;       // where the caret stood on its way
    std::vector<std::string> faults;
};

// Goes through all text of a document that is laid out. Every character, tapped where it is drawn,
// gives its position back. The caret passes all of them on its way to the right, and comes back the
// same way. Moves down and up end without coming to a line twice.
CaretReport CheckCarets(qro_write_ctrl::WriteDocumentSession& session);

}  // namespace test_support

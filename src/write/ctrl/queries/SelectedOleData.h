#pragma once

#include <optional>
#include <string>

namespace qro_write_ctrl {

class WriteDocumentSession;

// Writes the selected embedded object into a file that other programs open. The path lacks the
// extension, which the object tells: it is the answer. Nothing when no such object is selected, or
// when the file can't be written. The caller holds the layout-tree mutex.
std::optional<std::u16string> writeSelectedOleData(WriteDocumentSession& session,
                                                   const std::string& path);

}  // namespace qro_write_ctrl

#pragma once

#include <functional>
#include <string>

namespace qro_filter {
class DocumentSession;
}

namespace qro_write_filter {

// Gives the user a file that a writer makes by its path. It is made in the session's transient
// folder and then copied: until it is complete, the file at the path stays as it was. The writer
// gets the path of an empty file and answers whether it has written everything; if not, it has to
// try again beside the file at the path.
bool WriteTargetFile(const qro_filter::DocumentSession& session, const std::string& path,
                     const std::function<bool(const std::string& temporary)>& write);

}  // namespace qro_write_filter

#pragma once

#include <functional>
#include <string>
#include <vector>

namespace qro_host {

// Runs the work in a process of its own, and gives it a temporary folder that is gone afterwards,
// even when the work is interrupted or breaks down. So are files that it had begun to write in
// place of the outputs. What a supervisor couldn't remove any more goes with the next one. Answers
// the exit code of the work, or 128 and the number of the signal that ended it, as shells do. Call
// it before any thread exists.
int RunSupervised(const std::vector<std::string>& outputs,
                  const std::function<int(const std::string& folder)>& work);

}  // namespace qro_host

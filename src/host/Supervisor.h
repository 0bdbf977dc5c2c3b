#pragma once

#include <functional>
#include <string>

namespace qro_host {

// Runs the work in a process of its own, and gives it a temporary folder that is gone afterwards,
// even when the work is interrupted or breaks down. Answers the exit code of the work, or 128 and
// the number of the signal that ended it, as shells do. Call it before any thread exists.
int RunSupervised(const std::function<int(const std::string& folder)>& work);

}  // namespace qro_host

#pragma once

namespace qro_base {

// Work that must not fail for lack of memory, because nobody could take the failure: what a
// destructor does, or telling the host that something has failed. While such an object lives, and
// while an exception unwinds the stack, `new` gets memory on this thread that was put aside for it,
// and waits for more before it throws.
class CleanUp {
public:
    // Puts the memory aside. Called once, before others install a new-handler.
    static void Prepare();

    CleanUp();
    ~CleanUp();
    CleanUp(const CleanUp&) = delete;
    CleanUp& operator=(const CleanUp&) = delete;
};

}  // namespace qro_base

#pragma once

#include <atomic>
#include <random>
#include <string>

#include "ctrl/NativeInterface.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace thread_trial {

// A host that does everything with an open document at once. Each function goes on at random until
// the document is closed, on a thread of its own.
class BusyHost {
public:
    using Random = std::mt19937;

    // Files are written into the folder, which ends with a slash.
    BusyHost(qro_ctrl::NativeInterface& engine, int docId, std::string folder);

    void Show(Random& random);          // draws, scrolls, zooms and turns the screen
    void DrawPictures(Random& random);  // of pages, shapes and styles
    void Edit(Random& random);
    void Select(Random& random);  // taps, searches and copies
    void Ask(Random& random);     // what toolbars show
    void Save(Random& random);    // in all formats

    void End() { ended_ = true; }

private:
    qro_ctrl::NativeInterface& engine_;
    qro_write_ctrl::WriteNativeInterface& word_;
    const int id_;
    const std::string folder_;
    std::atomic<bool> ended_ = false;
};

}  // namespace thread_trial

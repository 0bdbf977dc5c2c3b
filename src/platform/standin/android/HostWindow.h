/*
 * Defines a window as a block of 16-bit pixels in memory, zeroed at first, whose rows follow each
 * other without padding. The size is const, so it keeps matching the one the pixels were allocated
 * for.
 */
#pragma once

#include <atomic>
#include <cstdint>
#include <vector>

#include "platform/standin/android/native_window.h"

struct ANativeWindow {
    ANativeWindow(int32_t windowWidth, int32_t windowHeight)
        : width(windowWidth),
          height(windowHeight),
          pixels(static_cast<size_t>(windowWidth) * static_cast<size_t>(windowHeight)) {}

    const int32_t width;
    const int32_t height;
    std::vector<uint16_t> pixels;
    std::atomic<int> references{1};
    std::atomic<bool> isLocked{false};
    /// How often a finished picture was handed over.
    std::atomic<int> posts{0};
};

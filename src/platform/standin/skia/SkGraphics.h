#pragma once

#include <cstdint>

class SkGraphics {
public:
    static void GetVersion(int32_t* major, int32_t* minor, int32_t* patch);
};

class SkFlate {
public:
    /// Whether PDF streams can be compressed.
    static bool HaveFlate();
};

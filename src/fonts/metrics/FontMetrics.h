#pragma once

namespace qro_common {

// The line metrics of a face, in font units.
class FontMetrics {
public:
    short ascent = 0;
    short descent = 0;  // negative below the baseline, as the font stores it
    short lineGap = 0;
    unsigned short unitsPerEm = 1024;
};

}  // namespace qro_common

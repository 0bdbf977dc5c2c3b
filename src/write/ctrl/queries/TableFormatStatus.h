#pragma once

#include <cstdint>
#include <string>

namespace qro_write_ctrl {

// What the host's table dialog shows and gives back. Lengths are twips; -1 stands for a value that
// isn't known, or that isn't to be changed.
struct TableFormatStatus {
    int64_t id = -1;
    std::u16string tableStyle;
    int tblLook = -1;
    int rowBand = -1;
    int colBand = -1;
    float width = 0;
    int widthType = 0;
    int indent = 0;
    int align = -1;
    // Whether the table floats; the fields down to `moveWithText` are about its place then.
    bool tablePosition = false;
    int vAlign = -1;
    int hAlign = -1;
    float hPosition = 0;
    float vPosition = 0;
    int hRelativeTo = -1;
    int vRelativeTo = -1;
    float leftDistance = 0;
    float topDistance = 0;
    float rightDistance = 0;
    float bottomDistance = 0;
    bool allowOverlap = false;
    bool moveWithText = false;
    // The margins of cells without their own.
    float tcMarTop = -1;
    float tcMarLeft = -1;
    float tcMarBottom = -1;
    float tcMarRight = -1;
    int cellSpacing = -1;
};

}  // namespace qro_write_ctrl

#pragma once

#include <optional>
#include <string>

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the host's dialog for watermarks begins with.
struct WaterMarkInfo {
    bool isPicture = false;
    int fontSize = 0;            // in points
    unsigned int fontColor = 0;  // 0xBBGGRRAA
    int scale = 0;               // of the picture, in percent; 0 for one as wide as the text
    bool isRotate = false;
    bool isTransient = false;  // semitransparent, or washed out
    std::u16string text;
    std::u16string fontName;
};

// The watermark in the header of the page with the selection. The caller holds the layout-tree
// mutex.
std::optional<WaterMarkInfo> getWaterMarkInfo(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

#pragma once

#include <memory>

namespace qro_drawing {
class GeoTextFormat;
}
namespace qro_graphics {
class Path;
}

namespace qro_drawing_ctrl {

// The outline of a text that stands in for the outline of its shape.
struct GeoTextOutline {
    // In units of which a line has EM. Characters that no font can draw are left out.
    static std::unique_ptr<qro_graphics::Path> Create(const qro_drawing::GeoTextFormat& format);

    static constexpr float EM = 2048;
};

}  // namespace qro_drawing_ctrl

#pragma once

namespace qro_common {
class ThemeManager;
}
namespace qro_drawing {
class FormatManager;
}

namespace qro_drawing_filter {

class BlipStoreWriter;

// What the properties of shapes are made from.
struct PropertySource {
    const qro_drawing::FormatManager& formats;
    const qro_common::ThemeManager& themes;
    // Takes the pictures of fills. Null for a shape that stands in a line, which has no store.
    BlipStoreWriter* blips = nullptr;

    bool IsInline() const { return !blips; }
};

}  // namespace qro_drawing_filter

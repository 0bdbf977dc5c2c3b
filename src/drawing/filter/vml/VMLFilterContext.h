#pragma once

#include <map>
#include <string>

#include "base/NonCopyable.h"
#include "drawing/filter/vml/VMLConstants.h"
#include "drawing/filter/vml/VMLValueImporter.h"

namespace qro_drawing {
class IDrawingGroupContainer;
}

namespace qro_drawing_filter {

// What the VML readers of one import share.
class VMLFilterContext : public qro_base::NonCopyable {
public:
    using PartMap = std::map<std::u16string, int>;

    VMLFilterContext(qro_drawing::IDrawingGroupContainer& container, PartMap& images)
        : container(container), images(images) {}

    VMLConstants constants;
    VMLValueImporter valueImporter;
    qro_drawing::IDrawingGroupContainer& container;
    // From the name of an image part, "media/" first, to its index in the image manager.
    PartMap& images;
};

}  // namespace qro_drawing_filter

#pragma once

#include <memory>

#include "write/filter/rtf/drawings/ShapeOwner.h"
#include "write/filter/rtf/story/StoryDestination.h"

namespace qro_write_filter {

// \shptxt and \dptxbxtext: the text of the innermost shape.
class ShapeText final : public StoryDestination, public ShapeOwner {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word);

    ShapeText(RTFContext& context, RTFShape& shape);

    RTFShape* GetShape() override { return nullptr; }
    void OnEnd() override;
};

}  // namespace qro_write_filter

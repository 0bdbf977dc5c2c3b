#pragma once

#include <memory>
#include <string>

#include "write/filter/rtf/Destination.h"
#include "write/filter/rtf/drawings/RTFShape.h"
#include "write/filter/rtf/drawings/ShapeOwner.h"

namespace qro_write_filter {

// \shp and \shpgrp: a shape in the text, or one of the innermost group.
class ShapeDestination final : public Destination, public ShapeOwner {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word);

    // The group may be null.
    ShapeDestination(RTFContext& context, RTFShape::Kind kind, RTFShape* group);

    RTFShape* GetShape() override { return shape_.get(); }

    void OnWord(const ControlWord& word) override { shape_->ApplyWord(word); }
    void OnEnd() override;

private:
    void AddText(const std::u16string& text);

    RTFShape* const group_;
    std::unique_ptr<RTFShape> shape_;
};

}  // namespace qro_write_filter

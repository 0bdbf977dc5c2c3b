#pragma once

#include <memory>

#include "common/graphics/Rect.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "write/filter/rtf/Destination.h"
#include "write/filter/rtf/drawings/RTFShape.h"
#include "write/filter/rtf/drawings/ShapeOwner.h"

namespace qro_write_filter {

// \do: shapes as old programs write them, each begun by the word for its kind. They lie behind the
// text.
class DrawingObject final : public Destination, public ShapeOwner {
public:
    using Destination::Destination;

    // Null before the first one begins.
    RTFShape* GetShape() override { return shape_.get(); }

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

private:
    void BeginShape(int type);
    // Answers false for words about the shape.
    bool ReadRelation(const ControlWord& word);
    void ReadBounds(const ControlWord& word);
    void ReadColor(const ControlWord& word);
    void ReadLine(const ControlWord& word);

    std::unique_ptr<RTFShape> shape_;
    qro_graphics::Rect bounds_;
    // For all shapes of the group.
    int horizontalRelation_ = qro_drawing_filter::OfficeArtAnchor::TEXT;
    int verticalRelation_ = qro_drawing_filter::OfficeArtAnchor::TEXT;
    // Files give a colour in three words, the last one for blue.
    int red_ = 0;
    int green_ = 0;
};

}  // namespace qro_write_filter

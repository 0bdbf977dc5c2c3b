/*
 * Takes a snapshot of a shape and its anchor, puts it back, and compares two of them. The
 * constructor and Restore go through the same FORMATS table, so an index in formats_ means the
 * same format in both. IsMoved and FindOutdatedBitmap tell a caller how little differs between two
 * states: only the position, or the bitmaps from a certain one on.
 */
#include "write/ctrl/editing/edits/ShapeState.h"

#include <algorithm>

#include "drawing/model/Shape.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_drawing_ctrl::DrawingCacheManager;

namespace {

// A format as data: pointers to the members of Shape that read and write its index, so that one
// loop can serve the whole table.
struct FormatIndex {
    int (Shape::*get)() const;
    void (Shape::*set)(int index);
    DrawingCacheManager::Type bitmap;  // the first one that shows the format
};

constexpr std::array FORMATS{
    FormatIndex{&Shape::GetImageFormatIndex, &Shape::SetImageFormatIndex,
                DrawingCacheManager::IMAGE},
    FormatIndex{&Shape::GetFillFormatIndex, &Shape::SetFillFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetLineFormatIndex, &Shape::SetLineFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetInnerShadowFormatIndex, &Shape::SetInnerShadowFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetGlowFormatIndex, &Shape::SetGlowFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetSoftEdgeFormatIndex, &Shape::SetSoftEdgeFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetScene3dFormatIndex, &Shape::SetScene3dFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetSp3dFormatIndex, &Shape::SetSp3dFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetTextFormatIndex, &Shape::SetTextFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetGeoTextFormatIndex, &Shape::SetGeoTextFormatIndex,
                DrawingCacheManager::FOREGROUND},
    FormatIndex{&Shape::GetOuterShadowFormatIndex, &Shape::SetOuterShadowFormatIndex,
                DrawingCacheManager::OUTER_SHADOW},
    FormatIndex{&Shape::GetReflectionFormatIndex, &Shape::SetReflectionFormatIndex,
                DrawingCacheManager::REFLECTION},
};

}  // namespace

ShapeState::ShapeState(const Shape& shape, const qro_write::ShapeNode* anchor)
    : bounds_(shape.GetBounds()),
      rotation_(shape.GetRotation()),
      flipHorizontal_(shape.GetFlipHorizontal()),
      flipVertical_(shape.GetFlipVertical()),
      lockAspectRatio_(shape.GetLockAspectRatio()) {
    // The header can't see FORMATS and states the size itself. Without this check, a longer table
    // would write past the end of formats_.
    static_assert(FORMATS.size() == FORMAT_COUNT);
    std::ranges::transform(FORMATS, formats_.begin(),
                           [&](const FormatIndex& format) { return (shape.*format.get)(); });
    // Without client bounds the frame stays empty, which Restore tells apart from a frame of
    // zeros.
    if (const auto* client = static_cast<qro_write::WriteShapeBounds*>(shape.GetClientBounds()))
        clientFrame_ = {client->GetBounds(), client->GetWidthRelation(),
                        client->GetHeightRelation(), client->GetWidthRelative(),
                        client->GetHeightRelative()};
    if (anchor)
        position_ = anchor->GetShapePosition();
}

void ShapeState::Restore(Shape& shape, qro_write::ShapeNode* anchor) const {
    shape.SetBounds(bounds_);
    shape.SetRotation(rotation_);
    shape.SetFlipHorizontal(flipHorizontal_);
    shape.SetFlipVertical(flipVertical_);
    shape.SetLockAspectRatio(lockAspectRatio_);
    for (size_t index = 0; index < FORMATS.size(); ++index)
        (shape.*FORMATS[index].set)(formats_[index]);
    if (!clientFrame_) {
        shape.SetClientBounds(nullptr);
    } else {
        auto* client = static_cast<qro_write::WriteShapeBounds*>(shape.GetClientBounds());
        // The frame was saved by value, so a shape that has lost its client bounds gets new ones,
        // tied to the anchor's position when there is an anchor. Existing ones are filled in
        // place.
        if (!client)
            shape.SetClientBounds(client = new qro_write::WriteShapeBounds(
                                      {}, anchor ? &anchor->GetShapePosition() : nullptr));
        client->SetBounds(clientFrame_->bounds);
        client->SetWidthRelation(clientFrame_->widthRelation);
        client->SetHeightRelation(clientFrame_->heightRelation);
        client->SetWidthRelative(clientFrame_->widthRelative);
        client->SetHeightRelative(clientFrame_->heightRelative);
    }
    // With a null anchor, or a state taken without one, the position stays as it is.
    if (anchor && position_)
        anchor->SetShapePosition(*position_);
}

// Without a position on both sides, or with different wrap types, the answer is false. Two equal
// states with a position answer true.
bool ShapeState::IsMoved(const ShapeState& other) const {
    if (!position_ || !other.position_ ||
        position_->GetWrapType() != other.position_->GetWrapType())
        return false;
    // Borrows the other position and compares the rest as a whole, so a member added to the class
    // counts by itself.
    ShapeState moved = *this;
    moved.position_ = other.position_;
    return moved == other;
}

std::optional<DrawingCacheManager::Type> ShapeState::FindOutdatedBitmap(
    const ShapeState& other) const {
    // The place doesn't count: 100 by 50 at x 10 and at x 80 is the same picture, 120 by 50 isn't.
    const bool isReshaped =
        bounds_.width != other.bounds_.width || bounds_.height != other.bounds_.height ||
        flipHorizontal_ != other.flipHorizontal_ || flipVertical_ != other.flipVertical_;
    std::optional<DrawingCacheManager::Type> first;
    const auto outdate = [&first](DrawingCacheManager::Type type) {
        // The lowest enum value wins, so Type has to list the bitmaps in the order in which they
        // are made. The first call compares the type with itself.
        first = std::min(first.value_or(type), type);
    };
    if (isReshaped)
        outdate(DrawingCacheManager::FOREGROUND);
    if (rotation_ != other.rotation_)
        outdate(DrawingCacheManager::OUTER_SHADOW);
    for (size_t index = 0; index < FORMATS.size(); ++index) {
        if (formats_[index] != other.formats_[index])
            outdate(FORMATS[index].bitmap);
    }
    return first;
}

}  // namespace qro_write_ctrl

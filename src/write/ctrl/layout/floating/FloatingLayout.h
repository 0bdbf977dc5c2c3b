#pragma once

#include <optional>

#include "common/graphics/Point.h"
#include "ctrl/layout/AbstractLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/model/formats/AnchorValue.h"

namespace qro_write_ctrl {

// A shape, table or text frame beside the flow of the text. It belongs to a page or a cell, and its
// position is relative to that.
class FloatingLayout : public qro_ctrl::AbstractLayout {
public:
    FloatingLayout* Clone() const override { return nullptr; }
    void Scan(qro_ctrl::LayoutScanner& scanner) override;

    virtual void ScanChildren(qro_ctrl::LayoutScanner& scanner) = 0;
    virtual FloatingLayoutValue::WrapType GetWrapType() const = 0;
    virtual FloatingLayoutValue::WrapText GetWrapText() const = 0;
    // Whether text wraps around an outline of its own, not around the rectangle.
    virtual bool IsCustomBounds() const { return false; }

    // How far effects such as a shadow are drawn beyond the object's frame.
    virtual float GetRenderingExtentLeft() const { return 0; }
    virtual float GetRenderingExtentTop() const { return 0; }
    virtual float GetRenderingExtentRight() const { return 0; }
    virtual float GetRenderingExtentBottom() const { return 0; }
    // How far the object keeps text away beyond its frame, because of them.
    virtual float GetLayoutExtentLeft() const { return 0; }
    virtual float GetLayoutExtentTop() const { return 0; }
    virtual float GetLayoutExtentRight() const { return 0; }
    virtual float GetLayoutExtentBottom() const { return 0; }
    // The distance from the text.
    virtual float GetLeftSpace() const = 0;
    virtual float GetTopSpace() const = 0;
    virtual float GetRightSpace() const = 0;
    virtual float GetBottomSpace() const = 0;

    virtual qro_write::AnchorValue::TYPE GetHAnchor() const = 0;
    virtual qro_write::AnchorValue::TYPE GetVAnchor() const = 0;
    virtual FloatingLayoutValue::HAlign GetHAlign() const = 0;
    virtual FloatingLayoutValue::VAlign GetVAlign() const = 0;
    virtual FloatingLayoutValue::PosType GetHPosType() const = 0;
    virtual FloatingLayoutValue::PosType GetVPosType() const = 0;
    virtual float GetHPos() const = 0;
    virtual float GetVPos() const = 0;

    virtual int GetZIndex() const = 0;
    virtual bool AllowOverlap() const = 0;
    virtual bool AllowInCell() const = 0;
    virtual bool IsHidden() const = 0;
    virtual bool IsLocked() const = 0;
    // Whether text wraps around the object.
    virtual bool IsContentLayer() const = 0;
    // Text doesn't use a gap beside the object that is narrower.
    virtual float GetBlankWidth() const = 0;

    // Whether the object stands in a header or footer.
    bool GetInHeaderFooter() const { return inHeaderFooter_; }
    void SetInHeaderFooter(bool inHeaderFooter) { inHeaderFooter_ = inHeaderFooter; }
    // Whether a floating table is held inside the page at its bottom.
    bool GetBottomLimited() const { return bottomLimited_; }
    void SetBottomLimited(bool limited) { bottomLimited_ = limited; }

    // Whether the object's height on the page depends on the text that it is anchored in.
    bool IsAnchoredToText() const;
    // Where the text had got to when the object was placed there, and how often it has moved.
    void SetTextPlace(const qro_graphics::Point& place, int moveCount) {
        textPlace_ = place;
        moveCount_ = moveCount;
        placeInLeftColumn_.reset();
    }
    int GetMoveCount() const { return moveCount_; }
    void ResetMoveCount() {
        moveCount_ = 0;
        placeInLeftColumn_.reset();
    }
    void StopFollowingText() { moveCount_ = MAXIMUM_MOVES; }
    // Whether a new attempt has put its text elsewhere, so that the object has to move there, too.
    // It doesn't do so for ever.
    bool MustFollowText(const qro_graphics::Point& place) const;
    // Takes the new place of the text. An object that pushes the text away in which it is anchored
    // would be called there and back again: it stays where the text stood without it. Text that is
    // only tried at the end of a column doesn't keep it there.
    void FollowText(const qro_graphics::Point& place);
    // Whether the text is back in the column that it left for the next one, where the object is by
    // now. With the object it would have no room here, and leave again.
    bool HasLeftWithText(const qro_graphics::Point& place, bool columnsRightToLeft) const;

    // By the left edge alone. Positions are always finite.
    bool operator<(const FloatingLayout& other) const { return GetX() < other.GetX(); }

private:
    static constexpr int MAXIMUM_MOVES = 3;

    bool DependsOnMove(const qro_graphics::Point& from, const qro_graphics::Point& to) const;

    bool inHeaderFooter_ = false;
    bool bottomLimited_ = false;
    qro_graphics::Point textPlace_;
    qro_graphics::Point earlierTextPlace_;                  // before the last move
    std::optional<qro_graphics::Point> placeInLeftColumn_;  // none while it has stayed in one
    int moveCount_ = 0;
};

// For std::stable_sort over lists of floating layouts.
inline bool IsFurtherLeft(const FloatingLayout* a, const FloatingLayout* b) {
    return *a < *b;
}

}  // namespace qro_write_ctrl

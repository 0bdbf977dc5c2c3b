#pragma once

#include "base/Clonable.h"
#include "common/graphics/Rect.h"

namespace qro_text {
class Node;
}

namespace qro_ctrl {

// The base of everything in the layout tree.
class AbstractLayout : public qro_base::Clonable {
public:
    AbstractLayout() = default;
    AbstractLayout& operator=(const AbstractLayout&) = delete;

    AbstractLayout* Clone() const override = 0;

    // The stretch of the story that the layout shows.
    virtual int GetPos() const = 0;
    virtual int GetSize() const = 0;
    virtual unsigned char GetType() const = 0;
    virtual const char* GetName() const = 0;
    // The node that the layout shows; null when there isn't a single one.
    virtual qro_text::Node* GetNode() const { return nullptr; }
    virtual bool HasChild() const { return false; }

    // In twips, relative to the parent.
    const qro_graphics::Rect& GetBounds() const { return bounds_; }
    void SetBounds(const qro_graphics::Rect& bounds) { bounds_ = bounds; }
    float GetX() const { return bounds_.x; }
    void SetX(float x) { bounds_.x = x; }
    float GetY() const { return bounds_.y; }
    void SetY(float y) { bounds_.y = y; }
    float GetWidth() const { return bounds_.width; }
    void SetWidth(float width) { bounds_.width = width; }
    float GetHeight() const { return bounds_.height; }
    void SetHeight(float height) { bounds_.height = height; }

protected:
    AbstractLayout(const AbstractLayout&) = default;

private:
    qro_graphics::Rect bounds_;
};

}  // namespace qro_ctrl

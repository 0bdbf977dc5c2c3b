#pragma once

#include "base/Clonable.h"
#include "common/graphics/Rect.h"
#include "ctrl/layout/LayoutType.h"

namespace qro_text {
class Node;
}

namespace qro_ctrl {

class LayoutScanner;
class M2VParam;
class V2MParam;

// The base of everything in the layout tree.
class AbstractLayout : public qro_base::Clonable {
public:
    AbstractLayout() = default;
    AbstractLayout& operator=(const AbstractLayout&) = delete;

    AbstractLayout* Clone() const override = 0;

    // The stretch of the story that the layout shows.
    virtual int GetPos() const = 0;
    virtual int GetSize() const = 0;
    // One of LayoutType.
    virtual unsigned char GetType() const = 0;
    virtual const char* GetName() const = 0;
    // The node that the layout shows; null when there isn't a single one.
    virtual qro_text::Node* GetNode() const { return nullptr; }

    virtual bool IsInvalid() const { return false; }
    virtual void Invalidate() {}
    virtual void Validate() {}
    virtual bool IsContentInvalid() const { return false; }
    virtual void InvalidateContent() {}
    virtual void ValidateContent() {}

    // Whether this is a composite, with or without children.
    virtual bool HasChild() const { return false; }

    // Hand a query on to the child that can answer it, or answer it.
    virtual void ModelToView(M2VParam& /*param*/) {}
    virtual void ViewToModel(V2MParam& /*param*/) {}

    // Shows the layout to the scanner, and its children after it.
    virtual void Scan(LayoutScanner& scanner);

    // Whether the layout shows the position. One between two characters belongs to the character
    // before it, unless the query binds forward.
    virtual bool Contains(M2VParam& param);
    // Whether the point lies in the rectangle: on its left or top edge, but not on the others.
    virtual bool Contains(V2MParam& param);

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

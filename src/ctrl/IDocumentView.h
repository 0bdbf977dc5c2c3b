#pragma once

#include "base/NonCopyable.h"

namespace qro_common {
struct Position;
}
namespace qro_renderer {
class FontSizeStorage;
}

namespace qro_ctrl {

struct DOCUMENT_VIEW_MODE {
    enum Enum : int { DEFAULT = 0 };
};

// The view of an open document on the screen.
class IDocumentView : public qro_base::NonCopyable {
public:
    // Where the view stands; the record belongs to the view and keeps changing with it.
    virtual const qro_common::Position& GetPosition() = 0;
    virtual DOCUMENT_VIEW_MODE::Enum GetViewMode() const = 0;
    virtual void SetViewMode(DOCUMENT_VIEW_MODE::Enum mode) = 0;
    // Makes the next draw fit the view to its canvas again.
    virtual void Invalidate() = 0;
    virtual bool IsActivated() const = 0;
    virtual void Close() = 0;
    virtual qro_renderer::FontSizeStorage& GetFontSizeStorage() = 0;
};

}  // namespace qro_ctrl

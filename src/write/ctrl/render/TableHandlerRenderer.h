#pragma once

#include <memory>

#include "base/NonCopyable.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

class TableHandlerManager;
class WriteDocumentView;

// Shows the grips of the selected table over the pages.
class TableHandlerRenderer : public qro_base::NonCopyable {
public:
    virtual void DrawHandlers(qro_renderer::Canvas& canvas) = 0;
};

// Installed together with the TableHandlerManagerFactory.
class TableHandlerRendererFactory {
public:
    // Null when the host draws them itself.
    static inline TableHandlerRendererFactory* instance = nullptr;

    virtual ~TableHandlerRendererFactory() = default;

    virtual std::unique_ptr<TableHandlerRenderer> Create(const WriteDocumentView& view,
                                                         const TableHandlerManager& manager) = 0;
};

}  // namespace qro_write_ctrl

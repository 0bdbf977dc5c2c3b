#pragma once

#include <memory>

#include "base/NonCopyable.h"
#include "base/ScopedValue.h"
#include "write/model/Forward.h"

namespace qro_renderer {
class CompatSpaceWidth;
class FontSizeStorage;
}  // namespace qro_renderer
namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class PagedSession;
class ParagraphTabsCacheManager;
class WriteDocumentView;

// What is fixed for a pass: the document with its settings, and how the pass is to run.
class PassContext : public qro_base::NonCopyable {
public:
    enum Mode : int {
        ORDINARY = 0,
        REFRESH = 1,  // holds the layout-tree mutex, and therefore never pauses
        PREVIEW = 2   // of table and list styles
    };

    ~PassContext() override;

    Mode GetMode() const { return mode; }
    // Microseconds between two looks at whether a paused pass may go on; 0 if it mustn't pause now.
    int GetPausePollInterval() const { return pausePollInterval; }
    // For as long as the pass holds the layout-tree mutex: nobody could draw while it pauses.
    [[nodiscard]] qro_base::ScopedValue<int> ForbidPauses() {
        return qro_base::ScopedValue(pausePollInterval, 0);
    }

    PagedSession& GetSession() const { return session_; }
    WriteDocumentView& GetDocumentView() const { return view_; }
    qro_write::Document& GetDocument() const { return document_; }
    qro_write::FormatManager& GetFormatManager() const;
    // The root node of the main story.
    qro_text::CompositeNode* GetBodyNode() const { return bodyNode_; }
    qro_renderer::FontSizeStorage& GetFontSizeStorage() const;
    ParagraphTabsCacheManager& GetTabsCache() const;
    // Null when the document has no compatibility settings.
    const qro_write::CompatibilityProperties* GetCompatSettings() const { return compatSettings_; }
    // Null unless the document asks for it.
    qro_renderer::CompatSpaceWidth* GetCompatSpaceWidth() const { return compatSpaceWidth_.get(); }

protected:
    PassContext(PagedSession& session, Mode mode);

    // Only whoever runs the pass may set them.
    Mode mode;
    int pausePollInterval = 600000;

private:
    PagedSession& session_;
    qro_write::Document& document_;
    WriteDocumentView& view_;
    qro_text::CompositeNode* bodyNode_;
    const qro_write::CompatibilityProperties* compatSettings_;
    std::unique_ptr<qro_renderer::CompatSpaceWidth> compatSpaceWidth_;
};

}  // namespace qro_write_ctrl

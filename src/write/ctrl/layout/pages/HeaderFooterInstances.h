#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "base/NonCopyable.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}
namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class PageLayout;
class PagedSession;
class WriteSelection;

// A header or footer with page numbers shows another text on every page. Each page therefore gets a
// copy of the story, an instance, which editing never touches. Only there are the numbers worked
// out: layout never changes the story itself, whose offsets others remember.

// The fields of a header, a footer or a text box in one that depend on the page. The fields belong
// to the story.
struct HeaderFooterPageStatus {
    // Whether the story needs an instance for each page.
    bool HasPageFields() const {
        return !pageFields.empty() || !sectionFields.empty() || ShowsPageCount();
    }
    // Whether it tells how many pages there are, which isn't known before the last one.
    bool ShowsPageCount() const { return !numPagesFields.empty() || !sectionPagesFields.empty(); }

    bool fieldsPending = true;  // the lists have to be collected
    std::vector<qro_write::Field*> pageFields;
    std::vector<qro_write::Field*> numPagesFields;
    std::vector<qro_write::Field*> sectionFields;
    std::vector<qro_write::Field*> sectionPagesFields;  // some of these
};

// What was copied together with an instance.
struct CopiedInstanceInfo {
    struct TextBox {
        int sourceStoryId;
        int copyStoryId;
    };

    std::vector<TextBox> textBoxes;           // every copy, also several of one story
    std::vector<qro_drawing::Shape*> shapes;  // owned by the drawing container
};

// The status of a story, made and collected if need be.
HeaderFooterPageStatus& getHeaderFooterPageStatus(PagedSession& session, int storyId);

// The story to lay out on a page: an instance with the page's numbers (`copied`), or the story
// itself when it shows the same everywhere. Null when the document doesn't have the story.
qro_write::Story* updateHeaderFooterPageFields(PagedSession& session, int storyId, int pageIndex,
                                               bool& copied);
// Deletes an instance with all that was copied for it, and what the session and its view keep for
// them.
void deleteHeaderFooterInstance(PagedSession& session, int instanceStoryId);

// The story that an instance was made from; any other id stays.
int getOriginalStoryId(PagedSession& session, int storyId);
// The same, but the id of an instance stays while the caret is in one of its text boxes.
int getViewStoryId(PagedSession& session, int storyId);
// The offset in one story of what stands at the offset in the other, where one of them is an
// instance of the other: the results of their fields differ.
int translateInstanceOffset(const qro_write::Story& from, const qro_write::Story& to, int offset);
// Turns a selection in one story to the same text and shapes of the other, where one of them is an
// instance of the other.
void translateInstanceSelection(PagedSession& session, WriteSelection& selection,
                                const qro_write::Story& from, const qro_write::Story& to);
// Turns a selection in an instance to the story that it was made from. Every editing action does it
// first.
void adjustHeaderFooterInstanceToOriginalStoryId(PagedSession& session, WriteSelection& selection);
// Turns the selection back to the instance that its page shows, if there is one. Every action ends
// so: hosts count in what is shown, and keyboards keep the place of a word while it is typed. The
// caller holds the layout-tree mutex.
void selectInShownInstance(PagedSession& session);

// Turns the selection to the story that an instance was made from, and back when the action ends.
class OriginalSelection : public qro_base::NonCopyable {
public:
    explicit OriginalSelection(PagedSession& session);
    ~OriginalSelection() override;

private:
    PagedSession& session_;
};

// Lays out a header or footer by itself, on a page that only carries it.
class HeaderFooterLayoutBuilder : public qro_base::NonCopyable {
public:
    explicit HeaderFooterLayoutBuilder(PagedSession& session);
    ~HeaderFooterLayoutBuilder() override;

    // The caller owns the page. The calling context decides whether this may pause, and hears when
    // it was told to stop.
    PageLayout* Layout(LayoutContext& caller, const qro_write::SectionProperties& properties,
                       int storyId, qro_text::CompositeNode& root, bool isHeader, int pageIndex);

private:
    LayoutContext context_;
    std::unique_ptr<IWriteParagraphReader> reader_;
};

}  // namespace qro_write_ctrl

#pragma once

#include <functional>
#include <memory>
#include <set>
#include <vector>

#include "drawing/model/AutoShape.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Puts watermarks into headers and takes them out. When it is done, the host hears of it, and a
// caret in a header stands where it stood in its text.
class WaterMarkEditing : public qro_base::NonCopyable {
public:
    explicit WaterMarkEditing(EditScope& scope);
    ~WaterMarkEditing() override;

    // Makes the shape for each header. It has a size, but neither an id nor a place.
    using MakeShape = std::function<std::unique_ptr<qro_drawing::AutoShape>()>;

    // These answer whether a header has changed.

    bool RemoveAll();
    // On all kinds of pages, in the headers that they show. A header that the section hasn't got is
    // made.
    bool InsertInSection(int sectionIndex, const MakeShape& makeShape);

    int GetSectionCount() const;
    // Those of the selection, or of the page with the header or the note that the selection is in,
    // and those before them on the page, which shows their header.
    std::vector<int> GetSelectedSections() const;
    // The headers of all sections.
    std::set<int> GetHeaders() const;

private:
    bool Insert(int storyId, std::unique_ptr<qro_drawing::AutoShape> shape);
    // Notes that one has come or gone. A caret at its place stands behind it.
    void ShiftCaret(int storyId, int position, int shift);
    int FindOutermostStory() const;

    EditScope& scope_;
    WriteDocumentSession& session_;
    const qro_write::Document& document_;
    const int outermostStoryId_;  // anchors that of the selection, if that is the text of a shape
    int caretShift_ = 0;          // by the watermarks in front of it
    std::set<int> inserted_;      // the headers that have one by now
};

}  // namespace qro_write_ctrl

#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/AKHashMap.h"
#include "base/NonCopyable.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/model/ChartImporter.h"
#include "write/filter/docx/names/DocxConstants.h"
#include "write/filter/docx/read/DocxValueImporter.h"

namespace qro_common {
class OleData;
}
namespace qro_drawing_filter {
class DrawingMLHandler;
class VMLHandler;
}  // namespace qro_drawing_filter
namespace qro_filter {
class DocumentSession;
}
namespace qro_write {
class Comment;
class DrawingGroupContainer;
class Note;
}  // namespace qro_write

namespace qro_write_filter {

class WriteVMLLayoutHandler;

// What the part readers of one import share. One part's reader leaves here what later ones look up.
class DocxFilterContext : public qro_base::NonCopyable {
public:
    // Also gives the session a qro_drawing_filter::ChartImporter, in the slot CHART_IMPORTER.
    DocxFilterContext(qro_filter::DocumentSession& session,
                      qro_write::DrawingGroupContainer& container);
    // Gives the notes and comments that no reference has claimed to the document.
    ~DocxFilterContext() override;

    static constexpr int CHART_IMPORTER = qro_drawing_filter::ChartImporter::SESSION_DATA;

    qro_filter::DocumentSession* session;
    DocxConstants constants;
    DocxValueImporter valueImporter;

    // From the names of image parts, "media/" first, to their indices in the image manager.
    std::map<std::u16string, int> images;
    // From the names of the drawing parts of diagrams, "diagrams/" first, to the ids of their
    // shapes.
    std::map<std::u16string, int> diagramDrawings;

    qro_drawing_filter::DrawingMLFilterContext drawingMLContext;
    qro_drawing_filter::VMLFilterContext vmlContext;

    // The handlers that all readers of stories share; not owned. The driver sets them: one that is
    // null has its elements passed over, and the text in them is read as ordinary text.
    qro_drawing_filter::DrawingMLHandler* drawingMLHandler = nullptr;
    qro_drawing_filter::VMLHandler* vmlHandler = nullptr;
    WriteVMLLayoutHandler* vmlLayoutHandler = nullptr;

    // Styles: from "styleId" to the index in the style manager, from there to the "numId" that the
    // style gives, to the list level that names the style, and to the one that the style names.
    qro_base::AKHashMap<char16_t, int> styleIds{500};
    std::map<int, int> styleNumberings;
    std::map<int, int> styleLevels;
    std::map<int, int> ownStyleLevels;
    std::optional<int> FindStyleIndex(std::u16string_view styleId) const;

    // From "numId" to the index of the list.
    std::map<int, int> numberingInstances;
    std::optional<int> FindNumberingInstance(int numId) const;

    // From the relationship ids of header and footer parts to the ids of their stories, -1 for a
    // part without text.
    std::map<std::u16string, int> headerFooterStories;
    // -1 for an id that isn't there.
    int FindHeaderFooterStory(const std::u16string& relationshipId) const;

    // Notes and comments by their ids. They belong to the lists below until a reference claims
    // them.
    std::map<std::u16string, qro_write::Note*> footnotes;
    std::map<std::u16string, qro_write::Note*> endnotes;
    std::map<int, qro_write::Comment*> comments;
    // Most are claimed in their order, from the front.
    std::deque<std::unique_ptr<qro_write::Note>> unclaimedNotes;
    std::deque<std::unique_ptr<qro_write::Comment>> unclaimedComments;
    // Gives it to the caller; null when it has been claimed before. To take a claim back, put the
    // object into the list again.
    std::unique_ptr<qro_write::Note> Claim(const qro_write::Note& note);
    std::unique_ptr<qro_write::Comment> Claim(const qro_write::Comment& comment);

    // Embedded objects by the targets of their relationships, "embeddings/" first.
    std::map<std::u16string, std::unique_ptr<qro_common::OleData>> embeddedObjects;
    // A copy for the field that shows the object; null when there is no such object.
    std::unique_ptr<qro_common::OleData> CopyEmbeddedObject(const std::u16string& target) const;
};

}  // namespace qro_write_filter

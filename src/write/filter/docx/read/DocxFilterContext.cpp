/*
 * Holds what the part readers of one import share, and answers their lookups by style, numbering,
 * relationship and target. Notes and comments wait here in lists of their own until a reader
 * claims them by reference, which moves ownership to the caller. What is still unclaimed at the
 * end goes to the document. The session is used in the destructor too, so it must outlive the
 * context.
 */
#include "write/filter/docx/read/DocxFilterContext.h"

#include <algorithm>

#include "base/environment/CleanUp.h"
#include "common/Document.h"
#include "common/OleData.h"
#include "ctrl/DocumentSession.h"
#include "drawing/model/ChartImporter.h"
#include "write/model/Document.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

namespace {

template <typename Map, typename Key>
std::optional<int> Find(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found != map.end() ? std::optional<int>(found->second) : std::nullopt;
}

// Compares addresses, not contents, so the caller must pass the very object that is in the list.
// Null means that it isn't there, for instance because it was claimed before.
template <typename T>
std::unique_ptr<T> TakeFrom(std::deque<std::unique_ptr<T>>& list, const T& object) {
    const auto found = std::find_if(list.begin(), list.end(),
                                    [&](const auto& entry) { return entry.get() == &object; });
    if (found == list.end())
        return nullptr;
    // Moved out first, as erasing the entry would otherwise destroy the object.
    std::unique_ptr<T> taken = std::move(*found);
    list.erase(found);
    return taken;
}

}  // namespace

DocxFilterContext::DocxFilterContext(qro_filter::DocumentSession& session,
                                     qro_write::DrawingGroupContainer& container)
    : session(&session),
      drawingMLContext(container, images, diagramDrawings),
      vmlContext(container, images) {
    using qro_drawing_filter::ChartImporter;
    // The session gets the importer together with the function that deletes it; the drawing
    // context has only a bare pointer and must not delete it.
    drawingMLContext.chartImporter = new ChartImporter;
    session.PutData(CHART_IMPORTER, drawingMLContext.chartImporter,
                    [](void* importer) { delete static_cast<ChartImporter*>(importer); });
    if (const auto* document = static_cast<const qro_write::Document*>(session.GetDocument()))
        drawingMLContext.themes = &document->GetThemeManager();
}

// The marks in their own texts still name them.
DocxFilterContext::~DocxFilterContext() {
    const qro_base::CleanUp cleanUp;
    qro_common::Document* document = session->GetDocument();
    // Without a document to keep them, the unclaimed objects are destroyed with the lists.
    if (!document)
        return;
    for (auto& note : unclaimedNotes)
        document->Keep(std::move(note));
    for (auto& comment : unclaimedComments)
        document->Keep(std::move(comment));
}

std::optional<int> DocxFilterContext::FindStyleIndex(std::u16string_view styleId) const {
    const auto* node = styleIds.FindNode(styleId);
    return node ? std::optional<int>(node->value) : std::nullopt;
}

std::optional<int> DocxFilterContext::FindNumberingInstance(int numId) const {
    return Find(numberingInstances, numId);
}

int DocxFilterContext::FindHeaderFooterStory(const std::u16string& relationshipId) const {
    // Unknown relationships give -1, so callers must check before they use the result as an index.
    return Find(headerFooterStories, relationshipId).value_or(-1);
}

std::unique_ptr<qro_write::Note> DocxFilterContext::Claim(const qro_write::Note& note) {
    return TakeFrom(unclaimedNotes, note);
}

std::unique_ptr<qro_write::Comment> DocxFilterContext::Claim(const qro_write::Comment& comment) {
    return TakeFrom(unclaimedComments, comment);
}

std::unique_ptr<qro_common::OleData> DocxFilterContext::CopyEmbeddedObject(
    const std::u16string& target) const {
    const auto found = embeddedObjects.find(target);
    if (found == embeddedObjects.end() || !found->second)
        return nullptr;
    // A copy, so that the entry stays in the map and the same target can be asked for again.
    return std::unique_ptr<qro_common::OleData>(found->second->Clone());
}

}  // namespace qro_write_filter

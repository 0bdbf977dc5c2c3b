/*
 * Writes the embedded object that is selected as a shape into a file, and answers with the
 * extension it added to the path. The selection gives a shape id, the fields inside the focus
 * range are searched for embedded data with that id, and the data then tells the extension and is
 * written. Each step that finds nothing ends the call with an empty answer.
 */
#include "write/ctrl/queries/SelectedOleData.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "common/OleData.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/queries/EmbeddedObjects.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_write::Field;

namespace {

// -1 when anything else is selected.
int findSelectedObject(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    if (selection.GetType() != WriteSelection::SHAPES || !selection.GetFocusRange())
        return -1;
    int object = -1;
    for (const auto& range : selection.GetSelectedShapes()) {
        const qro_drawing::Shape* shape =
            session.GetDocument()->GetDrawingGroupContainer().FindShape(range->shapeId);
        // One shape inside a group, or without an object, turns the whole answer into -1, even
        // after others that qualified. With several objects the id of the last one stays.
        if (!shape || shape->GetParent() || !shape->GetOleObject())
            return -1;
        object = shape->GetShapeId();
    }
    return object;
}

// The document brings the name, which must not lead out of the host's folder.
bool isExtension(const std::string& text) {
    // The bytes are taken as unsigned so that those of UTF-8 above 0x7F pass; as signed chars they
    // would be negative and count as below the space.
    return !text.empty() && std::ranges::none_of(text, [](unsigned char c) {
        return c == '/' || c == '\\' || c < ' ' || c == 0x7F;
    });
}

}  // namespace

std::optional<std::u16string> writeSelectedOleData(WriteDocumentSession& session,
                                                   const std::string& path) {
    const int object = findSelectedObject(session);
    if (object < 0)
        return std::nullopt;
    const Range& focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    // The search takes a start and a length: a focus range from 10 to 15 asks for 5 characters at
    // 10.
    const auto fields = story ? story->GetFieldManager().FindFields(
                                    focus.GetLow(), focus.GetHigh() - focus.GetLow())
                              : nullptr;
    if (!fields)
        return std::nullopt;
    for (const Field* field : *fields) {
        const auto* data = static_cast<const qro_common::OleData*>(field->GetData(Field::EMBED));
        if (!data || data->GetShapeId() != object)
            continue;
        const std::optional<std::string> extension = getEmbeddedObjectExtension(*data);
        // The extension is checked before the write because it becomes part of the file's path:
        // "a/b" ends here and no file is written.
        if (!extension || !isExtension(*extension) ||
            !writeEmbeddedObject(*data, path + '.' + *extension))
            return std::nullopt;
        return qro_base::ToUtf16(*extension);
    }
    return std::nullopt;
}

}  // namespace qro_write_ctrl

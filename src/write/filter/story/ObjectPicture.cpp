#include "write/filter/story/ObjectPicture.h"

#include "common/OleData.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/Shape.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

// Of a fill and a line that aren't drawn, DOCX files keep nothing beside an object, so that the
// next copy would differ.
void SetObjectPicture(const qro_write::Document& document, qro_drawing::Shape& picture,
                      qro_common::OleData& object) {
    picture.SetOleObject(true);
    object.SetShapeId(picture.GetShapeId());
    const qro_drawing::FormatManager& formats =
        document.GetDrawingGroupContainer().GetFormatManager();
    const auto* fill = Find(formats.GetFillFormats(), picture.GetFillFormatIndex());
    if (fill && !fill->GetFilled())
        picture.ClearFillFormatIndex();
    const auto* line = Find(formats.GetLineFormats(), picture.GetLineFormatIndex());
    if (line && !line->GetFillFormat().GetFilled())
        picture.ClearLineFormatIndex();
}

}  // namespace qro_write_filter

#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "common/colors/Color.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/write/BlipStoreWriter.h"
#include "drawing/filter/officeart/write/ShapeNumbers.h"

namespace qro_common {
class ThemeManager;
}
namespace qro_drawing {
class IDrawingGroupContainer;
}

namespace qro_drawing_filter {

struct PropertySource;
struct StoredShape;

// Writes the shapes of a document as binary drawings, and changes none of them.
class OfficeArtExporter : public qro_base::NonCopyable {
public:
    // All of them must outlive this.
    OfficeArtExporter(const qro_drawing::IDrawingGroupContainer& drawings,
                      const qro_common::ThemeManager& themes, IOfficeArtClientExporter& client);

    // Comes first, once for each drawing: its floating shapes that stand in no group, the lowest in
    // the stack first. They and the members of groups get their ids here.
    void SetShapes(OfficeArtAnchor::Drawing drawing, std::vector<qro_drawing::Shape*> shapes);
    // An automatic one is none.
    void SetPageColor(const qro_common::Color& color) { pageColor_ = color; }

    // The id by which other tables of the file name the shape; 0 for one that wasn't set.
    int32_t GetShapeId(const qro_drawing::Shape& shape) const { return numbers_.Get(shape); }
    // Whether the shape is a picture with effects that binary drawings don't know. It is stored as
    // the client draws it: turned and mirrored already, and as large as all that is drawn.
    bool IsDrawnPicture(const qro_drawing::Shape& shape) const;

    // The drawing group and both drawings, once. Their pictures go to the other stream, where it
    // stands. False when that can't be written.
    bool Export(qro_base::ByteWriter& drawings, qro_base::SeekableOutputStream& pictures);
    // A shape that stands in a line, then its picture if it has one. Only pictures can stand there:
    // other shapes are drawn.
    void ExportInline(qro_drawing::Shape& shape, bool isDrawn, qro_base::ByteWriter& writer);

private:
    void AddNumbers(qro_drawing::Shape& shape, OfficeArtAnchor::Drawing drawing);

    void WriteGroupHeader(qro_base::ByteWriter& writer) const;
    void WriteDrawing(OfficeArtAnchor::Drawing drawing, qro_base::ByteWriter& writer);
    void WriteBackground(qro_base::ByteWriter& writer) const;
    // The shape, and in a container around them the members of a group.
    void WriteShape(qro_drawing::Shape& shape, qro_base::ByteWriter& writer);
    void WriteShapeContainer(qro_drawing::Shape& shape, qro_base::ByteWriter& writer);

    StoredShape Store(qro_drawing::Shape& shape, bool isDrawn, const PropertySource& source) const;
    int GetImageIndex(const qro_drawing::Shape& shape) const;

    const qro_drawing::IDrawingGroupContainer& drawings_;
    const qro_common::ThemeManager& themes_;
    IOfficeArtClientExporter& client_;

    std::array<std::vector<qro_drawing::Shape*>, 2> shapes_;  // by drawing
    qro_common::Color pageColor_;
    ShapeNumbers numbers_;
    // Groups are as large as what they hold, but a diagram keeps its frame.
    std::map<const qro_drawing::Shape*, std::unique_ptr<qro_drawing::Shape>> frames_;
    // The first one behind the top group: other programs look for the colour of the page there.
    int32_t backgroundId_;
    BlipStoreWriter blips_;
    int32_t inlinePictureCount_ = 0;
};

}  // namespace qro_drawing_filter

#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "common/graphics/Bitmap.h"
#include "common/graphics/Insets.h"
#include "common/graphics/Point.h"

namespace qro_drawing {
class Shape;
}

namespace qro_drawing_filter {

// What only the document knows of a shape: where it stands in the text, and which text it holds.
struct OfficeArtAnchor {
    // The drawings of a document, by their labels in files.
    enum Drawing : uint8_t { MAIN = 0, HEADERS = 1 };
    // Both alignments in one order: the vertical ones are top, centre, bottom, inside and outside.
    enum Alignment : int { ABSOLUTE = 0, LEFT = 1, CENTER = 2, RIGHT = 3, INSIDE = 4, OUTSIDE = 5 };
    // To what a position is relative. The last two are column and character horizontally, paragraph
    // and line vertically.
    enum Relation : int { MARGIN = 0, PAGE = 1, TEXT = 2, CHARACTER = 3 };

    Drawing drawing = MAIN;
    // The id that the file gives the shape, under which the table of anchors names it, too.
    int32_t shapeId = -1;
    // The place in that table. Members of groups have none.
    std::optional<int32_t> index;
    // The number of the text from 1 on in the high half, the place in a chain of boxes in the low
    // one.
    std::optional<uint32_t> textBox;
    // The same for a text with the field of an embedded object, whose picture the shape is.
    std::optional<uint32_t> object;

    // Codes from a file, which may be others than those above.
    int horizontalAlignment = ABSOLUTE;
    int verticalAlignment = ABSOLUTE;
    int horizontalRelation = TEXT;
    int verticalRelation = TEXT;

    // Between the shape and the text around it, in twips.
    qro_graphics::Insets wrapDistance{0, 180, 0, 180};
    // The outline that text follows, where a shape measures 21600 each way. Mostly empty.
    std::vector<qro_graphics::Point> wrapPolygon;

    bool isHidden = false;
    bool isBehindText = false;
    bool allowsOverlap = true;
    bool isLaidOutInCell = true;
    // The floating copy of a shape that stands in a line.
    bool isPseudoInline = false;
};

// The document that drawings are read for.
class IOfficeArtClientImporter {
public:
    virtual ~IOfficeArtClientImporter() = default;

    // The page's colour, as 0xRRGGBB.
    virtual void HandleBackgroundColor(uint32_t color) = 0;
    // Called when all of the shape is read, members of groups included; for a group before its
    // members, which are scaled to the size that it gets here.
    virtual void Anchor(qro_drawing::Shape& shape, const OfficeArtAnchor& anchor) = 0;
};

// The document that drawings are written for.
class IOfficeArtClientExporter {
public:
    virtual ~IOfficeArtClientExporter() = default;

    virtual OfficeArtAnchor GetAnchor(const qro_drawing::Shape& shape) = 0;
    // A picture as it is seen, with all its effects. Null when it can't be drawn.
    virtual std::unique_ptr<qro_graphics::Bitmap> Draw(qro_drawing::Shape& picture) = 0;
};

}  // namespace qro_drawing_filter

#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <vector>

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"

namespace qro_drawing {
class GroupShape;
class IDrawingContainer;
class IDrawingGroupContainer;
}  // namespace qro_drawing

namespace qro_drawing_filter {

class Blips;
class BlipStore;

// Makes shapes of a document's binary drawings. They belong to the drawing containers at once.
class OfficeArtImporter : public qro_base::NonCopyable {
public:
    OfficeArtImporter(qro_drawing::IDrawingGroupContainer& drawings, BlipStore& blips,
                      IOfficeArtClientImporter& client)
        : drawings_(drawings), blips_(blips), client_(client) {}

    // All floating drawings: the drawing group, then each drawing behind its label.
    void Import(std::span<const uint8_t> data);
    // A picture that stands in a line, with its shape. Null when the data hold none. The client
    // isn't asked where it stands.
    qro_drawing::Shape* ImportInline(std::span<const uint8_t> data,
                                     qro_drawing::IDrawingContainer& container);
    // The frame of a picture that has no shape in the file. An image of -1 leaves it empty.
    qro_drawing::Shape& AddPicture(int image, qro_drawing::IDrawingContainer& container);

private:
    // What is being read: the drawing, and in it a group.
    struct Place {
        qro_drawing::IDrawingContainer* container = nullptr;
        OfficeArtAnchor::Drawing drawing = OfficeArtAnchor::MAIN;
        qro_drawing::GroupShape* group = nullptr;
        // In which the members of the group are measured.
        qro_graphics::Rect space;
        int depth = 0;
    };
    // The identity of a shape, from its records.
    struct ShapeHeader;

    void ReadDrawingGroup(const OfficeArtRecord& record);
    void ReadDrawing(const OfficeArtRecord& record, const Place& place);
    // Reads a shape into the place. When it is a group, the place becomes that group.
    void ReadShape(const OfficeArtRecord& record, Place& place);
    void ReadBackground(const OfficeArtProperties& properties);
    qro_drawing::Shape* AddShape(const ShapeHeader& header, const OfficeArtProperties& properties,
                                 const Blips& blips, const Place& place);
    void LinkTextBoxes();

    qro_drawing::IDrawingGroupContainer& drawings_;
    BlipStore& blips_;
    IOfficeArtClientImporter& client_;

    // What the drawing group says of all shapes.
    OfficeArtProperties defaults_;
    std::map<int32_t, qro_drawing::Shape*> shapesById_;
    struct Link {
        qro_drawing::Shape* shape;
        int32_t nextId;
    };
    std::vector<Link> links_;
};

}  // namespace qro_drawing_filter

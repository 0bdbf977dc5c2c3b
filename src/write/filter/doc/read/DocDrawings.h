#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/read/BlipStoreReader.h"
#include "drawing/filter/officeart/read/OfficeArtImporter.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/read/DocObjects.h"
#include "write/filter/doc/read/DocTextBoxes.h"
#include "write/filter/doc/records/SPA.h"
#include "write/filter/story/ShapeAnchor.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class DocReader;
class StoryBuilder;
struct DocImportContext;

// The shapes and pictures that characters of the text stand for, and the texts in them.
class DocDrawings final : public qro_base::NonCopyable,
                          public qro_drawing_filter::IOfficeArtClientImporter {
public:
    // The reader has opened the file.
    DocDrawings(qro_write::Document& document, const DocReader& reader);

    // Reads the texts of the text boxes. False when the user has asked to stop.
    bool ReadTexts(DocImportContext& context) { return textBoxes_.Read(context); }
    // Reads the floating shapes, which take these texts. The text that anchors them comes after.
    void ReadShapes(DocImportContext& context);

    // Appends the shape that is anchored at this position of the text.
    void AppendShape(StoryBuilder& story, int position, int runFormat);
    // Appends the picture in line with the text that stands at this offset of the Data stream.
    void AppendPicture(StoryBuilder& story, uint32_t offset, int position, int runFormat);
    // The same for the picture of an object, which the file keeps with it.
    void AppendPicture(StoryBuilder& story, DocObjects::Picture picture, int position,
                       int runFormat);
    // The section whose headers are read from now on.
    void SetSection(qro_write::SectionNode* section) { section_ = section; }

    void HandleBackgroundColor(uint32_t color) override;
    void Anchor(qro_drawing::Shape& shape,
                const qro_drawing_filter::OfficeArtAnchor& anchor) override;

private:
    using Drawing = qro_drawing_filter::OfficeArtAnchor::Drawing;

    // A character of the text that anchors a shape.
    struct Place {
        int position;  // -1 outside the text
        SPA spa;
    };
    struct Places {
        std::vector<Place> places;
        std::map<int32_t, size_t> indexes;  // by the ids of their shapes
    };

    struct Anchored {
        ShapeAnchor anchor;
        // The text with the embedded object that the shape shows.
        std::optional<uint32_t> object;
    };

    Places ReadPlaces(FIB::PAIR table, FIB::TEXT part) const;
    // Null for a shape that stands nowhere in the text, as members of groups do.
    const Place* FindPlace(const qro_drawing::Shape& shape,
                           const qro_drawing_filter::OfficeArtAnchor& anchor) const;
    // A member of a group has no field in the text that could hold its object.
    void KeepObject(qro_drawing::Shape& member, Drawing drawing, uint32_t name) const;
    // Copies the shapes that have more than one place.
    void RepeatShapes(Drawing drawing);
    // Makes a copy a shape of its own, with all that it groups.
    void Renew(qro_drawing::Shape& copy, qro_drawing::IDrawingContainer& drawing);
    // That of the text at this position: the body's, or that of headers and their text boxes.
    Drawing GetDrawingLabel(int position) const;
    qro_drawing::IDrawingContainer& GetDrawing(int position) const;
    void Append(StoryBuilder& story, ShapeAnchor& anchor, int runFormat);
    // The shape is the result of a field like the one that holds the object.
    void AppendObject(StoryBuilder& story, const qro_write::Field& object, ShapeAnchor& anchor,
                      int runFormat);

    qro_write::Document& document_;
    const DocReader& reader_;
    qro_drawing_filter::BlipStoreReader blips_;
    qro_drawing_filter::OfficeArtImporter importer_;

    DocTextBoxes textBoxes_{document_};
    Places places_[2];
    // The shapes that the text hasn't come to yet, by the positions of their characters.
    std::map<int, Anchored> anchors_;
    qro_write::SectionNode* section_ = nullptr;
    int shapeCount_ = 0;
};

}  // namespace qro_write_filter

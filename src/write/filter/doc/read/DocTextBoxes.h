#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/read/TextRange.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

struct DocImportContext;

// The texts that shapes name: those that they show, and those with the fields of embedded objects
// whose pictures float. A name has the text's number and its place in a chain of boxes, as in
// OfficeArtAnchor.
class DocTextBoxes : public qro_base::NonCopyable {
public:
    using Drawing = qro_drawing_filter::OfficeArtAnchor::Drawing;

    explicit DocTextBoxes(qro_write::Document& document) : document_(document) {}
    ~DocTextBoxes() override;

    // Makes a story of each text. False when the user has asked to stop.
    bool Read(DocImportContext& context);
    // A shape that has a text already keeps it.
    void SetText(qro_drawing::Shape& shape, Drawing drawing, uint32_t name);
    // For a copied shape, which still names the story of the original.
    void RenewText(qro_drawing::Shape& copy);
    // Comes last: reads the texts again that more than one shape shows.
    void CopyTexts(DocImportContext& context);

    // The field with the embedded object of this text, or null.
    const qro_write::Field* FindObject(Drawing drawing, uint32_t name) const;

private:
    struct Text {
        TextRange range;
        qro_drawing::Shape* shape = nullptr;  // that shows it
    };

    bool Read(DocImportContext& context, FIB::PAIR table, FIB::TEXT part, Drawing drawing);
    // The id of the story that the text is read into; `isComplete` is false when the user has asked
    // to stop.
    int AddText(DocImportContext& context, const TextRange& range, bool& isComplete);

    qro_write::Document& document_;
    std::map<int, Text> texts_;  // by the ids of their stories
    // Those stories, by the numbers of the texts in each drawing.
    std::map<uint32_t, int> stories_[2];
    // Shapes that show what another one has, and the story of that.
    std::vector<std::pair<qro_drawing::Shape*, int>> sharers_;
};

}  // namespace qro_write_filter

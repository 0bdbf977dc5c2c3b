/*
 * Ties shapes together so that one text runs through them, each shape keeping the id of its
 * neighbour. Boxes of numbered chains collect in sorted maps until LinkChains joins them in order;
 * Link and LinkInPlaceOfText join two shapes at once. Stories displaced by the latter stay in the
 * document until the destructor hands them to Keep.
 */
#include "write/filter/story/LinkedTextBoxes.h"

#include "drawing/model/Shape.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"

namespace qro_write_filter {

using qro_drawing::Shape;

// Comments may still name places in the texts that no shape shows.
LinkedTextBoxes::~LinkedTextBoxes() {
    for (const int id : replaced_)
        document_.Keep(document_.TakeStory(id));
}

void LinkedTextBoxes::LinkChains() {
    for (const auto& [id, chain] : chains_) {
        Shape* previous = nullptr;
        for (const auto& [sequence, shape] : chain) {
            // A box that can't be linked is passed over: if the second fails, the third is tried
            // against the first.
            if (!previous || Link(*previous, *shape))
                previous = shape;
        }
    }
    chains_.clear();
}

// Text that runs in a circle would show nowhere.
bool LinkedTextBoxes::Link(Shape& shape, Shape& next) const {
    // A negative id means no link. One that already names the other shape passes, too, so a pair
    // can be linked again.
    const auto isFreeFor = [](int link, const Shape& other) {
        return link < 0 || link == other.GetShapeId();
    };
    if (&shape == &next || !isFreeFor(shape.GetNextLinkedTextBox(), next) ||
        !isFreeFor(next.GetPreviousLinkedTextBox(), shape)) {
        return false;
    }
    const qro_write::DrawingGroupContainer& drawings = document_.GetDrawingGroupContainer();
    for (const Shape* later = &next; later;
         later = drawings.FindShape(later->GetNextLinkedTextBox())) {
        if (later == &shape)
            return false;
    }
    shape.SetNextLinkedTextBox(next.GetShapeId());
    next.SetPreviousLinkedTextBox(shape.GetShapeId());
    return true;
}

bool LinkedTextBoxes::LinkInPlaceOfText(Shape& shape, Shape& next) {
    if (!Link(shape, next))
        return false;
    if (const auto* textBox =
            static_cast<const qro_write::WriteTextBox*>(next.GetClientTextbox())) {
        replaced_.push_back(textBox->GetStoryId());
        next.SetClientTextbox(nullptr);
    }
    return true;
}

}  // namespace qro_write_filter

#include "write/filter/rtf/drawings/RTFDrawings.h"

#include <set>

#include "drawing/model/Shape.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"

namespace qro_write_filter {

void RTFDrawings::AddTextBox(int id, int nextId, qro_drawing::Shape& shape) {
    textBoxes_[id] = {&shape, nextId};
}

// From the first box of each chain on, so that a link never has to look far for a circle. What is
// left over runs in circles, which end where they began.
void RTFDrawings::LinkTextBoxes() {
    std::set<int> nextIds;
    for (const auto& [id, textBox] : textBoxes_)
        nextIds.insert(textBox.nextId);
    for (const auto& [id, textBox] : textBoxes_) {
        if (!nextIds.contains(id))
            LinkFrom(id);
    }
    for (const auto& [id, textBox] : textBoxes_)
        LinkFrom(id);
    textBoxes_.clear();
}

void RTFDrawings::LinkFrom(int id) {
    auto box = textBoxes_.find(id);
    while (box != textBoxes_.end() && !box->second.isLinked) {
        box->second.isLinked = true;
        const auto next = textBoxes_.find(box->second.nextId);
        if (next != textBoxes_.end() && !HasText(*next->second.shape))
            links_.LinkInPlaceOfText(*box->second.shape, *next->second.shape);
        box = next;
    }
}

bool RTFDrawings::HasText(const qro_drawing::Shape& shape) const {
    const auto* textBox = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    const qro_write::Story* story = textBox ? document_.GetStory(textBox->GetStoryId()) : nullptr;
    // An empty text is a paragraph mark.
    return story && story->GetRootNode()->GetSize() > 1;
}

}  // namespace qro_write_filter

/*
 * Reads the text of shapes into stories of their own and ties shapes into chains that the text
 * runs through. The start of the content sets the state of the surrounding story aside; its end
 * restores that state and leaves a pending text box, which the end of the enclosing element gives
 * to the current shape. Links are just collected during reading and resolved by
 * UpdateLinkedTxbxChain(), since a link may name a shape that comes later.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <utility>

#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/Shape.h"
#include "text/formats/RunFonts.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_drawing::Shape;

void ContentFileHandler::AddTextBoxElements() {
    // A null start handler means that only the end matters, when the text box is pending.
    elements_.Add({
        {u"txbxContent", &ContentFileHandler::StartTxbxContent,
         &ContentFileHandler::EndTxbxContent},
        {u"txBody", &ContentFileHandler::StartTxbxContent, &ContentFileHandler::EndTxbxContent},
        {u"txbx", &ContentFileHandler::StartTxbx, &ContentFileHandler::EndTxbx},
        {u"txSp", nullptr, &ContentFileHandler::EndTxSp},
        {u"linkedTxbx", &ContentFileHandler::StartLinkedTxbx},
        {u"textbox", nullptr, &ContentFileHandler::EndTextBox},
        {u"latin", &ContentFileHandler::StartLatin},
    });
}

void ContentFileHandler::StartTxbxContent(std::u16string&, std::u16string&, XMLAttributes&) {
    qro_write::Story* owner = frames_.GetStory();
    if (!owner)
        return;
    // The paragraphs of the text box use the same state_, and closing one resets the format
    // indices and deletion marks. The paragraph around the shape still needs its own, so they are
    // saved before the new story opens.
    SaveState();
    OpenStory(qro_text::NODE_TEXTBOX).SetOwnerStory(owner);
}

void ContentFileHandler::EndTxbxContent(std::u16string&, std::u16string&) {
    const qro_write::Story* text = CloseStory(qro_text::NODE_TEXTBOX);
    if (!text)
        return;
    RestoreState();
    // The pending box is part of state_, so it is set after RestoreState(), which would otherwise
    // overwrite it.
    state_.pendingTextBox = std::make_unique<qro_write::WriteTextBox>(text->GetId());
}

// Gives the pending box to the shape, or deletes it if there is no shape. Nothing is pending
// afterwards in either case, so the next shape can't receive this text.
void ContentFileHandler::SetTextBox(Shape* shape) {
    if (shape)
        shape->SetClientTextbox(state_.pendingTextBox.release());
    state_.pendingTextBox.reset();
}

void ContentFileHandler::StartTxbx(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"id");
    if (id && drawingMLHandler_) {
        // This element has no sequence number of its own. 0 places it ahead of the linkedTxbx
        // elements of the same id that count from 1.
        AddLinkedTxbxChainInfo(qro_base::atoi_utf16(id->c_str()), 0,
                               drawingMLHandler_->GetCurrentShape());
    }
}

void ContentFileHandler::EndTxbx(std::u16string&, std::u16string&) {
    SetTextBox(drawingMLHandler_ ? drawingMLHandler_->GetCurrentShape() : nullptr);
}

void ContentFileHandler::EndTxSp(std::u16string& prefix, std::u16string& localName) {
    EndTxbx(prefix, localName);
}

void ContentFileHandler::StartLinkedTxbx(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"id");
    const std::u16string* sequence = FindValue(attributes, u"seq");
    if (id && sequence && drawingMLHandler_) {
        AddLinkedTxbxChainInfo(qro_base::atoi_utf16(id->c_str()),
                               qro_base::atoi_utf16(sequence->c_str()),
                               drawingMLHandler_->GetCurrentShape());
    }
}

void ContentFileHandler::EndTextBox(std::u16string& prefix, std::u16string& localName) {
    if (vmlHandler_)
        vmlHandler_->EndTextBox(prefix, localName);
    SetTextBox(vmlHandler_ ? vmlHandler_->GetCurrentShape() : nullptr);
}

void ContentFileHandler::AddLinkedTxbxChainInfo(int id, int sequence, Shape* shape) {
    // LinkTextBoxChains() relies on a chain coming out in the order of its sequence numbers,
    // whatever the order of reading.
    if (shape)
        textBoxChains_[id].emplace(sequence, shape);
}

// Text boxes wait for the story around them. Those of notes and comments aren't linked.
void ContentFileHandler::UpdateLinkedTxbxChain(qro_write::Story& story) {
    switch (story.GetType()) {
        case qro_text::NODE_TEXTBOX:
            break;
        case qro_text::NODE_BODY:
        case qro_text::NODE_HEADER:
        case qro_text::NODE_FOOTER:
            LinkTextBoxChains();
            break;
        default:
            textBoxChains_.clear();
            break;
    }
}

void ContentFileHandler::LinkTextBoxChains() {
    // VML names the next text box only. What this one held is not shown any more.
    if (vmlHandler_) {
        const auto& shapes = vmlHandler_->GetShapesById();
        // id names the following shape, and shape is the one that refers to it. If the id is
        // unknown or the link is refused, the following shape keeps its text.
        for (const auto& [id, shape] : vmlHandler_->GetNextTextBoxes()) {
            const auto next = shapes.find(id);
            if (next == shapes.end() || !LinkTextBoxes(*shape, *next->second))
                continue;
            if (const auto* textBox =
                    static_cast<const qro_write::WriteTextBox*>(next->second->GetClientTextbox())) {
                // The id of the story is noted first, as it can't be reached through the shape
                // once the box is taken away.
                replacedTextBoxes_.push_back(textBox->GetStoryId());
                next->second->SetClientTextbox(nullptr);
            }
        }
    }

    for (const auto& [id, chain] : textBoxChains_) {
        Shape* previous = nullptr;
        for (const auto& [sequence, shape] : chain) {
            // A shape that can't be linked is left out and previous stays where it is. If the link
            // from A to B is refused, A to C is tried next.
            if (!previous || LinkTextBoxes(*previous, *shape))
                previous = shape;
        }
    }
    // Later stories must not link these shapes again or add to their chains under the same id.
    textBoxChains_.clear();
}

// A text box has one place in one chain, and chains have an end: text that runs in a circle would
// show nowhere.
bool ContentFileHandler::LinkTextBoxes(Shape& shape, Shape& next) {
    // A link is free if it is unset, which is a negative value, or already leads to the other
    // shape. Linking the same pair twice therefore succeeds.
    const auto isFreeFor = [](int link, const Shape& other) {
        return link < 0 || link == other.GetShapeId();
    };
    if (&shape == &next || !isFreeFor(shape.GetNextLinkedTextBox(), next) ||
        !isFreeFor(next.GetPreviousLinkedTextBox(), shape)) {
        return false;
    }
    const qro_write::DrawingGroupContainer& drawings = document_.GetDrawingGroupContainer();
    // Follows the chain that begins at next. If shape turns up in it, the new link would close a
    // circle: with A to B and B to C in place, C to A is refused because the walk from A arrives
    // at C.
    for (const Shape* later = &next; later;
         later = drawings.FindShape(later->GetNextLinkedTextBox())) {
        if (later == &shape)
            return false;
    }
    // Both directions are set together, since the tests above look at the next link of one shape
    // and the previous link of the other.
    shape.SetNextLinkedTextBox(next.GetShapeId());
    next.SetPreviousLinkedTextBox(shape.GetShapeId());
    return true;
}

// The font of a run in DrawingML.
void ContentFileHandler::StartLatin(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!state_.insideRunProperties || attributes.empty())
        return;
    const std::u16string* name = FindValue(attributes, u"typeface");
    // Without a name the font positions are -1. The fourth is -1 in any case, unlike in
    // StartSym(), which fills all four.
    const int font = name ? RegisterFont(*name) : -1;
    formats_.run.SetRunFontsIndex(
        formatManager_.GetRunFonts().Register(qro_text::RunFonts(font, font, font, -1, 0, 0)));
}

}  // namespace qro_write_filter

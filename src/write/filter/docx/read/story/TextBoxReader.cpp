/*
 * Hands the text read inside a shape to that shape, and collects the links between shapes that
 * share one text. Save and Restore bracket the reading of a text, and the end tag of the text box
 * then gives the result to the current shape. Links are gathered by chain id during reading and
 * made once the surrounding story is complete, when the shapes they name have been read.
 */
#include "write/filter/docx/read/story/TextBoxReader.h"

#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/Shape.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"

namespace qro_write_filter {

using qro_drawing::Shape;

// Starts with one empty slot, so that pending_.back() is valid even before the first Save.
TextBoxReader::TextBoxReader(qro_write::Document& document, const DocxFilterContext& context)
    : context_(context), links_(document), pending_(1) {}

TextBoxReader::~TextBoxReader() = default;

// Opens a slot for shapes inside the text that is about to be read, so they can't take the text of
// an outer shape.
void TextBoxReader::Save() {
    pending_.emplace_back();
}

void TextBoxReader::Restore(const qro_write::Story& text) {
    // From [empty], Save makes [empty, empty]; Restore drops the inner slot and leaves [box],
    // which SetTextBox hands over. The first slot stays even if Restore comes without a Save.
    if (pending_.size() > 1)
        pending_.pop_back();
    pending_.back() = std::make_unique<qro_write::WriteTextBox>(text.GetId());
}

void TextBoxReader::SetTextBox(Shape* shape) {
    if (shape)
        shape->SetClientTextbox(pending_.back().release());
    // After a release this does nothing; without a shape it deletes the text box, so that the next
    // shape doesn't get it.
    pending_.back().reset();
}

void TextBoxReader::StartTxbx(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The shape that holds the text itself is the head of its chain, hence sequence 0.
    if (const std::u16string* id = FindValue(attributes, u"id"))
        AddLinkedTxbxChainInfo(qro_base::atoi_utf16(id->c_str()), 0);
}

void TextBoxReader::EndTxbx(std::u16string&, std::u16string&) {
    const qro_drawing_filter::DrawingMLHandler* shapes = context_.drawingMLHandler;
    SetTextBox(shapes ? shapes->GetCurrentShape() : nullptr);
}

void TextBoxReader::StartLinkedTxbx(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"id");
    const std::u16string* sequence = FindValue(attributes, u"seq");
    if (id && sequence) {
        AddLinkedTxbxChainInfo(qro_base::atoi_utf16(id->c_str()),
                               qro_base::atoi_utf16(sequence->c_str()));
    }
}

void TextBoxReader::EndTextBox(std::u16string&, std::u16string& localName) {
    qro_drawing_filter::VMLHandler* shapes = context_.vmlHandler;
    // VML sees the end tag first, so the text goes to the shape that is current once the text box
    // element is closed.
    if (shapes)
        shapes->EndElement(localName);
    SetTextBox(shapes ? shapes->GetCurrentShape() : nullptr);
}

void TextBoxReader::AddLinkedTxbxChainInfo(int id, int sequence) {
    const qro_drawing_filter::DrawingMLHandler* shapes = context_.drawingMLHandler;
    // Outside a DrawingML shape there is nothing to link, and the entry is dropped.
    if (Shape* shape = shapes ? shapes->GetCurrentShape() : nullptr)
        links_.AddToChain(id, sequence, *shape);
}

// Text boxes wait for the story around them. Those of notes and comments aren't linked.
void TextBoxReader::UpdateLinkedTxbxChain(const qro_write::Story& story) {
    // The end of a text box leaves the collected chains alone, since later members may still
    // follow in the outer story. The default case discards them, so they don't mix with those of
    // the next story.
    switch (story.GetType()) {
        case qro_text::NODE_TEXTBOX:
            break;
        case qro_text::NODE_BODY:
        case qro_text::NODE_HEADER:
        case qro_text::NODE_FOOTER:
            LinkNextTextBoxes();
            links_.LinkChains();
            break;
        default:
            links_.ForgetChains();
            break;
    }
}

// VML names the next text box only, which has a text of its own then.
void TextBoxReader::LinkNextTextBoxes() {
    const qro_drawing_filter::VMLHandler* reader = context_.vmlHandler;
    if (!reader)
        return;
    const auto& shapes = reader->GetShapesById();
    for (const auto& [id, shape] : reader->GetNextTextBoxes()) {
        const auto next = shapes.find(id);
        // An id that no shape has is skipped, and the text boxes stay unlinked.
        if (next != shapes.end())
            links_.LinkInPlaceOfText(*shape, *next->second);
    }
}

}  // namespace qro_write_filter

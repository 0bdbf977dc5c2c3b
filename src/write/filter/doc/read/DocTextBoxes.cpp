/*
 * Reads the texts of shapes into stories of the document and hands these out to shapes. Read has
 * to come first, as it fills the maps from text numbers to stories. SetText then gives a story to
 * the first shape that names it, and later shapes, like copied ones from RenewText, wait in a
 * list. CopyTexts serves this list at the end by reading the same range into a new story. The
 * destructor takes stories that found no place out of the document.
 */
#include "write/filter/doc/read/DocTextBoxes.h"

#include <algorithm>

#include "base/environment/RequireMemory.h"
#include "drawing/model/AutoShape.h"
#include "text/nodes/TextBoxNode.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/records/FTXBXS.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/WriteTextBox.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_drawing_filter::OfficeArtAnchor;
using qro_write::Field;

namespace {

// The upper half of a name is the number of the text and the lower half the place in the chain:
// 0x00030001 is the second box of text 3.
constexpr int NUMBER_SHIFT = 16;
constexpr uint32_t CHAIN_PLACE = 0xFFFF;

}  // namespace

// Texts that stand nowhere in the document stay out of it, but comments may still name places in
// them.
DocTextBoxes::~DocTextBoxes() {
    for (const auto& [id, text] : texts_) {
        const qro_write::Story* story = document_.GetStory(id);
        if (static_cast<const qro_text::TextBoxNode*>(story->GetRootNode())->GetShapeNode())
            continue;
        // The text box names its story by id, so it goes before the story leaves the document.
        if (text.shape)
            text.shape->SetClientTextbox(nullptr);
        // The text that shows an object has a copy of it.
        for (Field* field : story->GetFieldManager().GetAllFields()) {
            if (field->GetData(Field::EMBED))
                field->SetData(Field::EMBED, nullptr);
        }
        document_.Keep(document_.TakeStory(id));
    }
}

bool DocTextBoxes::Read(DocImportContext& context) {
    return Read(context, FIB::PLCFTXBX_TXT, FIB::TEXT_BOXES, OfficeArtAnchor::MAIN) &&
           Read(context, FIB::PLCF_HDRTXBX_TXT, FIB::HEADER_TEXT_BOXES, OfficeArtAnchor::HEADERS);
}

bool DocTextBoxes::Read(DocImportContext& context, FIB::PAIR table, FIB::TEXT part,
                        Drawing drawing) {
    uint32_t number = 0;
    for (const TextRange& range : TextRange::ReadAll(context.reader, table, part, FTXBXS::SIZE)) {
        // Texts that are skipped below count as well, since names refer to the number in the file.
        // If text 1 is empty, the next is still 2.
        ++number;
        // The last mark belongs to the file.
        if (range.end - range.start <= 1)
            continue;
        bool isComplete = true;
        stories_[drawing][number] = AddText(context, {range.start, range.end - 1}, isComplete);
        if (!isComplete)
            return false;
    }
    return true;
}

int DocTextBoxes::AddText(DocImportContext& context, const TextRange& range, bool& isComplete) {
    qro_write::Story& story = StoryBuilder::AddStory(document_, qro_text::NODE_TEXTBOX);
    // The range is kept so that CopyTexts can read the text once more.
    texts_[story.GetId()].range = range;
    isComplete = DocStoryReader(context, story).Read(range.start, range.end);
    return story.GetId();
}

// The further boxes of a chain show the text of the first one.
void DocTextBoxes::SetText(Shape& shape, Drawing drawing, uint32_t name) {
    const auto found = stories_[drawing].find(name >> NUMBER_SHIFT);
    if ((name & CHAIN_PLACE) != 0 || found == stories_[drawing].end() || shape.GetClientTextbox() ||
        !shape.AsAutoShape())
        return;
    const int story = found->second;
    Text& text = texts_[story];
    // A story belongs to one shape. The others wait for a copy, which is made when all shapes are
    // known.
    if (text.shape) {
        sharers_.emplace_back(&shape, story);
        return;
    }
    text.shape = &shape;
    shape.SetClientTextbox(new qro_write::WriteTextBox(story));
}

void DocTextBoxes::RenewText(Shape& copy) {
    const auto* box = static_cast<const qro_write::WriteTextBox*>(copy.GetClientTextbox());
    if (!box)
        return;
    // The id is taken before the shape gives up the box that holds it.
    sharers_.emplace_back(&copy, box->GetStoryId());
    copy.SetClientTextbox(nullptr);
}

// Some programs store a text of headers once for all sections.
void DocTextBoxes::CopyTexts(DocImportContext& context) {
    // In characters. Damaged files may have thousands of shapes show the longest text.
    constexpr int MAX_LENGTH = 1'000'000;
    // A fixed cost on top of the characters, so that many short texts reach the limit too. A text
    // of 900 characters costs 1000, which allows 1000 copies.
    constexpr int LENGTH_OF_STORY = 100;
    int length = 0;
    for (const auto& [shape, story] : sharers_) {
        // The shape may have got a text since it was put on the list.
        if (shape->GetClientTextbox())
            continue;
        const TextRange range = texts_[story].range;
        // Limiting a single text to the maximum keeps the sum far from overflowing.
        length += LENGTH_OF_STORY + std::min(range.end - range.start, MAX_LENGTH);
        if (length > MAX_LENGTH)
            return;
        qro_base::RequireMemory();
        bool isComplete = true;
        const int copy = AddText(context, range, isComplete);
        // AddText leaves the shape empty. The destructor needs it to detach the box if the story
        // is not placed.
        texts_[copy].shape = shape;
        shape->SetClientTextbox(new qro_write::WriteTextBox(copy));
        // The shape keeps what was read before the stop.
        if (!isComplete)
            return;
    }
}

const Field* DocTextBoxes::FindObject(Drawing drawing, uint32_t name) const {
    // The place in the chain does not matter here, unlike in SetText.
    const auto found = stories_[drawing].find(name >> NUMBER_SHIFT);
    if (found == stories_[drawing].end())
        return nullptr;
    const auto& fields = document_.GetStory(found->second)->GetFieldManager().GetAllFields();
    const auto object = std::ranges::find_if(fields, [](const Field* field) {
        // An object counts only in a field that has a separator.
        return field->GetSeparatorNode() && field->GetData(Field::EMBED);
    });
    return object == fields.end() ? nullptr : *object;
}

}  // namespace qro_write_filter

/*
 * Decides where a search runs and lists the stories it goes through. The scope comes from the
 * story of the focus range and from the selected shapes. For a scope, the text of the body or of
 * the headers and footers is read for shapes and note references, and the stories behind these are
 * gathered, text boxes within text boxes included. The lists hold plain pointers to stories of the
 * document, and their order is the order of the search.
 */
#include "write/ctrl/navigation/FindScope.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/readers/FullTextReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_write::DrawingGroupContainer;
using qro_write::Story;
using Stories = std::vector<Story*>;

namespace {

// Keeps the first place of a story that comes up again. If two sections resolve to the same
// header, it is searched once, where the first of them put it. Null is skipped, so callers pass on
// the result of a lookup unchecked.
void add(Stories& stories, Story* story) {
    if (story && std::ranges::find(stories, story) == stories.end())
        stories.push_back(story);
}

void addAll(Stories& stories, const Stories& more) {
    for (Story* story : more)
        add(stories, story);
}

// Takes the shape's own text first, then that of its children, depth first, so groups within
// groups are covered. A null shape adds nothing, which lets the caller hand over a failed
// FindShape.
void addTextOfShape(const qro_write::Document& document, const Shape* shape, Stories& stories) {
    if (!shape)
        return;
    if (const auto* textBox =
            static_cast<const qro_write::WriteTextBox*>(shape->GetClientTextbox()))
        add(stories, document.GetStory(textBox->GetStoryId()));
    if (const auto* group = dynamic_cast<const qro_drawing::GroupShape*>(shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            addTextOfShape(document, group->GetChild(index), stories);
    }
}

// What is anchored in a story, in the order of its text.
struct AnchoredStories {
    Stories textBoxes;
    Stories endnotes;
    Stories footnotes;
};

// Reads the whole story and looks only at the type of each run, not at its character. What it
// finds is appended to the lists, so several stories can be collected into one result, in the
// order of the calls.
void collectAnchoredStories(qro_write::Document& document, const Story& story,
                            AnchoredStories& found) {
    // Shape ids are looked up in the container that belongs to this story.
    const qro_write::DrawingContainer& shapes = *GetDrawingContainer(document, story.GetId());
    FullTextReader reader(document, story.GetRootNode(), true);
    if (!reader.Init(0, static_cast<int>(story.GetRootNode()->GetSize())))
        return;
    int position;
    char16_t code;
    int type;
    while (reader.Read(position, code, type)) {
        const qro_text::Node* run = reader.GetRunNode();
        if (type == qro_text::NODE_SHAPE) {
            const int shapeId = static_cast<const qro_write::ShapeNode*>(run)->GetShapeId();
            addTextOfShape(document, shapes.FindShape(shapeId), found.textBoxes);
        } else if (type == qro_text::NODE_ENDNOTE_REF || type == qro_text::NODE_FOOTNOTE_REF) {
            const auto& note = *static_cast<const qro_write::NoteRefNode*>(run)->GetNote();
            add(type == qro_text::NODE_ENDNOTE_REF ? found.endnotes : found.footnotes,
                document.GetStory(note.GetId()));
        }
    }
}

// Text boxes may hold others.
void collectNestedStories(qro_write::Document& document, AnchoredStories& found) {
    // Goes by index because the call appends to the list that is being walked, which could
    // invalidate iterators. New boxes are walked in turn: with A and B in the body and C inside A,
    // the list grows from A, B to A, B, C. It ends because add takes no story twice.
    for (size_t index = 0; index < found.textBoxes.size(); ++index)
        collectAnchoredStories(document, *found.textBoxes[index], found);
}

struct HeadersAndFooters {
    Stories headers;
    Stories footers;
};

// Those that pages show. Files keep more of them.
HeadersAndFooters collectHeadersAndFooters(const qro_write::Document& document) {
    using qro_write::SectionProperties;
    HeadersAndFooters found;
    // Even headers and footers count only when the document tells even pages from odd ones, and
    // those of a first page only when the section has a title page.
    const bool evenAndOdd = document.GetDocProperties().GetEvenAndOddHeaders();
    const qro_text::CompositeNode& body = *document.GetStory(-1)->GetRootNode();
    for (int index = 0; index < body.GetChildCount(); ++index) {
        // The getter chooses which kind of header or footer is looked up for the section at index.
        // A negative id means that there is none.
        const auto addStory = [&](Stories& stories, int (SectionProperties::*getId)() const) {
            if (const int id = findHeaderFooter(document, index, getId); id >= 0)
                add(stories, document.GetStory(id));
        };
        if (evenAndOdd) {
            addStory(found.headers, &SectionProperties::GetEvenHeader);
            addStory(found.footers, &SectionProperties::GetEvenFooter);
        }
        addStory(found.headers, &SectionProperties::GetDefaultHeader);
        addStory(found.footers, &SectionProperties::GetDefaultFooter);
        const auto* section = static_cast<const qro_write::SectionNode*>(body.GetChildNode(index));
        if (LayoutUtils::GetSectionProperties(section).GetTitlePage()) {
            addStory(found.headers, &SectionProperties::GetFirstHeader);
            addStory(found.footers, &SectionProperties::GetFirstFooter);
        }
    }
    return found;
}

}  // namespace

// Three things count: a focus in the story of a text box, a focus range that names a shape with
// text, and a selected shape with text. The focus may be missing here; then only the selected
// shapes decide.
bool IsTextBoxSelected(WriteDocumentSession& session, bool inHeaderFooter) {
    const qro_write::Document& document = *session.GetDocument();
    const WriteSelection& selection = session.GetSelection();
    // A negative container or shape id means that there is no shape, and is answered before any
    // lookup.
    const auto hasText = [&document](int drawing, int shapeId) {
        const qro_write::DrawingContainer* shapes =
            drawing < 0 ? nullptr
                        : document.GetDrawingGroupContainer().GetDrawingContainer(drawing);
        const Shape* shape = shapes && shapeId >= 0 ? shapes->FindShape(shapeId) : nullptr;
        return shape && shape->GetClientTextbox();
    };
    const Range* focus = selection.GetFocusRange();
    const Story* story = focus ? document.GetStory(focus->storyId) : nullptr;
    if (story && story->GetType() == qro_text::NODE_TEXTBOX)
        return true;
    // The focus range has a shape id but no container, so the caller's flag has to supply it.
    // Selected shapes bring their own container index.
    const int drawing =
        inHeaderFooter ? DrawingGroupContainer::HEADER_FOOTER : DrawingGroupContainer::BODY;
    if (story && hasText(drawing, focus->shapeId))
        return true;
    return std::ranges::any_of(selection.GetSelectedShapes(), [&hasText](const auto& shape) {
        return hasText(shape->containerIndex, shape->shapeId);
    });
}

// Needs a focus range whose story exists. Notes and comments are settled by the type of that story
// alone, before text boxes are considered, so a shape selected there doesn't change the scope.
FindContext::Scope getFindScope(WriteDocumentSession& session) {
    const Range& focus = *session.GetSelection().GetFocusRange();
    switch (session.GetDocument()->GetStory(focus.storyId)->GetType()) {
        case qro_text::NODE_FOOTNOTE_STORY:
            return FindContext::SCOPE_FOOTNOTE;
        case qro_text::NODE_ENDNOTE_STORY:
            return FindContext::SCOPE_ENDNOTE;
        case qro_text::NODE_COMMENT_STORY:
            return FindContext::SCOPE_COMMENT;
        default:
            break;
    }
    const bool inHeaderFooter = IsInHeaderFooter(session, &focus);
    if (IsTextBoxSelected(session, inHeaderFooter)) {
        return inHeaderFooter ? FindContext::SCOPE_HEADER_FOOTER_TEXT_BOXES
                              : FindContext::SCOPE_TEXT_BOXES;
    }
    return inHeaderFooter ? FindContext::SCOPE_HEADERS_FOOTERS : FindContext::SCOPE_DOCUMENT;
}

Stories getFindStories(qro_write::Document& document, FindContext::Scope scope, Story& focus) {
    // Relies on the order of the enum: the scopes from SCOPE_FOOTNOTE on are searched in the focus
    // story alone.
    if (scope >= FindContext::SCOPE_FOOTNOTE)
        return {&focus};
    AnchoredStories inBody;
    if (scope == FindContext::SCOPE_DOCUMENT || scope == FindContext::SCOPE_TEXT_BOXES)
        collectAnchoredStories(document, *document.GetMainStory(), inBody);
    // For the scopes of headers and footers inBody is still empty, so this does nothing and the
    // body adds no stories below.
    collectNestedStories(document, inBody);
    if (scope == FindContext::SCOPE_TEXT_BOXES)
        return inBody.textBoxes;

    HeadersAndFooters margins = collectHeadersAndFooters(document);
    AnchoredStories inMargins;
    // Headers go before footers, so the text boxes of every header come ahead of those found only
    // in footers.
    for (const Stories* stories : {&margins.headers, &margins.footers}) {
        for (const Story* story : *stories)
            collectAnchoredStories(document, *story, inMargins);
    }
    collectNestedStories(document, inMargins);
    if (scope == FindContext::SCOPE_HEADER_FOOTER_TEXT_BOXES)
        return inMargins.textBoxes;

    Stories stories;
    if (scope == FindContext::SCOPE_DOCUMENT)
        stories.push_back(document.GetMainStory());
    // This order is the order of the search. For SCOPE_HEADERS_FOOTERS the lists from the body are
    // empty, which leaves the text boxes in headers and footers, then the headers, then the
    // footers.
    for (Stories* more : {&inBody.textBoxes, &inMargins.textBoxes, &inBody.endnotes,
                          &inBody.footnotes, &margins.headers, &margins.footers})
        addAll(stories, *more);
    return stories;
}

}  // namespace qro_write_ctrl

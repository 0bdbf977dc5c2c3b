/*
 * Dispatches the tags of a story part to handler methods through elements_, and keeps the stories
 * and the reading state that those methods share. The constructor fills the table and points the
 * shared drawing handlers at this part; the destructor unwinds what is still open, hands over the
 * fields and detaches those handlers. OpenStory and CloseStory bracket a story on frames_, while
 * SaveState and RestoreState set aside what was being read around it. Nodes that are dropped pass
 * through ForgetNode first, so that shapes, text boxes and fields don't go on pointing at them.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <algorithm>
#include <utility>

#include "ctrl/DocumentSession.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/ShapePath.h"
#include "math/filter/OMathHandler.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::Story;

namespace {

// Earlier texts of tracked changes, and containers whose content says nothing about the text.
constexpr const char16_t* UNSUPPORTED_ELEMENTS[] = {
    u"sectPrChange",  u"pPrChange",  u"rPrChange",  u"tblPrChange",     u"tblPrExChange",
    u"tblGridChange", u"tcPrChange", u"trPrChange", u"numberingChange", u"cellIns",
    u"cellDel",       u"cellMerge",  u"moveFrom",   u"sdtPr",           u"sdtEndPr",
    u"textOutline",   u"txbxFill",   u"textFill",   u"hiddenFill",      u"hiddenLine",
    u"hiddenEffects", u"whole",
};

// The extensions of the format whose elements a story's reader knows.
constexpr std::u16string_view UNDERSTOOD_EXTENSIONS[] = {
    u"wps", u"wpg", u"wpc", u"wp14", u"w14", u"a14",
};

// Whether all extensions that the list names are understood.
bool IsUnderstood(std::u16string_view required) {
    // For example "wps wp14" is understood, while "wps foo" is not, since one unknown name is
    // enough to refuse the list. The names are compared as they are written, without looking up
    // the namespaces that they stand for.
    constexpr std::u16string_view BLANKS = u" \t\r\n";
    // Stays false for a list that is empty or blank, which therefore counts as not understood.
    bool understood = false;
    while (true) {
        const size_t start = required.find_first_not_of(BLANKS);
        if (start == std::u16string_view::npos)
            return understood;
        required.remove_prefix(start);
        // After the last name no blank is found; substr then takes all that is left.
        const std::u16string_view name = required.substr(0, required.find_first_of(BLANKS));
        if (std::find(std::begin(UNDERSTOOD_EXTENSIONS), std::end(UNDERSTOOD_EXTENSIONS), name) ==
            std::end(UNDERSTOOD_EXTENSIONS)) {
            return false;
        }
        understood = true;
        required.remove_prefix(name.size());
    }
}

// No text is without a place for the caret. The body gets its paragraphs with its sections.
void EnsureParagraph(Story& story) {
    if (story.GetType() != qro_text::NODE_BODY && story.GetRootNode()->GetChildCount() == 0) {
        story.GetRootNode()->Append(qro_text::NodeUtils::CreateParagraphNode(true, -1, -1),
                                    nullptr);
    }
}

// Either argument may be null: a missing handler is passed over, and null relationships detach a
// handler from its part.
template <typename Handler>
void BeginPart(Handler* handler, ContentFileHandler::RelationshipMap* relationships) {
    if (!handler)
        return;
    handler->Reset();
    handler->SetRelationships(relationships);
}

}  // namespace

ContentFileHandler::ContentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                       RelationshipMap* relationships,
                                       qro_write::Document& document, DocxFilterContext& context)
    : OpenXMLSourceHandler(package, source, relationships),
      DocxFormatReader(STORIES, *this, document, context),
      drawingMLHandler_(context.drawingMLHandler),
      vmlHandler_(context.vmlHandler),
      vmlLayoutHandler_(context.vmlLayoutHandler),
      oMathHandler_(context.oMathHandler) {
    // The handlers come from the context and may still hold the state of a part read before, so
    // they are reset first.
    BeginPart(drawingMLHandler_, GetRelationships());
    BeginPart(vmlHandler_, GetRelationships());
    if (oMathHandler_)
        oMathHandler_->Reset();
    SetDrawingContainer(qro_write::DrawingGroupContainer::BODY);

    // Relies on the ids from ATTR_AFTER to ATTR_OBJECT_ID being consecutive. Those without a name
    // are left out.
    for (int id = DocxConstants::ATTR_AFTER; id <= DocxConstants::ATTR_OBJECT_ID; ++id) {
        const std::u16string& name = context.constants.GetAttr(static_cast<unsigned short>(id));
        if (!name.empty())
            PutAttrId(name, id);
    }
    // These rows go in first because a later row for the same name replaces an earlier one: an
    // element that one of the calls below adds again is read and not skipped.
    for (const char16_t* name : UNSUPPORTED_ELEMENTS)
        elements_.Add(name, &ContentFileHandler::StartUnsupportedTag);
    elements_.Add({
        {u"AlternateContent", &ContentFileHandler::StartAlternateContent,
         &ContentFileHandler::EndAlternateContent},
        {u"Choice", &ContentFileHandler::StartChoice},
        {u"Fallback", &ContentFileHandler::StartFallback},
    });
    AddPropertyElements();
    AddTableElements();
    AddHandOffElements();
    AddFieldElements();
    AddParagraphElements();
    AddBookmarkElements();
    AddDrawingElements();
    AddTextBoxElements();
    AddObjectElements();
}

// A part that ended early leaves containers that stand in no story. They go, and with them what the
// stories know of their nodes.
ContentFileHandler::~ContentFileHandler() {
    // Open drawings point to the stories that they stand in, so they are closed before the frames
    // are unwound.
    while (!drawings_.empty())
        PopDrawing();
    // Works from the innermost frame outwards, one a turn. PopStory answers null when a container
    // and not a story is innermost; that container is then popped below.
    while (frames_.GetKind() != ContentFrames::NONE) {
        if (Story* story = frames_.PopStory()) {
            // A story cut short gets its paragraph, but not the bookmarks, table grids and text
            // box chains that CloseStory completes.
            EnsureParagraph(*story);
            continue;
        }
        Story* story = frames_.GetStory();
        // Holds the container until the end of this turn, so its nodes still exist while the
        // tracer walks the whole tree and ForgetNode clears what points at them.
        const std::unique_ptr<CompositeNode> node = frames_.Pop(frames_.GetKind());
        qro_text::NodeTracer tracer(*node);
        while (tracer.MoveNext())
            ForgetNode(*tracer.GetNode(), story);
    }
    // Has to follow the unwinding: until now ForgetFieldMark could find a field without its begin
    // in storyFields_ and delete it. Once registered, such a field would stay with its story.
    RegisterFields();
    // Comments may still name places in these.
    for (const int id : replacedTextBoxes_)
        document_.Keep(document_.TakeStory(id));
    // The shared handlers outlive the relationships of this part.
    BeginPart(drawingMLHandler_, nullptr);
    BeginPart(vmlHandler_, nullptr);
    if (oMathHandler_)
        oMathHandler_->Reset();
}

void ContentFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    elements_.Start(*this, prefix, localName, attributes);
}

void ContentFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    elements_.End(*this, prefix, localName);
}

// Sets the relationships again, because another reader that was created or destroyed since the
// constructor ran changes them in the shared handlers. Nothing is reset here.
bool ContentFileHandler::Handle() {
    if (drawingMLHandler_)
        drawingMLHandler_->SetRelationships(GetRelationships());
    if (vmlHandler_)
        vmlHandler_->SetRelationships(GetRelationships());
    return OpenXMLSourceHandler::Handle();
}

void ContentFileHandler::SetDrawingContainer(int index) {
    auto* container = document_.GetDrawingGroupContainer().GetDrawingContainer(index);
    if (drawingMLHandler_)
        drawingMLHandler_->SetDrawingContainer(container);
    if (vmlHandler_)
        vmlHandler_->SetDrawingContainer(container);
}

void ContentFileHandler::StartUnsupportedTag(std::u16string&, std::u16string&, XMLAttributes&) {
    elements_.Skip();
}

void ContentFileHandler::StartAlternateContent(std::u16string&, std::u16string&, XMLAttributes&) {
    // One entry for each open element, so that alternate content nested in a choice decides for
    // itself and leaves the outer decision as it was.
    alternatesRead_.push_back(false);
}

void ContentFileHandler::EndAlternateContent(std::u16string&, std::u16string&) {
    if (!alternatesRead_.empty())
        alternatesRead_.pop_back();
}

void ContentFileHandler::StartChoice(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (alternatesRead_.empty())
        return;
    const std::u16string* required = FindValue(attributes, u"Requires");
    // The first choice that is understood wins. After one that requires "wps" has been read,
    // further choices and the fallback are skipped; if the only choice requires "foo", the flag
    // stays false and the fallback is read.
    if (alternatesRead_.back() || !required || !IsUnderstood(*required))
        elements_.Skip();
    else
        alternatesRead_.back() = true;
}

void ContentFileHandler::StartFallback(std::u16string&, std::u16string&, XMLAttributes&) {
    if (!alternatesRead_.empty() && alternatesRead_.back())
        elements_.Skip();
}

Story& ContentFileHandler::OpenStory(int type) {
    auto* story = new Story(document_.IncreaseLastStoryId(), type);
    // The story joins the document before its content is read, so that it can be found by its id
    // from then on, as RegisterFields does.
    document_.AddStory(story);
    OpenStory(*story);
    return *story;
}

void ContentFileHandler::OpenStory(Story& story) {
    frames_.PushStory(story);
}

Story* ContentFileHandler::CloseStory(int type) {
    // The kind is tested first: inside an open table or paragraph GetStory still answers the story
    // around it, which must not end yet.
    if (frames_.GetKind() != ContentFrames::STORY || frames_.GetStory()->GetType() != type)
        return nullptr;
    Story& story = *frames_.GetStory();
    // The content is completed before the bookmarks are placed, and the story is popped last, so
    // that it is still the innermost one during these steps.
    EnsureParagraph(story);
    RegisterBookMarks(story);
    UpdateInvalidTableGrid(story);
    UpdateLinkedTxbxChain(story);
    return frames_.PopStory();
}

void ContentFileHandler::CheckStopRequest() {
    if (context_.session->IsStopRequested())
        parser_.stopRequested = true;
}

void ContentFileHandler::SaveState() {
    // The formats and the side mode belong to the base class, so they are moved into state_ before
    // it is pushed. The exchanges leave fresh values behind: the inner text starts with no open
    // fields and all format indices at -1, and its field marks can't close a field of the outer
    // text.
    state_.formats = std::exchange(formats_, {});
    state_.sideMode = std::exchange(sideMode_, NO_SIDES);
    savedStates_.push_back(std::exchange(state_, {}));
}

void ContentFileHandler::RestoreState() {
    // Without a matching SaveState the current state is kept.
    if (savedStates_.empty())
        return;
    // Drops the inner state, with its list of open fields. The fields themselves remain in
    // storyFields_.
    state_ = std::move(savedStates_.back());
    savedStates_.pop_back();
    formats_ = std::exchange(state_.formats, {});
    sideMode_ = state_.sideMode;
}

// Looks at the direct children only, unlike the destructor, which walks the whole tree of a
// container.
void ContentFileHandler::DeleteRefRun(CompositeNode& removed) {
    for (int index = 0; index < removed.GetChildCount(); ++index)
        ForgetNode(*removed.GetChildNode(index), frames_.GetStory());
}

void ContentFileHandler::ForgetNode(Node& node, Story* story) {
    if (node.GetNodeType() == qro_text::NODE_SHAPE) {
        ForgetShapeNode(static_cast<qro_write::ShapeNode&>(node), story);
    } else if (node.IsField()) {
        ForgetFieldMark(static_cast<qro_write::FieldNode&>(node));
    }
}

void ContentFileHandler::ForgetShapeNode(qro_write::ShapeNode& node, Story* story) {
    // Without a story only the shape and the text boxes have to forget the node.
    if (story)
        story->ClearShapeNode(node);
    qro_drawing::Shape* shape = document_.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    if (!shape)
        return;
    auto* bounds = static_cast<qro_write::WriteShapeBounds*>(shape->GetClientBounds());
    // The position is part of the node and would go with it. The bounds are cleared only when they
    // point to this very position, since they may have been tied to another one.
    if (bounds && bounds->GetShapePosition() == &node.GetShapePosition())
        bounds->SetShapePosition(nullptr);
    // Text boxes point to the shape node from their root, so all stories of the document are
    // searched. The loop goes on after a match, as more than one text box may name the same node.
    for (const auto& [id, textBox] : document_.GetStories()) {
        if (textBox->GetType() != qro_text::NODE_TEXTBOX)
            continue;
        auto& root = static_cast<qro_text::TextBoxNode&>(*textBox->GetRootNode());
        if (root.GetShapeNode() == &node)
            root.SetShapeNode(nullptr);
    }
}

}  // namespace qro_write_filter

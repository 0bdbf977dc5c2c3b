/*
 * Reads the text of a part into stories and is the base for handlers of particular parts. Each tag
 * passes first to form data or control properties if one of them is being read, then may end a
 * paragraph that was waiting to join the next, and at last reaches the element table. The readers
 * share text_, whose frames are the stack of open stories and containers. CloseStory ends a story
 * and lets the readers register what they gathered for it. Text boxes are stories within stories,
 * so the reading state is saved around them.
 */
#include "write/filter/docx/read/story/ContentFileHandler.h"

#include <algorithm>
#include <utility>

#include "base/environment/CleanUp.h"
#include "ctrl/DocumentSession.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::Story;

namespace {

// Marks and containers that may stand between a paragraph and the next one.
bool JoinsParagraphs(std::u16string_view element) {
    return element == u"p" || element.starts_with(u"sdt") || element.starts_with(u"perm") ||
           element == u"proofErr" || element.starts_with(u"bookmark") ||
           element.starts_with(u"commentRange") || element.starts_with(u"moveFromRange") ||
           element.starts_with(u"moveToRange") || element.starts_with(u"customXml");
}

template <typename Handler>
void BeginPart(Handler* handler, ContentFileHandler::RelationshipMap* relationships) {
    // The context may have no such handler, so null is accepted.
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
      fields_(text_, document.GetFormatManager(), context, GetRelationships()),
      bookmarks_(text_),
      controls_(text_, *this),
      insertedFiles_(text_, package, GetRelationships()),
      ruby_(text_, fields_, document, context),
      tables_(text_, *this, document, context),
      drawings_(text_, document, context),
      textBoxes_(document, context),
      objects_(text_, fields_, drawings_, document, context, GetRelationships()),
      equations_(text_, *this, document) {
    BeginPart(context.drawingMLHandler, GetRelationships());
    BeginPart(context.vmlHandler, GetRelationships());
    SetDrawingContainer(qro_write::DrawingGroupContainer::BODY);

    // Both ends of the range are included, and ids without a name are passed over.
    for (int id = DocxConstants::ATTR_AFTER; id <= DocxConstants::ATTR_OBJECT_ID; ++id) {
        const std::u16string& name = context.constants.GetAttr(static_cast<unsigned short>(id));
        if (!name.empty())
            PutAttrId(name, id);
    }
    // Derived constructors run after this and add their own elements to the same table.
    AddStoryElements();
    AddDrawingElements();
    AddEquationElements();
}

// A part that ended early leaves containers that stand in no story. They go, and with them what the
// stories know of their nodes.
ContentFileHandler::~ContentFileHandler() {
    const qro_base::CleanUp cleanUp;
    drawings_.CloseAll();
    ContentFrames& frames = text_.frames;
    // Each pass takes one frame off the stack. Stories are ended without registering their marks;
    // any other container is popped, its nodes are forgotten, and it is destroyed at the end of
    // the pass. The story is fetched before the pop, while the container is still on the stack.
    while (frames.GetKind() != ContentFrames::NONE) {
        if (EndStory())
            continue;
        Story* story = frames.GetStory();
        const std::unique_ptr<CompositeNode> node = frames.Pop(frames.GetKind());
        qro_text::NodeTracer tracer(*node);
        while (tracer.MoveNext())
            ForgetNode(*tracer.GetNode(), story);
    }
    // Comes after the loop, so that fields in dropped containers have been forgotten by then.
    RegisterFields();
    // The shared handlers outlive the relationships of this part.
    BeginPart(context_.drawingMLHandler, nullptr);
    BeginPart(context_.vmlHandler, nullptr);
}

void ContentFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    FormDataReader& formData = fields_.GetFormData();
    // Within form data and control properties the names have other meanings, so their tags must
    // not reach the element table or end a waiting paragraph.
    if (formData.IsReading()) {
        formData.Start(GetVocabulary(), localName, attributes);
        return;
    }
    if (controls_.IsReading()) {
        controls_.StartProperty(prefix, localName, attributes);
        return;
    }
    // A paragraph without a mark stays open so that the next one can continue it. Bookmarks and
    // the like may come between; anything else ends it here. For a table DropEmptyParagraph is
    // asked first, and if it succeeds there is nothing left to end.
    if (text_.state.joinsNext && !elements_.IsSkipping() && !JoinsParagraphs(localName) &&
        !(localName == u"tbl" && DropEmptyParagraph()))
        EndP(prefix, localName);
    // Also called while elements are skipped, with the flag saying so, because EndTextEffect runs
    // for skipped end tags too.
    KeepTextEffect(!elements_.IsSkipping(), prefix, localName, attributes);
    elements_.Start(*this, prefix, localName, attributes);
}

void ContentFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    FormDataReader& formData = fields_.GetFormData();
    if (formData.IsReading()) {
        formData.End();
        // The end tag that finishes the form data goes on to the element table, which handled its
        // start tag.
        if (formData.IsReading())
            return;
    }
    if (controls_.IsReading()) {
        // Here the last end tag stops as well: sdtPr counted itself in through StartProperty and
        // is counted out the same way.
        controls_.EndProperty();
        return;
    }
    // Nothing follows that a paragraph without a mark could join.
    if (text_.state.joinsNext && !elements_.IsSkipping() && !JoinsParagraphs(localName))
        EndP(prefix, localName);
    EndTextEffect();
    elements_.End(*this, prefix, localName);
}

// Line ends that are written as references are blanks like all others. In the document's text they
// would end paragraphs.
void ContentFileHandler::Text(std::u16string& text) {
    if (elements_.IsSkipping())
        return;
    // Replaced unit by unit, so the length stays the same: a carriage return and a line feed
    // become two blanks.
    std::ranges::replace_if(
        text, [](char16_t unit) { return unit == u'\n' || unit == u'\r'; }, u' ');
    text_.AddCharacters(text);
}

bool ContentFileHandler::Handle() {
    // Set again although the constructor did so: the handlers are shared, and another part's
    // reader that was created or destroyed in between may have changed or cleared their
    // relationships.
    if (context_.drawingMLHandler)
        context_.drawingMLHandler->SetRelationships(GetRelationships());
    if (context_.vmlHandler)
        context_.vmlHandler->SetRelationships(GetRelationships());
    return OpenXMLSourceHandler::Handle();
}

void ContentFileHandler::SetDrawingContainer(int index) {
    auto* container = document_.GetDrawingGroupContainer().GetDrawingContainer(index);
    if (context_.drawingMLHandler)
        context_.drawingMLHandler->SetDrawingContainer(container);
    if (context_.vmlHandler)
        context_.vmlHandler->SetDrawingContainer(container);
}

void ContentFileHandler::StartUnsupportedTag(std::u16string&, std::u16string&, XMLAttributes&) {
    // While the table skips, Text drops characters and a waiting paragraph stays open.
    elements_.Skip();
}

// Stories.

Story& ContentFileHandler::OpenStory(int type, Story* owner) {
    Story& story = StoryBuilder::AddStory(document_, type, owner);
    OpenStory(story);
    return story;
}

void ContentFileHandler::OpenStory(Story& story) {
    text_.frames.PushStory(story);
}

Story* ContentFileHandler::CloseStory(int type) {
    // Returns null and changes nothing unless a story of this type is the innermost frame. A
    // paragraph that is still open, for instance, must be ended first.
    if (text_.frames.GetKind() != ContentFrames::STORY || text_.GetStory()->GetType() != type)
        return nullptr;
    Story& story = *text_.GetStory();
    // The story ends before the readers register, so they get it complete, with the paragraph that
    // EndStory may have added.
    EndStory();
    bookmarks_.Register(story);
    controls_.Register(story);
    insertedFiles_.Register(story);
    tables_.GetTables().CompleteColumns(story);
    textBoxes_.UpdateLinkedTxbxChain(story);
    return &story;
}

// The body gets its paragraphs with its sections.
Story* ContentFileHandler::EndStory() {
    ContentFrames& frames = text_.frames;
    if (frames.GetKind() != ContentFrames::STORY)
        return nullptr;
    // Other stories get a paragraph here if they need one, so that an empty text box or comment
    // isn't left without any.
    if (frames.GetStory()->GetType() != qro_text::NODE_BODY)
        frames.EnsureParagraph();
    return frames.PopStory();
}

// Text boxes that nest too deep are none: their paragraphs follow those around them.
void ContentFileHandler::StartTxbxContent(std::u16string&, std::u16string&, XMLAttributes&) {
    constexpr size_t MAX_NESTING = 20;
    Story* owner = text_.GetStory();
    if (!owner)
        return;
    // savedFormats_ has one entry for each open text box, so with 20 open the next one is
    // flattened. It is counted so that its end tag can be told from that of a real box.
    if (savedFormats_.size() >= MAX_NESTING) {
        ++text_.flattenedTextBoxes;
        return;
    }
    // The text box starts with blank formats. All state is saved before the new story opens, and
    // EndTxbxContent restores it after that story has closed.
    savedFormats_.emplace_back(std::exchange(formats_, {}), std::exchange(sideMode_, NO_SIDES));
    text_.Save();
    fields_.GetFields().Save();
    textBoxes_.Save();
    OpenStory(qro_text::NODE_TEXTBOX, owner);
}

void ContentFileHandler::EndTxbxContent(std::u16string& prefix, std::u16string& localName) {
    // Flattened boxes are the innermost ones, so their end tags come before those of the boxes
    // with a story.
    if (text_.flattenedTextBoxes > 0) {
        --text_.flattenedTextBoxes;
        // For the rest of the paragraph with the text box.
        XMLAttributes none;
        StartP(prefix, localName, none);
        return;
    }
    // A text box that was none leaves its paragraph open when it stood beside paragraphs.
    if (GetParagraph())
        EndP(prefix, localName);
    const Story* text = CloseStory(qro_text::NODE_TEXTBOX);
    // Without a closed story nothing is restored, which keeps savedFormats_ in step when
    // StartTxbxContent found no story and saved nothing.
    if (!text)
        return;
    std::tie(formats_, sideMode_) = std::move(savedFormats_.back());
    savedFormats_.pop_back();
    text_.Restore();
    fields_.GetFields().Restore();
    textBoxes_.Restore(*text);
}

void ContentFileHandler::CheckStopRequest() {
    // This sets a flag for the parser; containers left open by an early end are cleared away by
    // the destructor.
    if (context_.session->IsStopRequested())
        parser_.stopRequested = true;
}

// Nodes that go again.

void ContentFileHandler::DeleteRefRun(CompositeNode& removed) {
    // The readers hold on to shapes and fields, so they are told before the run and its nodes go.
    // CommentedFileHandler does the same for comment marks and then calls this.
    for (int index = 0; index < removed.GetChildCount(); ++index)
        ForgetNode(*removed.GetChildNode(index), text_.GetStory());
}

void ContentFileHandler::ForgetNode(Node& node, Story* story) {
    // The casts rely on the checks before them. Nodes of other kinds need nothing here.
    if (node.GetNodeType() == qro_text::NODE_SHAPE)
        drawings_.Forget(static_cast<qro_write::ShapeNode&>(node), story);
    else if (node.IsField())
        fields_.GetFields().Forget(static_cast<qro_write::FieldNode&>(node));
}

}  // namespace qro_write_filter

/*
 * Builds a document node by node, in reading order, for use without a file. A stack holds the open
 * containers and new nodes go into the top one, while the open paragraph and the open fields are
 * kept apart from it. Text, notes, comments, shapes and fields go into the open paragraph, so
 * BeginParagraph has to come before them. Formats and styles are registered first and then named
 * by the index they got. Stories for notes and shapes are created on the side and don't move the
 * place where building goes on.
 */
#include "support/DocumentBuilder.h"

#include "drawing/model/AutoShape.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/SeparateFieldNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write;
using qro_text::ParagraphNode;

namespace test_support {

using NodeUtils = qro_write::NodeUtils;

// The root of the main story stays at the bottom of the stack with a first section above it, so
// paragraphs can be added at once.
DocumentBuilder::DocumentBuilder(Document& document)
    : document_(document), formats_(document.GetFormatManager()) {
    containers_.push_back(document.GetMainStory()->GetRootNode());
    Place(new SectionNode(16, -1));
}

// Appends the node to the open container and then opens it, so whatever follows becomes its child
// until it is popped.
template <typename T>
T& DocumentBuilder::Place(T* node) {
    containers_.back()->AppendChildNode(node);
    containers_.push_back(node);
    return *node;
}

// Registers only the formats that are given and leaves the other indexes of the style as they
// were. The result is the index that SetDefaultStyle takes.
int DocumentBuilder::AddStyle(int type, std::u16string name, int basedOn,
                              const StyleFormats& formats,
                              const std::map<int, StyleFormats>& regions) {
    // Generic, because a style and the override for a region of a table are filled by the same
    // setters.
    const auto setFormats = [&](auto& target, const StyleFormats& source) {
        if (source.run)
            target.SetRunFormatIndex(Add(*source.run));
        if (source.paragraph)
            target.SetParagraphFormatIndex(Add(*source.paragraph));
        if (source.table)
            target.SetTableFormatIndex(Add(*source.table));
        if (source.row)
            target.SetRowFormatIndex(Add(*source.row));
        if (source.cell)
            target.SetCellFormatIndex(Add(*source.cell));
    };
    Style style(type);
    // The id and the name are the same text. The id has to be set first, since the name is moved
    // away in the next call.
    style.SetStyleId(name);
    style.SetName(std::move(name));
    style.SetBasedOnStyleIndex(basedOn);
    setFormats(style, formats);

    StyleManager& styles = document_.GetStyleManager();
    if (!regions.empty()) {
        // Works from the inside out: the formats of a region are registered, their index goes into
        // the set, and the finished set is registered for the style.
        TableStyleOverrides overrides;
        for (const auto& [region, regionFormats] : regions) {
            TableStyleOverride formatsOfRegion;
            setFormats(formatsOfRegion, regionFormats);
            overrides.SetTableStyleOverride(
                region, styles.GetTableStyleOverrides().Register(formatsOfRegion));
        }
        style.SetTableStyleOverridesIndex(styles.GetTableStyleOverrideSets().Register(overrides));
    }
    return styles.AddStyle(style);
}

void DocumentBuilder::SetDefaultStyle(int styleIndex) {
    StyleManager& styles = document_.GetStyleManager();
    // There is one default for each type, and the type of the style itself tells which one is
    // replaced. The index must belong to an existing style.
    styles.SetDefaultStyleIndex(styles.GetStyle(styleIndex)->GetType(), styleIndex);
}

// Makes one numbering level for each entry. The result is the list index for AddNumberingRef.
int DocumentBuilder::AddList(const std::vector<StyleFormats>& levels) {
    NumberingManager& numbering = document_.GetNumberingManager();
    NumberingDef definition;
    definition.SetMultiLevelType(NumberingDef::MULTILEVEL);
    std::u16string text;
    for (size_t level = 0; level < levels.size(); ++level) {
        // The text grows from level to level: "%1.", then "%1.%2.", then "%1.%2.%3.". Each level
        // gets a single digit, so there can be nine at most.
        text += {u'%', static_cast<char16_t>(u'1' + level), u'.'};
        qro_text::NumberingFormat format;
        format.SetLevelText(text);
        if (levels[level].paragraph)
            format.SetParagraphFormatIndex(Add(*levels[level].paragraph));
        if (levels[level].run)
            format.SetRunFormatIndex(Add(*levels[level].run));
        definition.SetLevel(static_cast<int>(level),
                            numbering.GetNumberingFormats().Register(format));
    }
    const int index = numbering.GetNumberingDefs().Register(definition);
    // The new serial number keeps two lists apart even when their definitions are equal.
    return numbering.GetNumberingInstances().Register({index, numbering.IncreaseSerialNumber()});
}

int DocumentBuilder::AddNumberingRef(int list, int level) {
    return document_.GetNumberingManager().GetNumberingRefs().Register({list, level});
}

// The run format applies to the text and to the paragraph break. Empty text leaves a paragraph
// that holds just the break.
ParagraphNode& DocumentBuilder::AddParagraph(std::u16string_view text, int format, int runFormat) {
    ParagraphNode& paragraph = BeginParagraph(format);
    if (!text.empty())
        AddText(text, runFormat);
    EndParagraph(runFormat);
    return paragraph;
}

// The paragraph is not put on the stack, so only one can be open at a time and its container stays
// on top.
ParagraphNode& DocumentBuilder::BeginParagraph(int format) {
    paragraph_ = new ParagraphNode(16, 4, format);
    containers_.back()->AppendChildNode(paragraph_);
    return *paragraph_;
}

// Splits the text at tabs, which are nodes of their own: "a\tb" becomes text, tab, text. No empty
// text nodes are made for a tab at the start or end, or for two in a row.
void DocumentBuilder::AddText(std::u16string_view text, int runFormat) {
    for (size_t tab; (tab = text.find(u'\t')) != text.npos; text.remove_prefix(tab + 1)) {
        if (tab > 0)
            NodeUtils::AppendTextNode(*paragraph_, text.substr(0, tab), nullptr, runFormat);
        NodeUtils::AppendTabNode(*paragraph_, nullptr, runFormat);
    }
    if (!text.empty())
        NodeUtils::AppendTextNode(*paragraph_, text, nullptr, runFormat);
}

// The story comes first because the note is made from its id. Note and reference node then point
// to each other before the manager numbers the notes.
Note& DocumentBuilder::AddFootnote(std::u16string_view text, int runFormat) {
    auto* note = new Note(AddStory(qro_text::NODE_FOOTNOTE_STORY, text).GetId(), Note::FOOTNOTE);
    note->SetNoteRefNode(
        NodeUtils::AppendFootnoteRefNode(*paragraph_, nullptr, runFormat, note, false));
    document_.GetNoteManager().AddFootNote(*note);
    document_.GetNoteManager().UpdateNotes();
    return *note;
}

// Covers the given number of positions in front of the reference, so that text must already be in
// the story.
Comment& DocumentBuilder::AddComment(std::u16string_view text, int length) {
    auto* comment = new Comment(AddStory(qro_text::NODE_COMMENT_STORY, text).GetId());
    comment->SetReferenceNode(NodeUtils::AppendCommentRefNode(*paragraph_, nullptr, 0, comment));
    // Read after the reference node is set. A comment at 5 with length 3 covers 2 to 5.
    const int end = comment->GetPos();
    NodeUtils::MakeNodeRange(*GetStory().GetRootNode(), end - length, end, comment->GetRange());
    document_.GetCommentManager().AddComment(comment);
    document_.GetCommentManager().UpdateComments();
    return *comment;
}

// Follows the open paragraph up to its root. Between paragraphs it gives the main story, even
// after BeginStory has opened another one.
Story& DocumentBuilder::GetStory() {
    return paragraph_ ? *document_.GetStory(*qro_text::NodeUtils::GetRootNode(*paragraph_))
                      : *document_.GetMainStory();
}

// Puts a rectangle into the drawing of the current story and a node for it into the open
// paragraph. The two are linked by the id of the shape.
qro_drawing::AutoShape& DocumentBuilder::AddShape(float width, float height,
                                                  const ShapePosition* position) {
    DrawingContainer& drawing = *document_.GetDrawingGroupContainer().GetDrawingContainer(
        qro_write_ctrl::GetDrawingContainerIndex(&GetStory()));
    qro_drawing::AutoShape* shape =
        drawing.Create(qro_drawing::ShapeValue::RECT, true, false);
    shape->SetSize(width, height);
    drawing.AddShape(shape, nullptr);
    ShapeNode* node =
        NodeUtils::AppendShapeNode(*paragraph_, nullptr, 0, shape->GetShapeId(), position);
    // The bounds hold a pointer to the position inside the node, so the node has to exist first.
    shape->SetClientBounds(new WriteShapeBounds({0, 0, width, height}, &node->GetShapePosition()));
    // AddTextBox looks the node up in the story by the id of the shape.
    GetStory().AddShapeNode(*node, true);
    return *shape;
}

// Call it while the paragraph of the shape is still open. Otherwise GetStory gives the main story,
// and a shape in a header isn't found there.
Story& DocumentBuilder::AddTextBox(qro_drawing::Shape& shape, std::u16string_view text) {
    qro_drawing::TextFormat format;
    // Without insets the text starts right at the edges of the shape.
    format.SetInsets({0, 0, 0, 0});
    shape.SetTextFormatIndex(
        document_.GetDrawingGroupContainer().GetFormatManager().GetTextFormats().Register(format));
    Story& story = AddStory(qro_text::NODE_TEXTBOX, text);
    shape.SetClientTextbox(new WriteTextBox(story.GetId()));
    qro_write_ctrl::SetTextboxParentNode(shape, *GetStory().FindShapeNode(shape.GetShapeId()),
                                         document_);
    return story;
}

// Opens a field in the current paragraph. The text up to SeparateField is its instruction, and the
// text from there to EndField its result. Fields can be nested, as the open ones form a stack.
Field& DocumentBuilder::BeginField(int runFormat) {
    auto* field = new Field;
    auto* mark = new BeginFieldNode(runFormat, field);
    // Set before the field goes to its manager, which updates its fields while this one still has
    // no separator and no end.
    field->SetBeginNode(mark);
    NodeUtils::AppendBeginFieldNode(*paragraph_, *mark, nullptr);
    FieldManager& fields = GetStory().GetFieldManager();
    fields.Add(field);
    fields.UpdateFields();
    fields_.push_back(field);
    return *field;
}

// Belongs to the innermost open field, so there must be one.
void DocumentBuilder::SeparateField(int runFormat) {
    auto* mark = new SeparateFieldNode(runFormat, fields_.back());
    fields_.back()->SetSeparatorNode(mark);
    NodeUtils::AppendSeparateFieldNode(*paragraph_, *mark, nullptr);
}

// Closes the innermost field, after which the one around it is current again.
void DocumentBuilder::EndField(int runFormat) {
    auto* mark = new EndFieldNode(runFormat, fields_.back());
    fields_.back()->SetEndNode(mark);
    NodeUtils::AppendEndFieldNode(*paragraph_, *mark, nullptr);
    fields_.pop_back();
}

// Appends a paragraph to the given story, behind what it already holds. The stored result is "none
// yet", so a number can appear on a page only if the field is computed.
void DocumentBuilder::AddPageNumber(const Story& story) {
    BeginStory(story);
    BeginParagraph();
    AddText(u"Page ");
    BeginField();
    AddText(u" PAGE ");
    SeparateField();
    AddText(u"none yet");
    EndField();
    AddText(u" of many");
    EndParagraph();
    EndStory();
}

// The box holds the given text in its first paragraph and the page number in a second one.
Story& DocumentBuilder::AddBoxedPageNumber(const Story& story, std::u16string_view text,
                                           const ShapePosition* position) {
    BeginStory(story);
    BeginParagraph();
    Story& box = AddTextBox(AddShape(4000, 900, position), text);
    // The paragraph around the box has to be closed here, because AddPageNumber opens another and
    // only one can be open.
    EndParagraph();
    EndStory();
    AddPageNumber(box);
    return box;
}

// Appends the break before the pointer is cleared. After that, text needs a new BeginParagraph.
void DocumentBuilder::EndParagraph(int runFormat) {
    NodeUtils::AppendParagraphBreakNode(*paragraph_, nullptr, runFormat);
    paragraph_ = nullptr;
}

// Tables, rows and cells are opened in this order, each inside the one before. A cell takes
// paragraphs like a section does.
TableNode& DocumentBuilder::BeginTable(int format, std::vector<float> widths) {
    return Place(new TableNode(4, format, nullptr, new TableGrid(std::move(widths))));
}

RowNode& DocumentBuilder::BeginRow(int format, int exception) {
    return Place(new RowNode(4, format, exception));
}

CellNode& DocumentBuilder::BeginCell(int format) {
    return Place(new CellNode(4, format));
}

void DocumentBuilder::EndRow() {
    // The cast is not checked: all cells of the row must be closed, so that the row itself is on
    // top.
    NodeUtils::AppendRowBreakNode(static_cast<RowNode&>(*containers_.back()), 0);
    containers_.pop_back();
}

// The format is that of the cell. Its paragraph takes the defaults.
CellNode& DocumentBuilder::AddCell(std::u16string_view text, int format) {
    CellNode& cell = BeginCell(format);
    AddParagraph(text);
    EndCell();
    return cell;
}

// Stores a copy, so a temporary can be passed. The section must be on top of the stack, with no
// table or other story open.
void DocumentBuilder::SetSectionProperties(const SectionProperties& properties) {
    static_cast<SectionNode*>(containers_.back())
        ->SetSectionProperties(new SectionProperties(properties));
}

// The break stands in a paragraph of its own at the end of the old section. That section is popped
// before the new one is placed, which makes them neighbours under the same root. Begin a new
// paragraph before adding text.
SectionNode& DocumentBuilder::BeginSection(const SectionProperties& properties) {
    NodeUtils::AppendSectionBreakNode(BeginParagraph(), nullptr, 0);
    containers_.pop_back();
    return Place(new SectionNode(&properties, 16, -1));
}

// The positions count in the main story, whichever story is open, and the text between them must
// already be there.
Bookmark& DocumentBuilder::AddBookmark(std::u16string_view name, int start, int end) {
    Story& story = *document_.GetMainStory();
    auto* bookmark = new Bookmark(name);
    NodeUtils::MakeNodeRange(*story.GetRootNode(), start, end, bookmark->GetRange());
    // Confirming comes first, as the next line uses the manager through its pointer.
    story.ConfirmBookmarkManager().AddBookmark(bookmark);
    story.GetBookmarkManager()->UpdateBookmarks();
    return *bookmark;
}

// Sends what follows to the root of the given story until EndStory. Close the open paragraph
// before.
void DocumentBuilder::BeginStory(const Story& story) {
    containers_.push_back(story.GetRootNode());
}

// Gives the story a fresh id and one paragraph with the text before the document gets it. Neither
// the stack nor the open paragraph changes, so the caller can go on in its own paragraph.
Story& DocumentBuilder::AddStory(int type, std::u16string_view text) {
    auto* story = new Story(document_.IncreaseLastStoryId(), type);
    story->GetRootNode()->AppendChildNode(NodeUtils::CreateParagraphNode(text, true, 0, -1));
    document_.AddStory(story);
    return *story;
}

}  // namespace test_support

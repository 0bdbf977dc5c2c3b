#include "write/filter/docx/write/story/ContentFileExporter.h"

#include <algorithm>
#include <set>
#include <utility>

#include "base/xml/XMLWriter.h"
#include "common/OleData.h"
#include "math/filter/OMathExporter.h"
#include "math/model/NodeUtils.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/LineBreakNode.h"
#include "text/nodes/NodeRange.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/FontTableFileExporter.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/filter/docx/write/drawings/DrawingExporter.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/filter/story/FormProperties.h"
#include "write/filter/story/FormState.h"
#include "write/model/Document.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"
#include "write/model/fields/FieldWithoutResult.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SymbolNode.h"

namespace qro_write_filter {

using qro_text::Node;
using qro_text::ParagraphNode;
using qro_write::Field;
using value_names::GetWord;

namespace {

bool IsNoteMark(const Node& node) {
    return node.GetNodeType() == qro_text::NODE_FOOTNOTE_REF ||
           node.GetNodeType() == qro_text::NODE_ENDNOTE_REF;
}

int GetEnd(const Node& node) {
    return node.GetStart() + static_cast<int>(node.GetSize());
}

// Whether a place is between the halves of a character.
bool IsInsideCharacter(const ParagraphNode& paragraph, int position) {
    return (paragraph.GetText().At(position) & 0xFC00) == 0xDC00;
}

// Some programs show no single character that was typed over a prompt, and a link among the words
// before them. Answers how much of the instruction stands before such a text, 0 for other fields.
int FindMisreadText(const Field& field) {
    if (!qro_write::IsPlaceholder(field))
        return 0;
    const int start = qro_write::FindButtonText(field);
    const Node* end = field.GetSeparatorNode() ? field.GetSeparatorNode() : field.GetEndNode();
    bool isMisread = end->GetStart() - start == 1;
    const auto& paragraph = static_cast<const ParagraphNode&>(*end->GetParent());
    for (int index = 0; index < paragraph.GetChildCount() && !isMisread; ++index) {
        const Node& run = *paragraph.GetChildNode(index);
        isMisread = run.IsField() && run.GetStart() >= start && run.GetStart() < end->GetStart();
    }
    return isMisread ? start - GetEnd(*field.GetBeginNode()) : 0;
}

}  // namespace

void ContentFileExporter::ExportRunNodes(const ParagraphNode& paragraph, int paragraphStart) {
    int ownMarkEnd = 0;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const Node& node = *paragraph.GetChildNode(index);
        if (GetEnd(node) <= ownMarkEnd)
            continue;
        state_.markers.WriteUpTo(paragraphStart + node.GetStart());
        state_.controls.WriteUpTo(paragraphStart + node.GetStart());
        switch (node.GetNodeType()) {
            case qro_text::NODE_TEXT:
                ExportTextNode(paragraph, node, std::max(node.GetStart(), ownMarkEnd),
                               paragraphStart);
                break;
            case qro_text::NODE_BEGIN_FIELD:
                if (const int count = ExportRuby(paragraph, index)) {
                    index += count - 1;
                    break;
                }
                [[fallthrough]];
            case qro_text::NODE_SEPARATE_FIELD:
            case qro_text::NODE_END_FIELD:
                ExportFieldNode(static_cast<const qro_write::FieldNode&>(node), false);
                break;
            case qro_text::NODE_PARAGRAPH_BREAK:
            case qro_text::NODE_SECTION_BREAK:
                break;
            default:
                if (qro_math::NodeUtils::IsContainerType(node.GetNodeType()))
                    index += ExportEquation(paragraph, index) - 1;
                else if (state_.insideTextBox && HasNotes() && IsNoteMark(node))
                    boxedNotes_.push_back(static_cast<const qro_write::NoteRefNode*>(&node));
                else if (node.GetNodeType() == qro_text::NODE_COMMENT_REF && HidesComments())
                    state_.fieldComments.push_back(
                        static_cast<const qro_write::CommentRefNode*>(&node));
                else if (HasContent(node, paragraphStart + node.GetStart()))
                    ExportRun(node, [&] {
                        ExportNodeContent(node);
                        if (IsNoteMark(node))
                            ownMarkEnd = ExportOwnMark(paragraph, index, paragraphStart);
                    });
                break;
        }
        if (!boxedNotes_.empty() && !state_.insideTextBox)
            ExportBoxedNotes();
        if (!state_.fieldComments.empty() && !HidesComments()) {
            for (const auto* mark : std::exchange(state_.fieldComments, {}))
                ExportRun(*mark, [&] { ExportCommentReference(*mark); });
        }
    }
    state_.controls.EndText();
}

void ContentFileExporter::ExportBoxedNotes() {
    // A drawing may be written in two ways, with its text in both.
    std::set<const qro_write::NoteRefNode*> written;
    for (const qro_write::NoteRefNode* mark : std::exchange(boxedNotes_, {})) {
        if (written.insert(mark).second)
            ExportRun(*mark, [&] { ExportNoteReference(*mark); });
    }
}

// Some programs find the mark only in the run of the reference, and show it twice if it is longer
// than one character there.
int ContentFileExporter::ExportOwnMark(const ParagraphNode& paragraph, int referenceIndex,
                                       int paragraphStart) {
    const auto& reference =
        static_cast<const qro_write::NoteRefNode&>(*paragraph.GetChildNode(referenceIndex));
    if (!reference.GetCustomMark() || !HasNotes() || IsLeftOut() ||
        referenceIndex + 1 >= paragraph.GetChildCount())
        return 0;
    const Node& mark = *paragraph.GetChildNode(referenceIndex + 1);
    const int start = mark.GetStart();
    const int nextBoundary =
        std::min(state_.markers.GetNextPosition(), state_.controls.GetNextPosition());
    if (mark.GetFormatIndex() != reference.GetFormatIndex() ||
        nextBoundary <= paragraphStart + start)
        return 0;
    if (mark.GetNodeType() == qro_text::NODE_SYMBOL) {
        ExportNodeContent(mark);
        return GetEnd(mark);
    }
    if (mark.GetNodeType() != qro_text::NODE_TEXT)
        return 0;
    int end = start + 1;
    if (end < GetEnd(mark) && IsInsideCharacter(paragraph, end))
        ++end;
    if (TakeText(paragraph, start, end))
        ExportText("w:t");
    return end;
}

// Whether the file has an element for it. Readers drop empty runs, and so the next copy would
// differ.
bool ContentFileExporter::HasContent(const Node& node, int position) const {
    if (node.GetNodeType() != qro_text::NODE_SHAPE)
        return node.GetNodeType() != qro_text::NODE_BINDATA;
    return !IsListPicture(node, position) &&
           document_.GetDrawingGroupContainer().FindShape(
               static_cast<const qro_write::ShapeNode&>(node).GetShapeId());
}

// Some programs show pictures in hidden text.
bool ContentFileExporter::IsListPicture(const Node& node, int position) const {
    if (!state_.listPictures)
        return false;
    const qro_text::NodeRange& range = state_.listPictures->GetRange();
    const auto* format = Find(document_.GetFormatManager().GetRunFormats(), node.GetFormatIndex());
    return position >= range.GetStart() && position < range.GetEnd() && format &&
           format->GetVanish() == qro_text::RunFormat::TOGGLE_ON;
}

template <typename Write>
void ContentFileExporter::ExportRun(const Node& node, Write write) {
    const qro_xml::XMLElement run(xml_, "w:r");
    formats_.ExportRunFormat(node.GetFormatIndex());
    write();
}

// Text.

// Runs end where something starts or ends inside of them.
void ContentFileExporter::ExportTextNode(const ParagraphNode& paragraph, const Node& node,
                                         int start, int paragraphStart) {
    if (IsLeftOut())
        return;
    const int end = GetEnd(node);
    while (start < end) {
        state_.markers.WriteUpTo(paragraphStart + start);
        state_.controls.WriteUpTo(paragraphStart + start);
        int next = std::min({end, state_.markers.GetNextPosition() - paragraphStart,
                             state_.controls.GetNextPosition() - paragraphStart});
        if (next < end && IsInsideCharacter(paragraph, next))
            ++next;
        if (TakeText(paragraph, start, next))
            ExportRun(node, [&] { ExportText("w:t"); });
        start = next;
    }
}

// Leaves out what XML can't hold. Answers whether there is anything left.
bool ContentFileExporter::TakeText(const ParagraphNode& paragraph, int start, int end) {
    text_.resize(end - start);
    paragraph.GetText().CopyTo(start, end - start, text_.data());
    if (!state_.openFields.empty()) {
        int& translated = state_.openFields.back().translatedLength;
        const int length = std::min(translated, end - start);
        text_.erase(0, length);
        translated -= length;
    }
    std::erase_if(text_, [](char16_t character) {
        const bool isSpace = character == u'\t' || character == u'\n' || character == u'\r';
        return (character < u' ' && !isSpace) || character >= 0xFFFE;
    });
    return !text_.empty();
}

void ContentFileExporter::ExportText(std::string_view name) {
    const bool inInstruction = !state_.openFields.empty() && state_.openFields.back().inInstruction;
    const qro_xml::XMLElement element(xml_, inInstruction ? "w:instrText" : name);
    if (text_.front() == u' ' || text_.back() == u' ')
        xml_.Attribute("xml:space", "preserve");
    xml_.Text(text_);
}

// Fields.

bool ContentFileExporter::IsLeftOut() const {
    if (state_.openFields.empty())
        return false;
    const OpenField& field = state_.openFields.back();
    return field.isLeftOut ||
           (field.inInstruction ? field.object || field.isText : field.showsState);
}

// Some programs work out the text of a field themselves, and lose that of comments whose marks
// stand there.
bool ContentFileExporter::HidesComments() const {
    return std::ranges::any_of(state_.openFields, &OpenField::hidesComments);
}

void ContentFileExporter::ExportFieldNode(const qro_write::FieldNode& node, bool insideRun) {
    const Field* field = node.GetField();
    std::vector<OpenField>& openFields = state_.openFields;
    std::string_view type = "end";
    if (node.GetNodeType() == qro_text::NODE_BEGIN_FIELD) {
        const bool showsState =
            field &&
            FormState::IsWholeResult(*field, FormProperties(field->GetFormData()).GetState());
        const auto* object =
            field ? static_cast<const qro_common::OleData*>(field->GetData(Field::EMBED)) : nullptr;
        openFields.push_back({true, showsState, object, false, IsLeftOut()});
        // The comments on a link, and on one of several paragraphs, stay where they are.
        openFields.back().hidesComments =
            field && field->GetType() != qro_write::FieldType::HYPERLINK && field->GetEndNode() &&
            field->GetEndNode()->GetParent() == node.GetParent();
        openFields.back().isText = field && qro_write::HasUnseenResult(*field);
        if (const int before = field && openFields.size() == 1 ? FindMisreadText(*field) : 0) {
            openFields.back().isText = true;
            openFields.back().inInstruction = false;
            openFields.back().translatedLength = before;
        }
        type = "begin";
    } else if (node.GetNodeType() == qro_text::NODE_SEPARATE_FIELD) {
        if (!openFields.empty())
            openFields.back().inInstruction = false;
        type = "separate";
    }
    OpenField* open = openFields.empty() ? nullptr : &openFields.back();
    const auto write = [&](auto content) { insideRun ? content() : ExportRun(node, content); };
    if (!open || !(open->object || open->isLeftOut || open->isText)) {
        write([&] { ExportFieldMark(type, field); });
        if (type == "begin" && TakeTranslatedKeyword(node))
            write([&] { ExportText("w:instrText"); });
    } else if (open->object && !open->isLeftOut && !open->isObjectWritten &&
               (type == "end" ||
                !document_.GetDrawingGroupContainer().FindShape(open->object->GetShapeId()))) {
        // No picture shows it, or the picture has been taken out of the field.
        open->isObjectWritten = true;
        write([&] { drawings_.ExportObject(*open->object, *this); });
    }
    if (type == "end" && !openFields.empty())
        openFields.pop_back();
}

void ContentFileExporter::ExportFieldMark(std::string_view type, const Field* field) {
    const qro_xml::XMLElement mark(xml_, "w:fldChar", "w:fldCharType", type);
    if (type != "begin" || !field)
        return;
    if (field->HasFlag(Field::FLAG_LOCKED))
        xml_.Attribute("w:fldLock", true);
    if (field->HasFlag(Field::FLAG_RESULT_DIRTY))
        xml_.Attribute("w:dirty", true);
    if (const std::string& data = field->GetAddedData(); !data.empty()) {
        const qro_xml::XMLElement element(xml_, "w:fldData", "xml:space", "preserve");
        xml_.Text(data);
    }
    if (const qro_write::FormData& data = field->GetFormData(); !data.empty()) {
        const qro_xml::XMLElement form(xml_, "w:ffData");
        ExportKeptElements(xml_, data);
    }
}

// Old files name fields in the language of their program. Only DOC files can tell the kind beside
// the name, so others need the word that every program knows.
bool ContentFileExporter::TakeTranslatedKeyword(const qro_write::FieldNode& begin) {
    const int toldType = begin.GetField() ? begin.GetField()->GetToldType() : 0;
    const std::u16string keyword = qro_write::convertToFieldKeyword(toldType);
    // The pictures of dates can't follow, and a reference may begin with the name of its bookmark.
    if (keyword.empty() || qro_write::isDateField(toldType) ||
        toldType == qro_write::FieldType::REF)
        return false;
    const auto& text = static_cast<const ParagraphNode&>(*begin.GetParent()).GetText();
    const int start = begin.GetStart() + 1;
    int wordStart = start;
    while (wordStart < text.Size() && text.At(wordStart) == u' ')
        ++wordStart;
    // The marks of the field and of the paragraph end it as well.
    int end = wordStart;
    while (end < text.Size() && text.At(end) > u' ')
        ++end;
    std::u16string word(end - wordStart, u'\0');
    text.CopyTo(wordStart, end - wordStart, word.data());
    const bool isArgument = word.starts_with(u'"');
    if (isArgument || !qro_write::FieldInstruction::Parse(word, toldType).isForeign)
        return false;
    text_ = std::u16string(wordStart - start, u' ') + keyword;
    state_.openFields.back().translatedLength = end - start;
    return true;
}

// Equations.

int ContentFileExporter::ExportEquation(const ParagraphNode& paragraph, int index) {
    state_.equationStart = qro_text::NodeUtils::GetAbsStart(paragraph);
    return qro_math_filter::OMathExporter(xml_, document_.GetFormatManager().GetMathRunFormats())
        .Write(paragraph, index, *this);
}

void ContentFileExporter::ExportRunFormat(int runFormatIndex) {
    formats_.ExportRunFormat(runFormatIndex);
}

void ContentFileExporter::ExportRunContent(Node& node, int start, int end) {
    switch (node.GetNodeType()) {
        case qro_text::NODE_TEXT:
            if (TakeText(static_cast<const ParagraphNode&>(*node.GetParent()), start, end))
                ExportText("m:t");
            break;
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            ExportFieldNode(static_cast<const qro_write::FieldNode&>(node), true);
            break;
        default:
            ExportNodeContent(node);
            break;
    }
}

int ContentFileExporter::ExportMarks(int position) {
    state_.markers.WriteUpTo(state_.equationStart + position);
    return state_.markers.GetNextPosition() - state_.equationStart;
}

void ContentFileExporter::ExportEndMarks(int start, int end) {
    state_.markers.WriteEndsUpTo(state_.equationStart + end, state_.equationStart + start + 1);
}

// What isn't text.

void ContentFileExporter::ExportNodeContent(const Node& node) {
    switch (node.GetNodeType()) {
        case qro_text::NODE_SHAPE:
            ExportShape(static_cast<const qro_write::ShapeNode&>(node));
            break;
        case qro_text::NODE_SYMBOL:
            ExportSymbol(static_cast<const qro_write::SymbolNode&>(node));
            break;
        case qro_text::NODE_TAB:
            ExportTab(static_cast<const qro_text::TabNode&>(node));
            break;
        case qro_text::NODE_LINE_BREAK: {
            const int clear = static_cast<const qro_text::LineBreakNode&>(node).GetBrClear();
            const qro_xml::XMLElement element(xml_, "w:br");
            if (clear != qro_text::NodeValue::CLEAR_NONE) {
                xml_.Attribute("w:type", "textWrapping");
                xml_.Attribute("w:clear", GetWord(value_names::BR_CLEAR, clear));
            }
            break;
        }
        case qro_text::NODE_COLUMN_BREAK:
            xml_.Empty("w:br", "w:type", "column");
            break;
        case qro_text::NODE_PAGE_BREAK:
            xml_.Empty("w:br", "w:type", "page");
            break;
        case qro_text::NODE_SOFT_HYPHEN:
            xml_.Empty("w:softHyphen");
            break;
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            ExportNoteReference(static_cast<const qro_write::NoteRefNode&>(node));
            break;
        case qro_text::NODE_COMMENT_REF:
            ExportCommentReference(static_cast<const qro_write::CommentRefNode&>(node));
            break;
        default:
            break;
    }
}

// The picture of an embedded object stands in the field of that object.
void ContentFileExporter::ExportShape(const qro_write::ShapeNode& shape) {
    const auto field = std::ranges::find_if(state_.openFields, [&](const OpenField& open) {
        return open.object && open.object->GetShapeId() == shape.GetShapeId();
    });
    const bool isObject = field != state_.openFields.end();
    if (isObject)
        field->isObjectWritten = true;
    drawings_.Export(shape, state_.insideTextBox, isObject ? field->object : nullptr, *this);
}

void ContentFileExporter::ExportSymbol(const qro_write::SymbolNode& symbol) {
    const auto* fonts = Find(document_.GetFormatManager().GetRunFonts(), symbol.GetFontIndex());
    const int font = fonts ? fonts->GetAscii() : -1;
    const std::string& name = GetFontName(document_, font);
    const qro_xml::XMLElement element(xml_, "w:sym");
    if (!name.empty()) {
        xml_.Attribute("w:font", name);
        context_.AddUsedFont(font);
    }
    xml_.Attribute("w:char", qro_xml::XMLHex{symbol.GetCharacter(), 4});
}

void ContentFileExporter::ExportTab(const qro_text::TabNode& tab) {
    using qro_text::TabNode;
    if (tab.GetTarget() == TabNode::NEXT_STOP) {
        xml_.Empty("w:tab");
        return;
    }
    const std::string_view alignment = tab.GetTarget() == TabNode::LINE_CENTER ? "center"
                                       : tab.GetTarget() == TabNode::LINE_END  ? "right"
                                                                               : "left";
    xml_.Empty("w:ptab", "w:relativeTo", "margin", "w:alignment", alignment, "w:leader",
               GetWord(value_names::TAB_LEADER, tab.GetLeader()));
}

void ContentFileExporter::ExportNoteReference(const qro_write::NoteRefNode& node) {
    const bool isFootnote = node.GetNodeType() == qro_text::NODE_FOOTNOTE_REF;
    xml_.Empty(isFootnote ? "w:footnoteRef" : "w:endnoteRef");
}

void ContentFileExporter::ExportCommentReference(const qro_write::CommentRefNode&) {
    xml_.Empty("w:annotationRef");
}

}  // namespace qro_write_filter

/*
 * Turns the inline nodes of a paragraph into characters of the exported text, with modifiers for
 * each stretch and entries in the tables for fields, notes, comments and drawings. WriteRun sends
 * each node by its type to a writer, and what these writers produce goes through AppendText, which
 * keeps the text and the pages of character properties in step. A table entry takes GetPosition()
 * as the place of its mark, so it has to be made before the mark is appended. The open fields, the
 * left-out field, the entry field and the current story carry state from one run to the next, so
 * runs must come in document order.
 */
#include "write/filter/doc/write/DocTextWriter.h"

#include <algorithm>
#include <string_view>

#include "common/OleData.h"
#include "drawing/model/GroupShape.h"
#include "text/nodes/LineBreakNode.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/FieldInstructionText.h"
#include "write/filter/doc/records/FFData.h"
#include "write/filter/doc/records/Fld.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/FindOpenField.h"
#include "write/filter/story/FormProperties.h"
#include "write/filter/story/FormState.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"
#include "write/model/fields/FieldWithoutResult.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SymbolNode.h"
#include "write/model/resolvers/FlattenFormat.h"
#include "write/model/resolvers/PushedNode.h"

namespace qro_write_filter {

using qro_text::Node;
using qro_text::ParagraphNode;
using qro_write::Field;
using qro_write::FieldType;
using qro_write::Story;

namespace {

// Characters that stand for something else.
enum CONTROL : char16_t {
    DATA = 1,
    NOTE = 2,
    COMMENT = 5,
    SHAPE = 8,
    TAB = 9,
    LINE_BREAK = 11,
    PAGE_BREAK = 12,
    COLUMN_BREAK = 14,
    SOFT_HYPHEN = 31,
    // Unlike the others, this is a printable character that ordinary text may hold too. The
    // sprmCSymbol record beside it is what makes it a symbol.
    SYMBOL = 40,
};

// Codes below this are control characters. WriteText turns them into spaces, and FindCutText
// counts them among what cuts the text of a button.
constexpr char16_t FIRST_LETTER = 32;

// Whether a character behind the note can be its mark. Without one, the file would have nothing
// that leads to the note.
bool IsBeforeMark(const qro_write::NoteRefNode& note) {
    // A note without a parent gets index 0 here, but the test below refuses it before the index is
    // used.
    const qro_text::CompositeNode* parent = note.GetParent();
    const int next = parent ? parent->GetIndexOfChild(&note) + 1 : 0;
    if (!parent || next >= parent->GetChildCount())
        return false;
    const int type = parent->GetChildNode(next)->GetNodeType();
    return type == qro_text::NODE_TEXT || type == qro_text::NODE_SYMBOL;
}

// Whether a field has nothing but data for the instruction around it, of a kind that the file can't
// hold. Left empty, it would keep other programs from showing the links in a citation.
bool IsLostData(const Field& field, const Field& outer) {
    // The inner field lies in the instruction if it begins before the separator of the outer one.
    // An outer field without a separator never counts, however much the inner one holds.
    const bool isInInstruction =
        outer.GetSeparatorNode() && field.GetBeginPos() < outer.GetSeparatorPos();
    return isInInstruction && !field.GetSeparatorNode() && !field.GetAddedData().empty();
}

// Whether the field is an entry of an index or a table of contents.
bool IsEntry(const Field& field) {
    const auto instruction =
        qro_write::FieldInstruction::Parse(ReadInstruction(field), field.GetToldType());
    // The type read from the instruction text wins over the one that the field stores, which
    // serves only where the text gives none.
    const int type = instruction.type.value_or(field.GetType());
    return type == FieldType::XE || type == FieldType::TC;
}

// Of the text of a button, some programs show only the first word, or what stands in brackets, and
// no notes, pictures, quotes or what follows a backslash. They show no result at all. Answers where
// the text begins in its paragraph if they would cut that of a placeholder, otherwise -1.
int FindCutText(const Field& field) {
    // The separator takes one character, so the result begins right behind it: with a separator at
    // 30, the answer is 31.
    if (qro_write::HasUnseenResult(field))
        return field.GetSeparatorNode()->GetStart() + 1;
    if (!qro_write::IsPlaceholder(field))
        return -1;
    const int textStart = qro_write::FindButtonText(field);
    // The shown text ends at the separator, or at the end mark where there is none. Its start is
    // counted in the paragraph of that node, so both must stand in the same paragraph.
    const Node* end = field.GetSeparatorNode() ? field.GetSeparatorNode() : field.GetEndNode();
    std::u16string text(static_cast<size_t>(end->GetStart() - textStart), u'\0');
    static_cast<const ParagraphNode*>(end->GetParent())
        ->GetText()
        .CopyTo(textStart, static_cast<int>(text.size()), text.data());
    // Spaces at the end don't count as a second word. Text of nothing but spaces becomes empty,
    // since npos + 1 is 0, and then passes as whole.
    text.erase(text.find_last_not_of(u' ') + 1);
    constexpr std::u16string_view CUTTING = u"\"\\\u201C\u201D";
    const bool hasOthers = std::ranges::any_of(text, [&](char16_t character) {
        return character < FIRST_LETTER || CUTTING.find(character) != CUTTING.npos;
    });
    // A text in brackets is whole if its first closing bracket is its last character: "[Click
    // here]" has it at 11 of 12 characters, while "[a] b" has it at 2 of 5 and would be cut.
    // Without brackets, one word is whole, as "Name", but "Click here" is not.
    const bool isWhole =
        text.starts_with(u'[') ? text.find(u']') == text.size() - 1 : text.find(u' ') == text.npos;
    return isWhole && !hasOthers ? -1 : textStart;
}

}  // namespace

// Each call adds one stretch, known by where it ends. The text must grow first, because the end is
// computed from its new length: 10 characters followed by 5 more end at TEXT_START + 30, two bytes
// for each UTF-16 unit.
void DocTextWriter::AppendText(std::u16string_view text, const PrlWriter& properties) {
    text_ += text;
    // The caller's list is const and may serve further calls, so the hidden variant is built in a
    // list of its own.
    PrlWriter hidden;
    if (entryField_) {
        hidden.Append(properties);
        hidden.Add(sprmCFFldVanish, 1);
    }
    characterPages_.Add(TEXT_START + GetTextPosition() * 2,
                        (entryField_ ? hidden : properties).GetBytes());
}

// sprmCFSpec tells readers to take the character as a mark and not as text. Marks without data get
// position 0. WriteData and WriteSeparator build their lists themselves, since they need further
// modifiers.
void DocTextWriter::AppendMark(char16_t character, const Node& run, uint32_t dataPosition) {
    PrlWriter properties = GetRunProperties(run);
    properties.Add(sprmCFSpec, 1);
    properties.Add(sprmCPicLocation, dataPosition);
    AppendText({&character, 1}, properties);
}

void DocTextWriter::AppendFieldMark(uint8_t mark, const Field& field, const Node& run) {
    // Other programs find hidden entries in the text. Those in the table, too, they would take for
    // two, and twice as many after each save.
    if (!entryField_)
        fields_.AddMark(part_, GetPosition(), mark, field);
    // This comes after the table entry, which needs the position that the mark is about to take.
    // Within an entry field the mark is still written, and AppendText hides it.
    AppendMark(mark, run);
}

// Each format is converted once and kept under its index, which holds only as long as the formats
// don't change during the export. The caller gets a copy and can add modifiers without touching
// the kept list.
PrlWriter DocTextWriter::GetRunProperties(const Node& run) const {
    const int index = run.GetFormatIndex();
    if (index < 0)
        return {};
    const auto [entry, isNew] = runProperties_.try_emplace(index);
    if (isNew)
        runs_.Write(*context_.document.GetFormatManager().GetRunFormats().Get(index),
                    entry->second);
    return entry->second;
}

// Resolves what applies to the run at its place, instead of only what its own format says. The
// result depends on the surroundings, so it isn't kept by format index as in GetRunProperties.
PrlWriter DocTextWriter::GetFlattenedRunProperties(const Node& run) {
    const qro_filter::PushedNode pushed(resolver_, &run);
    qro_text::RunFormat format = FlattenFormat(resolver_.GetRunResolver(), context_.document);
    // The style index is taken from the run's own format again, so that the flattened format still
    // names the run's style.
    if (run.GetFormatIndex() >= 0)
        format.SetStyleIndex(context_.document.GetFormatManager()
                                 .GetRunFormats()
                                 .Get(run.GetFormatIndex())
                                 ->GetStyleIndex());
    PrlWriter list;
    runs_.Write(format, list);
    return list;
}

bool DocTextWriter::HasColorOfBox(const Node& run) {
    if (!boxLook_ || !boxLook_->HasColor())
        return false;
    const qro_filter::PushedNode pushed(resolver_, &run);
    // Compares addresses, not values: the run has the color of the box only if resolving ends at
    // the very object in boxLook_. An equal color set elsewhere, as in a style, doesn't count.
    return &resolver_.GetRunResolver().GetColor() == &boxLook_->GetColor();
}

void DocTextWriter::WriteRun(const ParagraphNode& paragraph, Node& run, bool isFlattened) {
    // While a field is left out, its runs vanish, nested fields included. The end node is dropped
    // as well, and writing resumes with the run behind it.
    if (leftOutField_) {
        if (&run == leftOutField_->GetEndNode())
            leftOutField_ = nullptr;
        return;
    }
    // A function rather than a value, because flattening resolves the whole run and many node
    // types never ask for it. Text, tabs and soft hyphens do; the others take their modifiers from
    // the run's format or have none.
    const auto getProperties = [&] {
        if (isFlattened)
            return GetFlattenedRunProperties(run);
        PrlWriter properties = GetRunProperties(run);
        if (HasColorOfBox(run))
            runs_.Write(*boxLook_, properties);
        return properties;
    };
    const auto append = [&](char16_t character, const PrlWriter& properties) {
        AppendText({&character, 1}, properties);
    };
    switch (run.GetNodeType()) {
        case qro_text::NODE_TEXT:
            WriteText(paragraph, run, getProperties());
            break;
        case qro_text::NODE_TAB:
            append(TAB, getProperties());
            break;
        case qro_text::NODE_SOFT_HYPHEN:
            append(SOFT_HYPHEN, getProperties());
            break;
        case qro_text::NODE_PAGE_BREAK:
            append(PAGE_BREAK, {});
            break;
        case qro_text::NODE_COLUMN_BREAK:
            append(COLUMN_BREAK, {});
            break;
        case qro_text::NODE_LINE_BREAK: {
            PrlWriter properties = GetRunProperties(run);
            // The break also tells beside which floating objects the next line may not start, so
            // it can't go through the plain path of tabs and hyphens.
            properties.Add(sprmCLbcCRJ,
                           static_cast<const qro_text::LineBreakNode&>(run).GetBrClear());
            append(LINE_BREAK, properties);
            break;
        }
        case qro_text::NODE_SYMBOL:
            WriteSymbol(static_cast<const qro_write::SymbolNode&>(run));
            break;
        case qro_text::NODE_SHAPE:
            WriteShape(static_cast<const qro_write::ShapeNode&>(run));
            break;
        case qro_text::NODE_BINDATA:
            WriteData(static_cast<const qro_write::BinDataNode&>(run).GetData(), run);
            break;
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            WriteField(static_cast<const qro_write::FieldNode&>(run));
            break;
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            WriteNote(static_cast<const qro_write::NoteRefNode&>(run));
            break;
        case qro_text::NODE_COMMENT_REF:
            WriteComment(static_cast<const qro_write::CommentRefNode&>(run));
            break;
        default:
            break;
    }
}

void DocTextWriter::WriteText(const ParagraphNode& paragraph, const Node& run,
                              const PrlWriter& properties) {
    std::u16string text;
    equations_->Append(paragraph, run, text);
    // How many characters of this run stand before the text of a button. With textStart 20, a run
    // that starts at 14 loses its first 6 characters, and one that starts at 25 gives -5 and stays
    // whole. Fields that aren't such buttons have -1, which never cuts.
    const int before = openFields_.empty() ? 0 : openFields_.back().textStart - run.GetStart();
    if (before > 0) {
        const size_t skipped = std::min(static_cast<size_t>(before), text.size());
        text.erase(0, skipped);
        // The cut makes the story and the written text run apart, so the first character that is
        // kept is tied to the position where it will stand.
        positions_.AddOffset(qro_text::NodeUtils::GetAbsStart(run) + static_cast<int>(skipped),
                             GetTextPosition());
    }
    // The test follows the cut, so that the offset is recorded even if nothing of the run is left.
    // A result that merely repeats the state of a form field is dropped, because the data already
    // tell it.
    if (text.empty() || (!openFields_.empty() && openFields_.back().showsState))
        return;
    // They would end paragraphs, or stand for something else.
    std::ranges::replace_if(
        text, [](char16_t character) { return character < FIRST_LETTER; }, u' ');
    AppendText(text, properties);
}

void DocTextWriter::WriteSymbol(const qro_write::SymbolNode& symbol) {
    PrlWriter properties = GetRunProperties(symbol);
    const auto& fonts = context_.document.GetFormatManager().GetRunFonts();
    const qro_text::RunFonts* font =
        symbol.GetFontIndex() < 0 ? nullptr : fonts.Get(symbol.GetFontIndex());
    char16_t character = symbol.GetCharacter();
    // With a known font, the record carries the font's number in the file and the real character,
    // and the text gets only the placeholder. Without one, the character itself goes into the
    // text.
    if (font && font->GetEastAsia() >= 0) {
        const auto number = static_cast<uint16_t>(context_.fonts.Add(font->GetEastAsia()));
        properties.AddRecord(sprmCSymbol, number, character);
        character = SYMBOL;
    }
    AppendText({&character, 1}, properties);
}

void DocTextWriter::WriteData(std::span<const uint8_t> data, const Node& run) {
    qro_base::ByteWriter bytes;
    // The length counts its own four bytes: 10 bytes of data are stored with the length 14.
    bytes.WriteUInt32(static_cast<uint32_t>(sizeof(uint32_t) + data.size()));
    bytes.WriteBytes(data);
    const std::optional<uint32_t> position = context_.AddData(bytes.GetBytes());
    // Without a place in the data stream there is nothing to point to, so no mark is written and
    // the field isn't noted as having data.
    if (!position)
        return;
    if (!openFields_.empty()) {
        // The innermost open field owns the data. WriteField reads both values later: hasData
        // keeps it from writing a second block, and formState decides whether the result is shown.
        openFields_.back().hasData = true;
        openFields_.back().formState = FormProperties(FFData::Read(data)).GetState();
    }
    PrlWriter properties = GetRunProperties(run);
    properties.Add(sprmCFSpec, 1);
    properties.Add(sprmCFData, 1);
    properties.Add(sprmCPicLocation, *position);
    const char16_t character = DATA;
    AppendText({&character, 1}, properties);
}

// Gets the begin, separator and end of a field in turn. The begin decides whether the field is
// left out, replaced by a shape, reduced to its text or written with its marks, and openFields_
// carries that decision to the other two.
void DocTextWriter::WriteField(const qro_write::FieldNode& node) {
    const Field* field = node.GetField();
    // Readers expect every mark to belong to a whole field.
    if (!field || !field->GetBeginNode() || !field->GetEndNode())
        return;
    if (&node == field->GetBeginNode()) {
        if (!openFields_.empty() && IsLostData(*field, *openFields_.back().field)) {
            leftOutField_ = field;
            return;
        }
        // The object is entered with the position at which the shape mark then stands. The field's
        // own runs are passed over up to its end.
        if (CanHoldShapes() && drawings_.AddObject(*field, part_, GetPosition())) {
            AppendMark(SHAPE, node);
            leftOutField_ = field;
            return;
        }
        // Set before the begin mark is written, so that this mark is hidden and kept out of the
        // field table too. A field nested in an entry doesn't replace it, so hiding lasts until
        // the outer one ends.
        if (!entryField_ && IsEntry(*field))
            entryField_ = field;
        const int textStart = FindCutText(*field);
        // A button that is reduced to its text is pushed as well, though it gets no marks, because
        // WriteText looks there for the place where its text begins.
        openFields_.push_back({.field = field, .textStart = textStart});
        if (textStart < 0)
            AppendFieldMark(Fld::BEGIN, *field, node);
        return;
    }
    if (const auto open = FindOpenField(openFields_, *field);
        open != openFields_.end() && open->textStart >= 0) {
        if (&node == field->GetEndNode())
            openFields_.erase(open);
        else
            open->textStart = 0;  // also in the paragraphs that follow
        return;
    }
    // The data stand at the end of the instruction.
    if (!openFields_.empty() && openFields_.back().field == field && !openFields_.back().hasData &&
        !field->GetFormData().empty())
        WriteData(FFData::Make(field->GetFormData()), node);
    if (&node == field->GetSeparatorNode()) {
        if (!openFields_.empty() && openFields_.back().field == field) {
            OpenField& open = openFields_.back();
            open.showsState = FormState::IsWholeResult(*field, open.formState);
        }
        WriteSeparator(*field,
                       static_cast<const qro_common::OleData*>(field->GetData(Field::EMBED)), node);
    } else if (&node == field->GetEndNode()) {
        // Searched by field instead of popping the last one, so that fields that don't close in
        // nested order leave the others open.
        if (const auto open = FindOpenField(openFields_, *field); open != openFields_.end())
            openFields_.erase(open);
        // The end mark is written while entryField_ is still set, so it is hidden like the rest of
        // the entry.
        AppendFieldMark(Fld::END, *field, node);
        if (entryField_ == field)
            entryField_ = nullptr;
    }
}

void DocTextWriter::WriteSeparator(const Field& field, const qro_common::OleData* object,
                                   const Node& run) {
    if (entryField_ || !object || object->GetData().empty()) {
        AppendFieldMark(Fld::SEPARATOR, field, run);
        return;
    }
    // Does the same as AppendFieldMark, but the location holds the number of the object instead of
    // a place in the data stream, which sprmCFOle2 tells the reader.
    fields_.AddMark(part_, GetPosition(), Fld::SEPARATOR, field);
    PrlWriter properties = GetRunProperties(run);
    properties.Add(sprmCFSpec, 1);
    properties.Add(sprmCFOle2, 1);
    properties.Add(sprmCPicLocation, context_.objects.Add(*object));
    const char16_t character = Fld::SEPARATOR;
    AppendText({&character, 1}, properties);
}

// Marks that lead elsewhere.

void DocTextWriter::WriteNote(const qro_write::NoteRefNode& node) {
    const qro_write::Note* note = node.GetNote();
    const Story* text = note ? context_.document.GetStory(note->GetId()) : nullptr;
    if (!text || note->GetId() < 0)
        return;
    if (text == story_) {
        // The number with which the note's own text begins.
        AppendMark(NOTE, node);
        return;
    }
    // Notes within notes end here when their own text is written. Their marks were already placed
    // in the main text by WriteMarksOf.
    if (!CanHoldMarks())
        return;
    const bool isFootnote = note->GetNoteType() == qro_write::Note::FOOTNOTE;
    // A mark of its own is the text that follows, which stays in the other text.
    const bool hasOwnMark =
        node.GetCustomMark() && story_ == context_.document.GetMainStory() && IsBeforeMark(node);
    // Nothing may come between the reference and such a mark.
    if (hasOwnMark)
        WriteMarksOf(text);
    (isFootnote ? footnotes_ : endnotes_).AddReference(GetPosition(), hasOwnMark);
    (isFootnote ? footnoteTexts_ : endnoteTexts_).push_back(text);
    // The reference is already entered at the position that the following run fills: at position
    // 40, the first character of the custom mark becomes character 40. A NOTE character here would
    // push it away.
    if (hasOwnMark)
        return;
    AppendMark(NOTE, node);
    WriteMarksOf(text);
}

// Works like WriteNote, except that a comment has no mark of its own. The reference and its text
// are added together, before any nested ones, so that both lists keep the same order.
void DocTextWriter::WriteComment(const qro_write::CommentRefNode& node) {
    const qro_write::Comment* comment = node.GetComment();
    const Story* text = comment ? context_.document.GetStory(comment->GetId()) : nullptr;
    if (!text || comment->GetId() < 0)
        return;
    if (text == story_) {
        AppendMark(COMMENT, node);
        return;
    }
    if (!CanHoldMarks())
        return;
    comments_.AddReference(GetPosition(), *comment);
    commentTexts_.push_back(text);
    AppendMark(COMMENT, node);
    WriteMarksOf(text);
}

void DocTextWriter::WriteShape(const qro_write::ShapeNode& node) {
    const qro_drawing::Shape* shape =
        context_.document.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    if (!shape)
        return;
    // An inline shape is written in any part, through calls back to this writer. A floating one
    // needs an anchor in the drawing tables and is dropped where the part can't have any.
    if (node.GetShapePosition().GetWrapType() == qro_write::ShapePositionValue::INLINE) {
        drawings_.WriteInline(node, *this);
    } else if (CanHoldShapes()) {
        drawings_.AddFloating(node, part_, GetPosition());
        AppendMark(SHAPE, node);
    } else {
        return;
    }
    if (CanHoldShapes())
        WriteMarksOf(*shape);
}

void DocTextWriter::WriteMarksOf(const qro_drawing::Shape& shape) {
    if (shape.GetTypeInfo() == qro_drawing::Shape::GROUP_SHAPE) {
        const auto& group = static_cast<const qro_drawing::GroupShape&>(shape);
        for (int index = 0; index < group.GetChildCount(); ++index)
            WriteMarksOf(*group.GetChild(index));
    } else if (const auto* box =
                   static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox())) {
        // A box without a story passes null, which the overload for stories ignores.
        WriteMarksOf(box->GetStoryId() < 0 ? nullptr
                                           : context_.document.GetStory(box->GetStoryId()));
    }
}

// Writes into the current text the marks that stand in another story, which can't hold them
// itself. The story is noted before its nodes are visited, which ends cycles: if A leads to B and
// B back to A, the second A still gets a mark, but isn't walked again.
void DocTextWriter::WriteMarksOf(const Story* story) {
    // Once is enough: damaged files have notes that lead to themselves, or to each other many
    // times.
    if (!story || !markedStories_.insert(story).second)
        return;
    // The writers below compare with story_ to tell a note's own number from a reference, so it
    // must name the story being walked. The part and the position remain those of the outer text.
    const Story* outer = std::exchange(story_, story);
    qro_text::NodeTracer nodes(*story->GetRootNode());
    while (nodes.MoveNext()) {
        const Node& node = *nodes.GetNode();
        switch (node.GetNodeType()) {
            case qro_text::NODE_FOOTNOTE_REF:
            case qro_text::NODE_ENDNOTE_REF: {
                const auto& note = static_cast<const qro_write::NoteRefNode&>(node);
                // A reference to the story that holds it is the number at its beginning. WriteNote
                // would put that number into the outer text, so it is skipped here and written
                // with the story itself.
                if (note.GetNote() && context_.document.GetStory(note.GetNote()->GetId()) != story)
                    WriteNote(note);
                break;
            }
            case qro_text::NODE_COMMENT_REF: {
                const auto& comment = static_cast<const qro_write::CommentRefNode&>(node);
                if (comment.GetComment() &&
                    context_.document.GetStory(comment.GetComment()->GetId()) != story)
                    WriteComment(comment);
                break;
            }
            case qro_text::NODE_SHAPE: {
                const auto& shape = static_cast<const qro_write::ShapeNode&>(node);
                // Inline shapes stay in their own text, where WriteShape accepts them in any part.
                if (shape.GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE)
                    WriteShape(shape);
                break;
            }
            default:
                break;
        }
    }
    story_ = outer;
}

}  // namespace qro_write_filter

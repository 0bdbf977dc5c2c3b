#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "drawing/filter/drawingml/DrawingMLTextBoxExporter.h"
#include "math/filter/OMathContentExporter.h"
#include "write/filter/docx/write/DocxFileExporter.h"
#include "write/filter/docx/write/story/ContentControls.h"
#include "write/filter/docx/write/story/InsertedFiles.h"
#include "write/filter/docx/write/story/StoryMarkers.h"

namespace qro_common {
class OleData;
}
namespace qro_text {
class CompositeNode;
class Node;
class ParagraphNode;
class TabNode;
}  // namespace qro_text
namespace qro_write {
class Bookmark;
class CellNode;
class CommentRefNode;
class Document;
class Field;
class FieldNode;
class NoteRefNode;
class RowNode;
class SectionProperties;
class ShapeNode;
class Story;
class SymbolNode;
class TableNode;
}  // namespace qro_write

namespace qro_write_filter {

class DrawingExporter;
class FormatFileExporter;

// What the writers of all stories of a save share.
struct StoryWriters {
    qro_write::Document& document;
    DocxExportContext& context;
    qro_xml::XMLWriter& xml;
    FormatFileExporter& formats;
    DrawingExporter& drawings;
};

// Writes the text of stories, for all parts that hold some.
class ContentFileExporter : public DocxFileExporter,
                            private qro_drawing_filter::DrawingMLTextBoxExporter,
                            private qro_math_filter::OMathContentExporter {
public:
    void InitNamespace() override;
    void StartDocument() override;
    void EndDocument() override;

protected:
    // The root is the name of the part's root element.
    ContentFileExporter(std::string_view root, const StoryWriters& writers);

    // Writes the text of a story, or one empty paragraph without one.
    void ExportStory(const qro_write::Story* story);
    // Writes the paragraphs and tables of the root of a story, or of a cell.
    virtual void ExportContent(const qro_text::CompositeNode& node);
    void ExportTableNode(const qro_write::TableNode& table);
    // The properties are those of the section that ends with the paragraph, or null.
    void ExportParagraphNode(const qro_text::ParagraphNode& paragraph,
                             const qro_write::SectionProperties* section = nullptr);

    // What other parts of the package need to know the paragraph by.
    virtual void ExportParagraphId(const qro_text::ParagraphNode&) {}

    // What bookmarks and comments have to be marked in the story.
    virtual std::vector<const qro_text::Annotation*> GetAnnotations(
        const qro_write::Story& story) const;

    // The marks of notes and comments. Here they are those with which a note's or comment's own
    // text begins.
    virtual void ExportNoteReference(const qro_write::NoteRefNode& node);
    // Whether these marks are the places of notes.
    virtual bool HasNotes() const { return false; }
    virtual void ExportCommentReference(const qro_write::CommentRefNode& node);

    StoryMarkers& GetMarkers() { return state_.markers; }
    ContentControls& GetControls() { return state_.controls; }
    InsertedFiles& GetFiles() { return state_.files; }

    qro_write::Document& document_;
    DocxExportContext& context_;
    qro_xml::XMLWriter& xml_;
    FormatFileExporter& formats_;

private:
    struct OpenField {
        bool inInstruction = true;
        bool showsState = false;  // of a form field, which its data tell
        // The field shows an embedded object, which is written in place of its marks and its
        // instruction.
        const qro_common::OleData* object = nullptr;
        bool isObjectWritten = false;
        bool isLeftOut = false;    // stands in the instruction of such a field
        int translatedLength = 0;  // of the instruction's start that is written in other words
        bool hidesComments = false;
        bool isText = false;  // only the text that it shows is written
    };
    // Of the story that is being written. Text boxes are stories inside of others.
    struct State {
        StoryMarkers markers;
        ContentControls controls;
        InsertedFiles files;
        std::vector<OpenField> openFields;
        // To be written behind these.
        std::vector<const qro_write::CommentRefNode*> fieldComments = {};
        bool insideTextBox = false;
        // Covers what DOC files hide in the text for their lists, which isn't part of it.
        const qro_write::Bookmark* listPictures = nullptr;
        int equationStart = 0;  // of the paragraph with the equation that is written
    };

    // Places in the paragraph.
    struct RubyText {
        int start;
        int end;
        int size = 0;  // in half-points, 0 for that of its runs
    };

    void ExportTxbxContent(const qro_drawing::ClientTextbox& textBox) override;
    // Answers how many children of the paragraph the equation takes.
    int ExportEquation(const qro_text::ParagraphNode& paragraph, int index);
    void ExportRunFormat(int runFormatIndex) override;
    void ExportRunContent(qro_text::Node& node, int start, int end) override;
    int ExportMarks(int position) override;
    void ExportEndMarks(int start, int end) override;

    bool IsPlain(const qro_text::ParagraphNode& paragraph) const;
    void ExportRowNode(const qro_write::RowNode& row);
    void ExportCellNode(const qro_write::CellNode& cell);

    void ExportRunNodes(const qro_text::ParagraphNode& paragraph, int paragraphStart);
    // Writes the text of a node from a place in the paragraph on.
    void ExportTextNode(const qro_text::ParagraphNode& paragraph, const qro_text::Node& node,
                        int start, int paragraphStart);
    // Writes the first character behind the reference to a note, if that is shown in the place of a
    // number. Answers where it ends in the paragraph, 0 without one.
    int ExportOwnMark(const qro_text::ParagraphNode& paragraph, int referenceIndex,
                      int paragraphStart);
    bool TakeText(const qro_text::ParagraphNode& paragraph, int start, int end);
    // The text that was taken. The name is that of its element unless it is a field's instruction.
    void ExportText(std::string_view name);
    void ExportFieldNode(const qro_write::FieldNode& node, bool insideRun);
    void ExportFieldMark(std::string_view type, const qro_write::Field* field);
    bool TakeTranslatedKeyword(const qro_write::FieldNode& begin);
    // Writes the field that begins at this child as ruby, if it tells how a text is read. Answers
    // how many children it takes, 0 for any other field.
    int ExportRuby(const qro_text::ParagraphNode& paragraph, int index);
    void ExportRubyText(std::string_view name, const qro_text::ParagraphNode& paragraph,
                        const RubyText& text);
    bool HasContent(const qro_text::Node& node, int position) const;
    bool IsListPicture(const qro_text::Node& node, int position) const;
    void ExportNodeContent(const qro_text::Node& node);
    void ExportBoxedNotes();
    bool HidesComments() const;
    void ExportShape(const qro_write::ShapeNode& shape);
    void ExportSymbol(const qro_write::SymbolNode& symbol);
    void ExportTab(const qro_text::TabNode& tab);
    // Writes a run with the format of the node.
    template <typename Write>
    void ExportRun(const qro_text::Node& node, Write write);
    // Whether the text stands in the instruction of an embedded object.
    bool IsLeftOut() const;

    DrawingExporter& drawings_;
    const bool hasStyleWithCellDirection_;
    const std::string_view root_;
    State state_;
    std::u16string text_;  // reused
    // Notes of text boxes. Other programs can't open files with the marks in there, so these come
    // behind the outermost box.
    std::vector<const qro_write::NoteRefNode*> boxedNotes_;
};

}  // namespace qro_write_filter

#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/write/CommentTables.h"
#include "write/filter/doc/write/DrawingTables.h"
#include "write/filter/doc/write/FieldTables.h"
#include "write/filter/doc/write/FormattedPages.h"
#include "write/filter/doc/write/NoteTables.h"
#include "write/filter/doc/write/ParagraphPropertiesWriter.h"
#include "write/filter/doc/write/PlcWriter.h"
#include "write/filter/doc/write/RunPropertiesWriter.h"
#include "write/filter/doc/write/SectionPropertiesWriter.h"
#include "write/filter/doc/write/TablePropertiesWriter.h"
#include "write/filter/doc/write/TextPositions.h"
#include "write/model/EquationText.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_drawing {
class Shape;
}
namespace qro_text {
class CompositeNode;
class Node;
class ParagraphNode;
class RunFormat;
}  // namespace qro_text

namespace qro_write_filter {

class DocExportContext;

// Writes the text of all stories, one behind the other, each character together with its
// properties.
class DocTextWriter : public qro_base::NonCopyable {
public:
    // The main stream begins with the file information block, and the text follows it.
    static constexpr uint32_t TEXT_START = FIB::SIZE;

    explicit DocTextWriter(DocExportContext& context);

    // Makes the text with all that stands in it.
    void MakeText();
    // Writes the text, then pictures, pages of properties and sections, where the main stream
    // stands, and the tables that belong to them. False when a stream fails.
    bool Write(qro_base::SeekableOutputStream& main);

    // For those who write what stands in the text: which part is being written, and the position in
    // it that comes next.
    FIB::TEXT GetPart() const { return part_; }
    uint32_t GetPosition() const { return GetTextPosition() - partStart_; }

    // The modifiers that the format of a run gives. The run may have none.
    PrlWriter GetRunProperties(const qro_text::Node& run) const;
    // Text whose characters all have the same properties.
    void AppendText(std::u16string_view text, const PrlWriter& properties);
    // A character that stands for something else, which may have data at a place in the data
    // stream.
    void AppendMark(char16_t character, const qro_text::Node& run, uint32_t dataPosition = 0);
    // A mark of a field, which is one of Fld. The field must live until its end is written.
    void AppendFieldMark(uint8_t mark, const qro_write::Field& field, const qro_text::Node& run);

private:
    // Where paragraphs stand among tables.
    struct Place {
        int depth = 0;  // of the table that they are in; 0 for none
        bool hasTableStyle = false;
        // Whether the last of them ends a cell.
        bool endsCell = false;
    };
    struct OpenField {
        const qro_write::Field* field;
        bool hasData = false;           // the data of a form field are written
        std::u16string formState = {};  // which they tell
        bool showsState = false;        // behind its separator, and has no other result
        // In the present paragraph, for a button of which only the text is written; -1 for others.
        int textStart = -1;
    };
    struct Section {
        uint32_t start;
        uint32_t end;
        std::vector<uint8_t> properties;
    };

    // The parts of the text.
    void MakeMainText();
    // The pictures of lists stand in the text, where nobody sees them.
    void WritePictureBullets();
    void MakeNotes(FIB::TEXT part, const std::vector<const qro_write::Story*>& texts,
                   NoteTables& tables);
    void MakeHeaders();
    void MakeComments();
    void MakeTextBoxes(FIB::TEXT part, FIB::TEXT anchors);
    // The text box with the field of an object whose picture floats.
    void WriteObject(const DrawingTables::Text& text);
    void BeginPart(FIB::TEXT part);
    // A part that has text is closed by one more paragraph.
    void EndPart();

    void WriteStory(const qro_write::Story& story);
    // Paragraphs and tables. The offset is that of their parent in the story, and the mark ends the
    // last paragraph.
    void WriteBlocks(const qro_text::CompositeNode& parent, int offset, const Place& place,
                     char16_t lastMark);
    void WriteTable(const qro_write::TableNode& table, int offset, int depth);
    void WriteRow(const qro_write::TableNode& table, const qro_write::RowNode& row, int offset,
                  const Place& place);
    void WriteRowMark(const qro_write::RowNode& row, const TableRowFormats& formats);
    void WriteParagraph(qro_text::ParagraphNode& paragraph, int offset, const Place& place,
                        char16_t mark);
    void AppendEmptyParagraph(char16_t mark, const Place& place);
    // Gives properties to the paragraph that ends here.
    void EndParagraph(const qro_text::ParagraphFormat& format, const Place& place);
    void EndParagraph(PrlWriter properties, uint16_t style);

    void WriteRun(const qro_text::ParagraphNode& paragraph, qro_text::Node& run, bool isFlattened);
    void WriteText(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run,
                   const PrlWriter& properties);
    void WriteSymbol(const qro_write::SymbolNode& symbol);
    void WriteData(std::span<const uint8_t> data, const qro_text::Node& run);
    void WriteField(const qro_write::FieldNode& node);
    // That of an embedded object also names the object, which is null for other fields.
    void WriteSeparator(const qro_write::Field& field, const qro_common::OleData* object,
                        const qro_text::Node& run);

    // Marks that lead to a text of their own, or to a shape. The file knows them only in the main
    // text, and shapes also in headers: those of other texts stand behind the mark that leads
    // there.
    void WriteNote(const qro_write::NoteRefNode& node);
    void WriteComment(const qro_write::CommentRefNode& node);
    void WriteShape(const qro_write::ShapeNode& node);
    void WriteMarksOf(const qro_write::Story* story);
    void WriteMarksOf(const qro_drawing::Shape& shape);
    bool CanHoldMarks() const { return part_ == FIB::MAIN_TEXT; }
    bool CanHoldShapes() const { return part_ == FIB::MAIN_TEXT || part_ == FIB::HEADERS; }

    PrlWriter GetFlattenedRunProperties(const qro_text::Node& run);
    bool HasColorOfBox(const qro_text::Node& run);

    void WriteHeaderTable();
    bool WriteCharacters(qro_base::SeekableOutputStream& main);
    bool WriteSections(qro_base::SeekableOutputStream& main);
    void WritePieces();

    uint32_t GetTextPosition() const { return static_cast<uint32_t>(text_.size()); }

    DocExportContext& context_;
    RunPropertiesWriter runs_;
    ParagraphPropertiesWriter paragraphs_;
    SectionPropertiesWriter sections_;
    TablePropertiesWriter tables_;
    FieldTables fields_;
    NoteTables footnotes_;
    NoteTables endnotes_;
    CommentTables comments_;
    DrawingTables drawings_;
    TextPositions positions_;
    WriteFormatResolveHandler resolver_;

    std::u16string text_;
    FormattedPages characterPages_;
    FormattedPages paragraphPages_;
    std::vector<Section> textSections_;

    // The length of what was written again.
    uint32_t repeatedText_ = 0;
    int lineWidth_ = 0;  // outside of tables; 0 where it isn't known

    // What is being written.
    FIB::TEXT part_ = FIB::MAIN_TEXT;
    uint32_t partStart_ = 0;
    const qro_write::Story* story_ = nullptr;
    // Of the story, from the outermost one on.
    std::vector<OpenField> openFields_;
    const qro_write::Field* leftOutField_ = nullptr;  // while its text passes
    // An entry of an index while it is written: other programs find it only as hidden text.
    const qro_write::Field* entryField_ = nullptr;
    std::optional<qro_write::EquationText> equations_;
    // What the style of the shape gives to the text of the open box, which the file doesn't know.
    // Null outside of boxes.
    const qro_text::RunFormat* boxLook_ = nullptr;
    // Whose marks another text has.
    std::set<const qro_write::Story*> markedStories_;

    // The texts that the marks lead to, in their order.
    std::vector<const qro_write::Story*> footnoteTexts_;
    std::vector<const qro_write::Story*> endnoteTexts_;
    std::vector<const qro_write::Story*> commentTexts_;
    // Where the texts of headers and footers end, from the start of their part.
    std::vector<uint32_t> headerEnds_;

    // The modifiers of formats that came before.
    mutable std::map<int, PrlWriter> runProperties_;
};

}  // namespace qro_write_filter

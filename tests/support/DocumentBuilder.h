#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/model/Document.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableFormat.h"

namespace qro_drawing {
class AutoShape;
class Shape;
}  // namespace qro_drawing
namespace qro_text {
class CompositeNode;
class ParagraphNode;
}  // namespace qro_text

namespace test_support {

// The formats of a style, or of one region of a table style.
struct StyleFormats {
    std::optional<qro_text::RunFormat> run = {};
    std::optional<qro_text::ParagraphFormat> paragraph = {};
    std::optional<qro_write::TableFormat> table = {};
    std::optional<qro_write::RowFormat> row = {};
    std::optional<qro_write::CellFormat> cell = {};
};

// Writes a document from front to back. Formats are given by pool index, -1 for none.
class DocumentBuilder {
public:
    // Text goes into the document's body.
    explicit DocumentBuilder(qro_write::Document& document);

    // Put a format into its pool.
    int Add(const qro_text::RunFormat& format) { return formats_.GetRunFormats().Register(format); }
    int Add(const qro_text::ParagraphFormat& format) {
        return formats_.GetParagraphFormats().Register(format);
    }
    int Add(const qro_write::TableFormat& format) {
        return formats_.GetTableFormats().Register(format);
    }
    int Add(const qro_write::RowFormat& format) {
        return formats_.GetRowFormats().Register(format);
    }
    int Add(const qro_write::CellFormat& format) {
        return formats_.GetCellFormats().Register(format);
    }
    // A style of a Style::TYPE, and its formats for regions by TableStyleOverride::TYPE.
    int AddStyle(int type, std::u16string name, int basedOn = -1, const StyleFormats& formats = {},
                 const std::map<int, StyleFormats>& regions = {});
    // Styles for what has none.
    void SetDefaultStyle(int styleIndex);
    // A list with these formats for its levels. Paragraph formats refer to a level of it by
    // SetNumberingRefIndex(AddNumberingRef(list, level)).
    int AddList(const std::vector<StyleFormats>& levels);
    int AddNumberingRef(int list, int level);

    // Paragraphs. Runs have format 0 unless told otherwise, which sets nothing. Texts may have tabs.
    qro_text::ParagraphNode& AddParagraph(std::u16string_view text, int format = -1,
                                          int runFormat = 0);
    qro_text::ParagraphNode& BeginParagraph(int format = -1);
    void AddText(std::u16string_view text, int runFormat = 0);
    qro_write::Note& AddFootnote(std::u16string_view text, int runFormat = 0);
    // The commented text is the last that was added, this many characters.
    qro_write::Comment& AddComment(std::u16string_view text, int length);
    // A rectangle, in twips. Without a position it stands in line with the text.
    qro_drawing::AutoShape& AddShape(float width, float height,
                                     const qro_write::ShapePosition* position = nullptr);
    // Gives a shape a text with one paragraph, which fills it. The shape stands in the open
    // paragraph, or in the body if none is open.
    qro_write::Story& AddTextBox(qro_drawing::Shape& shape, std::u16string_view text);
    // A field. Text added before the separator is its code, what follows the result.
    qro_write::Field& BeginField(int runFormat = 0);
    void SeparateField(int runFormat = 0);
    void EndField(int runFormat = 0);
    // Gives a story a paragraph with the number of its page, whose result is still "none yet".
    void AddPageNumber(const qro_write::Story& story);
    // The same in a text box below, behind a paragraph with the text. Answers what the box holds.
    qro_write::Story& AddBoxedPageNumber(const qro_write::Story& story, std::u16string_view text,
                                         const qro_write::ShapePosition* position = nullptr);
    void EndParagraph(int runFormat = 0);

    // Tables. Widths are twips, one for each grid column.
    qro_write::TableNode& BeginTable(int format = -1, std::vector<float> widths = {});
    qro_write::RowNode& BeginRow(int format = -1, int exception = -1);
    qro_write::CellNode& BeginCell(int format = -1);
    void EndCell() { containers_.pop_back(); }
    void EndRow();
    void EndTable() { containers_.pop_back(); }
    // A cell with one paragraph.
    qro_write::CellNode& AddCell(std::u16string_view text, int format = -1);

    // The current section of the body; the first one has no properties until they are set. A new
    // section closes the one before with a section break in a paragraph of its own.
    void SetSectionProperties(const qro_write::SectionProperties& properties);
    qro_write::SectionNode& BeginSection(const qro_write::SectionProperties& properties);

    // A name for a stretch of the body.
    qro_write::Bookmark& AddBookmark(std::u16string_view name, int start, int end);
    // Paragraphs and tables go to the end of another story.
    void BeginStory(const qro_write::Story& story);
    void EndStory() { containers_.pop_back(); }
    // A header, footer or the like with one paragraph.
    qro_write::Story& AddStory(int type, std::u16string_view text);

private:
    // That of the open paragraph, else the body.
    qro_write::Story& GetStory();
    template <typename T>
    T& Place(T* node);

    qro_write::Document& document_;
    qro_write::FormatManager& formats_;
    std::vector<qro_text::CompositeNode*> containers_;  // the open nodes, the innermost one last
    std::vector<qro_write::Field*> fields_;             // likewise
    qro_text::ParagraphNode* paragraph_ = nullptr;
};

}  // namespace test_support

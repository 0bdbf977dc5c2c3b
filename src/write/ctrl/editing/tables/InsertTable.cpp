/*
 * Builds a table as a tree of nodes and puts it into the story at the caret. TableMaker reads the
 * look of the paragraph there and makes the table, and a paragraph mark to go before it where one
 * is needed. Edit inserts the mark first, then the table, and then mends the format of the text
 * that follows. Everything that depends on the old paragraph has to be read before the first
 * insertion.
 */
#include "write/ctrl/editing/tables/InsertTable.h"

#include <algorithm>

#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/editing/tables/TableLimits.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/layout/query/LineWidth.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::ContentNode;
using qro_text::ParagraphFormat;
using qro_text::ParagraphNode;
using qro_write::CellFormat;
using qro_write::NodeUtils;
using qro_write::TableFormat;
using qro_write::TableLook;
using qro_write::TableWidth;

namespace {

// Makes a table that stands where a paragraph does.
class TableMaker {
public:
    // There must be a paragraph at the position, as it is dereferenced at once; Edit checks this
    // before. If the reader finds nothing, the table runs from left to right without an indent.
    TableMaker(WriteDocumentSession& session, const qro_write::Story& story, int position)
        : session_(session),
          document_(*session.GetDocument()),
          formats_(document_.GetFormatManager()),
          storyId_(story.GetId()),
          position_(position),
          paragraph_(*GetParagraphNode(story, position)),
          textFormat_(FindTextFormat(document_, story, position)),
          runFormat_(findInsertedLook(session, story, position)) {
        ParagraphFormatReader reader(document_, storyId_, false);
        if (!reader.Init(position))
            return;
        const auto& resolver = reader.GetParagraphResolver();
        rightToLeft_ = resolver.IsBidi();
        leftIndent_ = resolver.GetLeftIndent(rightToLeft_);
        firstLineIndent_ = resolver.GetFirstLineIndent();
    }

    int GetRunFormat() const { return runFormat_; }
    // That of paragraphs which the table brings along: they are neither headings nor items of a
    // list, or they would take the numbers of those that follow.
    int GetTextFormat() const { return textFormat_; }

    // What goes in front of a table that needs it.
    std::unique_ptr<ContentNode> MakeMark() const {
        // With text before the caret, the mark closes that text and so takes the format of its
        // paragraph. At the start of a paragraph it makes an empty one, which gets the plain text
        // format instead.
        const bool endsText = NodeUtils::GetAbsStart(paragraph_) < position_;
        auto content = std::make_unique<ContentNode>(1, -1);
        content->AppendChildNode(NodeUtils::CreateParagraphNode(
            true, runFormat_, endsText ? paragraph_.GetFormatIndex() : textFormat_));
        return content;
    }

    std::unique_ptr<ContentNode> Make(int rows, int columns) const {
        // Columns get whole twips, and what is left over is dropped: 9224 over 3 columns gives
        // 3074 each, 9222 together. The number of columns must not be 0.
        const auto width = static_cast<float>(static_cast<int>(FindWidth()) / columns);
        CellFormat cell;
        cell.SetWidth({TableWidth::TWIPS, width});
        const int cellFormat = formats_.GetCellFormats().Register(cell);
        const int paragraphFormat = MakeCellTextFormat();
        auto* table =
            new qro_write::TableNode(rows, MakeFormat(), nullptr,
                                     new qro_write::TableGrid(std::vector<float>(columns, width)));
        for (int rowIndex = 0; rowIndex < rows; ++rowIndex) {
            // One child more than there are cells, for the row break that closes the row.
            auto* row = new qro_write::RowNode(columns + 1, -1, -1);
            for (int column = 0; column < columns; ++column) {
                auto* node = new qro_write::CellNode(4, cellFormat);
                node->AppendChildNode(
                    NodeUtils::CreateParagraphNode(true, runFormat_, paragraphFormat));
                row->AppendChildNode(node);
            }
            NodeUtils::AppendRowBreakNode(*row, -1);
            table->AppendChildNode(row);
        }
        auto content = std::make_unique<ContentNode>(1, -1);
        content->AppendChildNode(table);
        return content;
    }

private:
    float FindWidth() const {
        constexpr float DEFAULT_WIDTH = 9224;
        // Without a usable line width the default stands in, so columns do not end up with a width
        // of 0.
        const float width = findLineWidth(session_, storyId_, position_);
        return width > 0 ? width : DEFAULT_WIDTH;
    }

    int MakeFormat() const {
        TableFormat format;
        format.SetStyleIndex(document_.GetStyleManager().FindStyleByName(u"Table Grid", true));
        // The layout is fixed and the table's own width automatic, so the widths of the grid
        // columns count.
        format.SetLayout(TableFormat::LAYOUT_FIXED);
        format.SetWidth({TableWidth::AUTOMATIC, 0});
        TableLook look;
        look.SetFlag(TableLook::FIRST_ROW, true);
        look.SetFlag(TableLook::FIRST_COLUMN, true);
        look.SetFlag(TableLook::NO_VERTICAL_BANDING, true);
        format.SetLook(look);
        // The table takes over the left indent of the paragraph; MakeCellTextFormat takes it away
        // from the cells, or it would count twice.
        if (leftIndent_ != 0)
            format.SetIndent(leftIndent_);
        if (rightToLeft_)
            format.SetLogicalBidi(true);
        return formats_.GetTableFormats().Register(format);
    }

    // The table is indented, not the text in its cells.
    int MakeCellTextFormat() const {
        const int index = textFormat_;
        // Without a format or an indent there is nothing to take away, and the index can be used
        // as it is.
        if (index < 0 || (leftIndent_ == 0 && firstLineIndent_ == 0))
            return index;
        ParagraphFormat format = *formats_.GetParagraphFormats().Get(index);
        SetLeftIndent(format, 0, rightToLeft_);
        // Indents counted in characters win over those in twips in DOCX, so they have to be set to
        // zero as well.
        format.SetLeftChars(0);
        format.SetFirstLine(0);
        format.SetFirstLineChars(0);
        return formats_.GetParagraphFormats().Register(format);
    }

    // Members are set up in this order: the formats and the text format are found through the
    // document, which must come before them.
    WriteDocumentSession& session_;
    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    const int storyId_;
    const int position_;
    const ParagraphNode& paragraph_;
    const int textFormat_;
    const int runFormat_;
    bool rightToLeft_ = false;
    int leftIndent_ = 0;
    int firstLineIndent_ = 0;
};

}  // namespace

bool InsertTable::CanEdit(const WriteDocumentSession& session, int rows, int columns) {
    // A selection is not replaced by the table. Only a caret will do, or a word still being
    // composed, which Edit leaves first.
    return canHaveCells(rows, columns) &&
           (isCaret(session.GetSelection()) || session.GetSelection().GetComposing());
}

size_t InsertTable::GetNeededMemory(int rows, int columns) {
    constexpr size_t CELL_MEMORY = 1 << 10;  // with its paragraph and their layouts
    // The first factor is a size_t, so the whole product is worked out in that type. 100 rows of
    // 10 columns come to 1,024,000 bytes.
    return CELL_MEMORY * rows * columns;
}

bool InsertTable::Edit(EditScope& scope, int rows, int columns) {
    WriteDocumentSession& session = scope.GetSession();
    // Comes before the caret is read, since leaving the word may change the selection.
    leaveComposedWord(session.GetSelection());
    const Range& caret = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(caret.storyId);
    if (!story || !GetParagraphNode(*story, caret.start))
        return false;
    const TableMaker maker(session, *story, caret.start);
    int position = caret.start;
    const ParagraphNode& paragraph = *GetParagraphNode(*story, position);
    const int paragraphStart = NodeUtils::GetAbsStart(paragraph);
    // True when the caret stands after some text and right before the paragraph mark. A paragraph
    // at 100 with size 6 has its mark at 105, so a caret at 105 counts, but one at 103 or 100 does
    // not.
    const bool endsText = position > paragraphStart &&
                          position + 1 == paragraphStart + static_cast<int>(paragraph.GetSize());
    auto table = maker.Make(rows, columns);
    // Taken now, because the table is moved away below.
    const auto length = static_cast<int>(table->GetSize());
    // The mark takes up one position, so the table goes in one further on.
    if (NeedsParagraphBeforeTable(*story, position) &&
        !insertContentsTo(session, story->GetId(), position++, maker.MakeMark(), &scope.GetEdit()))
        return false;
    if (!insertContentsTo(session, story->GetId(), position, std::move(table), &scope.GetEdit()))
        return false;
    // What is left behind the table is then an empty paragraph. It gets the plain text format, so
    // that it does not go on as a heading or a list item. Where text remains, the paragraph keeps
    // its format.
    if (endsText)
        ApplyNewFormat(session, *GetParagraphNode(*story, position + length), maker.GetTextFormat(),
                       &scope.GetEdit());
    continueLook(session, *story, position + length, maker.GetRunFormat(), &scope.GetEdit());
    selectCaret(scope, position);
    return true;
}

}  // namespace qro_write_ctrl

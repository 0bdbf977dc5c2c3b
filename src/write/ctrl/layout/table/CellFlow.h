#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class AbstractLayout;
}
namespace qro_text {
class ParagraphNode;
}
namespace qro_write_filter {
class ParagraphFormatResolver;
}

namespace qro_write_ctrl {

class CellLayout;
class FloatingContainerLayout;
class IWriteParagraphReader;
class LayoutContext;
class ParagraphLayout;
class TableLayout;

// Fills a table cell, or a piece of it that stands on one page, with its paragraphs and tables. A
// floating object that turns up above the text starts it again; what needn't change is kept.
class CellFlow {
public:
    // The container is the cell, or its piece. Horizontal text ends at the room, a place in the
    // container. Upright lines are as long as the room less the cell's insets.
    CellFlow(LayoutContext& context, IWriteParagraphReader& reader, const CellLayout& cell,
             FloatingContainerLayout& container, float room);
    ~CellFlow();

    // From a position in the story on, below what the container holds already. RESULT_NO_ROOM when
    // text is left over.
    LayoutResult Run(int position);

    // Where the text goes on.
    int GetPosition() const { return position_; }
    // The last child, if it is a table that goes on in the next piece. Else null.
    qro_ctrl::AbstractLayout* GetUnfinishedTable() const { return unfinishedTable_; }
    bool GetHasNumbering() const { return hasNumbering_; }
    // Whether the first paragraph asks for a new page.
    bool GetPageBreakBefore() const { return pageBreakBefore_; }

private:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;
    using Step = std::optional<LayoutResult>;

    bool IsPiece() const;
    AnchorInfo MakeAnchorInfo() const;
    LayoutResult Fill();
    void ResetPlace();
    void Seek(int position);
    bool HasRoom() const;
    // The height that is left for horizontal text.
    float GetRoom() const { return room_ - y_; }

    Step PlaceParagraph();
    std::unique_ptr<ParagraphLayout> MakeParagraph(qro_text::ParagraphNode& node,
                                                   LayoutResult& result);
    // One that was laid out before, if it fits here unchanged.
    std::unique_ptr<ParagraphLayout> TakeFinishedParagraph();
    std::unique_ptr<ParagraphLayout> TakeKeptParagraph();
    std::unique_ptr<ParagraphLayout> CopyCellParagraph();
    bool EndsTable(const ParagraphLayout& paragraph) const;
    void AddParagraph(std::unique_ptr<ParagraphLayout> paragraph);
    void TrackFrame(const qro_write_filter::ParagraphFormatResolver& format) const;

    Step PlaceTable();
    Step PlaceInlineTable(TableLayout& table);
    Step PlaceFloatingTable(qro_write::TableNode& node, TableLayout& table);
    // The whole table, or as much of it as has room. Null when nothing has, or when the row had
    // better begin on the next page.
    std::unique_ptr<qro_ctrl::AbstractLayout> MakeFloatingReference(
        TableLayout& table, const qro_write::TablePosition& place);
    Step PassFloatingTable(qro_ctrl::AbstractLayout& layout, bool crossed);

    void Add(qro_ctrl::AbstractLayout* child);
    // Ends the box and the shade of the paragraphs so far.
    void CloseGroups();
    void SortFloatingLayouts();
    size_t GetFloatingCount() const;
    // Whether the text so far has to make way for an object that came after the count.
    bool MustRestart(float bottom, size_t count) const;
    void Restart();
    // Removes the shapes whose anchors belong to the text that is left over.
    void RemoveOverflowedFloatingShapeLayout();

    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    const CellLayout& cell_;
    FloatingContainerLayout& container_;
    const DIRECTION direction_;
    const bool upright_;
    const float room_;
    float textWidth_;  // between the insets
    float x_ = 0;      // of the next paragraph
    float y_ = 0;
    AnchorInfo anchor_;

    int start_ = 0;       // where the text begins
    int firstChild_ = 0;  // that holds text of this flow
    int position_ = 0;
    int nextCopied_ = 0;  // the child of the cell that is asked for first
    qro_ctrl::AbstractLayout* unfinishedTable_ = nullptr;
    bool hasNumbering_ = false;
    bool pageBreakBefore_ = false;

    std::deque<std::unique_ptr<ParagraphLayout>> kept_;  // from before a restart
    size_t sortedCount_ = 0;   // of the floating objects around which lines are split
    size_t restartCount_ = 0;  // how many there were at the last restart
};

}  // namespace qro_write_ctrl

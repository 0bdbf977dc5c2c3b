#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/FrameLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

struct AnchorInfo;
class FloatingLayout;
class KeptParagraphs;
class NoteLayoutBuilder;
class TableFootNotes;
class TableLayout;

// Fills a column with the story, from a position on. The steps answer the result with which the
// column ends, or nothing when it goes on.
class ColumnLayout::Flow {
public:
    Flow(ColumnLayout& column, LayoutContext& context, IWriteParagraphReader& reader,
         bool singleColumn, float width, float height);

    LayoutResult Run();

private:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;
    using Step = std::optional<LayoutResult>;

    // The place that a stack of paragraphs has reached: that of the column, or of a frame in it.
    struct Stack {
        float maxWidth = 0;
        float maxHeight = 0;
        float x = 0;  // of the next paragraph
        float y = 0;
        float remaining = 0;  // in the direction in which paragraphs follow each other
    };

    // Of what stands in the way, relative to the container.
    struct Edges {
        float top;
        float bottom;
    };

    LayoutResult Fill();
    void Finish(LayoutResult result);

    // The notes and the table that the column before left.
    Step PlaceCarriedNotes();
    int PlaceCarriedNotes(NoteLayoutBuilder& builder);
    Step ContinueTable();

    Step PlaceParagraph();
    std::unique_ptr<ParagraphLayout> MakeParagraph(qro_text::ParagraphNode& node, bool rightToLeft,
                                                   Stack& stack, float room, LayoutResult& result);
    // What earlier pages have left; null outside the body.
    KeptParagraphs* GetKeptParagraphs() const;
    Step AddParagraph(std::unique_ptr<ParagraphLayout> paragraph, LayoutResult result);
    // A line at least must stand on every page.
    LayoutResult ForceLine(ParagraphLayout& paragraph);
    void AppendSectionBreak(ParagraphLayout& paragraph);
    void MarkContentsTable(ParagraphLayout& paragraph);
    bool MeetsContentsTable(const qro_write::Story& story, int start, int end);

    Step PlaceTable();
    // Where the table stands in the column. Its node has to be pushed.
    float GetAlignedX(const TableLayout& table) const;
    // The position is that of what follows the table.
    Step PlaceFloatingTable(qro_write::TableNode& node, TableLayout& table, int end);
    // The whole table, or as much of it as has room. Null when nothing has.
    std::unique_ptr<qro_ctrl::AbstractLayout> MakeFloatingReference(
        TableLayout& table, const qro_write::TablePosition& place, float room);
    Step PlaceInlineTable(TableLayout& table, int end, float x);
    Step PlaceTableInFrame(TableLayout& table, int end, float x);
    // How high a part of a table can be, and where it begins.
    float GetTableRoom() const;
    float GetTableX(const TableLayout& table, float alignedX) const;
    // Beside vertical text, a table stands in the longest gap between the floating objects.
    void KeepToGap(const TableLayout& table, float x, float& y, float& room) const;
    // Moves a table out of the way of floating objects.
    void AvoidFloatingLayouts(const qro_ctrl::AbstractLayout& table, float& x, float& y,
                              float& room);
    // Fills a part with the rows that have room above or below them, whatever is larger. The place
    // and the room are those below.
    void FillBesideFloatingLayouts(CrossTableLayoutRef& part, const TableFootNotes& notes, float y,
                                   float room);
    // Something has to stand on an empty page. The place is where the part would have room.
    void ForceRow(CrossTableLayoutRef& part, float y);
    // How far down a table has to keep clear of objects. Those that begin at its lower edge or
    // below it leave it alone, whatever distance they keep from text: most stand in the text after
    // it.
    float GetWrappedBottom(float bottom) const;
    // Of the floating objects beside the column, between two places.
    std::optional<Edges> FindFloatingEdges(float top, float bottom) const;

    // Makes the frame the current one, unless an earlier attempt to lay out the page has placed it.
    Step EnterFrame(int frameIndex, DIRECTION direction, bool& placedBefore);
    void OpenFrame(int frameIndex, DIRECTION direction);
    // Places the drop cap in front of its paragraph.
    Step PlaceDropCap(qro_text::ParagraphNode& node, bool rightToLeft);
    // Whether a drop cap waits for its paragraph.
    bool IsDropCap() const;
    // Whether the page holds nothing but the drop cap of the next paragraph.
    bool StandsBesideFirstDropCap() const;
    // Leaves the frame being filled to the next column.
    void DropFrame();
    // These answer whether the page has to be laid out again.
    bool CloseFrame() { return frame_ && PlaceFrame(nullptr); }
    bool PlaceFrame(const ParagraphLayout* dropCapParagraph);
    bool PushFloatingLayout(FloatingLayout& layout);

    void Advance(Stack& stack, DIRECTION direction, const qro_ctrl::AbstractLayout& child) const;
    // Ends the box and the shade of the paragraphs so far.
    void CloseGroups(Stack& stack);
    float GetNotesExtent() const;
    // The room that the notes leave.
    float GetRoom() const { return stack_.remaining - GetNotesExtent(); }
    bool IsBody() const;
    // Whether nothing stands on the page yet.
    bool IsPageEmpty() const;
    void Seek(int position);

    ColumnLayout& column_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    const bool singleColumn_;
    const DIRECTION direction_;
    FloatingContainerLayout* const container_;
    AnchorInfo* const anchor_;
    const bool startsPage_;
    Stack stack_;
    int position_;  // in the story

    std::unique_ptr<FrameLayout> frame_;  // being filled
    int frameIndex_ = -1;
    DIRECTION frameDirection_ = qro_text::TextDirectionValue::LR_TB;
    Stack frameStack_;
    qro_graphics::Point frameTextPlace_;
    int frameMoveCount_ = 0;
    LayoutContext::PreviousParagraph paragraphBeforeFrame_;

    // All tables of contents, once a paragraph has asked.
    std::optional<std::vector<const qro_write::Field*>> contentsTables_;
    // The one that the text is in, if its entries are hyperlinks.
    int contentsStart_ = -1;
    int contentsEnd_ = -1;
};

}  // namespace qro_write_ctrl

#pragma once

#include <memory>
#include <vector>

#include "common/JCValue.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class AbstractLayout;
class CompositeLayout;
}  // namespace qro_ctrl
namespace qro_drawing {
class Shape;
}
namespace qro_drawing_ctrl {
class ShapeLayout;
class ShapeTextBoxLayout;
}  // namespace qro_drawing_ctrl
namespace qro_text {
class Node;
class ParagraphNode;
}  // namespace qro_text
namespace qro_write_filter {
class ParagraphFormatResolver;
class TabsInfo;
}  // namespace qro_write_filter

namespace qro_write_ctrl {

class CellLayout;
class CrossCellLayout;
class CrossTableLayoutRef;
class EndNoteLayoutBuilder;
class FloatingContainerLayout;
class FloatingLayout;
class IWriteParagraphReader;
class M2VParam;
class ParagraphLayout;
struct ParagraphRequest;
class SectionLayout;
struct TabInfo;
class TableLayout;
class V2MParam;

// What the steps of layout share. Each group has a source file of its own.
class LayoutUtils {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    // Lengths that differ by less are the same to the user.
    static constexpr float TWIP_EPSILON = 5;

    // Whether the layout is one of those that belong to a page or cell, not to the column that
    // lists it.
    static bool IsFloatingLayout(const qro_ctrl::AbstractLayout& layout);
    // Lets go of such children from the index on, so that the others can be deleted.
    static void ClearFloatingChildren(qro_ctrl::CompositeLayout& layout, int from);
    // Takes a floating layout that is about to be deleted out of all lists of a pass.
    static void ForgetFloatingLayout(LineContext& context, const FloatingLayout& layout);

    // Sections: the height that balances the columns, and by how much to raise it if it isn't
    // enough. Not finite when the columns have no width.
    static float GetBalancedSectionHeight(const FloatingContainerLayout& page,
                                          const SectionLayout& section, int columnCount,
                                          DIRECTION direction);
    static float GetBalancedIncreseHeight(const SectionLayout& section);
    // Gives the builder the endnotes that the document still has to place from the position on.
    static void InitEndNotes(qro_write::Document& document, int position,
                             EndNoteLayoutBuilder& builder);
    // The format with the index, or that of the document when there is none.
    static const qro_write::NoteFormat& GetNoteFormat(const qro_write::Document& document,
                                                      int index, bool footnote);
    // Those of new documents for a section without properties.
    static const qro_write::SectionProperties& GetSectionProperties(
        const qro_write::SectionNode* section);

    // The story position behind the node.
    static int GetEnd(const qro_text::Node& node);

    // Paragraphs.

    // Settles what the current paragraph and the one before it want of each other. The cursors are
    // those of the text; `remaining` may be null.
    static void BeginParagraph(ParagraphContext& context, DIRECTION direction, bool rightToLeft,
                               float& x, float& y, float* remaining);
    // Lays out the current paragraph, which has begun, at a place that its border may move.
    static std::unique_ptr<ParagraphLayout> MakeParagraphLayout(ParagraphContext& context,
                                                                qro_text::ParagraphNode& node,
                                                                const ParagraphRequest& request,
                                                                LayoutResult& result);
    // The next paragraph may stand in one box or shade with this one.
    static void KeepParagraph(ParagraphContext& context, ParagraphLayout& paragraph);
    // Ends the box and the shade of the paragraphs so far, and moves the place behind the box.
    static void CloseParagraphGroups(ParagraphContext& context, DIRECTION direction, float& x,
                                     float& y);
    // Puts the indents of the current paragraph into the context.
    static void ResolveIndents(ParagraphContext& context, bool rightToLeft);
    // These close the group before, unless the paragraph joins it.
    static void HandleParagraphBorder(ParagraphContext& context, ParagraphLayout* paragraph,
                                      const ParagraphContext::ParagraphIndentInfo& indentInfo,
                                      ParagraphContext::ParagraphBorderInfo& borderInfo,
                                      int borderIndex, DIRECTION direction, float& x, float& y);
    static void HandleParagraphShade(ParagraphContext& context, ParagraphLayout* paragraph,
                                     const ParagraphContext::ParagraphIndentInfo& indentInfo,
                                     ParagraphContext::ParagraphShadeInfo& shadeInfo,
                                     int shadeIndex, DIRECTION direction);
    // Makes room for the lower edge of a box below its last paragraph.
    static void AdjustParagraphBottomBorderLine(ParagraphLayout* paragraph, DIRECTION direction,
                                                float& x, float& y, float bottomSpace);
    // Takes back the space after the previous paragraph, if the next one doesn't want it.
    static void ApplySpacingAfter(ParagraphContext& context,
                                  const qro_write_filter::ParagraphFormatResolver& next);
    static void ApplySpacingAfter(ParagraphContext& context);
    // Lets go of a paragraph that is about to be deleted.
    static void ForgetParagraph(ParagraphContext& context, const ParagraphLayout& paragraph);
    static bool IsFirstLine(const LineContext& context, const qro_text::ParagraphNode& paragraph,
                            int position, int paragraphStart);
    // Null for a paragraph without a format. They belong to the view.
    static const qro_write_filter::TabsInfo* GetTabsInfo(LineContext& context,
                                                         const qro_text::Node& paragraph);
    static const qro_write_filter::TabsInfo* GetTabsInfoForTable(LineContext& context,
                                                                 const qro_write::TableNode& table,
                                                                 const qro_text::Node& paragraph);
    // Moves the text behind a tab to its stop, once it is complete.
    static void AdjustTabContentPosition(TabInfo& tab, float& x);
    // Mirrors the layout within a width, or for upright lines a height.
    static void ChangeLayoutToRTL(qro_ctrl::AbstractLayout& layout, DIRECTION direction,
                                  float width, float height);
    // The text frame in which the current paragraph stands, -1 for none.
    static int GetValidFrameIndex(LineContext& context,
                                  const qro_write_filter::ParagraphFormatResolver& resolver,
                                  int previousIndex);

    // Floating objects, positioned by the innermost anchor record.

    static void SetFloatingLayoutXY(const LineContext& context,
                                    const FloatingContainerLayout& container,
                                    FloatingLayout& layout);
    static void SetFloatingLayoutX(const LineContext& context,
                                   const FloatingContainerLayout& container,
                                   FloatingLayout& layout);
    static void SetFloatingLayoutY(const LineContext& context,
                                   const FloatingContainerLayout& container,
                                   FloatingLayout& layout);
    // Moves the layout away from those it must not overlap. False when the page has no room for it.
    static bool AdjustFloatingLayoutPosition(const LineContext& context,
                                             const FloatingContainerLayout& container,
                                             FloatingLayout& layout);
    static void ApplyFloatingTableAlignedX(FloatingLayout& layout, const TableLayout& table);
    // Places a shape. True when its own layout was there already.
    static bool LayoutFloatingShape(LineContext& context, FloatingContainerLayout* container,
                                    qro_write::ShapeNode& node, qro_drawing::Shape& shape);
    // The layout belongs to the view; null when the shape can't be laid out.
    static qro_drawing_ctrl::ShapeLayout* GetShapeLayout(LineContext& context,
                                                         qro_drawing::Shape& shape, bool& cached,
                                                         bool validateCache);
    static void AdjustTextboxVerticalAlignment(const LineContext& context,
                                               qro_drawing_ctrl::ShapeTextBoxLayout& textBox,
                                               int anchor);
    // Move the shapes of a list that are anchored to lines or paragraphs.
    static void MoveRightFloatingShapeLayout(const std::vector<FloatingLayout*>& layouts,
                                             float amount);
    static void MoveDownFloatingShapeLayout(const std::vector<FloatingLayout*>& layouts,
                                            float amount);
    // Whether floating objects may split lines here, and whether there are any.
    static bool CheckLineSplitSupport(const LineContext& context);
    static bool IsLineSplittable(const LineContext& context);

    // Tables.

    // The table's layout, which belongs to the view and may be there already. `update` then brings
    // its list numbers and the space before it up to date.
    static TableLayout& MakeTableLayout(LayoutContext& context, qro_write::TableNode& node,
                                        bool skipHidden, bool update);
    // `rawPosition` aligns the border, not the text of the first cell.
    static float GetTableAlignedX(const TableLayout& table, qro_common::JCValue::TYPE alignment,
                                  float indent, float availableWidth, bool rawPosition);
    static void AdjustCellLayoutVerticalAlignment(const LayoutContext& context, CellLayout& cell);
    static void AdjustCellLayoutVerticalAlignment(const LayoutContext& context,
                                                  CrossCellLayout& cell);
    // The part of a table that the layout is, or that it wraps and that goes on on a later page;
    // null for anything else.
    static CrossTableLayoutRef* GetCrossTableLayoutRef(qro_ctrl::AbstractLayout& layout);

    // The caret.

    // Keep the place of the caret for the selection: what a query has found, or what one for the
    // focus range finds. Without a place the selection stays as it is.
    static void GetDotLayoutInfo(PagedSession& session, const M2VParam& query);
    static void GetDotLayoutInfo(PagedSession& session);
    // The page of that place if it can be seen in the view, -1 otherwise.
    static int GetVisibleDotPageIndex(PagedSession& session);
    // The text that a query asks for, in a shape or a group; null when it isn't there. The query
    // then knows where the shape of the text stands.
    static qro_ctrl::AbstractLayout* FindTextBoxLayout(qro_ctrl::AbstractLayout* layout,
                                                       M2VParam& query);
    // The text at the point of a query.
    static qro_ctrl::AbstractLayout* FindTextBoxLayout(qro_ctrl::AbstractLayout* layout,
                                                       V2MParam& query);
};

}  // namespace qro_write_ctrl

/*
 * Takes a paragraph from its format to a finished layout and keeps account of what it shares with
 * its neighbours. BeginParagraph resolves the indents and may take back the space behind the
 * previous paragraph, then MakeParagraphLayout limits the indents, continues or closes boxes and
 * shades and lays out the lines. KeepParagraph records the result as the last one of its groups,
 * and CloseParagraphGroups ends them. The context carries this state in bare pointers, so a layout
 * has to go through ForgetParagraph before it is destroyed.
 */
#include "write/ctrl/layout/LayoutUtils.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/nodes/CaretParagraph.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/lines/CharacterWidth.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/ParagraphLooks.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/pages/KeptParagraphs.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/readers/ParagraphTabsCacheManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/Tab.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::BORDER_TYPE;
using qro_text::TextDirectionValue;
using qro_write_filter::TabsInfo;

namespace {

float getBorderSpace(const qro_write::FormatManager& formats, const qro_text::Border& border,
                     BORDER_TYPE::Enum side) {
    const int index = border.GetBorderIndex(side);
    if (index < 0)
        return 0;
    const qro_text::BorderLine& line = *formats.GetBorderLines().Get(index);
    return static_cast<float>(BorderUtils::CalcTwipBorderSize(line.GetStyle(), line.GetWidth()) +
                              line.GetSpace());
}

// Where the outermost line begins.
float getStart(float left, float firstLine) {
    return left + std::min(firstLine, 0.0f);
}

// A paragraph of another cell stands beside this one, not above it.
bool mayJoin(const ParagraphLayout& paragraph, qro_text::TextDirectionValue::DIRECTION direction) {
    const qro_text::Node* parent = paragraph.GetParagraphNode().GetParent();
    return !TextDirectionValue::IsVertical(direction) || !parent ||
           parent->GetNodeType() != qro_text::NODE_CELL;
}

// Draws the lower edge of the open box, if there is one, and moves the place behind it.
void closeParagraphBorder(ParagraphContext::ParagraphBorderInfo& borderInfo,
                          TextDirectionValue::DIRECTION direction, float& x, float& y) {
    ParagraphLayout* last = borderInfo.lastParagraph;
    // The edge of the last paragraph in a text is there already.
    if (borderInfo.index >= 0 && last && !last->HasFlag(ParagraphLayout::CLOSES_BORDER)) {
        // The flag keeps the edge from being added twice, as the call below makes the paragraph
        // longer.
        last->SetFlag(ParagraphLayout::CLOSES_BORDER);
        LayoutUtils::AdjustParagraphBottomBorderLine(last, direction, x, y, borderInfo.bottomSpace);
    }
    borderInfo = {};
}

// Whatever its indents are, a paragraph has room for some text, and doesn't begin before its page.
void limitIndents(ParagraphContext& context, const ParagraphRequest& request) {
    constexpr float LEAST_LENGTH = 240;
    const bool vertical = TextDirectionValue::IsVertical(request.direction);
    const float length = vertical ? request.height : request.width;
    // Of a length of 10000, indents may use up 9760. A left indent of 10000 with a first line of
    // -500 becomes 9760 and -260, so the first line still begins at 9500.
    const float longest = std::max(length - LEAST_LENGTH, 0.0f);
    ParagraphContext::ParagraphIndentInfo& indents = context.indentInfo;
    const float excess = std::max(indents.left - longest, 0.0f);
    indents.left -= excess;
    // A number that hangs before the text stays where it was, too.
    if (indents.firstLine < 0)
        indents.firstLine = std::min(indents.firstLine + excess, 0.0f);
    // The right indent gets what the left one leaves, so the left one is limited first: with 9760
    // to share and 6000 on the left, 5000 on the right becomes 3760. A negative left indent gives
    // no extra room.
    indents.right = std::min(indents.right, longest - std::max(indents.left, 0.0f));
    indents.firstLine =
        std::min(indents.firstLine, longest - indents.left - std::max(indents.right, 0.0f));
    if (vertical)
        return;
    const float start = context.origins.Top().x + request.x;
    if (const AnchorInfo* anchor = context.anchors.Top()) {
        // The room between the paragraph and the right page edge. With a page from 0 to 12000, a
        // start of 1440 and a width of 9120 it is 1440, so a right indent of -2000 becomes -1440.
        const float rest = anchor->originX + anchor->pageWidth - start - request.width;
        indents.right = std::max(indents.right, -std::max(rest, 0.0f));
    }
    const float pageEdge = -std::max(start, 0.0f);
    indents.left = std::max(indents.left, pageEdge);
    // These two count from the left indent, so the limit is moved by it: with a page edge of -1440
    // and a left indent of -1000, they may reach back 440 more.
    indents.firstLine = std::max(indents.firstLine, pageEdge - indents.left);
    indents.otherLines = std::max(indents.otherLines, pageEdge - indents.left);
}

// Whether its lines show the whole paragraph, and nothing else.
bool isPlain(const ParagraphLayout& paragraph) {
    // Decides whether MakeParagraphLayout stores the looks. Position and size must match the node,
    // so a part of a broken paragraph fails, and HandleParagraphBorder sets DECORATED, so a
    // paragraph with a border fails too.
    return paragraph.HasFlag(ParagraphLayout::COMPLETE) &&
           !paragraph.HasFlag(ParagraphLayout::DECORATED) &&
           !paragraph.HasFlag(ParagraphLayout::HAS_ANCHORS) &&
           !paragraph.HasFlag(ParagraphLayout::HAS_INLINE_OBJECT) &&
           !paragraph.HasFlag(ParagraphLayout::HAS_NUMBERING) && paragraph.GetChildCount() > 0 &&
           paragraph.GetPos() == qro_text::NodeUtils::GetAbsStart(paragraph.GetParagraphNode()) &&
           paragraph.GetSize() == static_cast<int>(paragraph.GetParagraphNode().GetSize());
}

}  // namespace

void LayoutUtils::ResolveIndents(ParagraphContext& context, bool rightToLeft) {
    using qro_text::ParagraphFormat;
    qro_write_filter::WriteFormatResolveHandler& resolver = context.GetFormatResolver();
    qro_write_filter::ParagraphFormatResolver& format = resolver.GetParagraphResolver();
    // Few paragraphs count their indents in characters.
    constexpr char16_t IDEOGRAPHIC_SPACE = 0x3000;
    const bool inCharacters = format.Exists(ParagraphFormat::FIRST_LINE_CHARS) ||
                              format.Exists(ParagraphFormat::HANGING_CHARS);
    // The width of a full-width space stands for one character. It has to be set before the
    // indents are read below, and it is measured just for formats that count in characters.
    format.paragraphCharacterWidth =
        inCharacters
            ? GetCharWidthWithRunFormat(context, resolver.GetRunResolver(), IDEOGRAPHIC_SPACE)
            : 0;
    context.indentInfo.left = static_cast<float>(format.GetLeftIndent(rightToLeft));
    context.indentInfo.right = static_cast<float>(format.GetRightIndent(rightToLeft));
    context.indentInfo.firstLine = static_cast<float>(format.GetFirstLineIndent());
    context.indentInfo.otherLines = static_cast<float>(format.GetHangingIndent());
}

void LayoutUtils::BeginParagraph(ParagraphContext& context, DIRECTION direction, bool rightToLeft,
                                 float& x, float& y, float* remaining) {
    ResolveIndents(context, rightToLeft);
    // Comes before the new values are stored, because it moves the previous paragraph's cursor in
    // that paragraph's direction.
    ApplySpacingAfter(context);
    ParagraphContext::PreviousParagraph& previous = context.previousParagraph;
    previous.direction = direction;
    // Addresses are kept, not values, so x, y and a given remaining have to live until the next
    // paragraph has begun.
    previous.x = &x;
    previous.y = &y;
    previous.remaining = remaining;
}

std::unique_ptr<ParagraphLayout> LayoutUtils::MakeParagraphLayout(ParagraphContext& context,
                                                                  qro_text::ParagraphNode& node,
                                                                  const ParagraphRequest& request,
                                                                  LayoutResult& result) {
    // Goes first so that the hash, the group tests and the line layout all meet the limited
    // indents.
    limitIndents(context, request);
    const uint64_t looks = request.kept ? HashLooks(context, node, request) : 0;
    if (request.kept) {
        std::unique_ptr<ParagraphLayout> kept = request.kept->Take(node, looks);
        if (kept && kept->PlaceAgain(context, request)) {
            result = RESULT_NEXT;
            return kept;
        }
    }
    const auto& format = context.GetFormatResolver().GetParagraphResolver();
    auto paragraph = std::make_unique<ParagraphLayout>(node);
    // The request refers to the caller's cursor, which closing a box moves even though the request
    // is const. The old place is noted to measure that.
    const float left = request.x;
    const float top = request.y;
    HandleParagraphBorder(context, paragraph.get(), context.indentInfo, context.borderInfo,
                          format.ResolveBorder(context.GetFormatManager().GetBorders()),
                          request.direction, request.x, request.y);
    HandleParagraphShade(context, paragraph.get(), context.indentInfo, context.shadeInfo,
                         format.GetShadeIndex(), request.direction);
    // The lower edge of the box above has taken some of the room.
    const float taken = std::abs(request.x - left) + std::abs(request.y - top);
    // An edge moves the cursor along one axis, so one of the two differences is zero. An edge of
    // 45 takes 45 from this paragraph's room and as much from the caller's remaining length.
    ParagraphRequest rest = request;
    (TextDirectionValue::IsVertical(request.direction) ? rest.width : rest.height) -= taken;
    if (float* remaining = context.previousParagraph.remaining)
        *remaining -= taken;
    result = paragraph->Layout(context, rest);
    if (qro_text::IsCaretParagraph(node) && !TextDirectionValue::IsVertical(request.direction))
        paragraph->SetHeight(0);  // it isn't kept, as that depends on the table
    else if (result == RESULT_NEXT && isPlain(*paragraph))
        paragraph->SetLooks(looks);
    return paragraph;
}

// The border and shade handlers open a group without naming its last paragraph. Until this call a
// new box has no paragraph that could get the lower edge, so call it once the layout is sure to
// stay.
void LayoutUtils::KeepParagraph(ParagraphContext& context, ParagraphLayout& paragraph) {
    if (paragraph.HasFlag(ParagraphLayout::HAS_BORDER))
        context.borderInfo.lastParagraph = &paragraph;
    if (paragraph.HasFlag(ParagraphLayout::HAS_SHADE))
        context.shadeInfo.lastParagraph = &paragraph;
}

void LayoutUtils::CloseParagraphGroups(ParagraphContext& context, DIRECTION direction, float& x,
                                       float& y) {
    closeParagraphBorder(context.borderInfo, direction, x, y);
    // HandleParagraphShade may have set the flag for a following paragraph that was never kept, so
    // it is taken back here.
    if (context.shadeInfo.lastParagraph)
        context.shadeInfo.lastParagraph->SetFlag(ParagraphLayout::CONTINUES_SHADE, false);
    context.shadeInfo = {};
}

void LayoutUtils::HandleParagraphBorder(ParagraphContext& context, ParagraphLayout* paragraph,
                                        const ParagraphContext::ParagraphIndentInfo& indentInfo,
                                        ParagraphContext::ParagraphBorderInfo& borderInfo,
                                        int borderIndex, DIRECTION direction, float& x, float& y) {
    // The box goes on if the border, the right indent and the outermost start are equal. A left
    // indent of 720 with a first line of -360 joins one of 360 with 0, as both start at 360.
    const bool joins = borderIndex >= 0 && borderInfo.index == borderIndex &&
                       getStart(borderInfo.left, borderInfo.firstLine) ==
                           getStart(indentInfo.left, indentInfo.firstLine) &&
                       borderInfo.right == indentInfo.right && mayJoin(*paragraph, direction);
    // Also runs for a paragraph without a border. It resets borderInfo, so it has to come before
    // the new values are filled in, and it moves x and y before the paragraph is laid out there.
    if (!joins)
        closeParagraphBorder(borderInfo, direction, x, y);
    if (borderIndex < 0)
        return;

    if (!joins) {
        borderInfo.index = borderIndex;
        borderInfo.left = indentInfo.left;
        borderInfo.right = indentInfo.right;
        borderInfo.firstLine = indentInfo.firstLine;
        borderInfo.topPending = true;
    }
    paragraph->SetFlag(ParagraphLayout::DECORATED);
    paragraph->SetFlag(ParagraphLayout::HAS_BORDER);
    // A box that goes on in another column gets an upper edge there, too.
    paragraph->SetFlag(ParagraphLayout::OPENS_BORDER, borderInfo.topPending);

    const qro_write::FormatManager& formats = context.GetFormatManager();
    const qro_text::Border& border = *formats.GetBorders().Get(borderIndex);
    // Paragraphs in a box may have a line between them.
    const BORDER_TYPE::Enum top = borderInfo.topPending ? BORDER_TYPE::TOP : BORDER_TYPE::BETWEEN;
    borderInfo.topSpace = getBorderSpace(formats, border, top);
    borderInfo.topPending |= borderInfo.topSpace > 0;
    borderInfo.leftSpace = getBorderSpace(formats, border, BORDER_TYPE::LEFT);
    borderInfo.bottomSpace = getBorderSpace(formats, border, BORDER_TYPE::BOTTOM);
    borderInfo.rightSpace = getBorderSpace(formats, border, BORDER_TYPE::RIGHT);
}

void LayoutUtils::AdjustParagraphBottomBorderLine(ParagraphLayout* paragraph, DIRECTION direction,
                                                  float& x, float& y, float bottomSpace) {
    if (!paragraph || bottomSpace <= 0)
        return;
    // The paragraph grows and the cursor follows by the same amount: 45 moves y from 1000 to 1045,
    // or x from 5000 to 4955 where lines stack from right to left.
    paragraph->Extend(bottomSpace);
    if (IsRightToLeftStack(direction))
        x -= bottomSpace;
    else if (TextDirectionValue::IsVertical(direction))
        x += bottomSpace;
    else
        y += bottomSpace;
}

void LayoutUtils::HandleParagraphShade(ParagraphContext&, ParagraphLayout* paragraph,
                                       const ParagraphContext::ParagraphIndentInfo& indentInfo,
                                       ParagraphContext::ParagraphShadeInfo& shadeInfo,
                                       int shadeIndex, DIRECTION direction) {
    const bool joins =
        shadeIndex >= 0 && shadeInfo.index >= 0 &&
        indentInfo.left + indentInfo.firstLine == shadeInfo.left + shadeInfo.firstLine &&
        indentInfo.right == shadeInfo.right && mayJoin(*paragraph, direction);
    // The paragraph above learns only now whether its shade goes on, and both sides of the seam
    // get the same answer.
    if (shadeInfo.lastParagraph)
        shadeInfo.lastParagraph->SetFlag(ParagraphLayout::CONTINUES_SHADE, joins);
    paragraph->SetFlag(ParagraphLayout::HAS_SHADE, shadeIndex >= 0);
    paragraph->SetFlag(ParagraphLayout::JOINS_SHADE, joins);
    if (shadeIndex < 0) {
        shadeInfo = {};
    } else if (!joins) {
        shadeInfo = {shadeIndex, indentInfo.left, indentInfo.right, indentInfo.firstLine, nullptr};
    }
}

void LayoutUtils::ApplySpacingAfter(ParagraphContext& context,
                                    const qro_write_filter::ParagraphFormatResolver& next) {
    ParagraphContext::PreviousParagraph& previous = context.previousParagraph;
    if (!previous.layout || previous.layout->GetSpaceAfter() <= 0)
        return;
    const bool sameStyle = previous.contextualSpacing && next.IsContextualSpacing() &&
                           previous.styleIndex == next.GetStyleIndex();
    // Asking for a numbering index of at least 0 keeps two paragraphs without a list from counting
    // as members of the same one.
    const bool sameList = previous.numberingIndex >= 0 && next.IsSpacingBeforeAuto() &&
                          previous.numberingIndex ==
                              next.GetNumberingRefIndex(
                                  context.GetDocument().GetNumberingManager().GetNumberingRefs());
    if (!sameStyle && !sameList)
        return;

    // The cursor already stands behind the space, so it goes back against the flow: 200 taken away
    // brings y from 5200 to 5000 and raises a remaining 800 to 1000.
    const float space = previous.layout->RemoveSpaceAfter();
    const bool upright = TextDirectionValue::IsVertical(previous.direction);
    if (float* cursor = upright ? previous.x : previous.y)
        *cursor += IsRightToLeftStack(previous.direction) ? space : -space;
    if (previous.remaining)
        *previous.remaining += space;
    previous.layout = nullptr;
    previous.x = previous.y = previous.remaining = nullptr;
}

// Reads the next paragraph's format from the context's resolver, which therefore has to stand on
// the new paragraph by now.
void LayoutUtils::ApplySpacingAfter(ParagraphContext& context) {
    ApplySpacingAfter(context, context.GetFormatResolver().GetParagraphResolver());
}

void LayoutUtils::ForgetParagraph(ParagraphContext& context, const ParagraphLayout& paragraph) {
    // The group itself stays open, so a following paragraph may still join it; without a last
    // paragraph, closing it draws no lower edge.
    if (context.borderInfo.lastParagraph == &paragraph)
        context.borderInfo.lastParagraph = nullptr;
    if (context.shadeInfo.lastParagraph == &paragraph)
        context.shadeInfo.lastParagraph = nullptr;
    if (context.previousParagraph.layout == &paragraph)
        context.previousParagraph.layout = nullptr;
}

bool LayoutUtils::IsFirstLine(const LineContext& context, const qro_text::ParagraphNode& paragraph,
                              int position, int paragraphStart) {
    if (paragraph.GetChildCount() == 0)
        return false;
    // The first line is the one behind the breaks at the start.
    int skipped = 0;
    // A break takes one position. With a page break at 100 and a section break at 101, the first
    // line begins at 102. In a cell nothing is skipped.
    if (!context.inCell) {
        const auto getType = [&](int index) {
            const qro_text::Node* run = paragraph.GetChildNode(index);
            return run ? run->GetNodeType() : qro_text::NODE_NONE;
        };
        switch (getType(0)) {
            case qro_text::NODE_PAGE_BREAK:
                skipped = getType(1) == qro_text::NODE_SECTION_BREAK ? 2 : 1;
                break;
            case qro_text::NODE_COLUMN_BREAK:
            case qro_text::NODE_SECTION_BREAK:
                skipped = 1;
                break;
            default:
                break;
        }
    }
    return position == paragraphStart + skipped;
}

const TabsInfo* LayoutUtils::GetTabsInfo(LineContext& context, const qro_text::Node& paragraph) {
    const int format = paragraph.GetFormatIndex();
    if (format < 0)
        return nullptr;
    ParagraphTabsCacheManager& cache = context.GetTabsCache();
    if (const TabsInfo* known = cache.GetDocumentTabsInfo(format))
        return known;
    auto info = std::make_unique<TabsInfo>();
    // The paragraph supplies just the cache key; the tabs come from the resolver, which has to
    // hold the format of the same paragraph.
    context.GetFormatResolver().GetParagraphResolver().ResolveTabs(*info, false);
    const TabsInfo* const result = info.get();
    cache.PutDocumentTabsInfo(format, *info.release());
    return result;
}

const TabsInfo* LayoutUtils::GetTabsInfoForTable(LineContext& context,
                                                 const qro_write::TableNode& table,
                                                 const qro_text::Node& paragraph) {
    const int format = paragraph.GetFormatIndex();
    if (format < 0)
        return nullptr;
    ParagraphTabsCacheManager& cache = context.GetTabsCache();
    // The table is part of the key, so one format index can have different tabs in different
    // tables.
    if (const TabsInfo* known = cache.GetTableTabsInfo(table, format))
        return known;
    auto info = std::make_unique<TabsInfo>();
    context.GetFormatResolver().GetParagraphResolver().ResolveTabs(*info, false);
    const TabsInfo* const result = info.get();
    cache.PutTableTabsInfo(table, format, *info.release());
    return result;
}

void LayoutUtils::AdjustTabContentPosition(TabInfo& tab, float& x) {
    using qro_write::TabValue;
    if (!tab.pendingTab)
        return;
    const auto stop = static_cast<float>(tab.pendingTab->GetPosition());
    // The text runs from contentStart to x and is shifted once its width is known. From 1000 to
    // 1600, with a stop at 3000 and an origin of 0, RIGHT moves x by 1400 to 3000 and CENTER by
    // 1700 to 3300.
    const float width = x - tab.contentStart + tab.nextItemsWidth;
    float before = width;  // the part of the text that stands in front of the stop
    switch (tab.pendingTab->GetAlignment()) {
        case TabValue::CENTER:
            before = width / 2;
            break;
        case TabValue::RIGHT:
            break;
        case TabValue::DECIMAL:
            // With a decimal position of 1400 in the same text, 400 stand in front of the stop and
            // x moves by 1600. Without one the text is aligned as for RIGHT.
            if (tab.decimalPosition >= 0)
                before = tab.decimalPosition - tab.contentStart;
            break;
        default:
            return;
    }
    // Text behind the stop rather moves to the left than past the margin.
    before += std::max(width - before - (tab.rightLimit - stop), 0.0f);
    // With CENTER and a right limit of 3100, before has grown from 300 to 500, so the text ends at
    // the limit. Text that needs more than the distance stays where it is, as x never moves back.
    const float distance = stop - tab.contentStart - tab.origin;
    if (before < distance)
        x += distance - before;
    tab.pendingTab.reset();
    tab.decimalPosition = -1;
    tab.contentStart = 0;
    tab.nextItemsWidth = 0;
}

void LayoutUtils::ChangeLayoutToRTL(qro_ctrl::AbstractLayout& layout, DIRECTION direction,
                                    float width, float height) {
    const FlowAxis axis(direction);
    const float length = axis.IsUpright() ? height : width;
    // Mirrors the place within the line: in a length of 9000, a layout of 2000 at 500 goes to
    // 6500. A second call would bring it back.
    axis.SetPosition(layout, length - axis.GetLength(layout) - axis.GetPosition(layout));
}

int LayoutUtils::GetValidFrameIndex(LineContext& context,
                                    const qro_write_filter::ParagraphFormatResolver& resolver,
                                    int previousIndex) {
    const auto& frames = context.GetFormatManager().GetFrames();
    const int index = resolver.ResolveFrameIndex(context.GetFormatManager().GetFrames());
    if (index < 0 || !frames.Get(index)->IsValid())
        return -1;
    // The order matters, as a negative previousIndex must not reach Get. A frame that attaches to
    // the previous one takes over its index, so an attachable 5 after 3 gives 3.
    if (index == previousIndex || previousIndex < 0 || !frames.Get(previousIndex)->IsValid())
        return index;
    return frames.Get(index)->IsAttachable(*frames.Get(previousIndex)) ? previousIndex : index;
}

}  // namespace qro_write_ctrl

/*
 * Lays out one page: size and margins, border, header and footer, then the sections in the body
 * area that these leave. A floating table cut off on the previous page goes on first, and can take
 * the page for itself. SectionFlow then stacks sections and starts the page again when floating
 * objects change the room of text that is placed already. For that it goes back to the state of
 * the context at the start of the page, while the floating objects stay known to the page and the
 * line splitter. At the end, objects anchored behind the page's last text are removed, as they
 * belong to a later page.
 */
#include "write/ctrl/layout/pages/PageLayout.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>
#include <optional>
#include <utility>

#include "base/ScopedValue.h"
#include "ctrl/layout/LayoutScanner.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/NoteState.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Document.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::AnchorValue;
using qro_write::SectionProperties;

namespace {

using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

DIRECTION getTextDirection(const SectionProperties& properties) {
    return static_cast<DIRECTION>(properties.GetTextDirection());
}

// The place of a usable header or footer: its column.
const qro_ctrl::AbstractLayout* getContent(const PageLayout::HeaderFooterInfo* info) {
    const PageLayout* layout = info ? info->GetLayout() : nullptr;
    // An unused header or footer holds a placeholder and must not push the body away, so it counts
    // as none.
    if (!layout || layout->HasFlag(PageLayout::EMPTY_HEADER_FOOTER))
        return nullptr;
    return layout->GetChild(0);
}

// Tells which objects the page keeps within its limits on the sides. A shape counts if it is in
// the content layer and hangs on a paragraph vertically or on a column horizontally. Frames count
// in general, tables don't.
bool isHeldInside(const FloatingLayout& layout) {
    switch (layout.GetType()) {
        case qro_ctrl::LayoutType::FLOATING_SHAPE:
            return layout.IsContentLayer() && (layout.GetVAnchor() == AnchorValue::PARAGRAPH ||
                                               layout.GetHAnchor() == AnchorValue::COLUMN);
        case qro_ctrl::LayoutType::FLOATING_FRAME:
            return true;
        default:
            return false;
    }
}

}  // namespace

// Places sections on a page below each other, until one of them doesn't end on it. The whole page
// is redone when a floating object turns up above text that is placed already.
class PageLayout::SectionFlow {
public:
    // start_ copies what the layout of sections changes in the context, so the flow must be made
    // before the first section is laid out.
    SectionFlow(PageLayout& page, LayoutContext& context, IWriteParagraphReader& reader,
                qro_write::SectionNode* section, int position, const BodyArea& body)
        : page_(page),
          context_(context),
          reader_(reader),
          section_(section),
          start_{position, context.afterBreak, context.pendingCrossTable, NoteState(context)},
          position_(position),
          body_(body),
          top_(body.top),
          remaining_(body.height) {}

    // Repeats PlaceSections until it gives a usable result. After a restart, objects may still
    // move in the attempts up to number 20, counted from 0; from 21 on they are told to stop
    // following their text. If the text has left the page entirely, the next attempt runs with a
    // null wrapping list, and its result is taken even if the page stays empty.
    LayoutResult Run() {
        // Each attempt gives at least one more floating object its place, so this is never reached;
        // if it were, text would run through the objects rather than layout go on for ever.
        constexpr int MAXIMUM_ATTEMPTS = 250;
        std::optional<LineSplitter::ListScope> withoutWrapping;
        // Text and objects can also chase each other.
        constexpr int LAST_MOVES = 20;
        for (int attempt = 0;; ++attempt) {
            if (attempt == MAXIMUM_ATTEMPTS)
                withoutWrapping.emplace(context_.lineSplitter, nullptr);
            const std::optional<LayoutResult> result = PlaceSections();
            if (result && (withoutWrapping || !IsStuck(*result)))
                return *result;
            if (result)
                withoutWrapping.emplace(context_.lineSplitter, nullptr);
            Restart();
            objectsMayMove_ = attempt < LAST_MOVES;
            for (FloatingLayout* layout : page_.GetOrderedLayouts()) {
                if (!objectsMayMove_)
                    layout->StopFollowingText();
            }
        }
    }

private:
    struct PageStart {
        int position;
        bool afterBreak;
        CrossTableLayoutRef* pendingCrossTable;
        NoteState notes;
    };

    // Whether all text has left the page. It would leave the next one for the same reason.
    bool IsStuck(LayoutResult result) const {
        return result == RESULT_NO_ROOM && page_.IsEmptyPage();
    }

    // Puts page and context back to where the flow began. pendingFloatingTable isn't part of the
    // saved start: Layout goes on to the sections only once the table from the previous page is
    // finished, so a value found here comes from the failed attempt.
    void Restart() {
        page_.RemoveAll();
        start_.notes.Restore(context_);
        context_.afterBreak = start_.afterBreak;
        context_.pendingCrossTable = start_.pendingCrossTable;
        context_.pendingFloatingTable = nullptr;
        context_.ResetParagraphs();
        context_.pageStart = true;
        context_.stopAfterLine = false;
        position_ = start_.position;
        top_ = body_.top;
        remaining_ = body_.height;
        SortFloatingLayouts();
    }

    // Stable, so that objects that compare equal keep their order and attempts don't differ
    // without need. There is no list when wrapping is switched off.
    void SortFloatingLayouts() {
        if (auto* list =
                context_.lineSplitter ? context_.lineSplitter->TopFloatingLayoutList() : nullptr)
            std::stable_sort(list->begin(), list->end(), IsFurtherLeft);
    }

    // None when the page has to be laid out again.
    std::optional<LayoutResult> PlaceSections() {
        qro_write::SectionNode* node = section_;
        while (true) {
            // Taken before the section is laid out, since balancing and making room for notes lay
            // out the same section again and must not count its notes twice.
            const NoteState notes(context_);
            const bool pageStart = context_.pageStart;
            context_.sectionBreakHold = false;
            auto section = std::make_unique<SectionLayout>(*node);
            ApplySideMargins(LayoutUtils::GetSectionProperties(node));
            // ApplySideMargins has just set this margin, so the two calls can't be swapped.
            section->SetX(context_.anchors.Top()->leftMargin);
            section->SetY(top_);
            LayoutResult result = LayoutSection(*section, width_, remaining_);
            if (result == RESULT_REDO_PAGE)
                return std::nullopt;
            if (result == RESULT_NO_ROOM && BringsNotesBelowOthers(*section))
                result = MakeRoomForEarlierNotes(*section, notes, pageStart);
            if (result == RESULT_NO_ROOM || result == RESULT_PAGE_BREAK) {
                // The page ends here. An object anchored at or behind the end of the text is on
                // the wrong page, and text may have wrapped around it. For a section at 100 with
                // size 40, that means anchors from 140 on. If the page has to be redone, the
                // earliest of them is left in the context for the next attempt.
                page_.RemoveOverflowedFloatingLayout(context_);
                const int end = position_ + section->GetSize();
                if (FloatingLayout* layout = page_.FindOverflowedFloatingLayout(context_, end)) {
                    context_.overflowedFloatingLayout = layout;
                    return std::nullopt;
                }
                page_.AddChild(section.release());
                CollectFootNotes();
                return result;
            }

            qro_write::SectionNode* next = nullptr;
            bool staysOnPage = false;
            if (result == RESULT_SECTION_BREAK) {
                // The next section starts right behind the text just placed. If there is none, the
                // document ends. If it can't share the page, the break is returned and the caller
                // starts a new page.
                next = FindSection(position_ + section->GetSize());
                if (!next) {
                    result = RESULT_END;
                } else if (CanFollow(*next, *section)) {
                    // Columns were filled one after the other down to the end of the page. They
                    // are evened out now that another section is to start below them.
                    if (section->GetColumnCount() > 1 && !section->HasSingleLayout())
                        result = Balance(*section, notes, pageStart);
                    if (result == RESULT_REDO_PAGE)
                        return std::nullopt;
                    if (HasNotesAtPageEnd(*section)) {
                        // Notes stay at the bottom of the page, so the next section starts right
                        // below the text but has less room. With 10000 left, text of 3000 and
                        // notes of 800, it starts 3000 further down and gets 6200.
                        section->SetHeight(section->GetHeightWithoutFootNotes());
                        remaining_ -= section->GetFootNotesHeight();
                    } else {
                        section->SetHeight(section->GetContentHeight());
                    }
                    // Balancing can end with another result, for instance when the text doesn't
                    // fit even at full height. Then the page ends after this section.
                    staysOnPage = result == RESULT_SECTION_BREAK;
                }
            }
            position_ += section->GetSize();
            remaining_ -= section->GetHeight();
            top_ += section->GetHeight();
            page_.AddChild(section.release());
            context_.borderInfo.index = -1;
            // With less than one unit left, another section couldn't place anything, so the break
            // is passed on.
            if (!staysOnPage || remaining_ < 1) {
                CollectFootNotes();
                return result;
            }
            context_.afterBreak = false;  // its first paragraph may ask for another page
            node = next;
        }
    }

    // Sections that share a page keep their own.
    void ApplySideMargins(const SectionProperties& properties) {
        AnchorInfo& anchor = *context_.anchors.Top();
        anchor.leftMargin = std::abs(static_cast<float>(properties.GetLeftMargin()));
        if (!context_.GetDocument().GetDocProperties().GetGutterAtTop())
            anchor.leftMargin += static_cast<float>(properties.GetGutter());
        anchor.rightMargin = std::abs(static_cast<float>(properties.GetRightMargin()));
        anchor.textWidth = width_ = page_.GetWidth() - anchor.leftMargin - anchor.rightMargin;
    }

    // Height can be less than the room left, as when columns are balanced, so remaining_ is passed
    // as well. The section counts as the first of the page as long as the page has no children, so
    // it must be added after its layout.
    LayoutResult LayoutSection(SectionLayout& section, float width, float height) {
        return section.Layout(context_, reader_, position_, page_.GetChildCount() == 0, width,
                              height, remaining_);
    }

    qro_write::SectionNode* FindSection(int position) const {
        if (position >= static_cast<int>(page_.body_.GetSize()))
            return nullptr;
        return static_cast<qro_write::SectionNode*>(
            page_.body_.GetChildNode(position, qro_text::NODE_SECTION));
    }

    // Whether the next section may start below this one.
    bool CanFollow(const qro_write::SectionNode& next, const SectionLayout& section) const {
        // Sections share a page if the next one is continuous and agrees in page size and text
        // direction, and no column break or hold is in the way. Margins may differ.
        // footNoteBuilder can be used without a check below, because HasNotesAtPageEnd is false
        // when it is null.
        const SectionProperties& properties = LayoutUtils::GetSectionProperties(&next);
        if (properties.GetSectionType() != SectionProperties::CONTINUOUS ||
            context_.columnBreakEnded || context_.sectionBreakHold ||
            getTextDirection(properties) != page_.GetTextDirection() ||
            static_cast<float>(properties.GetPageWidth()) != page_.GetWidth() ||
            static_cast<float>(properties.GetPageHeight()) != page_.GetHeight())
            return false;
        // The next section has the room above notes at the bottom of the page.
        return !HasNotesAtPageEnd(section) || (!context_.footNoteBuilder->HasUnfinishedNotes() &&
                                               !IsRightToLeftStack(page_.GetTextDirection()));
    }

    // Notes placed beneath the text move with their section and need no care here. Without a
    // builder or a note format, the answer is no.
    bool HasNotesAtPageEnd(const SectionLayout& section) const {
        const FootNoteLayoutBuilder* builder = context_.footNoteBuilder;
        return !section.GetFootNoteLayouts().empty() && builder && builder->GetNoteFormat() &&
               builder->GetNoteFormat()->GetPosition() != qro_write::NoteFormat::BENEATH_TEXT;
    }

    // Whether notes of earlier sections wait for a place at the bottom of the page, while the text
    // of the columns leaves none above the notes of this section.
    bool BringsNotesBelowOthers(const SectionLayout& section) const {
        return section.GetColumnCount() > 1 && HasNotesAtPageEnd(section) &&
               !qro_text::TextDirectionValue::IsVertical(page_.GetTextDirection()) &&
               page_.GetOrderedLayouts().empty() && HasEarlierNotes() &&
               section.GetHeightWithoutFootNotes() > remaining_ - section.GetFootNotesHeight();
    }

    bool HasEarlierNotes() const {
        for (int index = 0; index < page_.GetChildCount(); ++index) {
            if (HasNotesAtPageEnd(*static_cast<SectionLayout*>(page_.GetChild(index))))
                return true;
        }
        return false;
    }

    // Ends the text of all columns above the highest notes, unless that takes much of the page.
    LayoutResult MakeRoomForEarlierNotes(SectionLayout& section, const NoteState& notes,
                                         bool pageStart) {
        constexpr int MAXIMUM_ATTEMPTS = 4;
        constexpr float LARGEST_SHARE = 1 / 3.0f;
        const auto layoutAgain = [&](float textBottom) {
            section.RemoveAll();
            notes.Restore(context_);
            // Earlier notes mean that this isn't the first section of the page, so it doesn't go
            // on with a table from the previous one.
            context_.pendingCrossTable = nullptr;
            context_.pageStart = pageStart;
            context_.afterBreak = page_.GetChildCount() == 0;
            section.SetTextBottom(textBottom);
            return LayoutSection(section, width_, remaining_);
        };
        float notesHeight = 0;
        for (int attempt = 0; attempt < MAXIMUM_ATTEMPTS; ++attempt) {
            // Lines that move to another column take their notes along.
            notesHeight = std::max(notesHeight, section.GetFootNotesHeight());
            if (notesHeight > remaining_ * LARGEST_SHARE)
                break;
            if (layoutAgain(remaining_ - notesHeight) == RESULT_NO_ROOM &&
                !BringsNotesBelowOthers(section))
                return RESULT_NO_ROOM;
        }
        return layoutAgain(std::numeric_limits<float>::infinity());
    }

    // The last section of the page takes the notes at its end from those before.
    void CollectFootNotes() {
        const int last = page_.GetChildCount() - 1;
        std::vector<SectionLayout*> earlier;
        for (int index = 0; index < last; ++index) {
            auto* section = static_cast<SectionLayout*>(page_.GetChild(index));
            if (HasNotesAtPageEnd(*section))
                earlier.push_back(section);
        }
        if (!earlier.empty()) {
            static_cast<SectionLayout*>(page_.GetChild(last))
                ->TakeFootNotes(earlier, body_.top + body_.height);
        }
    }

    // Spreads a section that ends on the page evenly over its columns.
    LayoutResult Balance(SectionLayout& section, const NoteState& notes, bool pageStart) {
        constexpr float DEFAULT_HEIGHT = 240;
        constexpr int MAXIMUM_RESTARTS = 50;
        int restartCount = 0;
        const DIRECTION direction = page_.GetTextDirection();
        const bool sideBySideUpright = IsRightToLeftStack(direction);
        const float limit = sideBySideUpright ? width_ : remaining_;
        // At least 1, or the extent might not grow and the loop wouldn't end.
        const float step = std::max(LayoutUtils::GetBalancedIncreseHeight(section), 1.0f);
        float extent = LayoutUtils::GetBalancedSectionHeight(page_, section,
                                                             section.GetColumnCount(), direction);
        if (!std::isfinite(extent) || extent < 0)
            extent = DEFAULT_HEIGHT;
        extent = std::min(extent, limit);

        while (true) {
            // The first section of the page may begin with the rest of a table from the previous
            // page. An earlier try has changed the context, so this is set again for each one.
            if (page_.GetChildCount() == 0)
                context_.pendingCrossTable = start_.pendingCrossTable;
            else
                context_.pendingCrossTable = nullptr;
            section.RemoveAll();
            // Objects are released once per extent. After a restart with the same extent they keep
            // the places just found, which the restart was made for.
            if (restartCount == 0)
                ReleaseFloatingLayouts();
            notes.Restore(context_);
            context_.pageStart = pageStart;
            context_.afterBreak = page_.GetChildCount() == 0;
            const LayoutResult result = sideBySideUpright
                                            ? LayoutSection(section, extent, remaining_)
                                            : LayoutSection(section, width_, extent);
            // Objects follow their text into other columns, and the section makes room for them
            // there. Starting the page again would move them back.
            if (result == RESULT_REDO_PAGE && ++restartCount < MAXIMUM_RESTARTS) {
                SortFloatingLayouts();
                continue;
            }
            // A column break that has come into the last column would start a page.
            if ((result != RESULT_NO_ROOM && result != RESULT_COLUMN_BREAK) || extent >= limit)
                return result;
            // A new extent gets a full count of restarts.
            extent = std::min(extent + step, limit);
            restartCount = 0;
        }
    }

    // The objects of the section may find new places in columns of another height.
    void ReleaseFloatingLayouts() {
        if (!objectsMayMove_)
            return;
        // A copy, as removing an object changes the page's own list.
        const FloatingLayoutList layouts = page_.GetOrderedLayouts();
        for (FloatingLayout* layout : layouts) {
            layout->ResetMoveCount();
            const bool isSplit = layout->GetType() == qro_ctrl::LayoutType::FLOATING_TABLE &&
                                 static_cast<FloatingTableLayout*>(layout)->IsCrossed();
            if (isSplit && layout->GetPos() >= position_)
                page_.RemoveFloatingLayout(context_, *layout);
        }
    }

    PageLayout& page_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    qro_write::SectionNode* const section_;
    // What Restart goes back to; it must not follow the progress of the flow.
    const PageStart start_;
    // Where the section being placed starts in the document. Moves on when a section is finished.
    int position_;
    const BodyArea body_;
    // Upper edge of the next section on the page.
    float top_;
    // Height left for the next section. Notes at the bottom are taken off as well, so top_ and
    // remaining_ together can end above the body's bottom.
    float remaining_;
    float width_ = 0;  // between the side margins of the section
    // Cleared after too many restarts; balancing then leaves the objects where they are.
    bool objectsMayMove_ = true;
};

PageLayout::PageLayout(qro_write::BodyNode& body, bool blank, bool headerFooterPage,
                       bool afterBreak)
    : FloatingContainerLayout(1), body_(body), flags_(0) {
    SetFlag(BLANK, blank);
    SetFlag(HEADER_FOOTER_PAGE, headerFooterPage);
    SetFlag(ENDED_BY_BREAK, afterBreak);
}

// The frames belong to this class and would be destroyed before the base gets to its children, so
// the children go first.
PageLayout::~PageLayout() {
    // Columns look at the frames that they list.
    FloatingContainerLayout::RemoveAll();
}

// Without children, as on a blank page, the position comes from the start given to Layout.
int PageLayout::GetPos() const {
    return GetChildCount() > 0 ? FloatingContainerLayout::GetPos() : startPosition_;
}

// A blank page has no text of its own to measure, so its size is kept separately.
int PageLayout::GetSize() const {
    return HasFlag(BLANK) ? blankSize_ : FloatingContainerLayout::GetSize();
}

qro_text::Node* PageLayout::GetNode() const {
    return &body_;
}

// Goes from the header through the body to the footer. Frames are held by this class, so the base
// doesn't reach them.
void PageLayout::ScanChildren(qro_ctrl::LayoutScanner& scanner) {
    if (headerInfo_ && headerInfo_->GetLayout())
        headerInfo_->GetLayout()->Scan(scanner);
    FloatingContainerLayout::ScanChildren(scanner);
    for (const auto& [position, frame] : floatingFrames_)
        frame->Scan(scanner);
    if (footerInfo_ && footerInfo_->GetLayout())
        footerInfo_->GetLayout()->Scan(scanner);
}

float PageLayout::GetContentHeight() const {
    return GetHeight() - (topMargin_ + bottomMargin_);
}

float PageLayout::GetContentWidth() const {
    return GetWidth() - (leftMargin_ + rightMargin_);
}

// The header and footer are pages as well and add their own objects by the same method. The list
// gets plain pointers, which the layouts still own.
void PageLayout::FindContentFloatingLayoutList(FloatingLayoutList& list) const {
    FloatingContainerLayout::FindContentFloatingLayoutList(list);
    for (const HeaderFooterInfo* info : {headerInfo_.get(), footerInfo_.get()}) {
        if (info && info->GetLayout())
            info->GetLayout()->FindContentFloatingLayoutList(list);
    }
    for (const auto& [position, frame] : floatingFrames_)
        list.push_back(frame.get());
}

void PageLayout::AddFloatingShapeLayout(qro_write::ShapeNode& node, FloatingShapeLayout* layout) {
    layout->SetInHeaderFooter(HasFlag(HEADER_FOOTER_PAGE));
    FloatingContainerLayout::AddFloatingShapeLayout(node, layout);
}

void PageLayout::AddFloatingTableLayout(qro_write::TableNode& node, FloatingTableLayout* layout) {
    layout->SetInHeaderFooter(HasFlag(HEADER_FOOTER_PAGE));
    FloatingContainerLayout::AddFloatingTableLayout(node, layout);
}

// Takes ownership and replaces a frame at the same position. The layout must not be the one held
// there, since that is deleted first.
void PageLayout::SetFloatingFramelayout(int position, FloatingFrameLayout* layout) {
    layout->SetInHeaderFooter(HasFlag(HEADER_FOOTER_PAGE));
    RemoveFloatingFrameLayout(position);
    floatingFrames_[position].reset(layout);
    AddOrderedLayoutInfo(*layout);
}

FloatingFrameLayout* PageLayout::GetFloatingFrameLayout(int position) const {
    const auto found = floatingFrames_.find(position);
    return found != floatingFrames_.end() ? found->second.get() : nullptr;
}

void PageLayout::RemoveFloatingFrameLayout(int position) {
    const auto found = floatingFrames_.find(position);
    if (found == floatingFrames_.end())
        return;
    // The ordered list has a plain pointer to the frame, so it has to let go before the map
    // destroys it.
    RemoveOrderedLayoutInfo(*found->second);
    floatingFrames_.erase(found);
}

// One by one, so that the ordered list is kept in step with the map.
void PageLayout::RemoveFloatingFrameLayouts() {
    while (!floatingFrames_.empty())
        RemoveFloatingFrameLayout(floatingFrames_.begin()->first);
}

bool PageLayout::IsLeftLimit(const FloatingLayout& layout) const {
    return isHeldInside(layout);
}

bool PageLayout::IsRightLimit(const FloatingLayout& layout) const {
    return isHeldInside(layout);
}

bool PageLayout::IsTopLimit(const FloatingLayout& layout) const {
    return isHeldInside(layout);
}

// Tables carry their own setting for the bottom, which goes on to the next piece when they are
// split. On the other sides they aren't limited.
bool PageLayout::IsBottomLimit(const FloatingLayout& layout) const {
    if (layout.GetType() == qro_ctrl::LayoutType::FLOATING_TABLE)
        return layout.GetBottomLimited();
    return isHeldInside(layout);
}

SectionLayout* PageLayout::GetLastSectionLayout() const {
    // The child of a header or footer page is a column and must not be cast to a section.
    if (HasFlag(HEADER_FOOTER_PAGE))
        return nullptr;
    return static_cast<SectionLayout*>(GetChild(GetChildCount() - 1));
}

// An empty carry is stored as null, so a pointer that is set means that there is something in it.
void PageLayout::SetCarry(PassCarry carry) {
    carry_ = carry.IsEmpty() ? nullptr : std::make_unique<PassCarry>(std::move(carry));
}

// Size alone isn't enough: a section can have layouts that add nothing to the size, and a floating
// table can stand on the page without text. Either makes the page count as used.
bool PageLayout::IsEmptyPage() const {
    if (GetSize() > 0 || !GetFloatingTableLayouts().empty())
        return false;
    for (int index = 0; index < GetChildCount(); ++index) {
        if (GetChild(index)->GetType() != qro_ctrl::LayoutType::SECTION)
            continue;
        const auto& section = static_cast<const SectionLayout&>(*GetChild(index));
        if (section.HasChildLayout())
            return false;
    }
    return true;
}

// Keeps a pointer to the properties, which a later update of header and footer reads again, so
// they have to outlive the page's use of it. The gutter counts on one side: one of 300 is added
// either above the text or to its left, the other value being 0.
void PageLayout::ApplySectionProperties(const LayoutContext& context,
                                        const SectionProperties& properties) {
    sectionProperties_ = &properties;
    SetWidth(static_cast<float>(properties.GetPageWidth()));
    SetHeight(static_cast<float>(properties.GetPageHeight()));
    // A negative margin only tells that the header may not push the text down.
    leftMargin_ = std::abs(static_cast<float>(properties.GetLeftMargin()));
    topMargin_ = std::abs(static_cast<float>(properties.GetTopMargin()));
    rightMargin_ = std::abs(static_cast<float>(properties.GetRightMargin()));
    bottomMargin_ = std::abs(static_cast<float>(properties.GetBottomMargin()));
    gutter_ = static_cast<float>(properties.GetGutter());
    const bool atTop = context.GetDocument().GetDocProperties().GetGutterAtTop();
    topGutter_ = atTop ? gutter_ : 0;
    leftGutter_ = atTop ? 0 : gutter_;
}

// The first page here is the one on which the section starts, whatever its number. If the border
// isn't shown, the border fields are left untouched.
void PageLayout::ApplyBorder(const SectionProperties& properties, bool sectionStartsHere) {
    const int display = properties.GetPageBorderDisplay();
    const bool shown = display == SectionProperties::ALL_PAGES ||
                       (display == SectionProperties::FIRST_PAGE && sectionStartsHere) ||
                       (display == SectionProperties::ALL_BUT_FIRST_PAGE && !sectionStartsHere);
    if (!shown)
        return;
    borderIndex_ = properties.GetPageBorder();
    borderOffsetFrom_ = properties.GetPageBorderOffsetFrom();
    borderDepth_ = properties.GetPageBorderDepth();
}

// Needs the header and footer to be laid out. The body starts below the margin with gutter or the
// header, whichever reaches further, and ends likewise above the margin or the footer.
PageLayout::BodyArea PageLayout::MeasureBody() const {
    float top = topMargin_ + topGutter_;
    if (const qro_ctrl::AbstractLayout* header = getContent(headerInfo_.get()))
        top = std::max(top, header->GetY() + header->GetHeight());
    float reserve = bottomMargin_;
    if (const qro_ctrl::AbstractLayout* footer = getContent(footerInfo_.get()))
        reserve = std::max(reserve, GetHeight() - footer->GetY());

    // High headers and footers leave the body a few lines, and go on behind it.
    constexpr float LEAST_HEIGHT = 2000;
    const float ownTop = top - topMargin_ - topGutter_;
    const float ownBottom = reserve - bottomMargin_;
    // What the body lacks, but no more than header and footer take beyond the margins. On a page
    // of 10000 with margins of 1000, a header down to 5000 and a footer from 6000 leave 1000, so
    // 1000 is missing.
    const float missing =
        std::min(LEAST_HEIGHT - (GetHeight() - top - reserve), ownTop + ownBottom);
    if (missing > 0) {
        // Both give back in proportion: 1000 of 4000 + 3000 moves the top from 5000 to about 4429
        // and the reserve from 4000 to about 3571, which leaves 2000. The sum can't be 0 here, as
        // missing would be 0 then.
        const float share = missing / (ownTop + ownBottom);
        top -= ownTop * share;
        reserve -= ownBottom * share;
    }
    return {top, GetHeight() - top - reserve, reserve};
}

// Margins are relative to the page, while columnX, paragraphY and lineY include the origin, so the
// origin of the page must be on the stack already. Column and paragraph begin as the whole text
// area.
AnchorInfo PageLayout::MakeAnchorInfo(const LayoutContext& context, const BodyArea& body) const {
    const qro_graphics::Point origin = context.origins.Top();
    AnchorInfo anchor;
    anchor.originX = origin.x;
    anchor.originY = origin.y;
    anchor.leftMargin = leftMargin_ + leftGutter_;
    anchor.topMargin = body.top;
    anchor.rightMargin = rightMargin_;
    anchor.bottomMargin = body.bottomReserve;
    anchor.columnX = origin.x + anchor.leftMargin;
    anchor.paragraphY = origin.y + body.top;
    anchor.lineY = anchor.paragraphY;
    anchor.pageWidth = GetWidth();
    anchor.pageHeight = GetHeight();
    anchor.textWidth = GetContentWidth() - leftGutter_;
    anchor.textHeight = body.height;
    anchor.columnWidth = anchor.textWidth;
    return anchor;
}

// The order matters: the header and footer need the size and margins, and the body is measured
// from them. Without a section, the page gets its header and footer but no text, and the document
// ends.
LayoutResult PageLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                qro_write::SectionNode* section, int position, int pageNumber) {
    const SectionProperties& properties = LayoutUtils::GetSectionProperties(section);
    const int sectionIndex = section ? body_.GetIndexOfChild(section) : 0;
    const bool sectionStartsHere =
        !section || qro_text::NodeUtils::GetAbsStart(*section) == position;
    startPosition_ = position;
    context.pageNumber = pageNumber;
    context.isOddPage = IsOddPage();
    ApplySectionProperties(context, properties);
    ApplyBorder(properties, sectionStartsHere);
    SetTextDirection(getTextDirection(properties));
    InitHeaderFooter(context, properties, sectionIndex, pageNumber, sectionStartsHere, true);
    InitHeaderFooter(context, properties, sectionIndex, pageNumber, sectionStartsHere, false);
    if (!section)
        return RESULT_END;

    const auto origin = context.PushOrigin(GetX(), GetY());
    const auto container = context.containers.Push(this);
    const BodyArea body = MeasureBody();
    // Pushed by address. It is declared before the scope that pushes it, so it is popped before it
    // is destroyed.
    AnchorInfo anchorInfo = MakeAnchorInfo(context, body);
    const auto anchor = context.anchors.Push(&anchorInfo);
    context.pageBodyHeight = body.height < 0 ? -1 : body.height;

    // The rest of the table fills the page, so no text is placed and the next page goes on with
    // it.
    if (context.pendingFloatingTable && !ContinueFloatingTable(context, reader, body))
        return RESULT_NO_ROOM;

    // Has to be in place before SectionFlow runs, which sorts this list when it restarts.
    auto list = std::make_unique<LineSplitter::FloatingLayoutList>();
    FillContentFloatingLayoutList(*list);
    const LineSplitter::ListScope wrapping(context.lineSplitter, std::move(list));
    const LayoutResult result = SectionFlow(*this, context, reader, section, position, body).Run();
    // Cleaning up waits until the sections are on the page, since the end of its text is known
    // only then. Pack comes last, when no more objects are removed.
    RemoveOverflowedFloatingLayout(context);
    RemoveFloatingLayoutsFrom(context, GetPos() + GetSize());
    Pack();
    return result;
}

// Places the next piece of a table that was cut off and returns whether the table is finished. The
// pending table is taken out of the context first and put back, as the new piece, only if more
// remains.
bool PageLayout::ContinueFloatingTable(LayoutContext& context, IWriteParagraphReader& reader,
                                       const BodyArea& body) {
    FloatingTableLayout& previous = *std::exchange(context.pendingFloatingTable, nullptr);
    TableLayout& table = *previous.GetTableLayout();
    auto reference = std::make_unique<CrossTableLayoutRef>(
        table, static_cast<CrossTableLayoutRef*>(previous.GetReference()));
    {
        // The reader is shared with the text of the page, so it is cleared before and after the
        // table uses it.
        reader.Clear();
        const qro_filter::PushedNode node(context.GetFormatResolver(), &table.GetTableNode());
        reference->Reference(context, reader, std::max(body.height, 0.0f));
        reader.Clear();
    }
    // A piece that got no children isn't added, and the text goes on as if the table had ended.
    if (reference->GetChildCount() == 0)
        return true;
    // Asked before the reference is handed over to the new layout, after which the pointer here is
    // null.
    const bool complete = reference->IsComplete();
    auto* layout = new FloatingTableLayout(reference.release());
    layout->SetAllowOverlap(previous.AllowOverlap());
    layout->SetLeftIndent(previous.GetLeftIndent());
    layout->SetBottomLimited(previous.GetBottomLimited());
    // The piece keeps its horizontal place and starts at the top of the body.
    layout->SetX(previous.GetX());
    layout->SetY(body.top);
    AddFloatingTableLayout(table.GetTableNode(), layout);
    if (!complete)
        context.pendingFloatingTable = layout;
    return complete;
}

// Sorts out objects that the page's text doesn't reach, and returns the earliest if the page must
// be redone. When text ends at 500 and anchors lie at 560 and 620, the one at 620 is removed and
// the one at 560 is returned. If the page itself starts at 560, both are removed and null is
// returned.
FloatingLayout* PageLayout::FindOverflowedFloatingLayout(LayoutContext& context, int position) {
    if (!context.lineSplitter)
        return nullptr;
    // The text ends before the anchors of these. They are added in the order in which lines place
    // them, which isn't that of the text.
    FloatingLayoutList overflowed;
    std::ranges::copy_if(
        GetOrderedLayouts(), std::back_inserter(overflowed),
        [&](const FloatingLayout* layout) { return layout->GetPos() >= position; });
    if (overflowed.empty())
        return nullptr;
    FloatingLayout* earliest = *std::ranges::min_element(overflowed, {}, &FloatingLayout::GetPos);

    // Text that never met the objects stays as it is, and a page can't start before its first one.
    const bool redo = LayoutUtils::CheckLineSplitSupport(context) &&
                      earliest->GetPos() > startPosition_ &&
                      std::ranges::any_of(overflowed, &FloatingLayout::IsContentLayer);
    for (FloatingLayout* layout : overflowed) {
        // The earliest stays on the page, since the context refers to it during the next attempt;
        // RemoveOverflowedFloatingLayout takes it away later.
        if (redo && layout == earliest)
            LayoutUtils::ForgetFloatingLayout(context, *layout);
        else
            RemoveFloatingLayout(context, *layout);
    }
    return redo ? earliest : nullptr;
}

void PageLayout::RemoveOverflowedFloatingLayout(LayoutContext& context) {
    if (FloatingLayout* layout = context.overflowedFloatingLayout)
        RemoveFloatingLayout(context, *layout);
}

void PageLayout::RemoveFloatingLayoutsFrom(LayoutContext& context, int position) {
    // A copy again, because the loop removes from the page's list.
    const FloatingLayoutList layouts = GetOrderedLayouts();
    for (FloatingLayout* layout : layouts) {
        if (layout->GetPos() >= position)
            RemoveFloatingLayout(context, *layout);
    }
}

// The context lets go of the object while it still exists. After that it is removed by its key:
// the node for shapes and tables, the position for frames.
void PageLayout::RemoveFloatingLayout(LayoutContext& context, FloatingLayout& layout) {
    LayoutUtils::ForgetFloatingLayout(context, layout);
    switch (layout.GetType()) {
        case qro_ctrl::LayoutType::FLOATING_SHAPE:
            RemoveFloatingShapeLayout(static_cast<FloatingShapeLayout&>(layout).GetShapeNode());
            break;
        case qro_ctrl::LayoutType::FLOATING_TABLE:
            RemoveFloatingTableLayout(
                static_cast<FloatingTableLayout&>(layout).GetTableLayout()->GetTableNode());
            break;
        default:
            RemoveFloatingFrameLayout(layout.GetPos());
            break;
    }
}

// For text that is moved after its layout, as in a footer. Objects placed independently of the
// text stay where they are.
void PageLayout::MoveFloatingLayoutY(float dy) {
    for (FloatingLayout* layout : GetOrderedLayouts()) {
        if (layout->IsAnchoredToText())
            layout->SetY(layout->GetY() + dy);
    }
}

}  // namespace qro_write_ctrl

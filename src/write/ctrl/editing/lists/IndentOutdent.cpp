/*
 * Carries out indent and outdent on the selected paragraphs. Edit collects them and picks one of
 * three ways: paragraphs in shapes or not all in one list move by their own left indent, a
 * selection of cells or from the beginning of a list moves the indents of all levels of that list,
 * and other items change their level. IndentChange holds what these ways share during one command.
 * Formats, levels and references are changed as copies, registered, and then applied through the
 * edit of the scope, whose count tells in the end whether anything happened.
 */
#include "write/ctrl/editing/lists/IndentOutdent.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/editing/formats/ParagraphWalk.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/editing/lists/WholeList.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::NumberingFormat;
using qro_text::ParagraphFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_write::NumberingRef;

namespace {

// Where the numbers of a list stand, and what they may snap to. Twips.
struct ListPlace {
    // Where the text stands; the number starts numberWidth before it.
    int left = 0;
    int numberWidth = 0;
    // Has to be ascending, because both searches below are binary.
    std::vector<int> tabs;
    // One number tab is enough to keep MoveList from moving the list in. Moving out ignores it.
    bool hasNumberTab = false;

    // With left at 1200 and a number width of 400, the number starts at 800.
    int GetStart() const { return left - numberWidth; }
};

constexpr int STEP = 800;

// A tab less than STEP away wins, even if it lies beyond step. Next comes a multiple of STEP that
// is passed on the way, and otherwise the full step. Without tabs and with a step of 400, 500
// stops at 800 instead of 900, while 100 goes to 500.
int findPlaceFurtherIn(const ListPlace& place, int step) {
    const int start = place.GetStart();
    const auto tab = std::upper_bound(place.tabs.begin(), place.tabs.end(), start);
    if (tab != place.tabs.end() && *tab < start + STEP)
        return *tab;
    const int stop = (start + step) / STEP * STEP;
    return start < stop && stop < start + step ? stop : start + step;
}

// Takes the nearer of the last tab before the start and start - STEP, but nothing below 0. From
// 1000, a tab at 400 is taken, while one at 100 is too far and gives 200. From 500 without tabs
// the result is 0.
int findPlaceFurtherOut(const ListPlace& place) {
    const int start = place.GetStart();
    // The tab found here is the first at or behind the start, so the one before it is truly
    // further out. A tab at the start itself would keep the number where it is.
    const auto tab = std::lower_bound(place.tabs.begin(), place.tabs.end(), start);
    const int stop = start - STEP;
    return std::max(tab != place.tabs.begin() ? std::max(*std::prev(tab), stop) : stop, 0);
}

// Keeps references to the scope and to the vector of paragraphs, so both have to outlive it. The
// vector must not be empty, because the methods read its first entry unchecked.
class IndentChange {
public:
    IndentChange(EditScope& scope, const std::vector<ListParagraph>& paragraphs, bool isInward)
        : scope_(scope),
          session_(scope.GetSession()),
          document_(*session_.GetDocument()),
          numbering_(document_.GetNumberingManager()),
          paragraphs_(paragraphs),
          isInward_(isInward) {}

    // The sign is tested before the lookup, so a paragraph in no list ends the search and its
    // negative index never reaches GetReference.
    bool IsOneList() const {
        return std::all_of(paragraphs_.begin(), paragraphs_.end(), [this](const auto& paragraph) {
            return paragraph.reference >= 0 &&
                   GetReference(paragraph).GetInstanceIndex() ==
                       GetReference(paragraphs_.front()).GetInstanceIndex();
        });
    }

    // Call it only after IsOneList has returned true, since it looks up the reference of the first
    // paragraph without testing it.
    bool BeginsList(int storyId) const {
        const NumberingRef& first = GetReference(paragraphs_.front());
        const NumberingIns& list =
            *numbering_.GetNumberingInstances().Get(first.GetInstanceIndex());
        return first.GetLevel() == 0 && session_.GetNumberingContext(storyId)->GetOrder(
                                            list, paragraphs_.front().start, 0) == 0;
    }

    // Finds the next place for the number of the first selected item and shifts the left indents
    // of all levels by that distance. First line indents stay, so number and text keep their gap.
    void MoveList(const qro_write::Story& story) {
        const ListPlace place = FindPlace(story);
        if (isInward_ && place.hasNumberTab)
            return;
        constexpr int USUAL_NUMBER_WIDTH = 400;
        // A single paragraph asks for a full STEP. With several, the number width decides: 300
        // gives 300, 720 gives 320, and 1300 gives 800, since 900 is cut to STEP.
        const int step = paragraphs_.size() == 1 ? STEP
                         : place.numberWidth <= USUAL_NUMBER_WIDTH
                             ? place.numberWidth
                             : std::min(place.numberWidth - USUAL_NUMBER_WIDTH, STEP);
        const int target = isInward_ ? findPlaceFurtherIn(place, step) : findPlaceFurtherOut(place);
        MoveLevels(story.GetId(), target - place.GetStart());
    }

    // Each item moves one level from its own, so a selection across levels keeps its shape. An
    // item whose new level would not be valid stays as it is. The others lose their own indents in
    // SetNumbering and take those of the new level.
    void ChangeLevels() {
        for (const ListParagraph& paragraph : paragraphs_) {
            // A copy, because other paragraphs can refer to the same registered entry.
            NumberingRef reference = GetReference(paragraph);
            const int level = reference.GetLevel() + (isInward_ ? 1 : -1);
            if (!NumberingDef::IsLevel(level))
                continue;
            reference.SetLevel(level);
            const int changed = numbering_.GetNumberingRefs().Register(reference);
            // Without a number, it would leave the list.
            if (qro_write::GetNumberingLevelIndex(changed, document_) >= 0)
                SetNumbering(scope_, paragraph, changed, true);
        }
    }

    // The first paragraph sets the distance and the others follow by the same amount, so their
    // offsets last until one of them reaches 0. With a character width of 200, 1000 goes in to
    // 1200; if a list above stands at 1100, all move by 100 instead.
    void MoveParagraphs(const qro_write::Story& story) {
        const ListParagraph& first = paragraphs_.front();
        const float width = GetCharacterWidth();
        const float moved = static_cast<float>(first.leftIndent) + (isInward_ ? width : -width);
        int target = std::max(static_cast<int>(moved), 0);
        // Text stops where that of a list above it stands.
        const int above = FindIndentAbove(story, first.start);
        // Both comparisons are strict, so a paragraph that already stands level with the list
        // above is not held there and can move on.
        if (above > std::min(first.leftIndent, target) &&
            above < std::max(first.leftIndent, target))
            target = above;
        const int distance = target - first.leftIndent;
        // Without the second test, moving out could move a paragraph in: from -300 the target is
        // 0, which is a distance of +300.
        if (distance == 0 || (!isInward_ && first.leftIndent <= 0))
            return;
        for (const ListParagraph& paragraph : paragraphs_)
            SetIndent(paragraph, std::max(paragraph.leftIndent + distance, 0), width);
    }

private:
    const NumberingRef& GetReference(const ListParagraph& paragraph) const {
        return *numbering_.GetNumberingRefs().Get(paragraph.reference);
    }

    // Returns a copy that callers may change. A negative index means that there is no format yet,
    // and a default one is the start.
    ParagraphFormat GetFormat(int index) const {
        return index >= 0 ? *document_.GetFormatManager().GetParagraphFormats().Get(index)
                          : ParagraphFormat();
    }

    // The result is above 0 in every case, which SetIndent needs because it divides by it.
    float GetCharacterWidth() const {
        constexpr float DEFAULT = 200;
        const float width = GetDefaultCharWidth(document_, true);
        return width > 0 ? width : DEFAULT;
    }

    // Measures the first selected paragraph only, using resolved values and not just what its own
    // format sets.
    ListPlace FindPlace(const qro_write::Story& story) const {
        ListPlace place;
        const int start = paragraphs_.front().start;
        WalkParagraphs(document_, story, start, start,
                       [&](auto&, int, qro_write_filter::WriteFormatResolveHandler& resolver) {
                           const auto& formats = resolver.GetParagraphResolver();
                           place.left = formats.GetLeftIndent(formats.IsBidi());
                           // A hanging indent is negative, and its size is the width that the
                           // number has.
                           place.numberWidth = std::abs(formats.GetFirstLineIndent());
                           qro_write_filter::TabsInfo tabs;
                           formats.ResolveTabs(tabs, true);
                           for (const qro_write::Tab& tab : tabs.GetTabs()) {
                               place.tabs.push_back(tab.GetPosition());
                               place.hasNumberTab |=
                                   tab.GetAlignment() == qro_write::TabValue::NUMBER;
                           }
                       });
        return place;
    }

    // Of the whole list, those that it brings itself and those of its definition.
    void MoveLevels(int storyId, int distance) {
        // The list and its definition are moved as copies and compared with the registered ones
        // afterwards, so that a move without effect records no edit.
        const int index = GetReference(paragraphs_.front()).GetInstanceIndex();
        NumberingIns list = *numbering_.GetNumberingInstances().Get(index);
        const NumberingDef* known =
            qro_write::GetNumberingDef(paragraphs_.front().reference, 0, document_);
        const int definitionIndex = known ? numbering_.GetNumberingDefs().Find(*known) : -1;
        NumberingDef definition = known ? *known : NumberingDef();
        MoveOverrides(list, distance);
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level)
            definition.SetLevel(level, MoveLevel(definition.GetLevel(level), distance));
        const bool isMoved = !(list == *numbering_.GetNumberingInstances().Get(index)) ||
                             (known && !(definition == *known));
        // Here the moved definition is registered as a new one and the whole lists go over to it.
        // The copy in list has only served the comparison; the callback moves the overrides of
        // each list that is handed to it.
        if (known && isMoved && HasOwnList(document_, paragraphs_.front())) {
            const int own =
                numbering_.GetNumberingDefs().Register(CopyDefinition(document_, definition));
            MoveToOwnLists(scope_, storyId, CollectWholeLists(session_, storyId, paragraphs_), own,
                           [&](NumberingIns& other) { MoveOverrides(other, distance); });
            return;
        }
        // Otherwise the list and its definition are replaced at their own index, each only if it
        // has changed.
        if (!(list == *numbering_.GetNumberingInstances().Get(index)))
            ApplyNewNumberingIns(session_, index, list, &scope_.GetEdit());
        if (known && !(definition == *known))
            ApplyNewNumberingDef(session_, definitionIndex, definition, &scope_.GetEdit());
    }

    void MoveOverrides(NumberingIns& list, int distance) const {
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level)
            list.SetLevelOverride(level, MoveLevel(list.GetLevelOverride(level), distance));
    }

    // Returns the index of a moved copy and leaves the registered level alone. The indent stops at
    // 0: with a distance of -1000, 800 becomes 0 and 1600 becomes 600, so levels can come closer
    // together.
    int MoveLevel(int index, int distance) const {
        // A negative index stands for a level that has nothing set, such as one without an
        // override, and has to stay that way.
        if (index < 0 || distance == 0)
            return index;
        NumberingFormat level = *numbering_.GetNumberingFormats().Get(index);
        ParagraphFormat format = GetFormat(level.GetParagraphFormatIndex());
        const bool rightToLeft = paragraphs_.front().isRightToLeft;
        SetLeftIndent(format, std::max(GetLeftIndent(format, rightToLeft) + distance, 0),
                      rightToLeft);
        level.SetParagraphFormatIndex(
            document_.GetFormatManager().GetParagraphFormats().Register(format));
        return numbering_.GetNumberingFormats().Register(level);
    }

    // -1 when no list stands above.
    int FindIndentAbove(const qro_write::Story& story, int position) const {
        // The indent comes from the level of that list, not from the paragraph above, which may
        // have an indent of its own.
        const int reference = FindListBefore(document_, story, position);
        const int level =
            reference >= 0 ? qro_write::GetNumberingLevelIndex(reference, document_) : -1;
        if (level < 0)
            return -1;
        const int format = numbering_.GetNumberingFormats().Get(level)->GetParagraphFormatIndex();
        return GetLeftIndent(GetFormat(format), paragraphs_.front().isRightToLeft);
    }

    void SetIndent(const ListParagraph& paragraph, int left, float characterWidth) {
        ParagraphFormat format = GetFormat(paragraph.node->GetFormatIndex());
        SetLeftIndent(format, left, paragraph.isRightToLeft);
        // Keeps the measure in characters in step with the one in twips, in whole characters: 500
        // at a width of 200 makes 2 characters, stored as 200.
        if (paragraph.isIndentedInCharacters) {
            constexpr int HUNDREDTHS = 100;
            const int characters = static_cast<int>(static_cast<float>(left) / characterWidth);
            // The limit has to come before the cast: 328 characters make 32800, more than int16_t
            // can hold.
            format.SetLeftChars(static_cast<int16_t>(
                std::min<int>(characters * HUNDREDTHS, std::numeric_limits<int16_t>::max())));
        }
        ApplyNewFormat(session_, *paragraph.node,
                       document_.GetFormatManager().GetParagraphFormats().Register(format),
                       &scope_.GetEdit());
    }

    // The order of these members matters, because each of the next three is initialized from the
    // one before it.
    EditScope& scope_;
    WriteDocumentSession& session_;
    const qro_write::Document& document_;
    const qro_write::NumberingManager& numbering_;
    const std::vector<ListParagraph>& paragraphs_;
    const bool isInward_;
};

}  // namespace

bool IndentOutdent::Edit(EditScope& scope) {
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    const WriteSelection& selection = scope.GetSession().GetSelection();
    std::vector<Range> ranges = GetSelectedText(document, selection);
    if (ranges.empty())  // a shape without text: the paragraph that it is anchored in
        ranges.push_back(*selection.GetFocusRange());
    const std::vector<ListParagraph> paragraphs = CollectListParagraphs(document, ranges);
    const qro_write::Story* story = document.GetStory(ranges.front().storyId);
    if (paragraphs.empty() || !story)
        return false;

    // The class is registered for INDENT and OUTDENT, so any id but INDENT means outward.
    IndentChange change(scope, paragraphs, GetId() == ActionId::INDENT);
    // IsOneList has to come first, as BeginsList relies on its result. Selecting the first item,
    // alone or with others of its list, moves the whole list; selecting only later ones changes
    // their levels.
    if (selection.GetType() == WriteSelection::SHAPES || !change.IsOneList())
        change.MoveParagraphs(*story);
    else if (selection.GetType() == WriteSelection::CELLS || change.BeginsList(story->GetId()))
        change.MoveList(*story);
    else
        change.ChangeLevels();
    // Items already at the last level or text already at 0 can leave nothing to do, and then no
    // notification goes out.
    if (scope.GetEdit().GetEditCount() == 0)
        return false;
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl

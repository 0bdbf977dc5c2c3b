/*
 * Gives the selected paragraphs the list look that a code stands for, or takes their numbering
 * away. Edit collects the paragraphs, a list they may go on with and the look, and a
 * ListApplication then chooses between joining that list, making a new one, changing the present
 * one and removing it. A paragraph's reference pairs a list instance with a level; the instance
 * names a definition, whose levels name formats, and an instance may override single levels. New
 * references and definitions are registered in the document's pools first, and take effect when
 * paragraphs or instances are pointed at them through the scope's edit.
 */
#include "write/ctrl/editing/lists/ApplyList.h"

#include <algorithm>
#include <set>

#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/editing/lists/ListTemplate.h"
#include "write/ctrl/editing/lists/WholeList.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_write::NumberingRef;

namespace {

// A list template as it meets some paragraphs.
class ListApplication {
public:
    // The paragraphs may join the list of a reference, -1 for none.
    ListApplication(EditScope& scope, const ListTemplate& look, int storyId,
                    const std::vector<ListParagraph>& paragraphs, int neighbour)
        : scope_(scope),
          storyId_(storyId),
          session_(scope.GetSession()),
          document_(*session_.GetDocument()),
          numbering_(document_.GetNumberingManager()),
          look_(look),
          paragraphs_(paragraphs),
          neighbour_(neighbour) {}

    // Serves the code for no list, and also ApplyToOne and ChangeList when the look asked for is
    // there already, so that applying it again takes it off.
    void Remove() {
        for (const ListParagraph& paragraph : paragraphs_)
            RemoveNumbering(scope_, paragraph);
    }

    // A caret stands for the whole list of its paragraph, but a bullet among the clauses of a
    // contract is meant for one of them.
    void ApplyToOne(bool isCaret) {
        const ListParagraph& paragraph = paragraphs_.front();
        // A plain paragraph joins the neighbour's reference as it is, level included. Otherwise it
        // starts a new list at level 0, based on its own indent.
        if (paragraph.reference < 0) {
            const int reference = CanJoin() ? neighbour_ : MakeNewList(0, paragraph.leftIndent);
            SetNumbering(scope_, paragraph, reference, true);
            return;
        }
        const NumberingFormat level = GetLevelFormat(paragraph.reference);
        // This comes first, because redefining a level to the look it already has would leave no
        // way to switch the list off.
        if (look_.EndsLevel(level)) {
            Remove();
        } else if (isCaret && !(look_.IsBullet() && !IsBullet(level) &&
                                IsOutline(session_, storyId_, paragraph))) {
            Redefine(paragraph);
        } else {
            // Only this paragraph leaves its list. The new one starts at the same depth, and the
            // indent base is worked out from the old level to keep the text in place.
            const int depth = GetLevel(paragraph.reference);
            SetNumbering(scope_, paragraph, MakeNewList(depth, GetIndentBase(level, depth)), true);
        }
    }

    void ApplyToSeveral() {
        const auto isListed = [](const ListParagraph& paragraph) {
            return paragraph.reference >= 0;
        };
        const auto first = std::find_if(paragraphs_.begin(), paragraphs_.end(), isListed);
        if (first == paragraphs_.end()) {
            BeginList();
            return;
        }
        // Instances are compared, not references, so paragraphs at levels 0 and 1 of the same list
        // count as one list. A plain paragraph spoils that only if it could be numbered; one that
        // could not is ignored.
        const bool isOneList = std::all_of(
            paragraphs_.begin(), paragraphs_.end(), [&](const ListParagraph& paragraph) {
                return isListed(paragraph)
                           ? GetList(paragraph.reference) == GetList(first->reference)
                           : !paragraph.isNumberable;
            });
        if (isOneList)
            ChangeList(first->reference);
        else
            UniteLists();
    }

private:
    static bool IsBullet(const NumberingFormat& level) {
        return level.GetNumberFormat() == NumberingFormat::FORMAT_BULLET;
    }
    int GetList(int reference) const {
        return numbering_.GetNumberingRefs().Get(reference)->GetInstanceIndex();
    }
    int GetLevel(int reference) const {
        // An invalid level counts as 0, so the result can be used to index the levels of a
        // definition.
        const int level = numbering_.GetNumberingRefs().Get(reference)->GetLevel();
        return NumberingDef::IsLevel(level) ? level : 0;
    }
    int MakeReference(int list, int level) const {
        return numbering_.GetNumberingRefs().Register(NumberingRef(list, level));
    }
    NumberingFormat GetLevelFormat(int reference) const {
        const int index = qro_write::GetNumberingLevelIndex(reference, document_);
        // A level without a format gives a default one, so callers can compare it without testing
        // for null.
        return index >= 0 ? *numbering_.GetNumberingFormats().Get(index) : NumberingFormat();
    }
    int MakeNewList(int level, int indentBase) const {
        return MakeList(document_, look_.MakeDefinition(level, indentBase), level);
    }

    // With which a new level stands where the old one did.
    int GetIndentBase(const NumberingFormat& format, int level) const {
        constexpr int FIRST_INDENT = 800;
        constexpr int STEP = 400;
        if (format.GetParagraphFormatIndex() < 0)
            return 0;
        const auto& formats = document_.GetFormatManager().GetParagraphFormats();
        // The first paragraph gives the direction, which fits because ApplyToOne, with its single
        // paragraph, is the only caller.
        const int left = GetLeftIndent(*formats.Get(format.GetParagraphFormatIndex()),
                                       paragraphs_.front().isRightToLeft);
        // The inverse of an indent of 800 plus 400 for each level: an old indent of 2000 at level
        // 1 gives 2000 - 800 - 400 = 800. The base is negative when the old level stood further
        // out than that.
        return left - FIRST_INDENT - STEP * level;
    }

    bool CanJoin() const {
        // Needed before anything else, as GetLevel would look up -1 in the pool.
        if (neighbour_ < 0)
            return false;
        const NumberingDef* definition =
            qro_write::GetNumberingDef(neighbour_, GetLevel(neighbour_), document_);
        // For a multilevel list the code of the whole decides, not the look of the level the
        // neighbour happens to be at.
        if (definition && definition->GetMultiLevelType() == NumberingDef::MULTILEVEL)
            return !look_.IsUsual() && definition->GetTemplateCode() == look_.GetCode();
        return look_.FitsLevel(GetLevelFormat(neighbour_));
    }

    // Gives plain paragraphs a list; the further they stand in, the deeper their level.
    void BeginList() {
        const bool joins = neighbour_ >= 0 && look_.FitsLevel(GetLevelFormat(neighbour_));
        const int reference = joins ? neighbour_ : MakeNewList(0, 0);
        for (const ListParagraph& paragraph : paragraphs_) {
            if (!paragraph.isNumberable)
                continue;
            // When joining, the paragraphs all take the neighbour's level, and their indents count
            // only in a new list.
            const int level = joins ? GetLevel(reference) : FindLevel(paragraph.leftIndent);
            SetNumbering(scope_, paragraph, MakeReference(GetList(reference), level), true);
        }
    }

    static int FindLevel(int indent) {
        constexpr int FIRST_STEP = 400;
        constexpr int STEP = 800;
        // 399 gives level 0, 400 to 1199 level 1 and 1200 level 2, up to the last level. Small and
        // negative indents need the test of their own: the division rounds towards zero, so 399
        // would otherwise come out as level 1.
        return indent < FIRST_STEP
                   ? 0
                   : std::min((indent - FIRST_STEP) / STEP + 1, NumberingDef::LEVEL_COUNT - 1);
    }

    // All paragraphs are in one list.
    void ChangeList(int reference) {
        // The top level decides whether the list already has the look, even if the selected
        // paragraphs are all at deeper levels.
        const NumberingFormat top = GetLevelFormat(MakeReference(GetList(reference), 0));
        if (look_.EndsLevel(top)) {
            Remove();
            return;
        }
        const NumberingDef* known =
            qro_write::GetNumberingDef(reference, GetLevel(reference), document_);
        // A multilevel look replaces every level, so nothing of the old definition is needed;
        // without an old definition there is nothing to copy.
        if (look_.IsMultilevel() || !known) {
            MoveToNewList(look_.MakeDefinition(0, 0));
            return;
        }
        // The levels in use among the selected paragraphs. The set cannot be empty, as
        // ApplyToSeveral comes here only after finding a listed paragraph, and ChangeDefinition
        // relies on that.
        std::set<int> levels;
        for (const ListParagraph& paragraph : paragraphs_) {
            if (paragraph.reference >= 0)
                levels.insert(GetLevel(paragraph.reference));
        }
        MoveToNewList(ChangeDefinition(*known, reference, levels));
    }

    // A definition for the list of a reference, with the new look at some levels. The first of them
    // gets just what was asked for, and the others what suits it.
    int ChangeDefinition(const NumberingDef& known, int reference, std::set<int> levels) const {
        const NumberingIns& list = *numbering_.GetNumberingInstances().Get(GetList(reference));
        const auto& formats = numbering_.GetNumberingFormats();
        NumberingDef definition = CopyDefinition(document_, known);
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
            // The overrides of the old instance are worked into the copy, so that levels which are
            // not being changed keep the look they had in the list.
            if (list.GetLevelOverride(level) >= 0)
                definition.SetLevel(level, list.GetLevelOverride(level));
            // It would show the number of a level that no longer has one.
            const int index = definition.GetLevel(level);
            // The set grows while the levels are passed in rising order, so the effect carries on
            // downwards. If level 0 becomes a bullet, level 1 with "%1.%2" is added, and then
            // level 2 with "%2.%3" because of level 1.
            if (look_.IsBullet() && index >= 0 && ShowsLevel(*formats.Get(index), levels))
                levels.insert(level);
        }
        // The set is sorted, so this is the topmost level: of 1 and 2, level 1 gets MakeLevel and
        // level 2 gets MakeSuitableLevel.
        const int first = *levels.begin();
        for (const int level : levels) {
            const int index = definition.GetLevel(level);
            const NumberingFormat model = index >= 0 ? *formats.Get(index) : NumberingFormat();
            definition.SetLevel(level, level == first ? look_.MakeLevel(level, model)
                                                      : look_.MakeSuitableLevel(level, model));
        }
        // It is no longer what its template says.
        if (definition.GetMultiLevelType() == NumberingDef::MULTILEVEL)
            definition.SetTemplateCode(
                NumberingFormatUtils::CreateTplc(NumberingFormatUtils::NEW_DEFINITION));
        // No paragraph changes yet. The callers move paragraphs to a list with this definition.
        return numbering_.GetNumberingDefs().Register(definition);
    }

    static bool ShowsLevel(const NumberingFormat& format, const std::set<int>& levels) {
        return std::ranges::any_of(levels, [&format](int level) {
            // Placeholders count from 1, so level 0 is looked for as "%1" and level 2 as "%3". The
            // single digit holds up to level 8.
            const char16_t placeholder[] = {u'%', static_cast<char16_t>(u'1' + level), 0};
            return format.GetLevelText().find(placeholder) != std::u16string::npos;
        });
    }

    // Paragraphs of several lists, and plain ones, come into one.
    void UniteLists() {
        // Here a look that would end the neighbour's level means that its list already looks as
        // asked, so the paragraphs join it instead of losing their numbers.
        if (neighbour_ < 0 || !look_.EndsLevel(GetLevelFormat(neighbour_))) {
            MoveToNewList(look_.MakeDefinition(0, 0));
            return;
        }
        // On joining they all go to level 0, whatever level they had, unlike in MoveToNewList.
        const int reference = MakeReference(GetList(neighbour_), 0);
        for (const ListParagraph& paragraph : paragraphs_) {
            if (paragraph.reference >= 0 || paragraph.isNumberable)
                SetNumbering(scope_, paragraph, reference, false);
        }
    }

    // Each keeps its level.
    void MoveToNewList(int definition) {
        // One instance is made for all of them, so they count on together. Paragraphs outside the
        // selection stay in their old list.
        const int list = GetList(MakeList(document_, definition, 0));
        for (const ListParagraph& paragraph : paragraphs_) {
            if (paragraph.reference < 0 && !paragraph.isNumberable)
                continue;
            const int level = paragraph.reference >= 0 ? GetLevel(paragraph.reference) : 0;
            SetNumbering(scope_, paragraph, MakeReference(list, level), false);
        }
    }

    // Changes what the level of a paragraph looks like in its whole list, or all levels.
    void Redefine(const ListParagraph& paragraph) {
        const int reference = paragraph.reference;
        const int level = GetLevel(reference);
        const NumberingDef* known = qro_write::GetNumberingDef(reference, level, document_);
        // Without a definition there is nothing to copy and compare with, and numbering that is
        // not the paragraph's own cannot be changed by moving it, so the list itself is changed.
        if (!known || !HasOwnList(document_, paragraph)) {
            RedefineForAll(reference);
            return;
        }
        const bool isMultilevel = look_.IsMultilevel();
        const int definition = isMultilevel ? look_.MakeDefinition(0, 0)
                                            : ChangeDefinition(*known, reference, {level});
        const NumberingDef& changed = *numbering_.GetNumberingDefs().Get(definition);
        MoveToOwnLists(scope_, storyId_, CollectWholeLists(session_, storyId_, {paragraph}),
                       definition, [&](NumberingIns& list) {
                           for (int each = 0; each < NumberingDef::LEVEL_COUNT; ++each) {
                               // An override would hide the new level of the definition, so it is
                               // cleared where the two definitions differ. That includes levels
                               // whose override ChangeDefinition has worked into the copy; they
                               // look the same without it. Overrides of other levels stay.
                               if (isMultilevel || changed.GetLevel(each) != known->GetLevel(each))
                                   list.SetLevelOverride(each, -1);
                           }
                       });
    }

    // The same for every paragraph of the document that has the list, as those of a style do.
    void RedefineForAll(int reference) {
        const int index = GetList(reference);
        const int level = GetLevel(reference);
        // A copy is changed and then handed over with its index, so that the change goes through
        // the edit and not straight into the pool.
        NumberingIns list = *numbering_.GetNumberingInstances().Get(index);
        const int definitionIndex = list.GetDefinitionIndex();
        if (look_.IsMultilevel() || definitionIndex < 0) {
            list.SetDefinitionIndex(look_.MakeDefinition(0, 0));
            ApplyNewNumberingIns(session_, index, list, &scope_.GetEdit());
            return;
        }
        const int format = look_.MakeLevel(level, GetLevelFormat(reference));
        // An overridden level shows the override, so a change to the definition would not be seen
        // in this list.
        if (list.GetLevelOverride(level) >= 0) {
            list.SetLevelOverride(level, format);
            ApplyNewNumberingIns(session_, index, list, &scope_.GetEdit());
            return;
        }
        NumberingDef definition = *numbering_.GetNumberingDefs().Get(definitionIndex);
        definition.SetLevel(level, format);
        // It is no longer what its template says.
        if (definition.GetMultiLevelType() == NumberingDef::MULTILEVEL)
            definition.SetTemplateCode(
                NumberingFormatUtils::CreateTplc(NumberingFormatUtils::NEW_DEFINITION));
        ApplyNewNumberingDef(session_, definitionIndex, definition, &scope_.GetEdit());
    }

    // Members are initialised in the order of these lines: session_ comes from the scope,
    // document_ from session_ and numbering_ from document_, so they must not be rearranged. The
    // references are to objects of Edit or its caller, which have to outlive this one.
    EditScope& scope_;
    const int storyId_;
    WriteDocumentSession& session_;
    const qro_write::Document& document_;
    const qro_write::NumberingManager& numbering_;
    const ListTemplate& look_;
    const std::vector<ListParagraph>& paragraphs_;
    const int neighbour_;
};

}  // namespace

bool ApplyList::Edit(EditScope& scope, unsigned int code, std::optional<std::string> text,
                     std::optional<std::string> font) {
    // A new bullet cannot be made without both its character and its font, so this ends before
    // anything is looked up.
    if (code == NumberingFormatUtils::NEW_BULLET && (!text || !font))
        return false;
    qro_write::Document& document = *scope.GetSession().GetDocument();
    const WriteSelection& selection = scope.GetSession().GetSelection();
    const bool isShape = selection.GetType() == WriteSelection::SHAPES;
    std::vector<Range> ranges = GetSelectedText(document, selection);
    // A ListApplication works in the story of the first range only, so a selection of shapes with
    // several texts is refused.
    if (ranges.empty() || (isShape && ranges.size() > 1))
        return false;
    // Text being composed counts as a caret even though its range is not empty, so a list command
    // then still means the whole list.
    const bool isCaret = selection.GetComposing() || (ranges.size() == 1 && ranges[0].IsEmpty());
    const std::vector<ListParagraph> paragraphs = CollectListParagraphs(document, ranges);
    if (paragraphs.empty())
        return false;

    // Text in a shape goes on with no list outside it. The first paragraph of a story has only
    // itself to go on with.
    const ListParagraph& first = paragraphs.front();
    // At the start of a story the reference may be -1 too, if that paragraph is plain, and then
    // there is nothing to join.
    const int neighbour =
        isShape ? -1
        : first.start == 0
            ? first.reference
            : FindListBefore(document, *document.GetStory(ranges[0].storyId), first.start);
    // The look is given pointers into the two parameters, which last until the end of this call,
    // as the look does.
    const ListTemplate look(document, code, text ? &*text : nullptr, font ? &*font : nullptr);
    ListApplication application(scope, look, ranges[0].storyId, paragraphs, neighbour);
    // Tested before the number of paragraphs, since the other two ways would use the look to build
    // a list.
    if (code == ListTemplate::NONE)
        application.Remove();
    else if (paragraphs.size() == 1)
        application.ApplyToOne(isCaret);
    else
        application.ApplyToSeveral();
    // Registering formats and lists is not enough to count. If several plain paragraphs are
    // selected and none can be numbered, nothing is added to the edit.
    return scope.GetEdit().GetEditCount() > 0;
}

}  // namespace qro_write_ctrl

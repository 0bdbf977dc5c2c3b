#include <algorithm>
#include <mutex>
#include <string>

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "support/SmallPage.h"
#include "write/ctrl/editing/text/ProcessSpecialKey.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/queries/TextQueries.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldType.h"

namespace {

using namespace qro_write_ctrl;
using qro_write::FieldType;

// A person holds Backspace or Delete, and looks at the text that goes.
class HeldKeysTest : public testing::Test {
protected:
    HeldKeysTest() { builder_.SetSectionProperties(test_support::MakeSmallPage()); }

    void AddField(int type, std::u16string_view code, std::u16string_view result) {
        builder_.BeginField().SetType(static_cast<uint16_t>(type));
        builder_.AddText(code);
        builder_.SeparateField();
        builder_.AddText(result);
        builder_.EndField();
    }
    void AddParagraphWithFields() {
        builder_.BeginParagraph();
        builder_.AddText(u"a");
        AddField(FieldType::HYPERLINK, u" HYPERLINK \"x\" ", u"one two");
        builder_.AddText(u"b");
        AddField(FieldType::FORMTEXT, u" FORMTEXT ", u"Ann Lee");
        AddField(FieldType::REF, u" REF _Ref1 ", u"see");
        builder_.AddText(u"c");
        AddField(FieldType::MACROBUTTON, u" MACROBUTTON x go", u"");
        builder_.EndParagraph();
    }
    void AddContents() {
        builder_.BeginParagraph();
        builder_.BeginField().SetType(FieldType::TOC);
        builder_.AddText(u" TOC \\h ");
        builder_.SeparateField();
        for (const char16_t* title : {u"First", u"Next"}) {
            builder_.BeginField().SetType(FieldType::HYPERLINK);
            builder_.AddText(u" HYPERLINK \\l \"y\" ");
            builder_.SeparateField();
            builder_.AddText(title);
            AddField(FieldType::PAGEREF, u" PAGEREF y ", u"12");
            builder_.EndField();
            if (title[0] == u'F') {
                builder_.EndParagraph();
                builder_.BeginParagraph();
            }
        }
        builder_.EndField();
        builder_.EndParagraph();
    }

    int GetCaret() const { return document_.session.GetSelection().GetFocusRange()->GetLow(); }
    const qro_write::Story& GetStory() const {
        return *document_.session.GetDocument()->GetStory(
            document_.session.GetSelection().GetFocusRange()->storyId);
    }
    std::u16string Read(int start, int end) {
        const std::lock_guard lock(document_.session.GetLayoutTreeMutex());
        return getText(document_.session, start, end - start);
    }
    std::u16string ReadBefore() { return Read(0, GetCaret()); }
    std::u16string ReadBehind() {
        const int end = document_.session.GetSelection().GetFocusRange()->GetHigh();
        return Read(end, static_cast<int>(GetStory().GetRootNode()->GetSize()));
    }
    // As the host does it.
    void Press(bool forward) {
        const int key = forward ? ProcessSpecialKey::DELETE : ProcessSpecialKey::BACKSPACE;
        if (document_.Run(ActionId::PROCESS_SPECIAL_KEY, key, false, false, false))
            return;
        const Range focus = *document_.session.GetSelection().GetFocusRange();
        const int first = focus.IsEmpty() && !forward ? focus.start - 1 : focus.start;
        const int second = focus.IsEmpty() && forward ? focus.end + 1 : focus.end;
        if (first >= 0)
            document_.Run(ActionId::REPLACE_TEXT, first, second, std::u16string(), 0, 0, false,
                          true);
    }
    bool IsSeen(int position) const {
        for (const qro_write::Field* field : GetStory().GetFieldManager().GetAllFields()) {
            const auto text = findShownText(*field);
            if (field->GetBeginPos() < position && position <= field->GetEndPos() &&
                (!text || position < text->start || position > text->end))
                return false;
        }
        return true;
    }
    void ExpectOnlyNeighboursGo(int storyId) {
        const auto size = static_cast<int>(
            document_.session.GetDocument()->GetStory(storyId)->GetRootNode()->GetSize());
        for (int place = 0; place < size; ++place) {
            for (const bool forward : {false, true}) {
                document_.Select(place, place, storyId);
                if (!IsSeen(place))
                    continue;
                SCOPED_TRACE((forward ? "Delete at " : "Backspace at ") + std::to_string(place) +
                             " of " + std::to_string(storyId));
                const std::u16string kept = forward ? ReadBefore() : ReadBehind();
                for (int stroke = 0; stroke < 14; ++stroke) {
                    Press(forward);
                    ASSERT_EQ(forward ? ReadBefore() : ReadBehind(), kept) << "stroke " << stroke;
                }
                while (document_.session.GetUndoManager().CanUndo())
                    document_.Run(ActionId::UNDO, 1, true);
            }
        }
    }

    test_support::EditedDocument document_;
    test_support::DocumentBuilder& builder_ = document_.builder;
};

TEST_F(HeldKeysTest, LettersOnTheOtherSideOfTheCaretStay) {
    AddParagraphWithFields();
    AddContents();
    builder_.BeginTable(-1, {4000});
    builder_.BeginRow();
    builder_.BeginCell();
    AddParagraphWithFields();
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"end");
    document_.Open();
    ExpectOnlyNeighboursGo(document_.session.GetDocument()->GetMainStory()->GetId());
}

}  // namespace

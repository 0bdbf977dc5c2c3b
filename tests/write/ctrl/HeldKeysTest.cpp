/*
 * Presses Backspace or Delete again and again at the places of a document full of fields, and
 * checks that the text on the other side of the caret stays. The fixture builds paragraphs with
 * fields, a table of contents and a small page, and Press() sends a stroke through the document's
 * actions. The first test walks through the body, a text box and a header, taking its changes back
 * after each place; the second one empties a form field and expects the field itself to stay.
 */
#include <mutex>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "support/SmallPage.h"
#include "write/ctrl/editing/text/ProcessSpecialKey.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/SelectionQueries.h"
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
    // The fields are laid out for their borders: letters between some, FORMTEXT and REF side by
    // side with nothing between them, and a MACROBUTTON with an empty result at the end of the
    // paragraph.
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
    // One TOC field spans two paragraphs, and its entries are HYPERLINK fields that each hold a
    // PAGEREF. The paragraph is changed only after "First"; after "Next" it stays open, so that
    // the TOC ends inside it.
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
    const qro_write::Story& GetBody() const {
        return *document_.session.GetDocument()->GetMainStory();
    }
    const qro_write::Story& GetStory() const {
        return *document_.session.GetDocument()->GetStory(
            document_.session.GetSelection().GetFocusRange()->storyId);
    }
    std::u16string Read(int start, int end) {
        // The mutex of the layout tree is held until the text has been read. getText() takes a
        // length, not an end.
        const std::lock_guard lock(document_.session.GetLayoutTreeMutex());
        return getText(document_.session, start, end - start);
    }
    std::u16string ReadBefore() { return Read(0, GetCaret()); }
    std::u16string ReadBehind() {
        // Text in front is read up to the low end and text behind from the high end, so a
        // selection that a stroke makes belongs to neither side.
        const int end = document_.session.GetSelection().GetFocusRange()->GetHigh();
        return Read(end, static_cast<int>(GetStory().GetRootNode()->GetSize()));
    }
    // As the host does it.
    void Press(bool forward) {
        const int key = forward ? ProcessSpecialKey::DELETE : ProcessSpecialKey::BACKSPACE;
        // The special key comes first, and only if it reports nothing done is text removed. An
        // empty caret at 5 then gives 4 to 5 for Backspace and 5 to 6 for Delete, while a
        // selection goes as it is. Backspace at 0 gives -1 and is left out.
        if (document_.Run(ActionId::PROCESS_SPECIAL_KEY, key, false, false, false))
            return;
        const Range focus = *document_.session.GetSelection().GetFocusRange();
        const int first = focus.IsEmpty() && !forward ? focus.start - 1 : focus.start;
        const int second = focus.IsEmpty() && forward ? focus.end + 1 : focus.end;
        if (first >= 0)
            document_.Run(ActionId::REPLACE_TEXT, first, second, std::u16string(), 0, 0, false,
                          true);
    }
    void ExpectOnlyNeighboursGo(int storyId) {
        const auto size = static_cast<int>(
            document_.session.GetDocument()->GetStory(storyId)->GetRootNode()->GetSize());
        for (int place = 0; place < size; ++place) {
            for (const bool forward : {false, true}) {
                document_.Select(0, 0, storyId);
                endTyping(document_.session);
                setRange(document_.session, place, place);
                // A field hides the place, and another one comes for it.
                if (GetCaret() != place)
                    continue;
                SCOPED_TRACE((forward ? "Delete at " : "Backspace at ") + std::to_string(place) +
                             " of " + std::to_string(storyId));
                // The contents are compared, not offsets, since Backspace moves what stands behind
                // the caret. Ten strokes reach across field borders, and the side must be
                // unchanged after each of them.
                const std::u16string kept = forward ? ReadBefore() : ReadBehind();
                for (int stroke = 0; stroke < 10; ++stroke) {
                    Press(forward);
                    ASSERT_EQ(forward ? ReadBefore() : ReadBehind(), kept) << "stroke " << stroke;
                }
                // The size was taken once at the start, so the next place needs the whole text
                // back.
                while (document_.session.GetUndoManager().CanUndo())
                    document_.Run(ActionId::UNDO, 1, true);
            }
        }
    }

    test_support::EditedDocument document_;
    // Has to stay below document_, whose builder it refers to: members are initialised in the
    // order of their declaration.
    test_support::DocumentBuilder& builder_ = document_.builder;
};

TEST_F(HeldKeysTest, LettersOnTheOtherSideOfTheCaretStay) {
    qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"head");
    builder_.BeginStory(header);
    AddParagraphWithFields();
    builder_.EndStory();
    builder_.AddPageNumber(header);
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.SetDefaultHeader(header.GetId());
    // Replaces the properties from the constructor, as the header's id exists only once its story
    // has been added.
    builder_.SetSectionProperties(page);

    AddParagraphWithFields();
    AddContents();
    builder_.BeginTable(-1, {4000});
    builder_.BeginRow();
    builder_.BeginCell();
    AddParagraphWithFields();
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    builder_.BeginParagraph();
    qro_write::Story& box = builder_.AddTextBox(builder_.AddShape(4000, 900), u"box");
    builder_.EndParagraph();
    builder_.BeginStory(box);
    AddParagraphWithFields();
    builder_.EndStory();
    document_.Open();
    ExpectOnlyNeighboursGo(document_.session.GetDocument()->GetMainStory()->GetId());
    ExpectOnlyNeighboursGo(box.GetId());
    ExpectOnlyNeighboursGo(header.GetId());
}

TEST_F(HeldKeysTest, WhoeverClearsAnAnswerKeepsTheFieldOfTheForm) {
    builder_.BeginParagraph();
    builder_.AddText(u"Name: ");
    AddField(FieldType::FORMTEXT, u" FORMTEXT ", u"Ann Lee");
    builder_.AddText(u".");
    builder_.EndParagraph();
    document_.Open();
    const int answer = findShownText(*GetBody().GetFieldManager().GetAllFields()[0])->start;
    // The caret stands behind "Ann". Three strokes of Backspace clear that and the other five must
    // do no harm; then four of Delete clear " Lee" and four are left over. The field remains with
    // an empty result, and the caret at its start.
    document_.Select(answer + 3, answer + 3);
    for (const bool forward : {false, true}) {
        for (int stroke = 0; stroke < 8; ++stroke)
            Press(forward);
    }
    EXPECT_EQ(test_support::DescribeFields(GetBody()), std::vector<std::string>{" FORMTEXT |"});
    EXPECT_EQ(GetCaret(), answer);
}

}  // namespace

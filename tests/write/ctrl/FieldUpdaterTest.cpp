/*
 * Checks how an instruction is read, which kind of field it makes and which result takes its
 * place, one step below the editor commands. Inform reads a single field and may put another
 * object in its place; ResolveFields and then Update, as called by UpdateAll, renew a whole range.
 * SpyField stands in for a field to catch what the parser hands over, while the formatting of
 * results is tested without a document. Page numbers come from Layout or are set by hand, and one
 * of the two must happen before UpdateAll.
 */
#include "write/ctrl/fields/FieldUpdater.h"

#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "support/TestLayout.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/EditField.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/Field.h"

using namespace qro_write_ctrl;
using qro_write::Field;
using test_support::TestLayout;

namespace {

class FieldUpdaterTest : public testing::Test {
protected:
    // A paragraph with a field between two words.
    void AddField(std::u16string_view instruction, std::u16string_view result, int runFormat = 0) {
        layout_.builder.BeginParagraph();
        layout_.builder.AddText(u"before ");
        layout_.builder.BeginField();
        layout_.builder.AddText(instruction, runFormat);
        layout_.builder.SeparateField();
        layout_.builder.AddText(result);
        layout_.builder.EndField();
        layout_.builder.AddText(u" behind");
        layout_.builder.EndParagraph();
    }

    // The order is that in which the tests add fields, so an index also names the case. Inform may
    // exchange an entry, so a pointer should be asked for again afterwards.
    const std::vector<Field*>& GetFields() const {
        return GetStory().GetFieldManager().GetAllFields();
    }
    qro_write::Story& GetStory() const { return *layout_.session.GetDocument()->GetMainStory(); }

    // The separator takes one position itself, hence the 1 taken off: a separator at 10 and an end
    // at 14 leave 3 characters.
    std::u16string GetResult(const Field& field) const {
        std::u16string text;
        auto length = static_cast<uint64_t>(field.GetEndPos() - field.GetSeparatorPos() - 1);
        GetStory().GetRootNode()->FillContents(text, field.GetSeparatorPos() + 1, length);
        return text;
    }

    // The page index counts from 0, so 0 makes PAGE give 1. With the default of -1 no page is
    // named, and each field gets the one on which the layout has put it.
    void UpdateAll(int pageIndex = -1) {
        FieldUpdater updater(*layout_.session.GetDocument());
        updater.ResolveFields(-1, 0, static_cast<int>(GetStory().GetRootNode()->GetSize()));
        FieldContext context(layout_.session, -1);
        context.SetPageNumber(pageIndex);
        updater.Update(context);
    }

    TestLayout layout_;
};

// Shows what the parser hands to fields.
class SpyField : public EditField {
public:
    // Takes over the nodes of the field it replaces, so the text in the document stays as it is.
    SpyField(const Field& field, FieldArguments& arguments, FieldSwitches& switches)
        : EditField(field.GetBeginNode(), field.GetSeparatorNode(), field.GetEndNode()),
          arguments_(arguments),
          switches_(switches) {}
    // Takes part in no conversion.
    uint16_t GetType() const override { return FieldType::PAGEREF; }
    // The members are references, so this writes into variables of the test, which must be alive
    // whenever it runs.
    void Inform(const FieldArguments& arguments, const FieldSwitches& switches) override {
        arguments_ = arguments;
        switches_ = switches;
    }

private:
    FieldArguments& arguments_;
    FieldSwitches& switches_;
};

}  // namespace

TEST_F(FieldUpdaterTest, ReadsArgumentsAndSwitches) {
    struct Case {
        std::u16string instruction;
        std::vector<std::u16string> arguments;
        std::u16string switches;  // each with its argument in brackets
    };
    // Within quotes a backslash keeps the next quote or backslash as text. \q is read as the
    // argument "q", not as a switch, and \@ followed by another switch stays without an argument.
    const std::vector<Case> cases = {
        {u" PAGEREF  \\* MERGEFORMAT ", {}, u"*(MERGEFORMAT)"},
        {u"pageref name \\h", {u"name"}, u"h"},
        {u" PAGEREF \"a \\\"b\\\" \\\\c\" d \\* \"x y\" \\!", {u"a \"b\" \\c", u"d"}, u"*(x y)!"},
        {u" PAGEREF \\q \\@ \\h", {u"q"}, u"@h"},
        {u"PAGEREF", {}, u""},
    };
    for (const Case& item : cases)
        AddField(item.instruction, u"1");
    for (size_t index = 0; index < cases.size(); ++index) {
        FieldArguments arguments;
        FieldSwitches switches;
        auto* spy = new SpyField(*GetFields()[index], arguments, switches);
        // Replace hands back the old field, which the test has to delete; the manager holds the
        // spy from here on.
        delete GetStory().GetFieldManager().Replace(spy);
        // The same object comes back because the instructions name PAGEREF, the type that the spy
        // reports.
        EXPECT_EQ(FieldUpdater(*layout_.session.GetDocument()).Inform(-1, *spy), spy);
        EXPECT_EQ(arguments, cases[index].arguments) << index;
        std::u16string text;
        // Brackets appear only if there is an argument, so a switch without one, "@", differs from
        // one with an empty argument, "@()".
        for (const FieldSwitch& item : switches)
            text += item.character + (item.argument ? u'(' + *item.argument + u')' : u"");
        EXPECT_EQ(text, cases[index].switches) << index;
    }
}

TEST_F(FieldUpdaterTest, GivesFieldsTheirKind) {
    // Upper and lower case do not matter for the word. A dash inside "page" makes it unknown, and
    // so does an empty instruction; both give NONE.
    const std::vector<std::pair<std::u16string, int>> cases = {
        {u" NumPages ", FieldType::NUMPAGES}, {u" = 2 + 3 ", FieldType::FORMULA},
        {u" TOC \\o \"1-3\" ", 89},           {u" nonsense word ", FieldType::NONE},
        {u" p\u2013age ", FieldType::NONE},   {u"", FieldType::NONE},
    };
    for (const auto& [instruction, type] : cases)
        AddField(instruction, u"");
    for (size_t index = 0; index < cases.size(); ++index) {
        // The kind is read from the returned field, since Inform may exchange the one passed in.
        // The manager must hold that same object at the old index, or later rounds would look at
        // the wrong field.
        const Field* field =
            FieldUpdater(*layout_.session.GetDocument()).Inform(-1, *GetFields()[index]);
        EXPECT_EQ(field->GetType(), cases[index].second) << index;
        EXPECT_EQ(field, GetFields()[index]);
        EXPECT_EQ(field->GetBeginNode()->GetNodeType(), qro_text::NODE_BEGIN_FIELD);
    }
}

// Old files name fields in the language of their program, and tell the kind beside them.
TEST_F(FieldUpdaterTest, FollowsInstructionsInOtherLanguages) {
    // The told type counts only if the word is unknown: NBPAGES told as NUMPAGES becomes NUMPAGES,
    // but NUMPAGES told as TITLE stays what its word says. Switches are still followed, so roman
    // turns 1 into "i".
    const struct {
        std::u16string instruction;
        int toldType;
        int type;
        std::u16string result;
    } cases[] = {
        {u" NBPAGES \\* roman ", FieldType::NUMPAGES, FieldType::NUMPAGES, u"i"},
        {u"NBPAGES", FieldType::NUMPAGES, FieldType::NUMPAGES, u"1"},
        {u" NUMPAGES ", FieldType::TITLE, FieldType::NUMPAGES, u"1"},
        {u" NBPAGES ", FieldType::NONE, FieldType::NONE, u"old"},
        // Its picture would be nonsense.
        {u" DATUM \\@ \"TT.MM.JJJJ\" ", FieldType::DATE, FieldType::DATE, u"old"},
    };
    for (const auto& item : cases) {
        AddField(item.instruction, u"old");
        // Done right after AddField, while the new field is still the last.
        GetFields().back()->SetToldType(static_cast<uint8_t>(item.toldType));
    }
    // Gives NUMPAGES its pages to count; this short text fills 1.
    layout_.Layout();
    UpdateAll();
    for (size_t index = 0; index < std::size(cases); ++index) {
        EXPECT_EQ(GetFields()[index]->GetType(), cases[index].type) << index;
        EXPECT_EQ(GetResult(*GetFields()[index]), cases[index].result) << index;
    }
}

TEST_F(FieldUpdaterTest, FormatsNumbers) {
    struct Case {
        std::u16string text;
        FieldSwitches switches;
        int defaultFormat;
        std::u16string result;
    };
    // The default format counts only if no switch names another, and MERGEFORMAT and CHARFORMAT
    // name none. Switches work in order: ROMAN gives "IV", then Lower "iv". Zero has no Roman form
    // and stays "0". A picture switch behind a format, or a second picture switch, replaces the
    // result with an error text.
    const std::vector<Case> cases = {
        {u"4", {}, 0, u"4"},
        {u"4", {}, 2, u"iv"},
        {u"4", {{u'*', u"Arabic"}}, 2, u"4"},
        {u"4", {{u'*', u"R"}}, 0, u"IV"},
        {u"4", {{u'*', u"ROMAN"}, {u'*', u"Lower"}}, 0, u"iv"},
        {u"4", {{u'*', u"MERGEFORMAT"}}, 2, u"iv"},
        {u"4", {{u'*', u"CHARFORMAT"}}, 2, u"iv"},
        {u"0", {{u'*', u"ROMAN"}}, 0, u"0"},
        {u"one  two", {{u'*', u"Caps"}}, 0, u"One  Two"},
        {u" one two", {{u'*', u"FirstCap"}}, 0, u" One two"},
        {u"a b", {{u'*', u"DBCHAR"}}, 0, u"\uFF41\u3000\uFF42"},
        {u"4",
         {{u'*', u"ROMAN"}, {u'#', u"0"}},
         0,
         u"Error! Picture switch must be first formatting switch."},
        {u"4",
         {{u'#', std::nullopt}, {u'@', u"d"}},
         0,
         u"Error! Too many picture switches defined."},
    };
    for (const Case& item : cases) {
        std::u16string result;
        makeFlexibleFormattedResult(item.text, result, item.switches, item.defaultFormat);
        EXPECT_EQ(result, item.result);
    }
}

// The last field comes first, so that those before it are still where they were.
TEST_F(FieldUpdaterTest, ReplacesResults) {
    qro_text::RunFormat bold;
    bold.SetBold(true);
    const int format = layout_.builder.Add(bold);
    AddField(u" PAGE \\* CardText ", u"1", format);
    AddField(u" NUMPAGES ", u"a long result");
    AddField(u" SECTION ", u"");
    layout_.builder.AddParagraph(u"marked");
    const int size = static_cast<int>(GetStory().GetRootNode()->GetSize());
    // "marked" and its paragraph end are the last 7 positions. The bookmark lies behind all
    // fields, so it must move by the sum of their changes.
    const qro_write::Bookmark& bookmark = layout_.builder.AddBookmark(u"mark", size - 7, size - 1);
    // No layout is made in this test, so the page count is set here and the page is passed to
    // UpdateAll.
    layout_.session.SetPageCount(12);
    UpdateAll(0);
    EXPECT_EQ(GetResult(*GetFields()[0]), u"one");
    EXPECT_EQ(GetResult(*GetFields()[1]), u"12");
    EXPECT_EQ(GetResult(*GetFields()[2]), u"1");
    // "1" becomes "one" (+2), the 13 characters of "a long result" become "12" (-11) and the empty
    // result becomes "1" (+1), which makes -8. The bookmark start moves by the same 8.
    EXPECT_EQ(static_cast<int>(GetStory().GetRootNode()->GetSize()), size + 2 - 11 + 1);
    EXPECT_EQ(bookmark.GetRange().GetStart(), size - 8 - 7);
    // The result looks like its instruction.
    const qro_text::Node* run = GetStory().GetRootNode()->GetChildNode(
        GetFields()[0]->GetSeparatorPos() + 1, qro_text::NODE_NONE);
    EXPECT_EQ(run->GetFormatIndex(), format);
}

TEST_F(FieldUpdaterTest, ShowsThePageOnWhichAFieldStands) {
    // Only makes the properties; the builder calls below put them to use.
    const auto addSection = [&](int numberFormat, int start) {
        qro_write::SectionProperties properties;
        properties.SetPageNumberFormat(numberFormat);
        properties.SetPageNumberStart(start);
        return properties;
    };
    qro_text::ParagraphFormat newPage;
    newPage.SetPageBreakBefore(true);
    const int newPageFormat = layout_.builder.Add(newPage);
    layout_.builder.SetSectionProperties(addSection(2, -1));
    AddField(u" PAGE ", u"?");
    layout_.builder.AddParagraph(u"next page", newPageFormat);
    AddField(u" PAGE ", u"?");
    // Starts on the third page, which is numbered 7 in plain digits, whatever the Roman count
    // before it has reached.
    layout_.builder.BeginSection(addSection(0, 7));
    AddField(u" PAGE ", u"?");
    AddField(u" SECTION ", u"?");
    AddField(u" SECTIONPAGES ", u"?");
    layout_.builder.AddParagraph(u"next page", newPageFormat);
    layout_.builder.AddParagraph(u"next page", newPageFormat);
    AddField(u" PAGE ", u"?");
    AddField(u" SECTIONPAGES ", u"?");
    AddField(u" NUMPAGES ", u"?");
    layout_.Layout();
    UpdateAll();
    std::vector<std::u16string> results;
    for (const Field* field : GetFields())
        results.push_back(GetResult(*field));
    // The first section has pages i and ii, the second 7, 8 and 9. SECTION gives 2, SECTIONPAGES
    // gives 3 at both places in the second section, and NUMPAGES counts 2 + 3 = 5 without regard
    // to the numbers shown.
    EXPECT_EQ(results,
              (std::vector<std::u16string>{u"i", u"ii", u"7", u"2", u"3", u"9", u"3", u"5"}));
}

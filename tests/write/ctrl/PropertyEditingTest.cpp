/*
 * Runs functions that change document properties inside a registered command, then reads the model
 * to see the new values. A test hands a lambda to Change, which stores it in the command class and
 * starts the command by its id. Edit calls the lambda with the session and the compound edit of
 * that run, and the lambda passes both on to the ApplyNew functions. The tests read the model
 * after Change returns, so the new values have to be in force then.
 */
#include "write/ctrl/editing/edits/PropertyEditing.h"

#include <functional>

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/model/Story.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"

using namespace qro_write_ctrl;

namespace {

// A command that does what the test says.
class ChangeProperties : public EditAction<> {
public:
    using EditAction::EditAction;
    static constexpr unsigned int ID = 999002;
    // The command is started by its id alone, so the function reaches it through this shared
    // member. It keeps references to a test's locals even after the run, so Change sets a new one
    // before each start.
    static inline std::function<void(WriteDocumentSession&, qro_ctrl::CompoundEdit*)> change;

    bool Edit(EditScope& scope) override {
        change(scope.GetSession(), &scope.GetEdit());
        return true;
    }
};

class PropertyEditingTest : public testing::Test {
protected:
    // The handler belongs to the document, and each test has a document of its own, so the command
    // is registered anew each time.
    PropertyEditingTest() {
        static_cast<WriteActionHandler&>(
            *document.interface.GetActionContext(0)->GetActionHandler())
            .Register<ChangeProperties>(ChangeProperties::ID);
    }

    bool Change(decltype(ChangeProperties::change) change) {
        ChangeProperties::change = std::move(change);
        return document.RunReversibly(ChangeProperties::ID);
    }

    test_support::EditedDocument document;
};

TEST_F(PropertyEditingTest, ChangesPagesAndTables) {
    const qro_write::SectionProperties page;
    document.builder.SetSectionProperties(page);
    document.builder.AddParagraph(u"before");
    const qro_write::TableNode& table = document.builder.BeginTable(-1, {1000, 2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"a");
    document.builder.AddCell(u"b");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"behind the table");
    document.Open();
    const auto& section = static_cast<const qro_write::SectionNode&>(
        *document.session.GetDocument()->GetMainStory()->GetRootNode()->GetChildNode(0));
    // Kept to see that the edit writes into the existing record instead of putting another in its
    // place. The lambda changes a copy, so the record has its old width until the copy is applied.
    const qro_write::SectionProperties* const record = section.GetSectionProperties();

    EXPECT_TRUE(Change([&](WriteDocumentSession& session, qro_ctrl::CompoundEdit* edit) {
        qro_write::SectionProperties wide = *record;
        wide.SetPageWidth(20000);
        ApplyNewSectionProperties(session, section, wide, edit);
        ApplyNewTableGrid(session, table,
                          std::make_unique<qro_write::TableGrid>(std::vector<float>{3000, 500}),
                          edit);
        qro_write::TablePosition place;
        place.SetX(4000);
        ApplyNewTablePosition(session, table, std::make_unique<qro_write::TablePosition>(place),
                              edit);
    }));
    EXPECT_EQ(section.GetSectionProperties(), record);  // pages point to it
    EXPECT_EQ(record->GetPageWidth(), 20000);
    EXPECT_EQ(table.GetTableGrid()->GetWidth(0), 3000);
    EXPECT_EQ(table.GetTablePosition()->GetX(), 4000);

    EXPECT_TRUE(Change([&](WriteDocumentSession& session, qro_ctrl::CompoundEdit* edit) {
        qro_write::DocProperties settings = session.GetDocument()->GetDocProperties();
        settings.SetDefaultTabStop(300);
        ApplyNewDocProperties(session, settings, edit);
        // A null position takes away the one that was set above.
        ApplyNewTablePosition(session, table, nullptr, edit);
    }));
    EXPECT_EQ(table.GetTablePosition(), nullptr);
    EXPECT_EQ(document.session.GetDocument()->GetDocProperties().GetDefaultTabStop(), 300);
}

TEST_F(PropertyEditingTest, CountsListsAgain) {
    auto& builder = document.builder;
    const int first = builder.AddList({{}});
    const int second = builder.AddList({{}});
    // Each item is four letters and a mark, so the four items start at 0, 5, 10 and 15.
    const auto addItem = [&](int list) {
        qro_text::ParagraphFormat format;
        format.SetNumberingRefIndex(builder.AddNumberingRef(list, 0));
        builder.AddParagraph(u"item", builder.Add(format));
    };
    for (int list : {first, second, first, second})
        addItem(list);
    document.Open();
    const auto& lists =
        document.session.GetDocument()->GetNumberingManager().GetNumberingInstances();

    // The second list goes on in the definition of the first one.
    EXPECT_TRUE(Change([&](WriteDocumentSession& session, qro_ctrl::CompoundEdit* edit) {
        qro_write::NumberingIns list = *lists.Get(second);
        list.SetDefinitionIndex(lists.Get(first)->GetDefinitionIndex());
        ApplyNewNumberingIns(session, second, list, edit);
    }));
    // With one definition the four items count together: the item at 15 has three before it, where
    // its own list alone would give it one.
    EXPECT_NE(document.Describe().find("list 0 level 0 at 15: 3"), std::string::npos)
        << document.Describe();

    EXPECT_TRUE(Change([&](WriteDocumentSession& session, qro_ctrl::CompoundEdit* edit) {
        // Both lists use this definition by now, so a change of its level concerns all four items.
        // The test looks at nothing but what Change returns.
        const int index = lists.Get(first)->GetDefinitionIndex();
        auto& definitions = session.GetDocument()->GetNumberingManager().GetNumberingDefs();
        qro_write::NumberingDef definition = *definitions.Get(index);
        definition.SetLevel(0, -1);
        ApplyNewNumberingDef(session, index, definition, edit);
    }));
}

}  // namespace

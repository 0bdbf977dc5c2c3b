/*
 * Sets up a document behind the native interface, runs commands on it and checks their effect by
 * comparing descriptions as text. Start registers the context and creates the session; Open then
 * lays the document out, after the builder has filled it. The checks for undo and redo compare the
 * model together with its drawn pages.
 */
#include "support/EditedDocument.h"

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/DrawnPages.h"
#include "support/StoryNodes.h"
#include "support/TestFonts.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"

using namespace qro_write_ctrl;

namespace test_support {

// Called while id_ is being initialised. It may use interface, which is declared before id_, but
// not session or builder, which come after and need the id it returns.
int EditedDocument::Start(ContextMaker makeContext) {
    qro_ni::StartUp();
    StartTestFonts();
    qro_ctrl::ActionContext* context = makeContext(interface);
    interface.RegisterActionContext(0, context);
    interface.RegisterModuleNativeInterface(0, new WriteNativeInterface(interface));
    const unsigned int id = qro_ctrl::ActionContext::NextDocumentId();
    context->AddDocumentSession(id, "", new qro_write::Document);
    context->GetDocumentSession(id)->AddActionListener(&interface);
    return static_cast<int>(id);
}

EditedDocument::EditedDocument()
    : EditedDocument([](qro_ctrl::NativeInterface& owner) -> qro_ctrl::ActionContext* {
          return new WriteActionContext(owner);
      }) {}

EditedDocument::EditedDocument(ContextMaker makeContext)
    : id_(Start(makeContext)),
      session(static_cast<WriteDocumentSession&>(
          *interface.GetActionContext(0)->GetDocumentSession(static_cast<unsigned int>(id_)))),
      builder(*session.GetDocument()) {}

EditedDocument::~EditedDocument() {
    interface.Exit();
}

void EditedDocument::Open() {
    session.PrepareDefaultInfos();
    session.LoadNumbering();
    session.GetDocumentView()->SetSize(600, 800);
    session.GetDocumentView()->SetZoom(1);
    Run(ActionId::LAYOUT, false, 0);
}

// Replaces any earlier selection. The layout mutex is held throughout, since the background layout
// may be running.
void EditedDocument::Select(int start, int end, int storyId) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    if (storyId < 0)
        storyId = session.GetDocument()->GetMainStory()->GetId();
    WriteSelection& selection = session.GetSelection();
    selection.ClearAllRanges();
    selection.SetType(WriteSelection::TEXT);
    selection.AddRange(new Range(storyId, start, end, Range::FORWARD, Range::FORWARD, -1, -1),
                       true);
}

std::string EditedDocument::GetText(int storyId) {
    return qro_base::ToUtf8(GetLeafText(*session.GetDocument()->GetStory(storyId)->GetRootNode()));
}

std::string EditedDocument::Describe() {
    return DescribeDocument(session) + DescribePages(interface, session);
}

// Compares through FindDifference, so a failure prints the first differing lines and not two whole
// documents.
void EditedDocument::Expect(const std::string& step, const std::string& state) {
    EXPECT_EQ(FindDifference(state, Describe()), "") << step;
}

void EditedDocument::ExpectReversible(const std::string& before) {
    const std::string after = Describe();
    ExpectFreshPages();
    // The second round starts from a redone state, which shows that redo leaves something that can
    // be undone again. The document ends up with the command done.
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(Run(ActionId::UNDO, 1, true));
        Expect("undone", before);
        EXPECT_TRUE(Run(ActionId::REDO, 1, true));
        Expect("redone", after);
    }
}

void EditedDocument::ExpectFreshPages() {
    // Taken before the fresh description, which discards the present layout.
    const std::string pages = DescribePages(interface, session);
    EXPECT_EQ(FindDifference(DescribeFreshPages(interface, session), pages), "")
        << "not as laid out afresh";
}

}  // namespace test_support

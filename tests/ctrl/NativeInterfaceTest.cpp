/*
 * Drives a native interface from outside, as a host would, and checks what it returns, which
 * events reach its notifier and what it leaves to the module. The fixture registers a Context and
 * a Facade under type 0, so calls that start with 0 reach them. Tests open documents through that
 * context, call the interface with a document's id and take the events gathered so far. Actions
 * run the bodies that a test has put into the context's handler, and the codes that the Facade
 * hears land in moduleCodes.
 */
#include "ctrl/NativeInterface.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>

#include "TestModule.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionEdit.h"
#include "support/TestNativeInterface.h"

namespace {

using namespace test_module;
using qro_ctrl::ActionEdit;
using qro_ctrl::ActionEvent;
using qro_ctrl::ActionId;
using test_support::HostEvent;

using HostEvents = std::vector<HostEvent>;

// Writes down the events that are left to the module.
class Facade : public qro_ctrl::ModuleNativeInterface {
public:
    explicit Facade(std::vector<unsigned int>& codes) : codes_(codes) {}

    void OnActionEnded(ActionEvent& event, qro_ctrl::INativeEventNotifier*) override {
        codes_.push_back(event.GetCode());
    }
    unsigned int GetDocumentColor(int) override { return 0xFF112233; }

    qro_ctrl::ActionListeners& GetActionListeners(qro_ctrl::ActionContext&, int) override {
        return none_;
    }
    int GetDocType() override { return 0; }
    int GetFileType(const char*) override { return 0; }
    void SetCaretBlink(int, bool) override {}
    bool HasCaret(int) override { return false; }
    bool IsCaretVisible(int) override { return false; }
    qro_graphics::Rect GetCaretBounds(int) override { return {}; }
    qro_graphics::Rect GetModifiedBounds(int) override { return {}; }
    bool IsHyperlink(int) override { return false; }
    bool CheckHyperlink(int, float, float) override { return false; }
    bool GetHyperlinkInfo(int, bool, qro_common::HyperlinkInfo&) override { return false; }
    bool InsertHyperlinkInfo(int, bool, const std::u16string&, const std::u16string&,
                             const std::u16string&) override {
        return false;
    }
    bool UpdateHyperlinkInfo(int, bool, const std::u16string&, const std::u16string&,
                             const std::u16string&) override {
        return false;
    }
    void DeleteHyperlink(int) override {}
    void VisitHyperlink(int) override {}
    const qro_common::ScrollInfo* GetScrollInfo(int) override { return nullptr; }
    bool IsLargeFile(const char*, int, int) override { return false; }
    void SetDocumentViewBackgroundColor(int, unsigned int) override {}
    unsigned int GetDocumentViewBackgroundColor(int) override { return 0; }
    float GetFittedZoomAtScreen(int) override { return 0; }

private:
    std::vector<unsigned int>& codes_;
    qro_ctrl::ActionListeners none_;
};

class NativeInterfaceTest : public testing::Test {
protected:
    // All members exist by the time this body runs, so the facade can refer to moduleCodes
    // although that is declared below interface.
    NativeInterfaceTest() {
        interface.RegisterActionContext(0, context);
        interface.RegisterModuleNativeInterface(0, new Facade(moduleCodes));
    }
    // Runs before the members are destroyed. Left to the end of interface it would come too late
    // for moduleCodes, which goes first as it is declared later.
    ~NativeInterfaceTest() override { interface.Exit(); }

    test_support::TestNativeInterface interface;
    Context* context = new Context(interface);
    std::vector<unsigned int> moduleCodes;
};

// Sends one ended action per row and expects it either at the host or at the module, not at both.
// A host row reads code, document id and two numbers, so {15, 9, 7, 0} means that only the first
// parameter was passed on.
TEST_F(NativeInterfaceTest, TellsTheHostWhatActionsReport) {
    const struct {
        unsigned int code;
        HostEvents host;  // empty when the module answers
    } cases[] = {
        {3, {}},
        {4, {{4, 9, 0, 0}}},
        {5, {{5, 9, 1.5, -2.5}}},
        {6, {}},
        {8, {{8, 9, 0, 0}}},
        {15, {{15, 9, 7, 0}}},
        {17, {}},
        {19, {{19, 9, 7, 8}}},
        {20, {{20, 9, 7, 0}}},
        {21, {{21, 9, 0, 0}}},
        {25, {}},
        {29, {{29, 9, 7, 8}}},
        {35, {{35, 9, 7, 8}}},
        {36, {{36, 9, 7, 0}}},
        {37, {}},
        {44, {{44, 9, 0, 0}}},
        {47, {{47, 9, 7, 8}}},
        {60, {}},
    };
    int values[] = {7, 8};
    float distances[] = {1.5, -2.5};
    for (const auto& [code, host] : cases) {
        SCOPED_TRACE(code);
        ActionEvent event(code, 0, 9);
        // Every event carries two parameters, whether its code needs them or not, so the zeros in
        // the table show what is left out. Code 5 takes floats, hence 1.5 and -2.5 there.
        for (int index = 0; index < 2; ++index)
            code == 5 ? event.AddFloat(&distances[index]) : event.AddInt32(&values[index]);
        moduleCodes.clear();
        interface.OnActionEnded(event);
        EXPECT_EQ(interface.notifier.Take(), host);
        EXPECT_EQ(moduleCodes.size(), host.empty() ? 1u : 0u);
    }

    ActionEvent progress(18, 0, 9);
    progress.AddInt32(&values[0]);
    progress.AddInt32(&values[1]);
    interface.OnActionProcessing(progress);
    EXPECT_EQ(interface.notifier.Take(), HostEvents({{18, 9, 7, 8}}));

    // Code 3 reached the module in the table above, but without a notifier it doesn't even get
    // that far.
    interface.SetEventNotifier(nullptr);
    moduleCodes.clear();
    ActionEvent closing(3, 0, 9);
    interface.OnActionEnded(closing);
    EXPECT_TRUE(moduleCodes.empty());
}

// For an import the host gets the filter's type before the number: a start with 5 steps and type 0
// becomes {0, id, 0, 5}, although the call gives the 5 first.
TEST_F(NativeInterfaceTest, TellsTheHostAndTheSessionHowFiltersAreGettingOn) {
    Session& session = openDocument(interface);
    const int id = session.GetDocumentId();
    session.BeginFiltering();
    interface.OnFilterStarted(0, id, 5, 0);
    interface.OnFiltering(0, id, 2, 0);
    interface.OnFilterEnded(0, id, 0, 3);
    EXPECT_EQ(interface.notifier.Take(),
              HostEvents({{0, id, 0, 5}, {1, id, 0, 2}, {2, id, 0, 3}}));
    // The test session ends its filter status on codes 2 and 25, so this shows that it has heard
    // of the end too.
    EXPECT_EQ(session.GetFilterStatus(), Session::FILTER_ENDED);
    EXPECT_EQ(interface.GetDocumentOpenCount(), 1);

    // The host isn't told that an import has stopped, but that an export has.
    interface.OnFilterEnded(0, id, 0, 13);
    interface.OnFilterEnded(0, id, 1, 13);
    EXPECT_EQ(interface.notifier.Take(), HostEvents({{25, id, 0, 13}}));
    EXPECT_EQ(interface.GetDocumentOpenCount(), 2);

    interface.OnFilterEnded(0, -1, 0, 0);
    EXPECT_EQ(interface.notifier.Take(), HostEvents());
    EXPECT_EQ(interface.GetDocumentOpenCount(), 2);
}

TEST_F(NativeInterfaceTest, RunsActionsWithTheirParametersInOrder) {
    // The path comes first and the 3 right after it, ahead of the three strings that are passed as
    // null. These must still arrive as strings, since the body dereferences them.
    context->handler.bodies[ActionId::OPEN] = [](auto&, qro_common::Params& params) {
        EXPECT_EQ(params.GetCount(), 6u);
        EXPECT_EQ(*params.GetString(0), "b.txt");
        EXPECT_EQ(params.GetInt32(1), 3);
        EXPECT_EQ(*params.GetString(2) + *params.GetString(3) + *params.GetString(4), "");
        EXPECT_TRUE(params.IsBool(5));
        return true;
    };
    interface.Open(0, "b.txt", nullptr, 3, nullptr, nullptr, true);

    const int id = openDocument(interface).GetDocumentId();
    context->handler.bodies[ActionId::PASSWORD] = [id](auto&, qro_common::Params& params) {
        return params.GetInt32(0) == id && *params.GetString16(1) == u"key" &&
               params.GetInt32(2) == 1;
    };
    EXPECT_TRUE(interface.Password(0, id, u"key", 1));
    EXPECT_FALSE(interface.Password(0, id, u"", 1));
    // Two calls but one creation: an action that was made once is kept and used again.
    EXPECT_EQ(context->handler.created[ActionId::PASSWORD], 1);

    // A missing action is asked for again; a throwing one only fails.
    EXPECT_FALSE(interface.MoveBy(0, id, 1, 1));
    EXPECT_FALSE(interface.MoveBy(0, id, 1, 1));
    // No body is registered for this id, so Create returns null, and a null isn't remembered: two
    // calls, two requests.
    EXPECT_EQ(context->handler.created[ActionId::MOVE_BY], 2);
    context->handler.bodies[ActionId::INFORM_POSITION] = [](auto&, auto&) -> bool {
        throw std::runtime_error("no memory");
    };
    EXPECT_FALSE(interface.InformPosition(0, id, 1, 1, true, false, true));
    EXPECT_FALSE(interface.Password(1, id, u"key", 1));
    EXPECT_FALSE(interface.Password(0, id + 1, u"key", 1));
}

// The expected values come from the test module: zoom 2 from Document, y = 4 from the position {3,
// 4} of View and the colour from Facade.
TEST_F(NativeInterfaceTest, AnswersForOpenAndForUnknownDocuments) {
    Session& session = openDocument(interface);
    const int id = session.GetDocumentId();
    session.GetDocument()->SetTitle("Letter");
    EXPECT_STREQ(interface.GetTitle(0, id), "Letter");
    EXPECT_EQ(interface.GetZoom(0, id), 2);
    EXPECT_EQ(interface.GetPosition(0, id)->y, 4);
    EXPECT_EQ(interface.GetDocumentColor(0, id), 0xFF112233);
    EXPECT_EQ(interface.GetActionListeners(*context, id).size(), 2u);
    // Reaches the session as an event with code 7, whose two numbers it keeps in viewSize.
    interface.OnSizeChanged(320, 480);
    EXPECT_EQ(session.viewSize, std::pair(320, 480));

    // One pair has a known type with an unknown id, the other an open document's id under a type
    // that isn't registered. Both must give the same defaults, such as zoom 1 instead of the
    // document's 2.
    for (const auto& [type, docId] : {std::pair(0, 1 << 30), std::pair(5, id)}) {
        EXPECT_STREQ(interface.GetTitle(type, docId), "");
        EXPECT_EQ(interface.GetZoom(type, docId), 1);
        EXPECT_EQ(interface.GetPosition(type, docId), nullptr);
        EXPECT_EQ(interface.GetUndoableActionEditList(type, docId), nullptr);
        interface.SetMode(type, docId, 2);
        interface.RequestStopFiltering(type, docId);
    }
    EXPECT_EQ(interface.GetActionListeners(*context, 1 << 30), interface.GetActionListeners());
}

TEST_F(NativeInterfaceTest, PreviewedChangesThatStandAreOneStep) {
    const int id = openDocument(interface).GetDocumentId();
    // Asks the session for its undo manager each time, so an edit lands in the history that is in
    // use at that moment.
    const auto edit = [&](int actionId) {
        auto* action = new ActionEdit(actionId, nullptr);
        context->GetDocumentSession(id)->GetUndoManager().AddEdit(action);
    };
    edit(23);
    EXPECT_FALSE(interface.IsPreviewUndoMode(0, id));
    interface.SetPreviewUndoMode(0, id);
    EXPECT_TRUE(interface.IsPreviewUndoMode(0, id));
    EXPECT_EQ(interface.GetUndoCount(0, id), 0);
    edit(35);
    edit(35);
    interface.SetMainUndoMode(0, id, false);
    EXPECT_EQ(interface.GetUndoCount(0, id), 2);

    interface.SetUndoMode(0, id, true);
    EXPECT_EQ(interface.GetUndoCount(0, id), 0);
    interface.SetMainUndoMode(0, id, true);
    const std::unique_ptr<std::vector<std::pair<int, const std::u16string*>>> list(
        interface.GetUndoableActionEditList(0, id));
    ASSERT_EQ(list->size(), 2u);
    // Newest first. Three edits were added, but the two with id 35 have become a single entry.
    EXPECT_EQ(list->at(0).first, 35);
    EXPECT_EQ(list->at(1).first, 23);
}

// Registering over a context doesn't delete the old one, and deregistering hands the current one
// back, so the test must free both. The unique_ptrs do that at the end of the body, before the
// fixture calls Exit.
TEST_F(NativeInterfaceTest, ReplacedAndDeregisteredModulesBelongToTheCaller) {
    auto* second = new Context(interface);
    interface.RegisterActionContext(0, second);
    EXPECT_EQ(interface.GetActionContext(0), second);
    EXPECT_EQ(context->GetFilterListener(), &interface);
    const std::unique_ptr<qro_ctrl::ActionContext> first(context);

    const std::unique_ptr<qro_ctrl::ActionContext> returned(interface.DeregisterActionContext(0));
    EXPECT_EQ(returned.get(), second);
    EXPECT_EQ(second->GetFilterListener(), nullptr);
    EXPECT_TRUE(second->GetActionListeners().empty());
    EXPECT_EQ(interface.GetActionContext(0), nullptr);
    EXPECT_EQ(interface.DeregisterActionContext(0), nullptr);
}

}  // namespace

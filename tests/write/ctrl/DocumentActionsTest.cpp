/*
 * Checks drawing, page queries, closing and host events of a text document through the native
 * interface and its facade, with a renderer that records instead of painting. The fixture sets the
 * screen resolution to 1440, so that a twip is one pixel at zoom 1 and the expected numbers can be
 * worked out by hand. Each test opens its documents through OpenDocument, calls the interface or
 * the facade, and compares the answers or what the renderer and the notifier have kept. Pages come
 * from addPage, except in the caret test, which lays out a real paragraph.
 */
#include "write/ctrl/actions/DocumentActions.h"

#include <gtest/gtest.h>

#include <optional>

#include "TestPages.h"
#include "base/environment/Environment.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "support/DocumentBuilder.h"
#include "support/RecordingCanvas.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "support/TestReaders.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteRenderer.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/settings/DocProperties.h"

namespace {

using qro_ctrl::EventCode;
using qro_write_ctrl::WriteDocumentSession;
using test_pages::addPage;
using test_support::HostEvent;

// Keeps what it is asked to draw.
class Renderer : public qro_write_ctrl::WriteRenderer {
public:
    void DrawDocument(qro_write::Document&, qro_write_ctrl::WriteRenderContext& context,
                      qro_renderer::Canvas&, const qro_graphics::Rect& area) override {
        // Plain values are copied out of the context, because the tests look at them after the
        // drawing, when no render context is left.
        clip = area;
        zoom = context.zoom;
        origin = {context.twipX, context.twipY};
        pageIndex = context.pageIndex;
        renderMode = context.renderMode;
        displayComments = context.displayComments;
        ++count;
    }

    int count = 0;
    qro_graphics::Rect clip;
    float zoom = 0;
    std::pair<float, float> origin;
    // Page 0 is a real index, so -1 tells that nothing has been drawn yet.
    int pageIndex = -1;
    int renderMode = -1;
    bool displayComments = false;
};

class Context : public qro_write_ctrl::WriteActionContext {
public:
    using WriteActionContext::WriteActionContext;
    Renderer* GetDocumentRenderer() override { return &renderer; }

    Renderer renderer;
};

class DocumentActionsTest : public testing::Test {
protected:
    DocumentActionsTest() {
        qro_base::Environment::GetInstance()->SetScreenResolution(1440);
        interface.RegisterActionContext(0, context);
        interface.RegisterModuleNativeInterface(0, facade);
    }
    ~DocumentActionsTest() override {
        // Exit comes before the resolution is put back, so that nothing shuts down under another
        // resolution than it worked with.
        interface.Exit();
        qro_base::Environment::GetInstance()->SetScreenResolution(resolution);
    }

    // Puts an empty document under a fresh id straight into the context, without interface.Open,
    // which is why the interface is added as a listener here. The context holds the session, so
    // the reference is dead once the document is closed.
    WriteDocumentSession& OpenDocument() {
        const unsigned int id = qro_ctrl::ActionContext::NextDocumentId();
        context->AddDocumentSession(id, "", new qro_write::Document);
        auto& session = static_cast<WriteDocumentSession&>(*context->GetDocumentSession(id));
        session.AddActionListener(&interface);
        return session;
    }

    // Members are initialised before the constructor's body runs, so this is the value from before
    // the change to 1440.
    const uint16_t resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    test_support::TestNativeInterface interface;
    Context* context = new Context(interface);
    qro_write_ctrl::WriteNativeInterface* facade =
        new qro_write_ctrl::WriteNativeInterface(interface);
    RecordingCanvas canvas;
};

TEST_F(DocumentActionsTest, KnowsWhereTheCaretIs) {
    test_support::StartTestFonts();
    test_support::StartTestReaders();
    WriteDocumentSession& session = OpenDocument();
    const int id = session.GetDocumentId();
    test_support::DocumentBuilder(*session.GetDocument()).AddParagraph(u"text");
    session.PrepareDefaultInfos();
    // Before a layout there is no place for the caret, so it counts as invisible.
    EXPECT_FALSE(facade->IsCaretVisible(id));
    qro_write_ctrl::LayoutContext layout(session, qro_write_ctrl::LayoutContext::ORDINARY);
    qro_write_ctrl::PageFlowLayoutBuilder().Layout(layout);
    qro_write_ctrl::WriteDocumentView& view = *session.GetDocumentView();
    view.SetSize(6000, 6000);
    view.SetZoom(2);

    const qro_graphics::Rect page = facade->GetPageBounds(id, 0);
    const qro_write::SectionProperties properties;
    const qro_graphics::Rect caret = facade->GetCaretBounds(id);
    // Page bounds are in document units and caret bounds in pixels of the view, so the corner of
    // the text is multiplied by the zoom of 2.
    EXPECT_FLOAT_EQ(caret.x, 2 * (page.x + static_cast<float>(properties.GetLeftMargin())));
    EXPECT_FLOAT_EQ(caret.y, 2 * (page.y + static_cast<float>(properties.GetTopMargin())));
    EXPECT_GT(caret.height, 400);
    EXPECT_TRUE(facade->IsCaretVisible(id));
    // This moves the top of the first page, and the caret with it, out of the view. Its bounds are
    // then empty, not negative.
    view.MoveTo(0, 10000);
    EXPECT_FALSE(facade->IsCaretVisible(id));
    EXPECT_EQ(facade->GetCaretBounds(id), qro_graphics::Rect());

    EXPECT_EQ(facade->GetModifiedBounds(id), qro_graphics::Rect());
    view.SetModifiedRectangle({100, 6000, 50, 20});
    // Zoomed by 2 and moved up by 10000, the rectangle lies at 200, 2000 and measures 100 by 40.
    // The facade adds 10 on the left and right and 5 above and below: 200 - 10 = 190, 2000 - 5 =
    // 1995, 100 + 20 = 120, 40 + 10 = 50.
    EXPECT_EQ(facade->GetModifiedBounds(id), qro_graphics::Rect(190, 1995, 120, 50));
}

TEST_F(DocumentActionsTest, DrawFitsTheViewOnce) {
    WriteDocumentSession& session = OpenDocument();
    const int id = session.GetDocumentId();
    // Nothing is drawn or reported without pages, but the size of the view is taken over: the
    // fitted zoom below is 400 / 800 before any other drawing.
    interface.Draw(0, id, canvas, 0, 0, 400, 300, 400.5f, 300);
    EXPECT_EQ(context->renderer.count, 0);
    EXPECT_TRUE(interface.notifier.Take().empty());

    addPage(session, 600, 1000);  // the flow becomes 800 wide
    EXPECT_FLOAT_EQ(facade->GetFittedZoomAtScreen(id), 0.5f);
    interface.Draw(0, id, canvas, 10, 20, 30, 40, 400, 300);
    EXPECT_EQ(context->renderer.clip, qro_graphics::Rect(10, 20, 30, 40));
    EXPECT_EQ(context->renderer.zoom, 0.5f);
    EXPECT_EQ(interface.GetZoom(0, id), 0.5f);
    EXPECT_EQ(interface.notifier.Take(),
              std::vector<HostEvent>({{EventCode::DRAWING_ENDED, id, 0, 0}}));

    // The next one keeps the zoom, until the view is invalidated by another size.
    session.GetDocumentView()->MoveTo(0, 150);
    // A width of 800 would fit at zoom 1, but the zoom has been chosen already. The scroll
    // position of 150 pixels is 150 / 0.5 = 300 twips.
    interface.Draw(0, id, canvas, 0, 0, 800, 300, 800, 300);
    EXPECT_EQ(context->renderer.zoom, 0.5f);
    EXPECT_EQ(context->renderer.origin, std::pair(0.0f, 300.0f));
    interface.OnSizeChanged(800, 300);
    EXPECT_EQ(session.GetDocumentView()->GetWidth(), 800);
    EXPECT_FALSE(session.GetDocumentView()->GetDrawn());
}

TEST_F(DocumentActionsTest, DrawPageFillsTheWidth) {
    WriteDocumentSession& session = OpenDocument();
    const int id = session.GetDocumentId();
    EXPECT_FALSE(facade->DrawPage(id, canvas, 0, 2, 60, 100));
    addPage(session, 600, 1000);
    addPage(session, 300, 1000);
    addPage(session, -1, 0);  // blank
    EXPECT_EQ(facade->GetTotalPageCount(id), 3);

    EXPECT_TRUE(facade->DrawPage(id, canvas, 1, 2, 60, 100));
    // The zoom fits the page's own width and not that of the flow: 60 / 300 = 0.2.
    EXPECT_EQ(context->renderer.zoom, 0.2f);
    EXPECT_EQ(context->renderer.pageIndex, 1);
    // Above this page lie the 100 before the first page, its height of 1000 and a gap of 200,
    // which makes 1300.
    EXPECT_EQ(context->renderer.origin, std::pair(100.0f, 1300.0f));
    EXPECT_EQ(context->renderer.renderMode, 2);
    EXPECT_EQ(context->renderer.clip, qro_graphics::Rect(0, 0, 60, 100));
    EXPECT_EQ(context->renderer.GetRenderContext(), nullptr);
    // -1 and 3 are out of range, while 2 is the blank page, which counts as a page but can't be
    // drawn.
    for (int index : {-1, 2, 3})
        EXPECT_FALSE(facade->DrawPage(id, canvas, index, 2, 60, 100)) << index;
    EXPECT_TRUE(interface.notifier.Take().empty());
}

TEST_F(DocumentActionsTest, PagesShowCommentsAsTheScreenDoes) {
    WriteDocumentSession& session = OpenDocument();
    addPage(session, 600, 1000);
    for (const bool display : {true, false}) {
        interface.SetDisplayComment(0, session.GetDocumentId(), display);
        EXPECT_TRUE(facade->DrawPage(session.GetDocumentId(), canvas, 0, 2, 60, 100));
        EXPECT_EQ(context->renderer.displayComments, display);
    }
}

TEST_F(DocumentActionsTest, APageIsDrawnFromItsCornerWhereverTheViewCentresIt) {
    WriteDocumentSession& session = OpenDocument();
    addPage(session, 600, 1000);
    qro_write_ctrl::WriteDocumentView& view = *session.GetDocumentView();
    view.SetZoom(1);
    // The flow is 800 wide and the rest of the view is shared by both sides, so the page starts at
    // 200 / 2 + 100 = 200 or 201 / 2 + 100 = 200.5. The odd width shows that the half isn't
    // rounded away.
    for (const float room : {200.0f, 201.0f}) {
        view.SetSize(800 + room, 300);
        view.UpdateDocumentSize();
        view.MoveTo(0, 0);
        EXPECT_TRUE(facade->DrawPage(session.GetDocumentId(), canvas, 0, 2, 60, 100));
        EXPECT_EQ(context->renderer.origin, std::pair(room / 2 + 100, 100.0f));
    }
}

TEST_F(DocumentActionsTest, ClosingForgetsTheDocument) {
    const int id = OpenDocument().GetDocumentId();
    const int other = OpenDocument().GetDocumentId();
    EXPECT_TRUE(interface.Run(0, qro_write_ctrl::ActionId::CLOSE, id));
    EXPECT_FALSE(interface.Run(0, qro_write_ctrl::ActionId::CLOSE, id));
    EXPECT_EQ(context->GetDocumentSession(id), nullptr);
    EXPECT_NE(context->GetDocumentSession(other), nullptr);
    EXPECT_EQ(context->GetActionListeners().size(), 2u);  // the interface and the other session
    // Questions about an id that is gone get neutral answers: no pages, null, no listeners and
    // white.
    EXPECT_EQ(facade->GetTotalPageCount(id), 0);
    EXPECT_EQ(facade->GetScrollInfo(id), nullptr);
    EXPECT_TRUE(facade->GetActionListeners(*context, id).empty());
    EXPECT_EQ(facade->GetDocumentColor(id), 0xFFFFFFFFu);
}

TEST_F(DocumentActionsTest, TheFacadeTellsTheHostOfTablesAndShapes) {
    const int id = OpenDocument().GetDocumentId();
    int first = 7;
    int second = 8;
    // The whole range is sent, so that an event the host shouldn't get would show up too: 18 codes
    // go in and 6 come out.
    for (unsigned int code = 30; code < 48; ++code) {
        qro_ctrl::ActionEvent event(code, 0, id);
        event.AddInt32(&first);
        event.AddInt32(&second);
        facade->OnActionEnded(event, &interface.notifier);
    }
    std::vector<HostEvent> expected;
    for (int code : {34, 37, 38, 39, 40, 41})
        expected.push_back({code, id, 7, 8});
    EXPECT_EQ(interface.notifier.Take(), expected);
}

TEST_F(DocumentActionsTest, TheDocumentHasItsColourOnlyWhereItIsShown) {
    WriteDocumentSession& session = OpenDocument();
    const int id = session.GetDocumentId();
    session.GetDocument()->SetBackgroundColor(qro_common::ColorValue::Rgb(0x33, 0x66, 0x99));
    EXPECT_EQ(facade->GetDocumentColor(id), 0xFFFFFFFFu);
    session.GetDocument()->GetDocProperties().SetDisplayBackgroundShape(true);
    // Blue comes in the highest byte, then green and red, and the opaque alpha in the lowest.
    EXPECT_EQ(facade->GetDocumentColor(id), 0x996633FFu);
}

}  // namespace

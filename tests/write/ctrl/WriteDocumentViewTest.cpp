/*
 * Checks how the document view scrolls, zooms and finds pages, using pages of plain numbers
 * instead of laid out text. The fixture sets the screen resolution so that twips and pixels agree
 * at full size. Since that setting is shared by the whole process, it is put back afterwards. Each
 * page takes 100 on every side, so a page of 800 by 1000 adds 1200 to the height of the flow.
 */
#include "write/ctrl/layout/WriteDocumentView.h"

#include <gtest/gtest.h>

#include "TestPages.h"
#include "base/environment/Environment.h"
#include "support/TestNativeInterface.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace {

using qro_write_ctrl::PageFlowLayout;
using qro_write_ctrl::WriteDocumentSession;
using qro_write_ctrl::WriteDocumentView;
using test_pages::addPage;

class WriteDocumentViewTest : public testing::Test {
protected:
    WriteDocumentViewTest() {
        // A twip is a pixel at 100 %.
        qro_base::Environment::GetInstance()->SetScreenResolution(1440);
    }
    ~WriteDocumentViewTest() override {
        qro_base::Environment::GetInstance()->SetScreenResolution(resolution);
    }

    // Members are initialised before the constructor's body runs, so this still reads the old
    // resolution, which the destructor restores.
    const uint16_t resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    test_support::TestNativeInterface interface;
    WriteDocumentSession session{0, "", new qro_write::Document, interface};
    WriteDocumentView& view = *session.GetDocumentView();
};

TEST_F(WriteDocumentViewTest, DoesNotMoveWithoutPages) {
    EXPECT_FALSE(view.MoveTo(10, 10));
    EXPECT_FALSE(view.MoveBy(10, 10));
    view.UpdateScrollInfo();
    EXPECT_EQ(view.GetScrollInfo(), qro_common::ScrollInfo());
    EXPECT_EQ(view.GetPageCount(), 0);
}

TEST_F(WriteDocumentViewTest, ScrollsInsideTheDocument) {
    for (int page = 0; page < 4; ++page)
        addPage(session, 800, 1000);  // the flow becomes 1000 by 4800
    view.SetSize(500, 600);
    view.SetZoom(1);

    // The negative x is held at 0. From 1300 to 1900 the view shows a part of the second page,
    // which ends at 2300. After the move by 700 it reaches from 2000 to 2600 and also shows the
    // third, which starts at 2500.
    EXPECT_TRUE(view.MoveTo(-5, 1300));
    EXPECT_EQ(std::pair(view.GetX(), view.GetY()), std::pair(0, 1300));
    EXPECT_EQ(view.GetFirstVisiblePageIndex(), 1);
    EXPECT_EQ(view.GetLastVisiblePageIndex(), 1);
    EXPECT_FALSE(view.MoveBy(0, 0));
    EXPECT_TRUE(view.MoveBy(100, 700));
    EXPECT_EQ(view.GetFirstVisiblePageIndex(), 1);
    EXPECT_EQ(view.GetLastVisiblePageIndex(), 2);

    // Past the end, the view stops at it.
    EXPECT_TRUE(view.MoveTo(9999, 9999));
    // The furthest corner is the flow less the view: 1000 - 500 = 500 and 4800 - 600 = 4200.
    EXPECT_EQ(std::pair(view.GetX(), view.GetY()), std::pair(500, 4200));
    EXPECT_FALSE(view.MoveBy(1, 1));
    EXPECT_EQ(view.GetFirstVisiblePageIndex(), 3);
    view.UpdateScrollInfo();
    EXPECT_EQ(view.GetScrollInfo(),
              (qro_common::ScrollInfo{4200 / 4800.0f, 600 / 4800.0f, 0.5f, 0.5f}));

    // At half the size it fits in the width.
    view.SetZoom(0.5f);
    // The flow is now 500 by 2400 pixels, so x returns to 0 and y can be at most 2400 - 600 =
    // 1800, which is 3600 in twips.
    EXPECT_EQ(std::pair(view.GetX(), view.GetY()), std::pair(0, 1800));
    EXPECT_EQ(view.GetTwipY(), 3600);
}

TEST_F(WriteDocumentViewTest, CentresANarrowDocument) {
    addPage(session, 300, 400);  // the flow becomes 500 by 600
    view.SetSize(900, 2000);
    view.SetZoom(1);
    // The spare width is shared by both sides, (900 - 500) / 2 = 200, while the flow stays at the
    // top. As it fits in the view, there is nowhere to move.
    EXPECT_EQ(view.GetPageFlowLayout()->GetX(), 200);
    EXPECT_EQ(view.GetPageFlowLayout()->GetY(), 0);
    EXPECT_FALSE(view.MoveBy(50, 50));
    EXPECT_EQ(view.GetX(), 0);
    EXPECT_EQ(view.GetY(), 0);
}

TEST_F(WriteDocumentViewTest, FindsThePageAtAHeight) {
    for (int page = 0; page < 3; ++page)
        addPage(session, 800, 1000);  // from 100, 1300 and 2500 on
    const PageFlowLayout& pages = *view.GetPageFlowLayout();
    // The first page ends at 1100, and the gap from there on counts to the next page. The search
    // goes both ways from start, stops at the first and last page, and gives 0 when start is no
    // page, such as 3 or -1.
    const struct {
        int start;
        float y;
        int page;
    } cases[] = {{0, 0, 0},    {0, 1099, 0},  {0, 1100, 1}, {1, 1100, 1}, {2, 1500, 1},
                 {2, -500, 0}, {0, 99999, 2}, {2, 2299, 1}, {3, 2600, 0}, {-1, 2600, 0}};
    for (const auto& [start, y, page] : cases) {
        EXPECT_EQ(WriteDocumentView::CalculatePageIndex(pages, start, y), page)
            << start << " " << y;
    }
}

}  // namespace

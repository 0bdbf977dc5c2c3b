#pragma once

#include <gtest/gtest.h>

#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "support/TestReaders.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace test_support {

// A document that is written by the builder, and laid out with the host's fonts.
class TestLayout {
public:
    TestLayout() {
        qro_ni::StartUp();  // shapes are laid out by their outlines
        StartTestFonts();
        StartTestReaders();
    }

    // One pass. Without a budget it goes to the end of the document.
    qro_write_ctrl::LayoutResult Layout(int pageBudget = -1, int targetPosition = -1) {
        qro_write_ctrl::LayoutContext context(session, qro_write_ctrl::LayoutContext::ORDINARY);
        context.pageBudget = pageBudget;
        context.targetPosition = targetPosition;
        context.listeners = &listeners;
        return qro_write_ctrl::PageFlowLayoutBuilder().Layout(context);
    }

    int GetPageCount() const { return session.GetDocumentView()->GetPageCount(); }
    const qro_write_ctrl::PageLayout& GetPage(int index) const {
        return *session.GetDocumentView()->GetPageFlowLayout()->GetPage(index);
    }
    // Of the last section on the page.
    const qro_write_ctrl::ColumnLayout& GetColumn(int page = 0, int index = 0) const {
        return *GetPage(page).GetLastSectionLayout()->GetColumn(index);
    }

    // Every character stands on exactly one page, and the pages follow each other.
    void ExpectCovered() const {
        int position = 0;
        for (int index = 0; index < GetPageCount(); ++index) {
            const qro_write_ctrl::PageLayout& page = GetPage(index);
            if (page.HasFlag(qro_write_ctrl::PageLayout::BLANK))
                continue;
            EXPECT_EQ(page.GetPos(), position) << "page " << index;
            position += page.GetSize();
        }
        EXPECT_EQ(position, static_cast<int>(
                                session.GetDocument()->GetMainStory()->GetRootNode()->GetSize()));
    }

    TestNativeInterface interface;
    mutable qro_write_ctrl::WriteDocumentSession session{0, "", new qro_write::Document, interface};
    DocumentBuilder builder{*session.GetDocument()};
    qro_ctrl::ActionListeners listeners;
};

}  // namespace test_support

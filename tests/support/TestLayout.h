#pragma once

#include "support/DocumentBuilder.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "support/TestReaders.h"
#include "write/ctrl/WriteDocumentSession.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"
#include "write/ctrl/layout/pages/PageLayout.h"

namespace test_support {

// A document that is written by the builder, and laid out with the host's fonts.
class TestLayout {
public:
    TestLayout() {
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

    TestNativeInterface interface;
    mutable qro_write_ctrl::WriteDocumentSession session{0, "", new qro_write::Document, interface};
    DocumentBuilder builder{*session.GetDocument()};
    qro_ctrl::ActionListeners listeners;
};

}  // namespace test_support

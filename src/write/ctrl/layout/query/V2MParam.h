#pragma once

#include "common/graphics/Point.h"
#include "ctrl/layout/V2MParam.h"
#include "write/ctrl/layout/query/LayoutParamContext.h"
#include "write/ctrl/session/WriteSelection.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Asks what lies at a point of the page flow.
class V2MParam : public qro_ctrl::V2MParam {
public:
    V2MParam(WriteDocumentSession& session, float x, float y, float zoom)
        : qro_ctrl::V2MParam(x, y, zoom), context(session) {}

    // Computes the answer from the text or equation on top of the hit chain. The first answers the
    // item at the point, null for none.
    const LayoutParamContext::LineBlockItem* MakeResult();
    void MakeResultForMath();
    void Clear();
    // Whether an item is passed over.
    static bool IsSkipItem(const LayoutParamContext::LineBlockItem& item) {
        using Item = LayoutParamContext::LineBlockItem;
        return item.kind == Item::COMMENT || (item.kind == Item::SHAPE && !item.layout);
    }

    LayoutParamContext context;
    WriteSelection result;         // of type NOTHING when nothing was found
    bool contextSwitched = false;  // the answer enters or leaves a header, a footer or a text box

    // What the caller allows.
    bool allowContextSwitch = false;       // to enter headers, footers and text boxes
    bool allowHeaderFooterSwitch = false;  // to enter and leave headers and footers
    bool selectShapes = true;              // the floating shape at the point, not the text below
    bool enterTextBoxes = true;
    bool searchNotes = true;

    // How exactly the point has to lie.
    bool strictHit = true;          // inside a layout, not just nearest to it
    bool keepParagraphEnd = false;  // for a point behind the paragraph's text
    bool snapToNextPage = false;    // from the gap above it
    bool snapToNearest = true;      // on a page where nothing lies at the point
    bool halfCharacterRule = true;  // behind a character from its middle on, not from its end
    bool snapToContent = false;     // also inside the current shape

    qro_graphics::Point textBoxOrigin;                      // of the text box that was found
    qro_ctrl::AbstractLayout* floatingCandidate = nullptr;  // the frame or table at the point
};

}  // namespace qro_write_ctrl

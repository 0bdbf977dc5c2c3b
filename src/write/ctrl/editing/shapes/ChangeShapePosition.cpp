#include "write/ctrl/editing/shapes/ChangeShapePosition.h"

#include <functional>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_write::AnchorValue;
using qro_write::ShapeNode;
using qro_write::ShapePosition;

namespace {

using PositionChange = std::function<void(const Range& shape, ShapePosition& position)>;

// The command is a step of the history even where the shapes stay.
bool changePositions(EditScope& scope, int actionId, const PositionChange& change) {
    WriteDocumentSession& session = scope.GetSession();
    const std::vector<Range> targets = getTargetShapes(session);
    for (const Range& target : targets) {
        std::optional<ShapeState> before;
        const bool isMoved = ChangeShape(session, target, &scope.GetEdit(),
                                         [&](const Shape& shape, ShapeNode* anchor) {
                                             before.emplace(shape, anchor);
                                             if (anchor)
                                                 change(target, anchor->GetShapePosition());
                                         });
        if (!isMoved && before)
            scope.GetEdit().AddEdit(new ShapeEdit(session, target, *before));
    }
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_CHANGED, actionId, actionId);
    return !targets.empty();
}

void alignBetweenMargins(ShapePosition& position, int alignment) {
    const auto alignHorizontally = [&](AnchorValue::X_ALIGNMENT side) {
        position.SetHorizontalRelativeFrom(AnchorValue::MARGIN);
        position.SetXAlignment(side);
    };
    const auto alignVertically = [&](AnchorValue::Y_ALIGNMENT side) {
        position.SetVerticalRelativeFrom(AnchorValue::MARGIN);
        position.SetYAlignment(side);
    };
    switch (static_cast<ShapeAlignment>(alignment)) {
        case ShapeAlignment::CENTER:
            return alignHorizontally(AnchorValue::X_CENTER);
        case ShapeAlignment::RIGHT:
            return alignHorizontally(AnchorValue::X_RIGHT);
        case ShapeAlignment::TOP:
            return alignVertically(AnchorValue::Y_TOP);
        case ShapeAlignment::MIDDLE:
            return alignVertically(AnchorValue::Y_CENTER);
        case ShapeAlignment::BOTTOM:
            return alignVertically(AnchorValue::Y_BOTTOM);
        default:
            return alignHorizontally(AnchorValue::X_LEFT);
    }
}

// The edges of the page are touched by what is drawn of the shape, its effects included.
void alignOnPage(WriteDocumentSession& session, const Range& shape, ShapePosition& position,
                 int alignment) {
    const std::optional<ShownShape> shown = findShownShape(session, shape);
    const PageLayout* page =
        shown ? session.GetDocumentView()->GetPageFlowLayout()->GetPage(shown->pageIndex) : nullptr;
    if (!page)
        return;
    const ShapeInfo& info = shown->info;
    const float extraWidth = (info.extentWidth - info.bounds.width) / 2;
    const float extraHeight = (info.extentHeight - info.bounds.height) / 2;
    const auto placeHorizontally = [&](float offset) {
        position.SetHorizontalRelativeFrom(AnchorValue::PAGE);
        position.SetXAlignment(AnchorValue::X_NONE);
        position.SetXOffsetIsPercentage(false);
        position.SetXOffset(offset);
    };
    const auto placeVertically = [&](float offset) {
        position.SetVerticalRelativeFrom(AnchorValue::PAGE);
        position.SetYAlignment(AnchorValue::Y_NONE);
        position.SetYOffsetIsPercentage(false);
        position.SetYOffset(offset);
    };
    const float freeWidth = page->GetWidth() - info.bounds.width;
    const float freeHeight = page->GetHeight() - info.bounds.height;
    switch (static_cast<ShapeAlignment>(alignment)) {
        case ShapeAlignment::CENTER:
            return placeHorizontally(freeWidth / 2);
        case ShapeAlignment::RIGHT:
            return placeHorizontally(freeWidth - extraWidth);
        case ShapeAlignment::TOP:
            return placeVertically(extraHeight);
        case ShapeAlignment::MIDDLE:
            return placeVertically(freeHeight / 2);
        case ShapeAlignment::BOTTOM:
            return placeVertically(freeHeight - extraHeight);
        default:
            return placeHorizontally(extraWidth);
    }
}

}  // namespace

bool PositionShapeWithTextWrapping::Edit(EditScope& scope, int horizontal, int vertical) {
    return changePositions(scope, GetId(), [=](const Range&, ShapePosition& position) {
        alignBetweenMargins(position, horizontal);
        alignBetweenMargins(position, vertical);
        position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    });
}

bool AlignShape::Edit(EditScope& scope, int alignment, int relativeTo) {
    constexpr int MARGINS = 1;
    constexpr int NOTHING = 2;
    return changePositions(scope, GetId(), [&](const Range& shape, ShapePosition& position) {
        if (relativeTo == MARGINS)
            alignBetweenMargins(position, alignment);
        else if (relativeTo != NOTHING)
            alignOnPage(scope.GetSession(), shape, position, alignment);
    });
}

bool DistributeShape::Edit(EditScope& scope, int /*kind*/) {
    return changePositions(scope, GetId(), [](const Range&, ShapePosition&) {});
}

}  // namespace qro_write_ctrl

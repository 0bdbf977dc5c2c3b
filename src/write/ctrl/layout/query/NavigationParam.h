#pragma once

#include "common/graphics/Point.h"
#include "write/ctrl/layout/query/M2VParam.h"

namespace qro_write_ctrl {

// Asks where a key moves the end of a range to.
class NavigationParam : public M2VParam {
public:
    // `extend` leaves the start of the range where it is.
    NavigationParam(WriteDocumentSession& session, const Range& source,
                    qro_ctrl::NavigationKey key, bool extend);

    void Clear() override;
    using M2VParam::IsSuccess;
    virtual bool IsSuccess() const { return resultRange.storyId >= 0; }

    const Range& sourceRange;
    qro_ctrl::NavigationKey key;
    bool extend;
    Range resultRange{-1, -1, -1, Range::FORWARD, Range::FORWARD, -1, -1};
    // The caret's place in its column, relative to the layout being asked. Moves up and down keep it.
    qro_graphics::Point goal;
    bool stop = false;  // no further page is tried
};

}  // namespace qro_write_ctrl

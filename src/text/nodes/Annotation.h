#pragma once

#include "base/NonCopyable.h"
#include "text/nodes/NodeRange.h"

namespace qro_text {

// A stretch of text that something is attached to.
class Annotation : public qro_base::NonCopyable {
public:
    enum TYPE : int { BOOKMARK = 2, COMMENT = 3 };

    virtual int GetType() const = 0;

    // Empty until it is set.
    NodeRange& GetRange() { return range_; }
    const NodeRange& GetRange() const { return range_; }
    void SetRange(const NodeRange& range) { range_ = range; }

private:
    NodeRange range_;
};

}  // namespace qro_text

#pragma once

#include <cstddef>
#include <vector>

#include "text/nodes/AnnotationRange.h"

namespace qro_text_ctrl {

// Tells, while a paragraph's characters are walked in order, which annotated ranges they lie in.
class AnnotationRangeReader {
public:
    // The ranges are sorted by their starts and must outlive the reader.
    explicit AnnotationRangeReader(const std::vector<const AnnotationRange*>& ranges)
        : ranges_(ranges) {}
    virtual ~AnnotationRangeReader() = default;

    void Reset();
    void Init(int offset);
    // Moves on to the offset and tells whether a range starts or ends on the way there. False
    // before Init.
    bool Read(bool& changed, int offset);

    // The range that the offset lies in, starts or ends; null when there is none.
    const AnnotationRange* GetAnnotationRange() const;
    const AnnotationRange* GetStartedAnnotationRange() const;
    const AnnotationRange* GetEndedAnnotationRange() const;

private:
    static constexpr int NO_OFFSET = -1;

    // The range opened last that starts, or ends, at the offset.
    const AnnotationRange* FindLastOpened(int AnnotationRange::*edge) const;

    const std::vector<const AnnotationRange*>& ranges_;
    size_t next_ = 0;
    int offset_ = NO_OFFSET;
    std::vector<const AnnotationRange*> opened_;  // in the order in which they were opened
};

}  // namespace qro_text_ctrl

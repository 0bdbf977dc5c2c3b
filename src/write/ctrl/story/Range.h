#pragma once

#include <algorithm>

#include "text/formats/TextDirectionValue.h"

namespace qro_write_ctrl {

// A stretch of a story, or a caret in it. The end is the edge that moves when a selection is
// extended, so it can lie before the start.
class Range {
public:
    // Which character an edge belongs to, and so on which of two lines a caret between them stands.
    enum Bias : int {
        BACKWARD = 0,  // the one before it
        FORWARD = 1    // the one behind it
    };

    static constexpr auto NO_DIRECTION = static_cast<qro_text::TextDirectionValue::DIRECTION>(-1);

    // An empty range at the start of story 0.
    Range() = default;
    Range(int storyId, int start, int end, Bias startBias, Bias endBias, int shapeId,
          int containerIndex)
        : storyId(storyId),
          start(start),
          end(end),
          startBias(startBias),
          endBias(endBias),
          shapeId(shapeId),
          containerIndex(containerIndex) {}
    Range(const Range&) = default;
    Range& operator=(const Range&) = default;
    virtual ~Range() = default;

    void Reset() { *this = Range(); }

    // The edges in the order of the text.
    int GetLow() const { return std::min(start, end); }
    int GetHigh() const { return std::max(start, end); }
    bool IsEmpty() const { return start == end; }

    // Whether they overlap; touching isn't enough. Stories aren't compared.
    bool Intersects(const Range& other) const {
        return GetLow() < other.GetHigh() && GetHigh() > other.GetLow();
    }
    bool Intersects(int from, int to) const { return to > GetLow() && from < GetHigh(); }

    // Compares everything but the text direction.
    bool operator==(const Range& other) const {
        return storyId == other.storyId && start == other.start && end == other.end &&
               startBias == other.startBias && endBias == other.endBias &&
               shapeId == other.shapeId && containerIndex == other.containerIndex;
    }

    int storyId = 0;  // negative for the main story
    int start = 0;
    int end = 0;
    Bias startBias = FORWARD;
    Bias endBias = FORWARD;
    // The shape that the range stands for, or whose text it lies in, and the drawing container that
    // holds it; -1 for none.
    int shapeId = -1;
    int containerIndex = -1;
    // How the text flows at the position, where a hit test has told.
    qro_text::TextDirectionValue::DIRECTION textDirection = NO_DIRECTION;
};

}  // namespace qro_write_ctrl

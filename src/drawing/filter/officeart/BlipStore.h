#pragma once

#include "common/shapes/PatternImageValue.h"
#include "drawing/filter/officeart/OfficeArtRecord.h"

namespace qro_drawing_filter {

// The pictures that properties of shapes name by numbers from 1 on.
class Blips {
public:
    virtual ~Blips() = default;

    // The index in the image manager of the document; -1 for none.
    virtual int GetImage(int number) const = 0;
    // The preset pattern that the picture stands for, or none.
    virtual qro_common::PatternImageValue::STYLE GetPattern(int number) const = 0;
};

// Those of a binary drawing.
class BlipStore : public Blips {
public:
    // The container in the drawing group, which comes before all shapes.
    virtual void Read(const OfficeArtRecord& container) = 0;
    // The entry, or the bare picture, behind a shape that stands in a line. Answers the picture's
    // index; -1 for none. Takes no number.
    virtual int ReadInline(const OfficeArtRecord& entry) = 0;
};

}  // namespace qro_drawing_filter

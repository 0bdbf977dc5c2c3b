/*
 * Stores the width and the id of fitted text as two 32-bit numbers and converts them to and from
 * the model's FitText.
 */
#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/model/formats/FitText.h"

namespace qro_write_filter {

// The width that runs with the same id are fitted into.
struct CFitText {
    static constexpr size_t SIZE = 8;

    int32_t dxaFitText = 0;
    int32_t lFitTextID = 0;

    // The model takes the id first but the record has the width first, so the order is turned
    // round here.
    qro_write::FitText GetFitText() const { return {lFitTextID, dxaFitText}; }
    static CFitText FromFitText(const qro_write::FitText& fitText) {
        return {fitText.GetWidth(), fitText.GetId()};
    }

    void Read(qro_base::ByteReader& in) { in.Read(dxaFitText, lFitTextID); }
    void Write(qro_base::ByteWriter& out) const { out.Write(dxaFitText, lFitTextID); }
};

}  // namespace qro_write_filter

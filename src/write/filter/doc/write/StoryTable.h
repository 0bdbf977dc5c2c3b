#pragma once

#include <cstdint>

#include "base/io/ByteWriter.h"
#include "write/filter/doc/write/DocExportContext.h"

namespace qro_write_filter {

// The table of the texts in a part of the file, each of which begins where the one before it ends.
class StoryTable {
public:
    // The end counts from the start of the part.
    void Add(uint32_t end) {
        ends_.Write(end);
        last_ = end;
    }

    // There is no table for a part without texts.
    void Write(DocExportContext& context, FIB::PAIR pair) const {
        if (ends_.GetPosition() == 0)
            return;
        // Behind the last text the part has a paragraph that belongs to none of them.
        constexpr uint32_t GAP = 3;
        qro_base::ByteWriter table;
        table.WriteUInt32(0);
        table.WriteBytes(ends_.GetBytes());
        table.WriteUInt32(last_ + GAP);
        context.AddTable(pair, table.GetBytes());
    }

private:
    qro_base::ByteWriter ends_;
    uint32_t last_ = 0;
};

}  // namespace qro_write_filter

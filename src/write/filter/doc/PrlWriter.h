#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/io/ByteWriter.h"
#include "write/filter/doc/Sprm.h"

namespace qro_write_filter {

// Builds a list of property modifiers. Operands get the width that their property has, and those of
// variable size their length.
class PrlWriter {
public:
    bool IsEmpty() const { return GetSize() == 0; }
    size_t GetSize() const { return list_.GetPosition(); }
    std::span<const uint8_t> GetBytes() const { return list_.GetBytes(); }
    std::vector<uint8_t> TakeBytes() { return list_.TakeBytes(); }

    // A number or a flag, for properties whose operand has a fixed size.
    void Add(Sprm sprm, int64_t value);

    // Numbers of known width and records with a function Write(ByteWriter&), one after another.
    // Answers false, and adds nothing, when they are longer than the property can hold.
    template <typename... Fields>
    bool AddRecord(Sprm sprm, const Fields&... fields) {
        qro_base::ByteWriter operand;
        operand.Write(fields...);
        return AddOperand(sprm, operand.GetBytes());
    }

    // Records in a row, such as one for each cell. Answers false as above.
    template <typename Record>
    bool AddList(Sprm sprm, const std::vector<Record>& records) {
        qro_base::ByteWriter operand;
        for (const Record& record : records)
            operand.Write(record);
        return AddOperand(sprm, operand.GetBytes());
    }

    // What a table style sets for the region that the code names. Answers false as above.
    bool AddConditional(Sprm sprm, uint16_t cnfc, const PrlWriter& list);

    // All modifiers of another list.
    void Append(const PrlWriter& other) { list_.WriteBytes(other.GetBytes()); }

private:
    bool AddOperand(Sprm sprm, std::span<const uint8_t> operand);

    qro_base::ByteWriter list_;
};

}  // namespace qro_write_filter

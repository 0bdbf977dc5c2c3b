#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "base/io/ByteReader.h"
#include "write/filter/doc/Sprm.h"

namespace qro_write_filter {

// A property and what it is set to.
struct Prl {
    // The operand as a number or a record with a function Read(ByteReader&). What a short operand
    // doesn't reach keeps its default.
    template <typename Value>
    Value Get() const {
        qro_base::ByteReader in = operand;
        Value value{};
        in.Read(value);
        return value;
    }

    // The operand as records in a row, such as one for each cell. A cut one doesn't count.
    template <typename Record>
    std::vector<Record> GetList() const {
        qro_base::ByteReader in = operand;
        std::vector<Record> records(in.GetLeft() / Record::SIZE);
        for (Record& record : records)
            record.Read(in);
        return records;
    }

    Sprm sprm{};
    // Without the length that stands before those of variable size.
    qro_base::ByteReader operand;
};

// Reads a list of property modifiers, one after another:
//     for (PrlReader list(bytes); std::optional<Prl> prl = list.ReadNext();)
class PrlReader {
public:
    explicit PrlReader(qro_base::ByteReader list) : list_(list) {}

    // Empty at the end. A last number that is cut off counts as the end; of a last operand of
    // variable size, what is there is given.
    std::optional<Prl> ReadNext();
    // How many bytes have been read.
    size_t GetPosition() const { return list_.GetPosition(); }

private:
    size_t ReadOperandSize(Sprm sprm);

    qro_base::ByteReader list_;
};

}  // namespace qro_write_filter

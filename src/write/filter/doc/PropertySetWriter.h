#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/io/ByteWriter.h"
#include "write/filter/doc/PropertySet.h"

namespace qro_write_filter {

// Builds one set of a stream of properties. Its texts are UTF-8.
class PropertySetWriter {
public:
    // Tells what the numbers of the properties mean.
    using FormatId = std::array<uint8_t, 16>;

    explicit PropertySetWriter(const FormatId& formatId);

    void AddText(uint32_t id, std::string_view text);
    // In milliseconds since 1970.
    void AddTime(uint32_t id, int64_t time);
    void AddNumber(uint32_t id, int32_t number);
    void AddNumber(uint32_t id, double number);
    void AddTruth(uint32_t id, bool isTrue);
    // What people call the properties.
    void AddNames(const std::vector<std::pair<uint32_t, std::string>>& names);

    static std::vector<uint8_t> MakeStream(std::span<const PropertySetWriter> sets);

private:
    struct Property {
        uint32_t id;
        size_t place;  // among the values
    };

    // Answers where the value goes, behind its type.
    qro_base::ByteWriter& Add(uint32_t id, PropertySet::VALUE_TYPE type);
    size_t GetSize() const { return GetValuesOffset() + values_.GetPosition(); }
    size_t GetValuesOffset() const { return 8 + 8 * properties_.size(); }
    void Write(qro_base::ByteWriter& out) const;

    FormatId formatId_;
    std::vector<Property> properties_;
    qro_base::ByteWriter values_;
};

}  // namespace qro_write_filter

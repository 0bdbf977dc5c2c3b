#pragma once

#include <string>
#include <string_view>

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// A text with its length in front of it.
struct Xst {
    std::u16string text;

    // In the name of a style, the first comma stands before further names.
    std::u16string_view GetName() const;
    std::u16string_view GetAliases() const;
    static Xst FromStyleName(std::u16string_view name, std::u16string_view aliases);

    void Read(qro_base::ByteReader& in);
    // Cuts what the length, a 16-bit number, has no room for.
    void Write(qro_base::ByteWriter& out) const;
};

// The same with a zero behind it.
struct Xstz : Xst {
    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter

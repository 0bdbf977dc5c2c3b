/*
 * Handles texts that have their length in front, counted in UTF-16 units, and splits style names
 * from their aliases. The views that the getters return point into text, so they hold only until
 * it changes or the Xst is gone.
 */
#include "write/filter/doc/records/Xst.h"

#include <algorithm>
#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

std::u16string_view Xst::GetName() const {
    // Without a comma, find gives npos and substr takes the whole text. "Heading 1,h1,h" has the
    // name "Heading 1" and the aliases "h1,h".
    return std::u16string_view(text).substr(0, text.find(u','));
}

std::u16string_view Xst::GetAliases() const {
    const size_t comma = text.find(u',');
    return comma == text.npos ? std::u16string_view() : std::u16string_view(text).substr(comma + 1);
}

Xst Xst::FromStyleName(std::u16string_view name, std::u16string_view aliases) {
    Xst xst;
    xst.text = name;
    if (!aliases.empty()) {
        xst.text += u',';
        xst.text += aliases;
    }
    return xst;
}

void Xst::Read(qro_base::ByteReader& in) {
    const uint16_t cch = in.ReadUInt16();
    text = in.ReadText(cch);
}

void Xst::Write(qro_base::ByteWriter& out) const {
    const size_t cch = std::min<size_t>(text.size(), UINT16_MAX);
    out.WriteUInt16(static_cast<uint16_t>(cch));
    out.WriteText(std::u16string_view(text).substr(0, cch));
}

void Xstz::Read(qro_base::ByteReader& in) {
    Xst::Read(in);
    // The zero at the end isn't part of the length, so it has to be passed over separately.
    in.Skip(2);
}

void Xstz::Write(qro_base::ByteWriter& out) const {
    Xst::Write(out);
    out.WriteZeros(2);
}

}  // namespace qro_write_filter

/*
 * Reads and writes a style with its fixed part, name and property lists, and gives the model style
 * its identity. The property lists stay raw bytes here; ApplyTo doesn't look at them.
 */
#include "write/filter/doc/records/STD.h"

#include <algorithm>
#include <utility>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/Stshi.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {

void STD::Read(qro_base::ByteReader& in, const Stshif& header) {
    // The sheet's header tells whether the fixed part has its longer form; a wrong answer would
    // shift the name and all lists.
    stdf.Read(in, header.cbSTDBaseInFile == Stshif::LONG_STDF);
    in.Read(name);
    properties.clear();
    while (in.GetLeft() >= 2) {
        const size_t size = in.ReadUInt16();
        const std::span<const uint8_t> list = in.ReadBytes(size);
        properties.emplace_back(list.begin(), list.end());
        // Each list begins at an even place.
        in.Skip(size % 2);
    }
}

void STD::Write(qro_base::ByteWriter& out) const {
    const size_t start = out.GetPosition();
    out.Write(stdf, name);
    for (const PropertyList& list : properties) {
        out.WriteUInt16(static_cast<uint16_t>(list.size()));
        out.WriteBytes(list);
        out.WriteZeros(list.size() % 2);
    }
    // The place of bchUpe, behind sti, stkAndBase and cupxAndNext. The size is known only at the
    // end, so it is put in afterwards and counts the padding too.
    constexpr size_t BCH_UPE = 6;
    out.SetUInt16(start + BCH_UPE, static_cast<uint16_t>(out.GetPosition() - start));
}

void STD::ApplyTo(qro_write::Style& style, const Stshif& header) const {
    stdf.ApplyTo(style);

    const int sti = static_cast<int>(stdf.base.GetSti());
    style.SetBuiltIn(sti <= header.stiMaxWhenSaved);
    // Newer versions have built-in styles that we don't know.
    const std::u16string builtInName =
        style.GetBuiltIn() ? qro_write::StyleValue::GetStyleName(sti) : std::u16string();
    // Empty both for a style that is not built in and for a built-in one without a known name;
    // either keeps the name from the file.
    if (builtInName.empty()) {
        // Other formats can't hold control codes. Spaces keep names apart that differ only in them.
        std::u16string ownName(name.GetName());
        std::ranges::replace_if(
            ownName, [](char16_t code) { return code < u' '; }, u' ');
        style.SetName(std::move(ownName));
        // Taken from the style because ownName has been moved from.
        style.SetUIName(style.GetName());
    } else {
        style.SetName(builtInName);
        style.SetUIName(qro_write::StyleValue::GetUIName(sti));
    }
    if (const std::u16string_view aliases = name.GetAliases(); !aliases.empty())
        style.SetAliases(std::u16string(aliases));
}

}  // namespace qro_write_filter

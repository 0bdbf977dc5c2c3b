/*
 * Converts between the short border record and the model's border line. Both directions go through
 * Brc, so width, type, space and the missing width of a drawn line are treated the same way in
 * both records.
 */
#include "write/filter/doc/records/Brc80.h"

#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/records/Brc.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::BorderLine;

BorderLine Brc80::GetBorderLine() const {
    const COLORREF cv = COLORREF::FromColor(doc_values::GetIcoColor(ico), nullptr);
    return Brc{cv, dptLineWidth, brcType, flags}.GetBorderLine();
}

int Brc80::GetBorderLineIndex(const qro_write::FormatManager& formats) const {
    return formats.GetBorderLines().Register(GetBorderLine());
}

bool Brc80::CanHold(const BorderLine& line, const qro_common::ColorScheme* scheme) {
    return doc_values::FindIco(line.GetColor(), scheme).has_value();
}

Brc80 Brc80::FromBorderLine(const BorderLine& line, const qro_common::ColorScheme* scheme) {
    const Brc brc = Brc::FromBorderLine(line, scheme);
    const int ico = doc_values::FindIco(line.GetColor(), scheme).value_or(0);
    // The cast keeps the low 8 bits of the flags. Space, shadow and frame take up bits 0 to 6, so
    // none of them is lost.
    return {brc.dptLineWidth, brc.brcType, static_cast<uint8_t>(ico),
            static_cast<uint8_t>(brc.flags)};
}

}  // namespace qro_write_filter

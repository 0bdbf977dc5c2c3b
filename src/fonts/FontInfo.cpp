/*
 * Merges descriptions, and creates and destroys them here because the unique_ptr members need the
 * complete types.
 */
#include "fonts/FontInfo.h"

#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"

namespace qro_common {

FontInfo::FontInfo() = default;

FontInfo::~FontInfo() = default;

void FontInfo::Update(const FontInfo& other) {
    if (&other == this)
        return;
    // Cloned, as a description owns its Panose and signature. What the other lacks leaves the
    // present value in place.
    if (other.panose)
        panose.reset(other.panose->Clone());
    if (other.signature)
        signature.reset(other.signature->Clone());
    if (other.alternativeName)
        alternativeName = other.alternativeName;
    if (other.familyName)
        familyName = other.familyName;
    characterSet = other.characterSet;
    notTrueType = other.notTrueType;
    pitch = other.pitch;
}

}  // namespace qro_common

/*
 * Fits the modifiers of a table style's region into an operand of limited size. Make copies a
 * short list as it is. It splits a longer one into its modifiers and copies them in order, without
 * old forms that have a newer one in the list, until one doesn't fit. Write puts the region's code
 * before them.
 */
#include "write/filter/doc/write/RegionOperand.h"

#include <algorithm>
#include <span>

#include "base/io/ByteWriter.h"
#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/PrlWriter.h"

namespace qro_write_filter {

namespace {

struct OldForm {
    Sprm old;
    Sprm newer;
};

constexpr OldForm OLD_FORMS[] = {
    {sprmCIco, sprmCCv},
    {sprmCBrc80, sprmCBrc},
    {sprmCRgLid0_80, sprmCRgLid0},
    {sprmCRgLid1_80, sprmCRgLid1},
    {sprmPDxaLeft180, sprmPDxaLeft1},
    {sprmPBrcTop80, sprmPBrcTop},
    {sprmPBrcLeft80, sprmPBrcLeft},
    {sprmPBrcBottom80, sprmPBrcBottom},
    {sprmPBrcRight80, sprmPBrcRight},
    {sprmPBrcBetween80, sprmPBrcBetween},
    {sprmTFCantSplit90, sprmTFCantSplit},
    {sprmTTableBorders80, sprmTTableBorders},
};

struct Modifier {
    Sprm sprm;
    std::span<const uint8_t> bytes;
};

// The spans point into the given list, so its bytes must outlive them. Each span runs from the
// reader's position before a modifier to that after it, and so holds code and operand together.
std::vector<Modifier> Split(std::span<const uint8_t> list) {
    std::vector<Modifier> modifiers;
    size_t start = 0;
    for (PrlReader reader{qro_base::ByteReader(list)}; const auto prl = reader.ReadNext();) {
        modifiers.push_back({prl->sprm, list.subspan(start, reader.GetPosition() - start)});
        start = reader.GetPosition();
    }
    return modifiers;
}

bool HasNewerForm(const std::vector<Modifier>& modifiers, Sprm sprm) {
    for (const OldForm& form : OLD_FORMS) {
        if (form.old == sprm)
            return std::ranges::count(modifiers, form.newer, &Modifier::sprm) > 0;
    }
    return false;
}

}  // namespace

RegionOperand RegionOperand::Make(uint16_t cnfc, const PrlWriter& list) {
    const std::span<const uint8_t> bytes = list.GetBytes();
    if (bytes.size() <= MAX_LIST)
        return {cnfc, {bytes.begin(), bytes.end()}};
    RegionOperand operand = {cnfc, {}};
    const std::vector<Modifier> modifiers = Split(bytes);
    for (const Modifier& modifier : modifiers) {
        if (HasNewerForm(modifiers, modifier.sprm))
            continue;
        // Stops at the first modifier that doesn't fit, even if a shorter one follows, so that the
        // kept ones stay in order without a gap. With 250 bytes taken, one of 4 bytes ends the
        // copy, as 254 is more than 253.
        if (operand.grpprl.size() + modifier.bytes.size() > MAX_LIST)
            break;
        operand.grpprl.insert(operand.grpprl.end(), modifier.bytes.begin(), modifier.bytes.end());
    }
    return operand;
}

void RegionOperand::Write(qro_base::ByteWriter& out) const {
    out.WriteUInt16(cnfc);
    out.WriteBytes(grpprl);
}

}  // namespace qro_write_filter

#include "base/UnitConverter.h"

#include "base/environment/Environment.h"

namespace qro_base {

namespace {

constexpr double TWIPS_PER_INCH = 1440;
constexpr double TWIPS_PER_POINT = 20;
constexpr double TWIPS_PER_MILLIMETRE = 56.7;
constexpr double EMUS_PER_TWIP = 635;

double TwipsPerUnit(UnitConverter::Unit unit) {
    switch (unit) {
        case UnitConverter::PIXEL:
            return TWIPS_PER_INCH / Environment::GetInstance()->GetScreenResolution();
        case UnitConverter::EMU:
            return 1 / EMUS_PER_TWIP;
        case UnitConverter::POINT:
            return TWIPS_PER_POINT;
        case UnitConverter::INCH:
            return TWIPS_PER_INCH;
        case UnitConverter::CENTIMETRE:
            return TWIPS_PER_MILLIMETRE * 10;
        case UnitConverter::MILLIMETRE:
            return TWIPS_PER_MILLIMETRE;
        case UnitConverter::TWIP:
            break;
    }
    return 1;
}

}  // namespace

float UnitConverter::ToTwips(float value, Unit unit) {
    return static_cast<float>(value * TwipsPerUnit(unit));
}

float UnitConverter::FromTwips(float twips, Unit unit) {
    return static_cast<float>(twips / TwipsPerUnit(unit));
}

}  // namespace qro_base

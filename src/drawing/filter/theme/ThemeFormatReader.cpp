/*
 * Sorts the elements of a format scheme into its lists and adds what they describe to the scheme
 * in file order. Open has to come first, as it makes the scheme that the others add to.
 * StartElement and EndElement keep track of the current list and leave the formats themselves to
 * the base class, which hands finished ones back through TakeFill and TakeLine.
 */
#include "drawing/filter/theme/ThemeFormatReader.h"

namespace qro_drawing_filter {

ThemeFormatReader::List ThemeFormatReader::GetList(std::u16string_view localName) {
    if (localName == u"fillStyleLst")
        return FILLS;
    if (localName == u"lnStyleLst")
        return LINES;
    return localName == u"effectStyleLst" ? EFFECTS : NO_LIST;
}

void ThemeFormatReader::Open(const std::u16string& name) {
    scheme_ = std::make_unique<qro_common::FormatScheme>(name);
    list_ = NO_LIST;
    effects_.reset();
    ResetFormats();
}

void ThemeFormatReader::StartElement(std::u16string_view localName, const Attributes& attributes) {
    if (list_ == NO_LIST)
        list_ = GetList(localName);
    else if (list_ == EFFECTS && localName == u"effectStyle")
        effects_ = std::make_unique<qro_drawing::AutoShape>();
    else
        StartFormatElement(localName, attributes);
}

void ThemeFormatReader::EndElement(std::u16string_view localName) {
    if (list_ == NO_LIST)
        return;
    // Only the end of the list that is open closes it. Ends inside it belong to an effect style or
    // to the base class.
    if (GetList(localName) == list_)
        list_ = NO_LIST;
    else if (effects_ && localName == u"effectStyle")
        TakeEffects();
    else
        EndFormatElement(localName);
}

void ThemeFormatReader::TakeEffects() {
    scheme_->AddEffectStyle({
        .outerShadow = effects_->GetOuterShadowFormatIndex(),
        .innerShadow = effects_->GetInnerShadowFormatIndex(),
        .reflection = effects_->GetReflectionFormatIndex(),
        .glow = effects_->GetGlowFormatIndex(),
        .softEdge = effects_->GetSoftEdgeFormatIndex(),
        .scene3d = effects_->GetScene3dFormatIndex(),
        .sp3d = effects_->GetSp3dFormatIndex(),
    });
    effects_.reset();
}

// Lines and effects may contain fills of their own, which must not become fill styles and shift
// the numbers of the rest.
void ThemeFormatReader::TakeFill(const qro_common::FillFormat& fill) {
    if (list_ == FILLS)
        scheme_->AddFillStyle(formats_.GetFillFormats().Register(fill));
}

void ThemeFormatReader::TakeLine(const qro_common::LineFormat& line) {
    if (list_ == LINES)
        scheme_->AddLineStyle(formats_.GetLineFormats().Register(line));
}

}  // namespace qro_drawing_filter

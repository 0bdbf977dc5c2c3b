#include "drawing/filter/theme/ThemeFormatReader.h"

namespace qro_drawing_filter {

ThemeFormatReader::List ThemeFormatReader::GetList(std::u16string_view localName) {
    if (localName == u"fillStyleLst")
        return FILLS;
    return localName == u"lnStyleLst" ? LINES : NO_LIST;
}

void ThemeFormatReader::Open(const std::u16string& name) {
    scheme_ = std::make_unique<qro_common::FormatScheme>(name);
    list_ = NO_LIST;
    ResetFormats();
}

void ThemeFormatReader::StartElement(std::u16string_view localName, const Attributes& attributes) {
    if (list_ != NO_LIST)
        StartFormatElement(localName, attributes);
    else
        list_ = GetList(localName);
}

void ThemeFormatReader::EndElement(std::u16string_view localName) {
    if (list_ == NO_LIST)
        return;
    if (GetList(localName) == list_)
        list_ = NO_LIST;
    else
        EndFormatElement(localName);
}

void ThemeFormatReader::TakeFill(const qro_common::FillFormat& fill) {
    if (list_ == FILLS)
        scheme_->AddFillStyle(formats_.GetFillFormats().Register(fill));
}

void ThemeFormatReader::TakeLine(const qro_common::LineFormat& line) {
    if (list_ == LINES)
        scheme_->AddLineStyle(formats_.GetLineFormats().Register(line));
}

}  // namespace qro_drawing_filter

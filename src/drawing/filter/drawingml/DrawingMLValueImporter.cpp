#include "drawing/filter/drawingml/DrawingMLValueImporter.h"

#include <string_view>

namespace qro_drawing_filter {

using qro_common::ColorValue;

ColorValue::SchemeColor DrawingMLValueImporter::GetClrScheme(const std::u16string& value) const {
    struct Entry {
        std::u16string_view word;
        ColorValue::SchemeColor color;
    };
    static constexpr Entry ENTRIES[] = {
        {u"dk1", ColorValue::DK1},           {u"tx1", ColorValue::DK1},
        {u"text1", ColorValue::DK1},         {u"lt1", ColorValue::LT1},
        {u"bg1", ColorValue::LT1},           {u"background1", ColorValue::LT1},
        {u"dk2", ColorValue::DK2},           {u"tx2", ColorValue::DK2},
        {u"text2", ColorValue::DK2},         {u"lt2", ColorValue::LT2},
        {u"bg2", ColorValue::LT2},           {u"background2", ColorValue::LT2},
        {u"accent1", ColorValue::ACCENT1},   {u"accent2", ColorValue::ACCENT2},
        {u"accent3", ColorValue::ACCENT3},   {u"accent4", ColorValue::ACCENT4},
        {u"accent5", ColorValue::ACCENT5},   {u"accent6", ColorValue::ACCENT6},
        {u"hlink", ColorValue::HLINK},       {u"folHlink", ColorValue::FOL_HLINK},
        {u"phClr", ColorValue::PLACEHOLDER},
    };
    for (const Entry& entry : ENTRIES) {
        if (entry.word == value)
            return entry.color;
    }
    return ColorValue::DK1;
}

}  // namespace qro_drawing_filter

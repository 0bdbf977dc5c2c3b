#include "drawing/filter/drawingml/DrawingMLValueImporter.h"

#include <string_view>

namespace qro_drawing_filter {

using qro_common::ColorValue;
using qro_drawing::Argument;
using qro_drawing::Formula;

namespace {

template <typename Value>
struct Word {
    std::u16string_view text;
    Value value;
};

template <typename Value, size_t COUNT>
Value Find(const Word<Value> (&words)[COUNT], std::u16string_view text) {
    for (const Word<Value>& word : words) {
        if (word.text == text)
            return word.value;
    }
    return {};
}

}  // namespace

ColorValue::SchemeColor DrawingMLValueImporter::GetClrScheme(const std::u16string& value) const {
    static constexpr Word<ColorValue::SchemeColor> WORDS[] = {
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
    return Find(WORDS, value);
}

Argument::Type DrawingMLValueImporter::GetArg(const std::u16string& name) const {
    static constexpr Word<Argument::Type> WORDS[] = {
        {u"w", Argument::WIDTH},
        {u"h", Argument::HEIGHT},
        {u"wd2", Argument::WIDTH_DIV2},
        {u"wd4", Argument::WIDTH_DIV4},
        {u"wd5", Argument::WIDTH_DIV5},
        {u"wd6", Argument::WIDTH_DIV6},
        {u"wd8", Argument::WIDTH_DIV8},
        {u"wd10", Argument::WIDTH_DIV10},
        {u"wd12", Argument::WIDTH_DIV12},
        {u"hd2", Argument::HEIGHT_DIV2},
        {u"hd4", Argument::HEIGHT_DIV4},
        {u"hd5", Argument::HEIGHT_DIV5},
        {u"hd6", Argument::HEIGHT_DIV6},
        {u"hd8", Argument::HEIGHT_DIV8},
        {u"hd10", Argument::HEIGHT_DIV10},
        {u"ls", Argument::LONGEST_SIDE},
        {u"ss", Argument::SHORTEST_SIDE},
        {u"ssd2", Argument::SHORTEST_SIDE_DIV2},
        {u"ssd4", Argument::SHORTEST_SIDE_DIV4},
        {u"ssd6", Argument::SHORTEST_SIDE_DIV6},
        {u"ssd8", Argument::SHORTEST_SIDE_DIV8},
        {u"l", Argument::TOP_LEFT},
        {u"t", Argument::TOP_LEFT},
        {u"r", Argument::BOTTOM_RIGHT},
        {u"b", Argument::BOTTOM_RIGHT},
        {u"hc", Argument::X_CENTER},
        {u"vc", Argument::Y_CENTER},
        {u"cd2", Argument::CIRCLE_DIV2},
        {u"cd4", Argument::CIRCLE_DIV4},
        {u"cd8", Argument::CIRCLE_DIV8},
        {u"3cd4", Argument::CIRCLE_MUL3_DIV4},
        {u"3cd8", Argument::CIRCLE_MUL3_DIV8},
        {u"5cd8", Argument::CIRCLE_MUL5_DIV8},
        {u"7cd8", Argument::CIRCLE_MUL7_DIV8},
    };
    return Find(WORDS, name);
}

Formula::Type DrawingMLValueImporter::GetFmla(const std::u16string& name) const {
    static constexpr Word<Formula::Type> WORDS[] = {
        {u"val", Formula::VAL},       {u"+-", Formula::ADD_SUB}, {u"+/", Formula::ADD_DIV},
        {u"*/", Formula::MUL_DIV},    {u"abs", Formula::ABS},    {u"min", Formula::MIN},
        {u"max", Formula::MAX},       {u"?:", Formula::IF},      {u"sqrt", Formula::SQRT},
        {u"mod", Formula::MOD},       {u"sin", Formula::SIN},    {u"cos", Formula::COS},
        {u"tan", Formula::TAN},       {u"at2", Formula::ATAN2},  {u"sat2", Formula::SINATAN2},
        {u"cat2", Formula::COSATAN2}, {u"pin", Formula::PIN},
    };
    return Find(WORDS, name);
}

}  // namespace qro_drawing_filter

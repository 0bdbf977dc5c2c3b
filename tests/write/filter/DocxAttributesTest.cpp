/*
 * Pins down how attribute values turn into strings, switches, lengths and colors, and how numeric
 * ids turn into element and attribute names. Odd input gives a fixed fallback here instead of an
 * error, and the tests record which one.
 */
#include "write/filter/docx/read/DocxAttributes.h"

#include <gtest/gtest.h>

#include "write/filter/docx/names/DocxConstants.h"

namespace {

using namespace qro_write_filter;

// GetValue prefers "val" wherever it stands, and falls back to another attribute when there is
// none. FindValue accepts only the exact name. Both can come back empty.
TEST(DocxAttributesTest, TakesTheValueByItsName) {
    qro_xml::XMLAttribute theme;
    theme.localName = u"themeColor";
    theme.value = u"hyperlink";
    qro_xml::XMLAttribute value;
    value.localName = u"val";
    value.value = u"0000FF";

    EXPECT_EQ(*GetValue({&theme, &value}), u"0000FF") << "the order says nothing";
    EXPECT_EQ(*GetValue({&theme}), u"hyperlink");
    EXPECT_FALSE(GetValue({}));
    EXPECT_FALSE(FindValue({&theme}, u"val"));

    // An element without the attribute means on, but an empty value means off.
    EXPECT_TRUE(GetOnOff({}));
    for (const char16_t* on : {u"1", u"t", u"on", u"true"})
        EXPECT_TRUE(ParseOnOffValue(on));
    // Case and blanks matter: "True" and "true " are both off.
    for (const char16_t* off : {u"0", u"", u"True", u"ON", u"false", u"true "})
        EXPECT_FALSE(ParseOnOffValue(off));
}

TEST(DocxAttributesTest, ReadsNumbers) {
    // A number without a unit is in twips and loses its fraction; 8.5in is 8.5 times 1440, or
    // 12240. Text that is no number gives 0, and huge lengths stop at 31680.
    const struct {
        const char16_t* text;
        int twips;
    } lengths[] = {{u"612pt", 12240}, {u"8.5in", 12240}, {u"2.54cm", 1440},
                   {u"25.4mm", 1440}, {u"1pc", 240},     {u"1pi", 240},
                   {u"720", 720},     {u"720.5", 720},   {u"-12", -12},
                   {u"", 0},          {u"auto", 0},      {u"9999999999pt", 31680}};
    for (const auto& length : lengths)
        EXPECT_EQ(ReadIntegerTwips(length.text), length.twips);

    // Of eight digits the last six count.
    EXPECT_EQ(ReadRgb(u"12345678"), qro_common::ColorValue::Rgb(0x34, 0x56, 0x78));
    EXPECT_EQ(ReadRgb(u"ff0000"), qro_common::ColorValue::Rgb(255, 0, 0));
    EXPECT_EQ(ReadRgb(u"hyperlink"), qro_common::ColorValue::Rgb());
    EXPECT_EQ(ReadColor(u"auto"), qro_common::Color());
    // Narrow wraps around and doesn't clamp: 300 - 256 is 44, and 40000 - 65536 is -25536.
    EXPECT_EQ(Narrow<uint8_t>(300), 44);
    EXPECT_EQ(Narrow<int16_t>(40000), -25536);
}

TEST(DocxConstantsTest, NamesElementsAndAttributes) {
    const DocxConstants constants;
    // Two ids may share a name, as 159 and 166 do, so a name alone doesn't identify an id. Ids
    // without a name give an empty string.
    const std::pair<int, const char16_t*> tags[] = {
        {0, u"p"},          {40, u"shd"},        {134, u"hdr"},   {159, u"start"}, {166, u"start"},
        {190, u"Fallback"}, {216, u"OLEObject"}, {222, u"whole"}, {223, u""},
    };
    for (const auto& [id, name] : tags)
        EXPECT_EQ(constants.GetTag(static_cast<unsigned short>(id)), name);
    const std::pair<int, const char16_t*> attributes[] = {
        {0, u""},
        {DocxConstants::ATTR_AFTER, u"after"},
        {55, u""},
        {DocxConstants::ATTR_ID, u"id"},
        {DocxConstants::ATTR_VAL, u"val"},
        {DocxConstants::ATTR_PROG_ID, u"ProgID"},
        {DocxConstants::ATTR_OBJECT_ID, u"ObjectID"},
    };
    for (const auto& [id, name] : attributes)
        EXPECT_EQ(constants.GetAttr(static_cast<unsigned short>(id)), name);
}

}  // namespace

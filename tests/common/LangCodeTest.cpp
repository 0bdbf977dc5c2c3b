/*
 * Checks the conversions between language tags, numeric ids and country names, first with chosen
 * values and then by walking through the whole 16-bit id range.
 */
#include "common/LangCode.h"

#include <gtest/gtest.h>

namespace {

using qro_common::LangCode;

TEST(LangCodeTest, convertsTagsIdsAndCountries) {
    EXPECT_EQ(LangCode::GetLangCode("en-US"), 0x0409);
    // Tags are matched with their case.
    EXPECT_EQ(LangCode::GetLangCode("en-us"), 0);
    EXPECT_EQ(LangCode::GetLangCode("es-ES_tradnl"), 0x040A);
    EXPECT_EQ(LangCode::GetLangCode("JI"), 0x043D);

    EXPECT_EQ(LangCode::GetLangCode("de", nullptr), 0x0C07);
    EXPECT_EQ(LangCode::GetLangCode("es", nullptr), 0x040A);
    EXPECT_EQ(LangCode::GetLangCode("syr", nullptr), 0x045A);
    EXPECT_EQ(LangCode::GetLangCode("cs", nullptr), 0x0005);
    EXPECT_EQ(LangCode::GetLangCode("fr", ""), 0);
    EXPECT_EQ(LangCode::GetLangCode("xx", nullptr), 0);
    EXPECT_EQ(LangCode::GetLangCode(nullptr, "US"), 0);

    EXPECT_STREQ(LangCode::GetLang(0x0409), "en-US");
    EXPECT_STREQ(LangCode::GetLang(0x0001), "ar");
    EXPECT_STREQ(LangCode::GetLang(0x7C1A), "sr");
    // 0x043D can be reached from the tag JI, but has no tag of its own.
    EXPECT_STREQ(LangCode::GetLang(0x043D), "");
    EXPECT_STREQ(LangCode::GetLang(0x1234), "");

    EXPECT_STREQ(LangCode::GetCountryName("syr"), "SY");
    EXPECT_EQ(LangCode::GetCountryName("sy"), nullptr);
}

TEST(LangCodeTest, everyIdLeadsBackToItself) {
    int known = 0;
    // The counter is wider than the id, since a 16-bit one would wrap at 0xFFFF and the loop would
    // not end.
    for (uint32_t lcid = 0; lcid <= 0xFFFF; ++lcid) {
        const char* tag = LangCode::GetLang(static_cast<uint16_t>(lcid));
        if (*tag == '\0')
            continue;
        ++known;
        EXPECT_EQ(LangCode::GetLangCode(tag), lcid) << tag;
    }
    // Ids without a tag are skipped above, so only this count reveals entries that were lost.
    EXPECT_EQ(known, 303);
}

}  // namespace

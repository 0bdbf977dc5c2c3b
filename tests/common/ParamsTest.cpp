/*
 * Shows that both containers store pointers to the caller's variables, so later changes are seen
 * through them, and that an index past the end throws instead of reading on.
 */
#include "common/Params.h"

#include <gtest/gtest.h>

#include "common/Bundle.h"

using namespace qro_common;

TEST(Params, ReadsTheCallersValues) {
    int number = 1;
    bool flag = true;
    const std::string text = "text";
    std::u16string result;
    Params params;
    params.AddInt32(&number);
    params.AddBool(&flag);
    params.AddString(&text);
    params.AddString16(&result);
    ASSERT_EQ(params.GetCount(), 4u);

    number = 2;
    EXPECT_EQ(params.GetInt32(0), 2);
    EXPECT_TRUE(params.IsBool(1));
    EXPECT_EQ(params.GetString(2), &text);
    // The stored pointer also serves for output: this writes straight into the caller's string.
    params.GetString16(3)->assign(u"answer");
    EXPECT_EQ(result, u"answer");
    EXPECT_THROW(params.GetInt32(4), std::out_of_range);
}

TEST(Bundle, RefusesToReadBeyondItsValues) {
    float value = 1;
    Bundle bundle;
    // Index 0 is already out of range while the bundle is empty.
    EXPECT_THROW(bundle.GetInt32(0), std::out_of_range);
    bundle.AddFloat(&value);
    value = 2;
    EXPECT_EQ(*bundle.GetFloat(0), 2);
    EXPECT_THROW(bundle.GetString(1), std::out_of_range);
}

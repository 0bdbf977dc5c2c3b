#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "support/TestFonts.h"

namespace {

// East Asian fonts have these signs too, but as large as an ideograph.
TEST(HostFontsTest, MathematicalSignsFitLatinText) {
    test_support::StartTestFonts();
    qro_common::FontManager& fonts = *qro_common::FontManager::instance;
    for (const unsigned int sign : {0x226Au, 0x2208u, 0x21D4u, 0x1D465u}) {
        SCOPED_TRACE(sign);
        int font = fonts.GetFontIndex("Calibri");
        unsigned int shown = sign;
        EXPECT_TRUE(fonts.ConfirmVisibleChar(font, shown, false, false));
        EXPECT_EQ(shown, sign);
        ASSERT_NE(fonts.GetFontName(font), nullptr);
        EXPECT_EQ(*fonts.GetFontName(font), "Noto Sans Math");
    }
}

}  // namespace

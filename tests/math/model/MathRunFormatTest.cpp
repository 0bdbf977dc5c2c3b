#include "math/model/MathRunFormat.h"

#include <gtest/gtest.h>

using qro_math::MathRunFormat;

TEST(MathRunFormatTest, ComparesByValuesAlone) {
    MathRunFormat literalOff;
    literalOff.SetLiteral(false);
    EXPECT_TRUE(literalOff == MathRunFormat());
    EXPECT_FALSE(literalOff < MathRunFormat());

    MathRunFormat monospace;
    monospace.SetScript(2);
    MathRunFormat boldItalic;
    boldItalic.SetStyle(2);
    EXPECT_TRUE(monospace < boldItalic);
    EXPECT_FALSE(boldItalic < monospace);
}

TEST(MathRunFormatTest, UpdateTakesWhatTheSourceSets) {
    MathRunFormat source;
    source.SetStyle(0);
    source.SetScript(1);

    MathRunFormat kept;
    kept.SetStyle(3);
    kept.SetBreak(true);
    MathRunFormat overwritten = kept;
    kept.Update(source, false);
    EXPECT_EQ(kept.GetStyle(), 3);
    EXPECT_EQ(kept.GetScript(), 1);
    EXPECT_TRUE(kept.GetBreak());

    overwritten.Update(source, true);
    EXPECT_EQ(overwritten.GetStyle(), 0);
    EXPECT_TRUE(overwritten.HasStyle());
    EXPECT_TRUE(overwritten.GetBreak());

    overwritten.Reset();
    EXPECT_EQ(overwritten.GetMask(), 0u);
    EXPECT_TRUE(overwritten == MathRunFormat());
}

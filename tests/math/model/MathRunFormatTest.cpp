/*
 * Checks that a math run format tells a property set to 0 from one that isn't set, in comparisons,
 * when formats are merged and after a reset. A mask records what is set, so the values alone don't
 * decide.
 */
#include "math/model/MathRunFormat.h"

#include <gtest/gtest.h>

using qro_math::MathRunFormat;

// The codes of bold and of double-struck letters are 0.
TEST(MathRunFormatTest, TellsBoldFromNothing) {
    MathRunFormat bold;
    bold.SetStyle(0);
    const MathRunFormat plain;
    EXPECT_FALSE(bold == plain);
    // Exactly one of the two orders must hold, otherwise a sorted container would take the
    // different formats for the same key.
    EXPECT_NE(bold < plain, plain < bold);

    MathRunFormat doubleStruck;
    doubleStruck.SetScript(0);
    EXPECT_FALSE(bold == doubleStruck);
    EXPECT_NE(bold < doubleStruck, doubleStruck < bold);
    EXPECT_TRUE(bold == MathRunFormat(bold));
}

TEST(MathRunFormatTest, UpdateTakesWhatTheSourceSets) {
    MathRunFormat source;
    source.SetStyle(0);
    source.SetScript(1);
    source.SetBreakAlignment(255);

    MathRunFormat kept;
    kept.SetStyle(3);
    kept.SetBreak(true);
    MathRunFormat overwritten = kept;
    // With false, a property already set wins: the style stays 3, while the missing script and
    // break alignment are filled in.
    kept.Update(source, false);
    EXPECT_EQ(kept.GetStyle(), 3);
    EXPECT_EQ(kept.GetScript(), 1);
    EXPECT_TRUE(kept.GetBreak());
    EXPECT_EQ(kept.GetBreakAlignment(), 255);

    // With true the source wins, even with a style of 0. The break stays true because the source
    // doesn't set it.
    overwritten.Update(source, true);
    EXPECT_EQ(overwritten.GetStyle(), 0);
    EXPECT_TRUE(overwritten.HasStyle());
    EXPECT_TRUE(overwritten.GetBreak());

    overwritten.Reset();
    EXPECT_EQ(overwritten.GetMask(), 0u);
    EXPECT_TRUE(overwritten == MathRunFormat());
}

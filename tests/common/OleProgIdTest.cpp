/*
 * Checks that OLE kinds, their program names and file extensions map to each other, including the
 * codes just outside the range and null input.
 */
#include "common/OleProgId.h"

#include <gtest/gtest.h>

using namespace qro_common;

TEST(OleProgId, MapsNamesAndExtensions) {
    for (int code = 1; code <= 31; ++code) {
        const auto kind = static_cast<OLE_PROG_ID::Enum>(code);
        EXPECT_NE(getOleExt(kind), nullptr) << code;
        // The name written for an equation doesn't read back as one, so it is left out of the
        // round trip.
        if (kind != OLE_PROG_ID::EQUATION)
            EXPECT_EQ(getOleProgId(getOleProgIdString(kind)), kind);
    }
    // Read under one name, written under another.
    EXPECT_EQ(getOleProgId("Equation.8"), OLE_PROG_ID::EQUATION);
    EXPECT_EQ(getOleProgId("Equation.3"), OLE_PROG_ID::NONE);
    EXPECT_STREQ(getOleProgIdString(OLE_PROG_ID::EQUATION), "Equation.3");

    for (int code : {-1, 0, 32}) {
        // An unknown kind gives an empty name but a null extension, so callers must check the
        // latter.
        EXPECT_STREQ(getOleProgIdString(static_cast<OLE_PROG_ID::Enum>(code)), "");
        EXPECT_EQ(getOleExt(static_cast<OLE_PROG_ID::Enum>(code)), nullptr);
    }
    EXPECT_EQ(getOleProgId(nullptr), OLE_PROG_ID::NONE);
    EXPECT_EQ(getOleProgId("word.document.12"), OLE_PROG_ID::NONE);

    EXPECT_EQ(getOleProgIdFromExt("csv"), 12);
    EXPECT_STREQ(getOleExt(getOleProgIdFromExt("csv")), "xlsx");
    // Extensions are matched with their case, and an unmatched one falls back to a package.
    EXPECT_EQ(getOleProgIdFromExt("DOC"), OLE_PROG_ID::PACKAGE);
    EXPECT_EQ(getOleProgIdFromExt(nullptr), OLE_PROG_ID::NONE);
}

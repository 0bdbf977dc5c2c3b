/*
 * Checks defaults, lookups and order of section columns and document settings, and that a copied
 * section or settings object has records of its own, so that a change to the copy doesn't reach
 * the source.
 */
#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

using namespace qro_write;

TEST(DocumentSettingsTest, ColumnListsMayBeAbsent) {
    Cols absent;
    EXPECT_EQ(absent.GetCol(0), nullptr);
    Cols listed;
    listed.AddCol(Col(4000, 300));
    ASSERT_NE(listed.GetCol(0), nullptr);
    EXPECT_EQ(listed.GetCol(0)->GetWidth(), 4000);
    EXPECT_EQ(listed.GetCol(1), nullptr);

    listed.SetSpace(10);
    listed.Reset();
    EXPECT_EQ(listed.GetSpace(), Cols::DEFAULT_SPACE);
    EXPECT_EQ(listed.GetColCount(), 0);
    // A list emptied by Reset is not the same as one that was never made: the two are unequal, and
    // the absent one sorts first.
    EXPECT_FALSE(absent == listed);
    EXPECT_TRUE(absent < listed);

    const Cols separated(true, false, 0, 0);
    EXPECT_TRUE(listed < separated);
}

TEST(DocumentSettingsTest, CopiedSectionsHaveTheirOwnColumns) {
    SectionProperties section;
    section.GetCols().AddCol(Col(4000, 300));
    SectionProperties copy = section;
    copy.GetCols().AddCol(Col(2000, 0));
    EXPECT_EQ(section.GetCols().GetColCount(), 1);
    EXPECT_EQ(copy.GetCols().GetColCount(), 2);
}

TEST(DocumentSettingsTest, CopiedSettingsHaveTheirOwnRecords) {
    DocProperties properties;
    EXPECT_EQ(properties.GetCompatibilityProperties(), nullptr);
    CompatibilityProperties compatibility;
    compatibility.SetUseFELayout(true);
    properties.SetCompatibilityProperties(compatibility);

    DocProperties copy = properties;
    // This replaces the record in the copy only; the source must still have the flag that was set
    // above.
    copy.SetCompatibilityProperties(CompatibilityProperties());
    EXPECT_TRUE(properties.GetCompatibilityProperties()->GetUseFELayout());
    EXPECT_FALSE(copy.GetCompatibilityProperties()->GetUseFELayout());
    EXPECT_FALSE(copy.HasDocumentProtection());
    EXPECT_FALSE(copy.HasMailMergeProperties());
}

TEST(DocumentSettingsTest, WebPagesAssumeTheScreenResolutionOfTheirTime) {
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    // The environment is shared by the whole process, so the old value is put back below. EXPECT
    // carries on after a failure, where ASSERT would return early and leave 321 to later tests.
    const uint16_t before = environment.GetScreenResolution();
    environment.SetScreenResolution(321);
    EXPECT_EQ(DocProperties().GetPixelsPerInch(), 321);
    environment.SetScreenResolution(before);
}

/*
 * Checks that a document keeps the first font name registered for an index, and that changing a
 * copy's palette and title leaves the source as it was.
 */
#include "common/Document.h"

#include <gtest/gtest.h>

namespace {

class PlainDocument : public qro_common::Document {
public:
    float GetZoom() override { return 1; }
};

}  // namespace

TEST(Document, KeepsFirstRegistrationsAndCopies) {
    PlainDocument document;
    EXPECT_EQ(document.GetPalette().GetColorCount(), 58u);
    // With 58 entries, 57 is the last index in range.
    EXPECT_EQ(document.GetPalette().GetColor(57), -1);
    document.RegisterFont(5, "First");
    document.RegisterFont(5, "Second");
    EXPECT_EQ(document.GetFonts().at(5), "First");

    PlainDocument copy(document);
    copy.GetPalette().SetColor({1, 2, 3});
    copy.SetTitle("Copy");
    EXPECT_EQ(copy.GetPalette().GetColorCount(), 3u);
    EXPECT_EQ(copy.GetFonts(), document.GetFonts());
    EXPECT_EQ(document.GetPalette().GetColorCount(), 58u);
    EXPECT_EQ(document.GetTitle(), "");
}

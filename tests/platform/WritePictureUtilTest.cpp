/*
 * Exports pages of small generated documents to picture files and checks the files by reading them
 * back or by looking for their names. The first case goes from refused calls to a single page that
 * is drawn again, and then to a whole document. The second one exports right after an edit, while
 * the layout has not yet reached the last page.
 */
#include "platform/graphics/WritePictureUtil.h"

#include <filesystem>

#include <gtest/gtest.h>

#include "platform/standin/skia/SkPicture.h"
#include "platform/standin/skia/SkStream.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "support/TemporaryFolder.h"
#include "support/TestPage.h"

namespace {

TEST(WritePictureUtilTest, KeepsPagesThatCanBeDrawnAgain) {
    test_support::EditedDocument document;
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    // Fifteen lines are too many for one small page, which gives the two pages asserted below.
    for (int line = 0; line < 15; ++line)
        document.builder.AddParagraph(u"line",
                                      document.builder.Add(test_support::MakeExactLines()));
    const int id = document.session.GetDocumentId();
    const test_support::TemporaryFolder folder;
    const std::string path = folder.GetPath("page");
    qro_ni::WritePictureUtil writer;
    EXPECT_FALSE(writer.SaveAsPicturePage(document.interface, id, path, 0, 400, 300))
        << "not laid out";
    document.Open();
    ASSERT_EQ(document.session.GetDocumentView()->GetPageCount(), 2);

    // Pages count from 0, so with two pages 2 is the first index past the end.
    EXPECT_FALSE(writer.SaveAsPicturePage(document.interface, id, path, 2, 400, 300));
    EXPECT_FALSE(
        writer.SaveAsPicturePage(document.interface, id, path + "/no/folder", 0, 400, 300));
    // The fraction of the width is dropped, not rounded: 400.9 gives a picture 400 wide.
    ASSERT_TRUE(writer.SaveAsPicturePage(document.interface, id, path, 0, 400.9f, 300));
    const std::vector<uint8_t> data = SkReadFile(path.c_str());
    const auto picture =
        SkRefPtr<SkPicture>::Adopt(SkPicture::CreateFromStream(data.data(), data.size()));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width(), 400);
    test_support::TestPage page(400, 300);
    picture->draw(page.GetCanvas().GetSkCanvas());
    EXPECT_GT(page.CountInk(), 100);

    // The path is a prefix here, to which each page adds its index: two pages end at
    // all_page_1.skia.
    ASSERT_TRUE(writer.SaveAsPicture(document.interface, id, folder.GetPath("all_")));
    EXPECT_TRUE(std::filesystem::exists(folder.GetPath("all_page_1.skia")));
    EXPECT_FALSE(std::filesystem::exists(folder.GetPath("all_page_2.skia")));
}

TEST(WritePictureUtilTest, KeepsAllPagesJustAfterTyping) {
    test_support::EditedDocument document;
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    const int lines = document.builder.Add(test_support::MakeExactLines());
    for (int line = 0; line < 200; ++line)
        document.builder.AddParagraph(u"line", lines);
    document.Open();
    // The empty range at 4 lies behind the first "line", so x is inserted and nothing is replaced.
    ASSERT_TRUE(document.Run(qro_write_ctrl::ActionId::REPLACE_TEXT, 4, 4, std::u16string(u"x"), 1,
                             0, false, true));
    // Fewer than 20 pages are laid out at this moment. File 19 below is the twentieth page, so it
    // exists only if saving lays out the rest.
    ASSERT_LT(document.session.GetDocumentView()->GetPageCount(), 20);
    const test_support::TemporaryFolder folder;
    qro_ni::WritePictureUtil writer;
    ASSERT_TRUE(writer.SaveAsPicture(document.interface, document.session.GetDocumentId(),
                                     folder.GetPath("all_")));
    EXPECT_TRUE(std::filesystem::exists(folder.GetPath("all_page_19.skia")));
}

}  // namespace

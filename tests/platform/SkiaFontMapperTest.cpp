#include "platform/graphics/SkiaFontMapper.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/ScopedValue.h"
#include "platform/host/HostFontInfoFileExtracter.h"
#include "platform/host/HostFontManager.h"
#include "support/TemporaryFolder.h"

namespace qro_ni {
namespace {

// A document that is opened later must not be drawn in what an index meant before.
TEST(SkiaFontMapperTest, FollowsTheFontTable) {
    const qro_base::ScopedValue<qro_common::FontManager*> fonts(qro_common::FontManager::instance,
                                                                nullptr);
    SkiaFontMapper mapper;
    for (const char* folder :
         {"/usr/share/fonts/truetype/crosextra", "/usr/share/fonts/truetype/dejavu"}) {
        const test_support::TemporaryFolder storage;
        qro_host::HostFontManager manager(
            new qro_host::HostFontInfoFileExtracter(storage.GetPath() + "/"), {folder});
        ASSERT_TRUE(manager.Initialize(true));
        qro_common::FontManager::instance = &manager;
        for (SkTypeface* face :
             {mapper.GetFontStyle(0, false, false), mapper.GetFontStyle(0, 0, false, false)}) {
            ASSERT_NE(face, nullptr);
            EXPECT_EQ(face->path().find(folder), 0) << face->path();
        }
    }
}

}  // namespace
}  // namespace qro_ni

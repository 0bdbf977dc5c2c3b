#include "platform/StartUp.h"

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "common/NumberFormat.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "common/graphics/Region.h"
#include "common/graphics/RegionFactory.h"
#include "support/TemporaryFolder.h"
#include "support/TestFonts.h"

namespace {

TEST(StartUpTest, InstallsEverythingOnce) {
    qro_ni::StartUp();
    const qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    const auto* checker = environment.GetMemoryChecker();
    EXPECT_NE(checker, nullptr);
    EXPECT_NE(environment.GetDateFormatter(), nullptr);
    EXPECT_TRUE(
        std::unique_ptr<qro_graphics::Region>(qro_graphics::RegionFactory::instance->Create())
            ->IsEmpty());
    EXPECT_FALSE(std::unique_ptr<qro_graphics::Path>(qro_graphics::PathFactory::instance->Create())
                     ->IsEmpty())
        << "a new path has its start marker";
    qro_ni::StartUp();
    EXPECT_EQ(environment.GetMemoryChecker(), checker);

    test_support::StartTestFonts();
    const test_support::TemporaryFolder folder;
    EXPECT_TRUE(qro_ni::StartUp(folder.GetPath()));
    qro_common::NumberFormat& format = *qro_common::NumberFormat::instance;
    int length = 0;
    const std::unique_ptr<char[]> pattern(format.Parse(u"#,##0.00 €", length));
    const std::unique_ptr<std::u16string> text(format.Format(pattern.get(), length, 1234.5));
    EXPECT_EQ(*text, u"1,234.50 €");
    EXPECT_EQ(format.Parse(u"", length), nullptr);
}

}  // namespace

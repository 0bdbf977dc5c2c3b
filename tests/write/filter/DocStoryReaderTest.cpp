#include "write/filter/doc/read/DocStoryReader.h"

#include <gtest/gtest.h>

#include "ctrl/filter/FilterProgress.h"
#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "write/filter/doc/read/DocImportContext.h"

namespace {

using qro_write_filter::DocImportContext;
using qro_write_filter::DocReader;
using qro_write_filter::DocStoryReader;
using test_support::TestDocFile;

// Bookmarks and comments are told by positions of the file, which has characters that the document
// lacks.
TEST(DocStoryReader, KnowsWhereCharactersHaveGone) {
    const TestDocFile::Bytes deleted = {0x00, 0x08, 1};
    const TestDocFile::Bytes special = {0x55, 0x08, 1};
    TestDocFile file;
    file.AddBytes("ab").AddBytes("cd", deleted).AddBytes("ef").AddBytes("\x04", special);
    file.AddBytes("g\r", deleted).AddBytes("h\ri\r");
    const test_support::TemporaryFolder folder;
    qro_ni::StartUp();
    test_support::TestFilterSession session(folder.Write("a.doc", file.Make()));
    DocReader reader(session.GetFilePath(), "");
    ASSERT_EQ(reader.ReadDoc(), 0);
    const qro_filter::FilterProgress progress(session, nullptr,
                                              qro_filter::IFilterListener::IMPORT);
    DocImportContext context(session, progress, reader);
    DocStoryReader body(context, *session.document.GetMainStory());
    ASSERT_TRUE(body.Read(0, file.GetPosition()));
    ASSERT_EQ(session.GetBodyText(), u"abefh\ni\n");

    const struct {
        int start;
        int end;
        std::u16string text;
    } cases[] = {
        {0, 2, u"ab"}, {1, 5, u"be"},   {2, 4, u""},      {3, 7, u"ef"},
        {5, 9, u"f"},  {8, 11, u"h\n"}, {9, 12, u"h\ni"}, {11, 13, u"i\n"},
    };
    for (const auto& [start, end, text] : cases) {
        const auto place = body.FindRange(start, end).Locate();
        ASSERT_TRUE(place) << start;
        EXPECT_EQ(session.GetBodyText().substr(static_cast<size_t>(place->first),
                                               static_cast<size_t>(place->second - place->first)),
                  text)
            << start;
    }
}

}  // namespace

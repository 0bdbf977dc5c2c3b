/*
 * Checks three helpers that work through text in order: a reader that tells which annotation range
 * covers an offset and which start or end there, a collector of characters with their fonts, and a
 * list of reshape records grouped in clusters. Each is reset or cleared at the end of its test and
 * must then show nothing of its earlier content.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "text/nodes/AnnotationRangeReader.h"
#include "text/shaping/BidiParagraphInfo.h"
#include "text/shaping/ParagraphInfo.h"

using namespace qro_text_ctrl;

TEST(AnnotationRangeReaderTest, FollowsTheReader) {
    const AnnotationRange first(0, 4), second(2, 6), third(2, 3), fourth(6, 8);
    const std::vector<const AnnotationRange*> ranges{&first, &second, &third, &fourth};
    AnnotationRangeReader reader(ranges);
    bool changed = true;
    EXPECT_FALSE(reader.Read(changed, 0));
    EXPECT_FALSE(changed);

    reader.Init(1);
    // An end offset lies outside its range, so at 4 first has ended and second, which began at 2,
    // takes over. Only events at the offset itself count: fourth ends at 8, which is skipped, so 9
    // reports no change.
    const struct {
        int offset;
        bool changed;
        const AnnotationRange *inside, *started, *ended;
    } steps[] = {
        {1, false, &first, nullptr, nullptr},  {2, true, &first, &third, nullptr},
        {3, true, &first, nullptr, &third},    {4, true, &second, nullptr, &first},
        {5, false, &second, nullptr, nullptr}, {6, true, &fourth, &fourth, &second},
        {9, false, nullptr, nullptr, nullptr},
    };
    for (const auto& step : steps) {
        EXPECT_TRUE(reader.Read(changed, step.offset));
        EXPECT_EQ(changed, step.changed) << step.offset;
        EXPECT_EQ(reader.GetAnnotationRange(), step.inside) << step.offset;
        EXPECT_EQ(reader.GetStartedAnnotationRange(), step.started) << step.offset;
        EXPECT_EQ(reader.GetEndedAnnotationRange(), step.ended) << step.offset;
    }

    // A range that ends at the offset is opened, one that ended before isn't.
    reader.Init(4);
    EXPECT_EQ(reader.GetEndedAnnotationRange(), &first);
    EXPECT_EQ(reader.GetAnnotationRange(), &second);
    reader.Reset();
    EXPECT_FALSE(reader.Read(changed, 4));
    EXPECT_EQ(reader.GetAnnotationRange(), nullptr);
}

TEST(ParagraphInfoTest, CollectsFontRuns) {
    ParagraphInfo info;
    info.AddChar(u'a', 3, true, false);
    // With no font given, this character continues the run of font 3.
    info.AddChar(u'b');
    info.AddChar(u'c', 5, false, false);
    EXPECT_EQ(info.GetFontInfoCount(), 2u);
    ASSERT_TRUE(info.GetFontInfo(1));
    EXPECT_EQ(info.GetFontInfo(1)->font, 3);
    EXPECT_EQ(info.GetFontInfo(1)->length, 2u);
    EXPECT_EQ(info.GetFontInfo(2)->start, 2u);
    EXPECT_EQ(info.GetFontInfo(3), nullptr);

    // The zero in the third place ends the string after two units are copied. The later request
    // for nine may write only the three that exist, which fill the buffer.
    char16_t buffer[3] = {};
    EXPECT_EQ(info.GetText(buffer, 2), 2u);
    EXPECT_EQ(std::u16string(buffer), u"ab");
    EXPECT_EQ(info.GetText(buffer, 9), 3u);
    info.Clear();
    EXPECT_EQ(info.GetTextLength(), 0u);
    EXPECT_EQ(info.GetFontInfo(0), nullptr);
}

TEST(BidiParagraphInfoTest, CountsClustersOfLongParagraphs) {
    BidiParagraphInfo info;
    const auto add = [&info](uint32_t position, int type) {
        BidiParagraphInfo::ReshapeInfo record;
        record.pos = position;
        info.AddReshapeInfo(record, static_cast<BidiParagraphInfo::CSCharType>(type));
    };
    // The followers of a cluster arrive while the list moves to a larger place.
    for (uint32_t cluster = 0; cluster < 3000; ++cluster) {
        add(cluster * 3, 0);
        add(cluster * 3 + 1, 1);
        add(cluster * 3 + 2, 1);
        add(cluster * 3, 2);
    }
    add(9000, 3);
    add(9001, 1);
    for (uint32_t cluster = 0; cluster < 3000; ++cluster) {
        // A cluster takes four records, so its first is at cluster * 4; that one counts the two
        // records of type 1 and the one of type 2 behind it.
        EXPECT_EQ(info.GetReshapeInfos()[cluster * 4].extraCharacterCount, 2);
        EXPECT_EQ(info.GetReshapeInfos()[cluster * 4].extraGlyphCount, 1);
    }

    EXPECT_TRUE(info.SetPosition(9000));
    EXPECT_EQ(info.GetNextReshapeInfo()->pos, 9000u);
    EXPECT_EQ(info.GetNextReshapeInfo()->pos, 9001u);
    EXPECT_EQ(info.GetNextReshapeInfo(), nullptr);
    EXPECT_FALSE(info.SetPosition(10000));
    EXPECT_EQ(info.GetNextReshapeInfo(), nullptr);
    info.Clear();
    // A record of type 1 must be kept even with no cluster before it, and reading starts from the
    // front again.
    add(5, 1);
    EXPECT_EQ(info.GetNextReshapeInfo()->pos, 5u);
}

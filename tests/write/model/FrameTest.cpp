/*
 * Checks when a Frame counts as valid, how it takes over properties from another, and when
 * neighbouring paragraphs can share one. A frame remembers which properties were set, apart from
 * their values. Apply and the comparison go by that, while IsAttachable looks at the resulting
 * place.
 */
#include "write/model/formats/Frame.h"

#include <gtest/gtest.h>

using qro_write::AnchorValue;
using qro_write::Frame;

TEST(FrameTest, IsValidWhenItPositionsItsParagraph) {
    // Each function fills an empty frame. A position counts only if the alignment of the same axis
    // is -1, so x alone isn't enough. The axes also differ in their anchors: the page makes a
    // frame valid across but not down, where it takes the paragraph.
    const struct {
        const char* name;
        void (*fill)(Frame&);
        bool valid;
    } cases[] = {
        {"empty", [](Frame&) {}, false},
        {"width", [](Frame& f) { f.SetWidth(10); }, true},
        {"width 0", [](Frame& f) { f.SetWidth(0); }, false},
        {"height", [](Frame& f) { f.SetHeight(10); }, true},
        {"x alone", [](Frame& f) { f.SetX(10); }, false},
        {"x, no alignment", [](Frame& f) { f.SetX(10), f.SetXAlignment(-1); }, true},
        {"y, no alignment", [](Frame& f) { f.SetY(10), f.SetYAlignment(-1); }, true},
        {"y, inline", [](Frame& f) { f.SetY(10), f.SetYAlignment(0); }, false},
        {"column", [](Frame& f) { f.SetHorizontalAnchor(AnchorValue::COLUMN); }, false},
        {"page across", [](Frame& f) { f.SetHorizontalAnchor(AnchorValue::PAGE); }, true},
        {"margin down", [](Frame& f) { f.SetVerticalAnchor(AnchorValue::MARGIN); }, false},
        {"page down", [](Frame& f) { f.SetVerticalAnchor(AnchorValue::PAGE); }, false},
        {"paragraph", [](Frame& f) { f.SetVerticalAnchor(AnchorValue::PARAGRAPH); }, true},
        {"wrap", [](Frame& f) { f.SetWrap(Frame::WRAP_AROUND); }, true},
        {"centred", [](Frame& f) { f.SetXAlignment(AnchorValue::X_CENTER); }, true},
        {"bottom", [](Frame& f) { f.SetYAlignment(AnchorValue::Y_BOTTOM); }, true},
        {"drop cap", [](Frame& f) { f.SetDropCap(Frame::DROP_CAP_DROP); }, false},
    };
    for (const auto& test : cases) {
        Frame frame;
        test.fill(frame);
        EXPECT_EQ(frame.IsValid(), test.valid) << test.name;
    }
}

TEST(FrameTest, AppliesOnlyWhatItLacks) {
    Frame frame;
    frame.SetWidth(1440);
    Frame other;
    other.SetWidth(2880);
    other.SetLines(3);
    // The width is already set and stays 1440, the missing lines are taken over as 3, and the
    // height, which neither has, stays unset.
    frame.Apply(other);
    EXPECT_EQ(frame.GetWidth(), 1440);
    EXPECT_EQ(frame.GetLines(), 3);
    EXPECT_TRUE(frame.HasLines());
    EXPECT_FALSE(frame.HasHeight());
}

TEST(FrameTest, NeighboursShareAFrameThatStandsInTheSamePlace) {
    // What is set counts for what the styles may add, but not for where the frame stands.
    Frame frame;
    // The value is that of an empty frame, so only the fact that it was set makes the two unequal.
    frame.SetDropCap(Frame::DROP_CAP_NONE);
    EXPECT_FALSE(frame == Frame());
    EXPECT_TRUE(frame < Frame() || frame > Frame());
    EXPECT_TRUE(frame.IsAttachable(Frame()));

    // A height rule without a height doesn't move anything. The height itself does separate the
    // frames.
    frame.SetHeightRule(2);
    EXPECT_TRUE(frame.IsAttachable(Frame()));
    frame.SetHeight(100);
    EXPECT_FALSE(frame.IsAttachable(Frame()));
}

#include "write/filter/doc/SummaryInformation.h"

#include <gtest/gtest.h>

#include "base/io/ByteWriter.h"
#include "platform/StartUp.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

using qro_write::DocumentSummaryProperties;
using qro_write_filter::SummaryInformation;

constexpr int64_t TIME = 1234567890123;

struct Property {
    uint32_t id;
    uint32_t type;
    uint32_t first;    // the length of a text, the low half of a time, or a number
    std::string rest;  // what follows it
};

// A stream whose properties don't begin where most programs put them.
std::vector<uint8_t> MakeStream(const std::vector<Property>& properties) {
    constexpr uint32_t SET_OFFSET = 60;
    qro_base::ByteWriter out;
    out.WriteZeros(44);
    out.WriteUInt32(SET_OFFSET);
    out.WriteZeros(SET_OFFSET - out.GetPosition() + 4);
    out.WriteUInt32(static_cast<uint32_t>(properties.size()));
    auto place = static_cast<uint32_t>(8 + 8 * properties.size());
    for (const Property& property : properties) {
        out.WriteUInt32(property.id);
        out.WriteUInt32(place);
        place += static_cast<uint32_t>(8 + property.rest.size());
    }
    for (const auto& [id, type, first, rest] : properties) {
        out.WriteUInt32(type);
        out.WriteUInt32(first);
        out.WriteBytes({reinterpret_cast<const uint8_t*>(rest.data()), rest.size()});
    }
    return out.TakeBytes();
}

class SummaryInformationTest : public testing::Test {
protected:
    static void SetUpTestSuite() { qro_ni::StartUp(); }
};

TEST_F(SummaryInformationTest, ReadsTextsOfAnyCodePage) {
    struct Case {
        std::vector<Property> properties;
        std::u16string title;
    };
    const std::string wide("a\0\xE9\0\0\0b\0", 8);
    const Case cases[] = {
        {{{1, 2, 1252, ""}, {2, 30, 6, std::string("caf\xE9\0x", 6)}}, u"café"},
        {{{2, 30, 4, "\xB0\xA1\xB3\xAA"}, {1, 2, 949, ""}}, u"가나"},
        {{{1, 2, 65001, ""}, {2, 30, 3, "\xC3\xA9"}}, u"é"},
        {{{1, 2, 1200, ""}, {2, 30, 8, wide}}, u"aé"},
        {{{2, 31, 4, wide}}, u"aé"},
        // The first of two counts.
        {{{2, 31, 4, wide}, {2, 31, 1, "z"}}, u"aé"},
        // Nobody can say what these bytes mean, or this is no text at all.
        {{{2, 30, 3, "abc"}}, u"old"},
        {{{1, 2, 1252, ""}, {2, 64, 3, "abc"}}, u"old"},
        // The text is shorter than it claims.
        {{{1, 2, 1252, ""}, {2, 30, 0xFFFFFFFF, "abc"}}, u"abc"},
        {{{2, 31, 0xFFFFFFFF, "a"}}, u""},
    };
    for (const auto& [properties, title] : cases) {
        DocumentSummaryProperties summary;
        summary.SetTitle(u"old");
        SummaryInformation::Read(MakeStream(properties), summary);
        EXPECT_EQ(summary.GetTitle(), title) << properties.size() << " properties";
    }
}

TEST_F(SummaryInformationTest, ReadsTimes) {
    DocumentSummaryProperties summary;
    summary.SetLastPrinted(5);
    // The first millisecond of 1970, and a time that isn't known.
    SummaryInformation::Read(MakeStream({{12, 64, 0xD53E8000 + 10000, "\xDE\xB1\x9D\x01"},
                                         {11, 64, 0, std::string(4, '\0')}}),
                             summary);
    EXPECT_EQ(summary.GetCreated(), 1);
    EXPECT_EQ(summary.GetLastPrinted(), 0);
}

DocumentSummaryProperties MakeSummary() {
    DocumentSummaryProperties summary;
    summary.SetTitle(u"Über 가나 \U0001F600 " + std::u16string(300, u'x'));
    summary.SetSubject(u"four");
    summary.SetAuthor(u"Jörg");
    summary.SetKeywords(u"a, b");
    summary.SetLastAuthor(u"Zoë");
    summary.SetCreated(TIME);
    summary.SetLastPrinted(TIME + 1);
    return summary;
}

TEST_F(SummaryInformationTest, ReadsWhatItWrites) {
    const DocumentSummaryProperties written = MakeSummary();
    DocumentSummaryProperties read;
    SummaryInformation::Read(SummaryInformation::Write(written, TIME + 2), read);
    EXPECT_EQ(read.GetTitle(), written.GetTitle());
    EXPECT_EQ(read.GetSubject(), written.GetSubject());
    EXPECT_EQ(read.GetAuthor(), written.GetAuthor());
    EXPECT_EQ(read.GetKeywords(), written.GetKeywords());
    EXPECT_EQ(read.GetLastAuthor(), written.GetLastAuthor());
    EXPECT_EQ(read.GetCreated(), TIME);
    EXPECT_EQ(read.GetLastPrinted(), TIME + 1);
    EXPECT_EQ(read.GetLastSaved(), TIME + 2);

    // Without texts and times, five properties are left.
    const std::vector<uint8_t> bare = SummaryInformation::Write({}, TIME);
    EXPECT_EQ(bare.size(), 180u);
    EXPECT_EQ(bare[48], 180 - 48);
    EXPECT_EQ(bare[52], 5);
}

TEST_F(SummaryInformationTest, SurvivesDamage) {
    const std::vector<uint8_t> stream = SummaryInformation::Write(MakeSummary(), TIME);
    DocumentSummaryProperties summary;
    for (size_t size = 0; size < stream.size(); ++size)
        SummaryInformation::Read({stream.data(), size}, summary);
    for (size_t i = 0; i + 4 <= stream.size(); ++i) {
        for (const uint8_t byte : {0x00, 0x7F, 0xFF}) {
            std::vector<uint8_t> damaged = stream;
            std::fill_n(damaged.begin() + static_cast<ptrdiff_t>(i), 4, byte);
            SummaryInformation::Read(damaged, summary);
        }
    }
}

}  // namespace

/*
 * Checks how the two summary streams of a doc file are read, and how one of them is written.
 * MakeSet encodes a list of properties, MakeStream puts one or two such sets behind a header, and
 * the readers turn the bytes into properties of a document. Other tests read back what was
 * written, or damage a stream place by place and expect the reader to return.
 */
#include "write/filter/doc/SummaryInformation.h"

#include <gtest/gtest.h>

#include "base/io/ByteWriter.h"
#include "platform/StartUp.h"
#include "write/filter/doc/DocumentSummaryInformation.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

using qro_write::DocumentSummaryProperties;
using qro_write_filter::SummaryInformation;

// In milliseconds since 1970, and too large for 32 bits.
constexpr int64_t TIME = 1234567890123;

struct Property {
    uint32_t id;
    uint32_t type;
    uint32_t first;    // the length of a text, the low half of a time, or a number
    std::string rest;  // what follows it
};

std::string MakeSet(const std::vector<Property>& properties) {
    qro_base::ByteWriter out;
    out.WriteUInt32(0);
    out.WriteUInt32(static_cast<uint32_t>(properties.size()));
    // Places count from the start of the set: 8 bytes for its head and 8 for the entry of each
    // property. With two properties the first value is at 24, and if its rest is empty the second
    // is at 32. Values follow one another without padding.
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
    const std::vector<uint8_t> bytes = out.TakeBytes();
    return {bytes.begin(), bytes.end()};
}

// A stream whose sets don't begin where most programs put them.
std::vector<uint8_t> MakeStream(const std::vector<Property>& first,
                                const std::vector<Property>& second = {}) {
    constexpr uint32_t SET_OFFSET = 80;
    constexpr size_t ID_SIZE = 16;
    const std::string set = MakeSet(first);
    const std::string rest = second.empty() ? set : set + MakeSet(second);
    qro_base::ByteWriter out;
    out.WriteZeros(24);
    // Two sets are announced in any case. Without a second one its offset is the end of the
    // stream, so the reader has to cope with a set that has no bytes.
    out.WriteUInt32(2);
    out.WriteZeros(ID_SIZE);
    out.WriteUInt32(SET_OFFSET);
    out.WriteZeros(ID_SIZE);
    out.WriteUInt32(static_cast<uint32_t>(SET_OFFSET + set.size()));
    out.WriteZeros(SET_OFFSET - out.GetPosition());
    out.WriteBytes({reinterpret_cast<const uint8_t*>(rest.data()), rest.size()});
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
    // The length is given because the text has zeros in it. The zero character after é ends the
    // title, and the b behind it must not show up.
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
        // Tells a title that is left alone from one that is read as empty, as in the last case.
        summary.SetTitle(u"old");
        SummaryInformation::Read(MakeStream(properties), summary);
        EXPECT_EQ(summary.GetTitle(), title) << properties.size() << " properties";
    }
}

TEST_F(SummaryInformationTest, ReadsTimes) {
    DocumentSummaryProperties summary;
    // A time that isn't known has to replace this with 0.
    summary.SetLastPrinted(5);
    // The first millisecond of 1970, and a time that isn't known.
    SummaryInformation::Read(MakeStream({{12, 64, 0xD53E8000 + 10000, "\xDE\xB1\x9D\x01"},
                                         {11, 64, 0, std::string(4, '\0')}}),
                             summary);
    // Stored times count steps of 100 nanoseconds from 1601. The two halves make
    // 0x019DB1DED53E8000, the start of 1970, and 10000 steps more are one millisecond.
    EXPECT_EQ(summary.GetCreated(), 1);
    EXPECT_EQ(summary.GetLastPrinted(), 0);
}

DocumentSummaryProperties MakeSummary() {
    DocumentSummaryProperties summary;
    summary.SetTitle(u"Über 가나 \U0001F600 " + std::u16string(300, u'x'));
    summary.SetSubject(u"four");
    summary.SetAuthor(u"Jörg");
    summary.SetKeywords(u"a, b");
    summary.SetDescription(u"line\nline");
    summary.SetLastAuthor(u"Zoë");
    summary.SetCreated(TIME);
    summary.SetLastPrinted(TIME + 1);
    return summary;
}

TEST_F(SummaryInformationTest, ReadsWhatItWrites) {
    const DocumentSummaryProperties written = MakeSummary();
    DocumentSummaryProperties read;
    // The time of saving is an argument and isn't taken from the summary. The three times differ,
    // so a mix-up would show.
    SummaryInformation::Read(SummaryInformation::Write(written, TIME + 2), read);
    EXPECT_EQ(read.GetTitle(), written.GetTitle());
    EXPECT_EQ(read.GetSubject(), written.GetSubject());
    EXPECT_EQ(read.GetAuthor(), written.GetAuthor());
    EXPECT_EQ(read.GetKeywords(), written.GetKeywords());
    EXPECT_EQ(read.GetDescription(), written.GetDescription());
    EXPECT_EQ(read.GetLastAuthor(), written.GetLastAuthor());
    EXPECT_EQ(read.GetCreated(), TIME);
    EXPECT_EQ(read.GetLastPrinted(), TIME + 1);
    EXPECT_EQ(read.GetLastSaved(), TIME + 2);

    // Without texts and times, five properties are left.
    const std::vector<uint8_t> bare = SummaryInformation::Write({}, TIME);
    EXPECT_EQ(bare.size(), 180u);
    // The set begins at 48, after 28 bytes, an id of 16 and an offset of 4. Its size, 132, and the
    // number of properties fit into the low bytes that are looked at.
    EXPECT_EQ(bare[48], 180 - 48);
    EXPECT_EQ(bare[52], 5);
}

// What people named themselves: the number of the names, then the number and the name of each.
std::vector<uint8_t> MakeCompanyStream() {
    const std::string names(
        "\7\0\0\0Client\0\3\0\0\0\2\0\0\0A\0"
        "\4\0\0\0\2\0\0\0B\0\5\0\0\0\2\0\0\0C\0"
        "\6\0\0\0\2\0\0\0D\0\7\0\0\0\x0A\0\0\0_PID_GUID\0",
        67);
    // Property 0 is the table of names and has no type: 6 is the number of names and 2 the number
    // of the first, so the rest begins with the length of Client. The eight bytes of property 5
    // make 0x3FF8000000000000, which is 1.5 as a double.
    return MakeStream({{1, 2, 1252, ""}, {15, 30, 5, std::string("A&B\0", 4)}},
                      {{1, 2, 1252, ""},
                       {0, 6, 2, names},
                       {2, 30, 5, "caf\xE9"},
                       {3, 3, 0xFFFFFFFE, ""},
                       {4, 11, 0xFFFF, ""},
                       {5, 5, 0, std::string("\0\0\xF8\x3F", 4)},
                       {6, 64, 0xD53E8000, "\xDE\xB1\x9D\x01"},
                       {7, 30, 1, "x"}});
}

TEST_F(SummaryInformationTest, KeepsWhatACompanyAddsForDocxFiles) {
    qro_write::Document document;
    qro_write_filter::DocumentSummaryInformation::Read(MakeCompanyStream(), document);
    EXPECT_EQ(document.GetSummaryProperties().GetCompany(), u"A&B");
    ASSERT_TRUE(document.GetDocProperties().GetKeptParts());
    std::string part = document.GetDocProperties().GetKeptParts()->customProperties;
    const std::string id = R"( fmtid="{D5CDD505-2E9C-101B-9397-08002B2CF9AE}")";
    // The id that the properties share is cut out to keep the expected text short. The loop ends
    // because each pass removes a match.
    for (size_t place; (place = part.find(id)) != std::string::npos;)
        part.erase(place, id.size());
    // The closing tag of the root has a capital P, which this search doesn't match. Properties 6
    // and 7 leave no element.
    EXPECT_EQ(part.substr(part.find("<property")),
              R"(<property pid="2" name="Client"><vt:lpwstr>café</vt:lpwstr></property>)"
              R"(<property pid="3" name="A"><vt:i4>-2</vt:i4></property>)"
              R"(<property pid="4" name="B"><vt:bool>true</vt:bool></property>)"
              R"(<property pid="5" name="C"><vt:r8>1.5</vt:r8></property>)"
              "</Properties>");
}

TEST_F(SummaryInformationTest, SurvivesDamage) {
    const std::vector<uint8_t> stream = SummaryInformation::Write(MakeSummary(), TIME);
    DocumentSummaryProperties summary;
    // No result is compared: it's enough that reading returns for a stream cut at any length, from
    // nothing to one byte short.
    for (size_t size = 0; size < stream.size(); ++size)
        SummaryInformation::Read({stream.data(), size}, summary);
    for (size_t i = 0; i + 4 <= stream.size(); ++i) {
        // Four bytes can cover a whole count, offset or length, which becomes 0, a large number or
        // the largest one.
        for (const uint8_t byte : {0x00, 0x7F, 0xFF}) {
            std::vector<uint8_t> damaged = stream;
            std::fill_n(damaged.begin() + static_cast<ptrdiff_t>(i), 4, byte);
            SummaryInformation::Read(damaged, summary);
        }
    }
    const std::vector<uint8_t> company = MakeCompanyStream();
    for (size_t i = 0; i + 4 <= company.size(); ++i) {
        qro_write::Document document;
        std::vector<uint8_t> damaged = company;
        std::fill_n(damaged.begin() + static_cast<ptrdiff_t>(i), 4, 0x7F);
        qro_write_filter::DocumentSummaryInformation::Read(damaged, document);
        qro_write_filter::DocumentSummaryInformation::Read({company.data(), i}, document);
    }
}

}  // namespace

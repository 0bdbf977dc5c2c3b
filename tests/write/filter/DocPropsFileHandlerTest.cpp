/*
 * Reads a core properties part from memory into a document whose summary properties partly hold
 * values already, and compares the properties afterwards. The part mixes several ways in which a
 * value can stand: text split by a comment and a CDATA section, an empty element, and times with
 * an offset, with a fraction or without a time of day.
 */
#include "write/filter/docx/read/DocPropsFileHandler.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLSource.h"
#include "platform/StartUp.h"
#include "support/StoryPart.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

TEST(DocPropsFileHandlerTest, ReadsProperties) {
    qro_ni::StartUp();
    test_support::StoryPart part;
    auto& properties = part.document.GetSummaryProperties();
    const std::string text =
        "<?xml version=\"1.0\"?><cp:coreProperties>\n"
        "<dc:title> Annual<!-- --> <![CDATA[<report>]]> </dc:title>\n<dc:subject>After</dc:subject>"
        "<cp:keywords>a, b</cp:keywords><dc:description>About</dc:description>"
        "<dc:creator>Ann</dc:creator><cp:revision>4</cp:revision>"
        "<cp:lastModifiedBy></cp:lastModifiedBy>"
        "<dcterms:created xsi:type=\"dcterms:W3CDTF\">2012-03-04T05:06:07+05:30</dcterms:created>"
        "<dcterms:modified>2012-03-04T05:06:07.4950271Z</dcterms:modified>"
        "<cp:lastPrinted>2012-03-04</cp:lastPrinted></cp:coreProperties>";
    // Both are set beforehand, so that an element that leaves its property alone would show: the
    // empty author must replace Before, and the date without a time must give 0, not 1.
    properties.SetLastAuthor(u"Before");
    properties.SetLastPrinted(1);
    qro_xml::XMLSource source(new qro_base::MemoryInputStream(text.data(), text.size()));
    qro_write_filter::DocPropsFileHandler(source, part.document, part.context).Handle();

    // 2012-03-04T05:06:07Z in milliseconds. The offset of +05:30 takes off 19800000 of them, and
    // the fraction of a second is dropped.
    constexpr int64_t TIME = 1330837567000;
    EXPECT_EQ(properties.GetTitle(), u" Annual <report> ");
    EXPECT_EQ(properties.GetSubject(), u"After");
    EXPECT_EQ(properties.GetKeywords(), u"a, b");
    EXPECT_EQ(properties.GetDescription(), u"About");
    EXPECT_EQ(properties.GetAuthor(), u"Ann");
    EXPECT_EQ(properties.GetRevision(), 4);
    EXPECT_EQ(properties.GetLastAuthor(), u"");
    EXPECT_EQ(properties.GetCreated(), TIME - 19800000);
    EXPECT_EQ(properties.GetLastSaved(), TIME);
    EXPECT_EQ(properties.GetLastPrinted(), 0);
}

}  // namespace

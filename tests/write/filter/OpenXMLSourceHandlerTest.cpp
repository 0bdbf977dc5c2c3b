/*
 * Checks how a handler for a package part finds the relationships of that part, and how
 * OpenXMLImportUtils reads relationships and raw parts directly. Each test builds a package in
 * memory from names and contents, then compares the resulting map or bytes.
 */
#include "openxml/OpenXMLSourceHandler.h"

#include <gtest/gtest.h>

#include "base/xml/XMLSource.h"
#include "openxml/OpenXMLImportUtils.h"
#include "support/TestPackage.h"

namespace {

using qro_filter_import_openxml::OpenXMLImportUtils;
using qro_filter_import_openxml::RelationshipMap;
using test_support::TestPackage;

// Gives the tag and text callbacks empty bodies so that the class can be created. The test never
// parses a part with it; the relationships are there without that.
class Reader : public qro_filter_import_openxml::OpenXMLSourceHandler {
public:
    using OpenXMLSourceHandler::OpenXMLSourceHandler;
    void StartTag(std::u16string&, std::u16string&, qro_xml::XMLAttributes&) override {}
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}
};

TEST(OpenXMLSourceHandlerTest, ReadsWhatItsPartRefersTo) {
    const TestPackage package({
        {"word/header1.xml", "<w:hdr/>"},
        {"word/footer1.xml", "<w:ftr/>"},
        {"document.xml", "<w:document/>"},
        {"_rels/document.xml.rels",
         "<Relationships><Relationship Id='a' Target='b'/></Relationships>"},
        {"word/_rels/header1.xml.rels",
         "<Relationships>"
         "<Relationship Id='rId1' Type='x' Target='media/image1.png'/>"
         "<Relationship Id='rId1' Target='media/image2.png'/>"
         "<Relationship Target='/word/media/image3.png' Id='rId2'/>"
         "<Relationship Id='rId3' Target='/media/image4.png'/>"
         "<Relationship Id='rId4' Target='http://a.b/word/' TargetMode='External'/>"
         "</Relationships>"},
    });
    qro_xml::XMLSource source(package.Get(), "word/header1.xml");
    const Reader reader(package.Get(), source, nullptr);
    ASSERT_TRUE(reader.GetRelationships());
    // The later of two entries with the same id wins. A target below /word/ becomes relative to
    // that folder, one outside it keeps its leading slash, and an external address stays as it is
    // even though it contains /word/.
    EXPECT_EQ(*reader.GetRelationships(), (RelationshipMap{{u"rId1", u"media/image2.png"},
                                                           {u"rId2", u"media/image3.png"},
                                                           {u"rId3", u"/media/image4.png"},
                                                           {u"rId4", u"http://a.b/word/"}}));

    qro_xml::XMLSource footer(package.Get(), "word/footer1.xml");
    // A part without a .rels file gives null, not an empty map.
    EXPECT_FALSE(Reader(package.Get(), footer, nullptr).GetRelationships());
    // The caller owns the map. For a part in the root the file is _rels/document.xml.rels, with no
    // folder in front.
    const std::unique_ptr<RelationshipMap> root(
        OpenXMLImportUtils::CreateOpenXMLRels(package.Get(), "document.xml"));
    ASSERT_TRUE(root);
    EXPECT_EQ(root->size(), 1u);
}

TEST(OpenXMLSourceHandlerTest, ReadsWholeParts) {
    std::string content(200'000, 'a');
    // A zero as the last of 200,001 bytes shows that the length does not depend on a terminator.
    content += '\0';
    const TestPackage package({{"word/embeddings/a.bin", content}});
    const std::vector<uint8_t> bytes =
        OpenXMLImportUtils::ReadPart(package.Get(), "word/embeddings/a.bin");
    // With both ends given, std::equal also fails when the lengths differ.
    EXPECT_TRUE(std::equal(bytes.begin(), bytes.end(), content.begin(), content.end()));
    EXPECT_TRUE(OpenXMLImportUtils::ReadPart(package.Get(), "word/embeddings/b.bin").empty());
}

}  // namespace

/*
 * Checks how a numbering reference leads to a level and a definition. The way goes from the
 * reference to a list instance, from there to its definition, and where that leaves a level open,
 * through a linked numbering style to another definition. The helpers register these records from
 * the inside out, since each one needs the index of the one it refers to. Further checks cover the
 * identity of lists and the table of template codes.
 */
#include "write/model/styles/NumberingManager.h"

#include <gtest/gtest.h>

#include "text/formats/ParagraphFormat.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write {
namespace {

class NumberingManagerTest : public testing::Test {
protected:
    int AddDefinition(std::initializer_list<int> levels, int numberingStyleLink = -1) {
        NumberingDef definition;
        int level = 0;
        // The position in the list is the level, counted from 0, and -1 leaves a level open.
        for (const int index : levels)
            definition.SetLevel(level++, index);
        definition.SetNumberingStyleLink(numberingStyleLink);
        return numbering_.GetNumberingDefs().Register(definition);
    }

    int AddInstance(int definitionIndex) {
        // The serial number makes each instance unique. Without it two lists of the same
        // definition would be equal and share an index.
        return numbering_.GetNumberingInstances().Register(
            NumberingIns(definitionIndex, numbering_.IncreaseSerialNumber()));
    }

    int AddReference(int instanceIndex, int level) {
        return numbering_.GetNumberingRefs().Register(NumberingRef(instanceIndex, level));
    }

    // A numbering style with a paragraph format that refers to the list.
    int AddNumberingStyle(int referenceIndex) {
        qro_text::ParagraphFormat format;
        format.SetNumberingRefIndex(referenceIndex);
        Style style(Style::NUMBERING);
        style.SetName(u"list");
        style.SetParagraphFormatIndex(
            document_.GetFormatManager().GetParagraphFormats().Register(format));
        return document_.GetStyleManager().AddStyle(style);
    }

    void ExpectLevel(int referenceIndex, int level, int levelIndex,
                     const NumberingDef* definition) {
        // The definition is asked for by level too, because with a linked style different levels
        // can come from different definitions.
        EXPECT_EQ(GetNumberingLevelIndex(referenceIndex, document_), levelIndex);
        EXPECT_EQ(GetNumberingDef(referenceIndex, level, document_), definition);
    }

    const NumberingDef* Definition(int index) { return numbering_.GetNumberingDefs().Get(index); }

    Document document_;
    NumberingManager& numbering_ = document_.GetNumberingManager();
};

TEST_F(NumberingManagerTest, TakesLevelsFromTheListThenItsDefinition) {
    const int definition = AddDefinition({10, 11, 12});
    NumberingIns list(definition, numbering_.IncreaseSerialNumber());
    // The override belongs to this list only: level 2 gives 20 here, although the definition says
    // 12. It has to be set before the list is registered below.
    list.SetLevelOverride(2, 20);
    const int instance = numbering_.GetNumberingInstances().Register(list);

    ExpectLevel(AddReference(instance, 1), 1, 11, Definition(definition));
    ExpectLevel(AddReference(instance, 2), 2, 20, Definition(definition));
    ExpectLevel(AddReference(instance, 3), 3, -1, Definition(definition));
    ExpectLevel(-1, 0, -1, nullptr);
    // Files leave the level out, or have any number there.
    ExpectLevel(AddReference(instance, -1), -1, 10, Definition(definition));
    // A level of -1 is read as level 0 and gives 10 above, whereas 9 is out of range and yields no
    // definition at all. Level 3 is in range but not filled, so there the definition is still
    // found.
    ExpectLevel(AddReference(instance, 9), 9, -1, nullptr);
    // A list without a definition, and references without a list.
    ExpectLevel(AddReference(AddInstance(-1), 0), 0, -1, nullptr);
    ExpectLevel(AddReference(-1, 0), 0, -1, nullptr);
    // The size is one past the last valid index.
    ExpectLevel(AddReference(numbering_.GetNumberingInstances().GetSize(), 0), 0, -1, nullptr);
}

TEST_F(NumberingManagerTest, FollowsTheLinkToANumberingStyleOnce) {
    const int linked = AddDefinition({30, 31});
    const int style = AddNumberingStyle(AddReference(AddInstance(linked), 0));
    // Levels 0 and 1 are left open, so level 1 comes from the linked definition as 31, while level
    // 2 keeps its own 12. Level 5 is missing in both, and then the linked definition is reported.
    const int linking = AddDefinition({-1, -1, 12}, style);
    const int instance = AddInstance(linking);

    ExpectLevel(AddReference(instance, 1), 1, 31, Definition(linked));
    ExpectLevel(AddReference(instance, 2), 2, 12, Definition(linking));
    ExpectLevel(AddReference(instance, 5), 5, -1, Definition(linked));

    // There is no style 99, so the definition stands for itself.
    const int lost = AddDefinition({}, 99);
    ExpectLevel(AddReference(AddInstance(lost), 0), 0, -1, Definition(lost));
}

TEST_F(NumberingManagerTest, ListsOfOneDefinitionStayApart) {
    const int definition = AddDefinition({1});
    EXPECT_NE(AddInstance(definition), AddInstance(definition));

    NumberingIns first(definition, 9);
    NumberingIns second = first;
    // Even a start of 0 differs from no start override. The order has to tell the two apart as
    // well, not just the equality.
    second.SetStartOverride(3, 0);
    EXPECT_FALSE(first == second);
    EXPECT_TRUE(first < second);
}

TEST_F(NumberingManagerTest, GalleriesKeepTheFirstIndexOfACode) {
    numbering_.RegistDefTplc(4026531840u, 3);
    numbering_.RegistDefTplc(0, 4);
    numbering_.RegistDefTplc(67698796, -1);
    // The first entry for a code stays, even though its index is -1, so 5 is ignored.
    numbering_.RegistDefTplc(67698796, 5);
    EXPECT_EQ(numbering_.GetDefIndexFromTplc(67698796), -1);
    EXPECT_EQ(numbering_.GetDefIndexFromTplc(4026531840u), 3);
    // Code 0 was registered for a definition, and the bulleted levels don't see it.
    EXPECT_EQ(numbering_.GetBulletedLevelIndexFromTplc(0), -1);

    std::vector<unsigned int> codes = {7};
    numbering_.GetDefTplcs(codes);
    // The codes are appended behind what the vector already holds, in ascending order. The largest
    // doesn't fit a signed 32-bit int, where it would turn negative and come first.
    EXPECT_EQ(codes, (std::vector<unsigned int>{7, 0, 67698796, 4026531840u}));
}

} // namespace
} // namespace qro_write

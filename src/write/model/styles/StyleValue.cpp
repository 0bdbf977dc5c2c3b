/*
 * Translates between the identifiers of built-in styles, their names in documents and the names
 * that users see. An identifier is the position of a name in the first table, and a hash map made
 * from that table on first use leads back from the name. The second table has rows only for names
 * that users see differently, so a search there falls back on the first one. Depending on the
 * method, an unknown name gives USER_STYLE_ID, an empty string or the name itself.
 */
#include "write/model/styles/StyleValue.h"

#include <algorithm>
#include <iterator>

#include "base/AKHashMap.h"
#include "base/characters/CharacterType.h"

namespace qro_write {

namespace {

// By identifier.
constexpr std::u16string_view STYLE_NAMES[] = {
    // 0
    u"Normal", u"heading 1", u"heading 2", u"heading 3", u"heading 4", u"heading 5", u"heading 6",
    u"heading 7", u"heading 8", u"heading 9",
    // 10
    u"index 1", u"index 2", u"index 3", u"index 4", u"index 5", u"index 6", u"index 7", u"index 8",
    u"index 9", u"toc 1",
    // 20
    u"toc 2", u"toc 3", u"toc 4", u"toc 5", u"toc 6", u"toc 7", u"toc 8", u"toc 9",
    u"Normal Indent", u"footnote text",
    // 30
    u"annotation text", u"header", u"footer", u"index heading", u"caption", u"table of figures",
    u"envelope address", u"envelope return", u"footnote reference", u"annotation reference",
    // 40
    u"line number", u"page number", u"endnote reference", u"endnote text", u"table of authorities",
    u"macro", u"toa heading", u"List", u"List Bullet", u"List Number",
    // 50
    u"List 2", u"List 3", u"List 4", u"List 5", u"List Bullet 2", u"List Bullet 3",
    u"List Bullet 4", u"List Bullet 5", u"List Number 2", u"List Number 3",
    // 60
    u"List Number 4", u"List Number 5", u"Title", u"Closing", u"Signature",
    u"Default Paragraph Font", u"Body Text", u"Body Text Indent", u"List Continue",
    u"List Continue 2",
    // 70
    u"List Continue 3", u"List Continue 4", u"List Continue 5", u"Message Header", u"Subtitle",
    u"Salutation", u"Date", u"Body Text First Indent", u"Body Text First Indent 2", u"Note Heading",
    // 80
    u"Body Text 2", u"Body Text 3", u"Body Text Indent 2", u"Body Text Indent 3", u"Block Text",
    u"Hyperlink", u"FollowedHyperlink", u"Strong", u"Emphasis", u"Document Map",
    // 90
    u"Plain Text", u"E-mail Signature", u"HTML Top of Form", u"HTML Bottom of Form",
    u"Normal (Web)", u"HTML Acronym", u"HTML Address", u"HTML Cite", u"HTML Code",
    u"HTML Definition",
    // 100
    u"HTML Keyboard", u"HTML Preformatted", u"HTML Sample", u"HTML Typewriter", u"HTML Variable",
    u"Normal Table", u"annotation subject", u"No List", u"Outline List 1", u"Outline List 2",
    // 110
    u"Outline List 3", u"Table Simple 1", u"Table Simple 2", u"Table Simple 3", u"Table Classic 1",
    u"Table Classic 2", u"Table Classic 3", u"Table Classic 4", u"Table Colorful 1",
    u"Table Colorful 2",
    // 120
    u"Table Colorful 3", u"Table Columns 1", u"Table Columns 2", u"Table Columns 3",
    u"Table Columns 4", u"Table Columns 5", u"Table Grid 1", u"Table Grid 2", u"Table Grid 3",
    u"Table Grid 4",
    // 130
    u"Table Grid 5", u"Table Grid 6", u"Table Grid 7", u"Table Grid 8", u"Table List 1",
    u"Table List 2", u"Table List 3", u"Table List 4", u"Table List 5", u"Table List 6",
    // 140
    u"Table List 7", u"Table List 8", u"Table 3D effects 1", u"Table 3D effects 2",
    u"Table 3D effects 3", u"Table Contemporary", u"Table Elegant", u"Table Professional",
    u"Table Subtle 1", u"Table Subtle 2",
    // 150
    u"Table Web 1", u"Table Web 2", u"Table Web 3", u"Balloon Text", u"Table Grid", u"Table Theme",
    u"Placeholder Text", u"No Spacing", u"Light Shading", u"Light List",
    // 160
    u"Light Grid", u"Medium Shading 1", u"Medium Shading 2", u"Medium List 1", u"Medium List 2",
    u"Medium Grid 1", u"Medium Grid 2", u"Medium Grid 3", u"Dark List", u"Colorful Shading",
    // 170
    u"Colorful List", u"Colorful Grid", u"Light Shading Accent 1", u"Light List Accent 1",
    u"Light Grid Accent 1", u"Medium Shading 1 Accent 1", u"Medium Shading 2 Accent 1",
    u"Medium List 1 Accent 1", u"Revision", u"List Paragraph",
    // 180
    u"Quote", u"Intense Quote", u"Medium List 2 Accent 1", u"Medium Grid 1 Accent 1",
    u"Medium Grid 2 Accent 1", u"Medium Grid 3 Accent 1", u"Dark List Accent 1",
    u"Colorful Shading Accent 1", u"Colorful List Accent 1", u"Colorful Grid Accent 1",
    // 190
    u"Light Shading Accent 2", u"Light List Accent 2", u"Light Grid Accent 2",
    u"Medium Shading 1 Accent 2", u"Medium Shading 2 Accent 2", u"Medium List 1 Accent 2",
    u"Medium List 2 Accent 2", u"Medium Grid 1 Accent 2", u"Medium Grid 2 Accent 2",
    u"Medium Grid 3 Accent 2",
    // 200
    u"Dark List Accent 2", u"Colorful Shading Accent 2", u"Colorful List Accent 2",
    u"Colorful Grid Accent 2", u"Light Shading Accent 3", u"Light List Accent 3",
    u"Light Grid Accent 3", u"Medium Shading 1 Accent 3", u"Medium Shading 2 Accent 3",
    u"Medium List 1 Accent 3",
    // 210
    u"Medium List 2 Accent 3", u"Medium Grid 1 Accent 3", u"Medium Grid 2 Accent 3",
    u"Medium Grid 3 Accent 3", u"Dark List Accent 3", u"Colorful Shading Accent 3",
    u"Colorful List Accent 3", u"Colorful Grid Accent 3", u"Light Shading Accent 4",
    u"Light List Accent 4",
    // 220
    u"Light Grid Accent 4", u"Medium Shading 1 Accent 4", u"Medium Shading 2 Accent 4",
    u"Medium List 1 Accent 4", u"Medium List 2 Accent 4", u"Medium Grid 1 Accent 4",
    u"Medium Grid 2 Accent 4", u"Medium Grid 3 Accent 4", u"Dark List Accent 4",
    u"Colorful Shading Accent 4",
    // 230
    u"Colorful List Accent 4", u"Colorful Grid Accent 4", u"Light Shading Accent 5",
    u"Light List Accent 5", u"Light Grid Accent 5", u"Medium Shading 1 Accent 5",
    u"Medium Shading 2 Accent 5", u"Medium List 1 Accent 5", u"Medium List 2 Accent 5",
    u"Medium Grid 1 Accent 5",
    // 240
    u"Medium Grid 2 Accent 5", u"Medium Grid 3 Accent 5", u"Dark List Accent 5",
    u"Colorful Shading Accent 5", u"Colorful List Accent 5", u"Colorful Grid Accent 5",
    u"Light Shading Accent 6", u"Light List Accent 6", u"Light Grid Accent 6",
    u"Medium Shading 1 Accent 6",
    // 250
    u"Medium Shading 2 Accent 6", u"Medium List 1 Accent 6", u"Medium List 2 Accent 6",
    u"Medium Grid 1 Accent 6", u"Medium Grid 2 Accent 6", u"Medium Grid 3 Accent 6",
    u"Dark List Accent 6", u"Colorful Shading Accent 6", u"Colorful List Accent 6",
    u"Colorful Grid Accent 6",
    // 260
    u"Subtle Emphasis", u"Intense Emphasis", u"Subtle Reference", u"Intense Reference",
    u"Book Title", u"Bibliography", u"TOC Heading",
};
// A name too many or too few stops the build. Two names in the wrong order don't, though they
// would exchange their identifiers, so new entries must keep to the numbered positions.
static_assert(std::size(STYLE_NAMES) == StyleValue::STYLE_COUNT);

// The user-interface names that differ from the names in documents, in order of the identifiers.
struct UIName {
    // The position in STYLE_NAMES, and the key by which GetUIName searches.
    int id;
    // Points to a string literal, which lives as long as the program, so the view can't dangle.
    std::u16string_view name;
};
// The rows must stay in ascending order of id, because GetUIName uses a binary search and could
// miss a row that is out of place. Gaps are fine: 28 has no row, so users see "Normal Indent" just
// as documents have it.
constexpr UIName UI_NAMES[] = {
    {0, u"Standard"}, {1, u"Heading 1"}, {2, u"Heading 2"}, {3, u"Heading 3"}, {4, u"Heading 4"},
    {5, u"Heading 5"}, {6, u"Heading 6"}, {7, u"Heading 7"}, {8, u"Heading 8"}, {9, u"Heading 9"},
    {10, u"Index 1"}, {11, u"Index 2"}, {12, u"Index 3"}, {13, u"Index 4"}, {14, u"Index 5"},
    {15, u"Index 6"}, {16, u"Index 7"}, {17, u"Index 8"}, {18, u"Index 9"}, {19, u"Toc 1"},
    {20, u"Toc 2"}, {21, u"Toc 3"}, {22, u"Toc 4"}, {23, u"Toc 5"}, {24, u"Toc 6"}, {25, u"Toc 7"},
    {26, u"Toc 8"}, {27, u"Toc 9"}, {29, u"Footnote Text"}, {30, u"Comment Text"}, {31, u"Header"},
    {32, u"Footer"}, {33, u"Index Heading"}, {34, u"Caption"}, {35, u"Table of Figures"},
    {36, u"Envelope Address"}, {37, u"Envelope Return"}, {38, u"Footnote Reference"},
    {39, u"Comment Reference"}, {40, u"Line Number"}, {41, u"Page Number"},
    {42, u"Endnote Reference"}, {43, u"Endnote Text"}, {44, u"Table of Authorities"},
    {45, u"Macro Text"}, {46, u"TOA Heading"}, {88, u"Highlight"}, {105, u"Table Normal"},
    {106, u"Comment Subject"}, {157, u"No Gap"}, {180, u"Citation"},
};

// The map is built by the first call. The initialization of a local static runs once even if
// several threads arrive together, and later calls only read the result. The map is never deleted,
// so code that runs while the program exits can still use it.
const qro_base::AKHashMap<char16_t, int>& GetIdsByName() {
    static const auto* const ids = [] {
        auto* map = new qro_base::AKHashMap<char16_t, int>(StyleValue::STYLE_COUNT);
        // The loop stores each position as the value, so "heading 1" leads to 1 and "toc 1" to 19.
        // A reordered table needs no change here.
        for (int id = 0; id < StyleValue::STYLE_COUNT; ++id)
            map->Insert(STYLE_NAMES[id], id);
        return map;
    }();
    return *ids;
}

// Guards the access to STYLE_NAMES, where a negative or too large identifier would read outside
// the array.
bool IsBuiltIn(int id) {
    return id >= 0 && id < StyleValue::STYLE_COUNT;
}

} // namespace

// An identifier outside the table gives an empty string, which no built-in style has as its name.
std::u16string StyleValue::GetStyleName(int id) {
    return IsBuiltIn(id) ? std::u16string(STYLE_NAMES[id]) : std::u16string();
}

std::u16string StyleValue::GetUIName(int id) {
    // Finds the first row whose id isn't below the one sought. For 30 that is the row with
    // "Comment Text"; for 28 it is the row of 29, as 28 has none.
    const auto* found = std::lower_bound(std::begin(UI_NAMES), std::end(UI_NAMES), id,
                                         [](const UIName& row, int key) { return row.id < key; });
    // The test for the end must come first: for an id above 180, the last one in the table, there
    // is no row to read. The second test rejects a neighbour, such as row 29 in a search for 28.
    if (found != std::end(UI_NAMES) && found->id == id)
        return std::u16string(found->name);
    // Covers both the styles whose two names are the same and unknown identifiers, for which the
    // result is empty.
    return GetStyleName(id);
}

int StyleValue::GetStyleId(std::u16string_view name) {
    const auto* node = GetIdsByName().FindNode(name);
    // The test is on the node and not on its value, because 0 is a real identifier, that of
    // "Normal".
    return node ? node->value : USER_STYLE_ID;
}

// Gives the spelling of a built-in name that documents use, whatever the case of the letters in
// the argument. An empty result means that no built-in style has the name.
std::u16string StyleValue::FindStyleName(std::u16string_view name) {
    using qro_base::CharacterType;
    // A name that the map knows needs no correction, which spares the walk through the whole
    // table.
    if (GetStyleId(name) != USER_STYLE_ID)
        return std::u16string(name);
    // Both sides are put in lower case one character at a time, so "HEADING 1" matches "heading
    // 1". The lengths must agree too: "List" doesn't match "List Bullet".
    const auto isSame = [name](std::u16string_view known) {
        return std::ranges::equal(name, known, {}, CharacterType::ToLowerCase,
                                  CharacterType::ToLowerCase);
    };
    // The map can't serve here, since it holds the names as the table spells them, so the table is
    // searched from its start and the first match counts.
    const auto* found = std::ranges::find_if(STYLE_NAMES, isSame);
    return found != std::end(STYLE_NAMES) ? std::u16string(*found) : std::u16string();
}

// Expects a name as documents have it: "annotation text" has identifier 30 and becomes "Comment
// Text". The name of a user's own style comes back unchanged, and so does "Standard", which is
// only a user-interface name and not in the first table.
std::u16string StyleValue::GetUIName(std::u16string_view name) {
    const int id = GetStyleId(name);
    return id == USER_STYLE_ID ? std::u16string(name) : GetUIName(id);
}

} // namespace qro_write

/*
 * Turns attribute texts of VML shapes into coordinate spaces, adjust values, formulas, text
 * rectangles and points. The list readers cut a text into pieces and convert them one by one; the
 * pieces are views, so the text must outlive them. Formulas and text rectangles build their
 * arguments with the same helper, which tells plain numbers from references. No state is kept
 * between calls.
 */
#include "drawing/filter/vml/VMLGeometry.h"

#include <algorithm>

#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/filter/vml/VMLValueImporter.h"

namespace qro_drawing_filter {

using qro_drawing::Argument;
using qro_drawing::Formula;

namespace {

// A number, or behind a sign the index of an adjust value or a formula.
Argument* MakeArgument(std::u16string_view text) {
    // The number starts behind the last sign: "#2" is adjust value 2, "@5" is formula 5, and
    // "10800" without a sign is a plain value.
    const size_t sign = text.find_last_of(u"#@");
    if (sign == text.npos)
        return new qro_drawing::Value(ReadInteger(text));
    const int index = ReadInteger(text.substr(sign + 1));
    if (text[sign] == u'#')
        return new qro_drawing::AdjustIndex(index);
    return new qro_drawing::FormulaIndex(index);
}

Argument* MakeFormulaArgument(std::u16string_view text) {
    // Only the first letter counts, so "w" and "width" give the same argument.
    if (text.starts_with(u'w'))
        return new qro_drawing::Width;
    if (text.starts_with(u'h'))
        return new qro_drawing::Height;
    return MakeArgument(text);
}

// Blanks part numbers like a comma, and may also stand beside one.
std::vector<std::u16string_view> SplitNumbers(std::u16string_view text) {
    constexpr std::u16string_view BLANKS = u" \t\r\n";
    std::vector<std::u16string_view> numbers;
    for (const std::u16string_view piece : Split(text, u',')) {
        size_t start = piece.find_first_not_of(BLANKS);
        // An empty piece keeps its place as an empty number, so that x and y don't change roles
        // after it: "5,,7 8" gives "5", "", "7" and "8".
        if (start == piece.npos)
            numbers.emplace_back();
        while (start != piece.npos) {
            const size_t end = std::min(piece.find_first_of(BLANKS, start), piece.size());
            numbers.push_back(piece.substr(start, end - start));
            start = piece.find_first_not_of(BLANKS, end);
        }
    }
    return numbers;
}

}  // namespace

std::vector<std::u16string_view> Split(std::u16string_view text, char16_t separator) {
    std::vector<std::u16string_view> pieces;
    size_t start = 0;
    for (size_t end; (end = text.find(separator, start)) != text.npos; start = end + 1)
        pieces.push_back(text.substr(start, end - start));
    pieces.push_back(text.substr(start));
    return pieces;
}

void ParseCoordsize(std::u16string_view text, qro_graphics::Rect& space) {
    if (text.empty())
        return;
    const size_t comma = text.find(u',');
    if (comma != text.npos)
        space.width = ReadFloat(text.substr(0, comma));
    // Without a comma npos + 1 wraps to 0, so the whole text is read as the height, and the width
    // stays as it was.
    space.height = ReadFloat(text.substr(comma + 1));
}

void ParseCoordorigin(std::u16string_view text, qro_graphics::Rect& space) {
    if (text.empty())
        return;
    const size_t comma = text.find(u',');
    space.x = ReadFloat(text.substr(0, comma));
    if (comma != text.npos)
        space.y = ReadFloat(text.substr(comma + 1));
}

// "1,,3" gives 1, the default and 3; "1," gives just 1, and an empty text gives an empty list.
std::vector<int> ParseAdjustValue(std::u16string_view text) {
    std::vector<int> values;
    for (const std::u16string_view piece : Split(text, u','))
        values.push_back(piece.empty() ? DEFAULT_ADJUST_VALUE : ReadInteger(piece));
    // What follows the last comma is only a value when it is there.
    if (text.empty() || text.ends_with(u','))
        values.pop_back();
    return values;
}

std::unique_ptr<Formula> ParseFmla(std::u16string_view text) {
    const std::vector<std::u16string_view> words = Split(text, u' ');
    std::unique_ptr<Formula> formula(
        Formula::Create(VMLValueImporter::GetFmla(std::u16string(words[0])), true));
    if (!formula)
        return nullptr;
    for (size_t i = 1; i < words.size(); ++i) {
        // Blanks in a row leave empty words, which must not count as arguments.
        if (!words[i].empty())
            formula->AddArgument(MakeFormulaArgument(words[i]));
    }
    return formula;
}

std::unique_ptr<qro_drawing::TextBoxRect> ParseTextBoxRect(std::u16string_view text) {
    // Of several rectangles the first is read: in "0,0,50,60;7,8,9,10" the fourth piece is "60;7",
    // which is cut at the semicolon.
    const std::vector<std::u16string_view> edges = Split(text, u',');
    if (edges.size() < 4)
        return nullptr;
    auto rect = std::make_unique<qro_drawing::TextBoxRect>();
    rect->Set(MakeArgument(edges[0]), MakeArgument(edges[1]), MakeArgument(edges[2]),
              MakeArgument(edges[3].substr(0, edges[3].find(u';'))));
    return rect;
}

std::vector<qro_graphics::Point> ParsePoints(std::u16string_view text) {
    std::vector<qro_graphics::Point> points;
    const std::vector<std::u16string_view> numbers = SplitNumbers(text);
    float x = 0;
    for (size_t i = 0; i < numbers.size(); ++i) {
        const float length = ConvertLengthToTwips(numbers[i]);
        // "10,20,30" gives (10, 20) and then, as 30 has no partner, a point that takes over the x
        // before it: (10, 30). A single number gets the x 0.
        if (i % 2 == 0 && i + 1 < numbers.size())
            x = length;
        else
            points.emplace_back(x, length);
    }
    return points;
}

}  // namespace qro_drawing_filter

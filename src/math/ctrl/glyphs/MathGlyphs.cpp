/*
 * Builds the paths of signs in equations for a given width and height, and measures their ink.
 * CreatePath looks for an outline in the glyph table, then for a standing bracket to turn, then in
 * the font, and falls back on a built-in outline. Outlines are text: OutlineReader takes them
 * apart, and CreateOutline sends each point through a mapping that the caller chooses, which is
 * where stretching, turning and growing happen.
 */
#include "math/ctrl/glyphs/MathGlyphs.h"

#include <algorithm>
#include <functional>
#include <string_view>

#include "common/graphics/AffineTransform.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "fonts/FontManager.h"
#include "math/ctrl/glyphs/MathGlyphTable.h"

namespace qro_math_ctrl {

using qro_common::FontManager;
using qro_graphics::Path;
using qro_graphics::Point;

namespace {

constexpr float BOX = 21600;  // the side of the box that outlines lie in
constexpr char32_t SQUARE_ROOT = U'\u221A';
constexpr char MISSING_GLYPH[] =
    "M21600 20019 L0 20019 0 1580 21600 1580 21600 20019 "
    "M20357 2836 L1242 2836 1242 18776 20357 18776 20357 2836 "
    "M17209 16115 L16102 17223 10793 11900 5470 17223 4376 16115 9658 10806 4376 5484 5470 4376 "
    "10793 9699 16102 4376 17209 5484 11900 10806 17209 16115";

const char* FindOutline(char32_t character) {
    const std::span<const MathGlyph> glyphs = GetMathGlyphs();
    // The binary search needs the table sorted by ascending character.
    const auto glyph = std::ranges::lower_bound(glyphs, character, {}, &MathGlyph::character);
    return glyph != glyphs.end() && glyph->character == character ? glyph->outline : nullptr;
}

// Brackets that lie over or under something are delimiters, turned clockwise.
constexpr struct {
    char32_t lying;
    char32_t standing;
} TURNED_BRACKETS[] = {
    {U'\u23B4', U'['}, {U'\u23B5', U']'}, {U'\u23DC', U'('},
    {U'\u23DD', U')'}, {U'\u23DE', U'{'}, {U'\u23DF', U'}'},
};

// 0 for anything else.
char32_t FindStandingBracket(char32_t character) {
    for (const auto& bracket : TURNED_BRACKETS) {
        if (bracket.lying == character)
            return bracket.standing;
    }
    return 0;
}

// Reads the points of an outline. A command letter holds until the next one.
class OutlineReader {
public:
    explicit OutlineReader(const char* outline) : next_(outline) {}

    // 0 at the end.
    char ReadCommand() {
        SkipSpaces();
        // Letters come after digits and spaces in ASCII, so a digit here leaves the last command
        // in force: "L0 20019 0 1580" gives two lines.
        if (*next_ >= 'A')
            command_ = *next_++;
        // At the end of the text the last command is still stored, so the end must be told by the
        // text itself.
        return *next_ ? command_ : 0;
    }
    Point ReadPoint() {
        // Reading moves the reader on, so x has to be taken before y.
        const float x = ReadNumber();
        return {x, ReadNumber()};
    }

private:
    void SkipSpaces() {
        while (*next_ == ' ')
            ++next_;
    }
    float ReadNumber() {
        SkipSpaces();
        int number = 0;
        // Coordinates are whole numbers without a sign; any other character ends the number and is
        // left for the next read.
        while (*next_ >= '0' && *next_ <= '9')
            number = number * 10 + (*next_++ - '0');
        return static_cast<float>(number);
    }

    const char* next_;
    char command_ = 0;
};

// The mapping takes a point of the box to its place.
std::unique_ptr<Path> CreateOutline(const char* outline,
                                    const std::function<Point(Point)>& mapping) {
    std::unique_ptr<Path> path(qro_graphics::PathFactory::instance->Create());
    OutlineReader reader(outline);
    while (const char command = reader.ReadCommand()) {
        const Point point = mapping(reader.ReadPoint());
        if (command == 'M') {
            path->MoveTo(point.x, point.y);
        } else if (command == 'L') {
            path->LineTo(point.x, point.y);
        } else {
            // A Q takes two points: the control point, already read, and then the end of the
            // curve.
            const Point end = mapping(reader.ReadPoint());
            path->QuadTo(point.x, point.y, end.x, end.y);
        }
    }
    path->Close();
    return path;
}

// Those over letters.
bool IsArrow(char32_t character) {
    // Each sign listed here needs an outline in the table, since CreatePath uses it without a test
    // for null when the sign is wider than high.
    constexpr std::u32string_view ARROWS = U"\u20D0\u20D1\u20D6\u20D7\u20E1";
    return ARROWS.find(character) != std::u32string_view::npos;
}

// BLANK is a sign that has nothing to draw, MISSING one that needs the fallback outline.
enum class FontSign { DRAWN, BLANK, MISSING };

// Fills the box along the longer side of the sign and centres it on the other, as the outlines of
// the table do.
FontSign AppendFromFont(Path& path, char32_t character, float width, float height) {
    FontManager* fonts = FontManager::instance;
    if (!fonts)
        return FontSign::MISSING;
    int font = fonts->Register(MathGlyphs::FONT);
    unsigned int code = character;
    fonts->ConfirmVisibleChar(font, code, false, false);
    float x = 0;
    float y = 0;
    if (fonts->OutlineToPath(fonts->ResolveSystemFontInfo(font, false, false), code, x, y, &path))
        return FontSign::MISSING;
    const qro_graphics::Rect bounds = path.GetBounds();
    const float size = std::max(bounds.width, bounds.height);
    // An empty outline under the character's own code is a blank, such as a space. If the code has
    // changed since, the emptiness says nothing about the character, which counts as missing. The
    // negated test also catches a size that is not a number.
    if (!(size > 0))
        return code == character ? FontSign::BLANK : FontSign::MISSING;

    qro_graphics::AffineTransform transform;
    // The shift is in the units of the font's outline, so it has to act on the points before the
    // scaling does. With x 10, width 40 and height 100 the size is 100 and the shift 20, which
    // puts the sign at 30 to 70 of 100.
    transform.SetToScale(width / size, height / size);
    transform.Translate((size - bounds.width) / 2 - bounds.x,
                        (size - bounds.height) / 2 - bounds.y);
    path.TransForm(transform);
    return FontSign::DRAWN;
}

}  // namespace

std::unique_ptr<Path> MathGlyphs::CreatePath(char32_t character, float width, float height) {
    if (!character)
        return nullptr;
    const auto stretch = [width, height](Point point) {
        return Point(point.x * width / BOX, point.y * height / BOX);
    };
    if (IsArrow(character) && width > height) {
        // Only the shaft grows, not the heads at its ends.
        return CreateOutline(FindOutline(character), [width, height](Point point) {
            // Both axes use the scale of the height, so the heads keep their shape. For width 300
            // and height 100, x 5400 goes to 25 and x 16200 to 275, each 25 from its own end.
            const float scale = height / BOX;
            return Point(point.x < BOX / 2 ? point.x * scale : width - (BOX - point.x) * scale,
                         point.y * scale);
        });
    }
    if (const char* outline = FindOutline(character))
        return CreateOutline(outline, stretch);
    if (const char32_t standing = FindStandingBracket(character)) {
        return CreateOutline(FindOutline(standing), [stretch](Point point) {
            // A quarter turn clockwise with y downwards: the top left corner goes to the top
            // right, and the left side of the bracket becomes its top.
            return stretch({BOX - point.y, point.x});
        });
    }

    std::unique_ptr<Path> path(qro_graphics::PathFactory::instance->Create());
    switch (AppendFromFont(*path, character, width, height)) {
        case FontSign::DRAWN:
            return path;
        case FontSign::BLANK:
            return nullptr;
        case FontSign::MISSING:
            break;
    }
    // Starts a new path, so that nothing of the failed attempt with the font is drawn.
    return CreateOutline(MISSING_GLYPH, stretch);
}

// Answers the ink as fractions of the box, so that callers can scale it to any size. A sign
// without an outline in the table counts as filling the whole box.
qro_graphics::Rect MathGlyphs::GetInk(char32_t character) {
    const char32_t standing = FindStandingBracket(character);
    const char* outline = FindOutline(standing ? standing : character);
    if (!outline)
        return {0, 0, 1, 1};
    // Starting at the far corner lets any point inside the box pull the minimum down.
    Point first(BOX, BOX);
    Point last;
    const auto add = [&](Point point) {
        first = {std::min(first.x, point.x), std::min(first.y, point.y)};
        last = {std::max(last.x, point.x), std::max(last.y, point.y)};
    };
    OutlineReader reader(outline);
    while (const char command = reader.ReadCommand()) {
        add(reader.ReadPoint());
        // Control points count as well, so the rectangle surely holds the curve but can be larger
        // than it.
        if (command == 'Q')
            add(reader.ReadPoint());
    }
    if (standing) {
        // The same turn as in CreatePath swaps the roles of the corners: the lowest y gives the
        // new left edge. Both old corners are needed for this, so first is replaced last. Ink at x
        // 7000 to 14000 over the full height becomes full width at y 7000 to 14000.
        const Point turned(BOX - last.y, first.x);
        last = {BOX - first.y, last.x};
        first = turned;
    }
    return {first.x / BOX, first.y / BOX, (last.x - first.x) / BOX, (last.y - first.y) / BOX};
}

std::unique_ptr<Path> MathGlyphs::CreateRadicalPath(float side, float width, float height) {
    // The bar at the top right grows to the right, and all that lies lower moves down, so that the
    // long stroke grows steeper.
    constexpr float BAR_END = 18635;
    constexpr float BAR_BOTTOM = 1457;
    return CreateOutline(FindOutline(SQUARE_ROOT), [side, width, height](Point point) {
        // The exact comparison works because outline coordinates are whole numbers that a float
        // holds exactly. With side 216, width 500 and height 316, the bar's end goes to x 500, its
        // bottom stays at y 14.57, and the lowest point of the box moves from 216 to 316.
        return Point(point.x == BAR_END ? width : point.x * side / BOX,
                     point.y * side / BOX + (point.y > BAR_BOTTOM ? height - side : 0));
    });
}

}  // namespace qro_math_ctrl

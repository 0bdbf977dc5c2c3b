/*
 * Turns template codes into level formats and puts these, with the indents and bullet fonts they
 * need, into the document's pools. A code goes through GetLevelContent, which prefers a level
 * format already registered for it and otherwise decodes the code with GetContentOfCode;
 * AddLevelFormat then completes the format whose indent or style CreateLvl has set. The functions
 * that fill a definition call CreateLvl level by level and store the pool indices it answers. New
 * template codes come from counters that the whole process shares, while list identifiers are
 * random and checked against the document's definitions.
 */
#include "write/ctrl/numbering/NumberingFormatUtils.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <iterator>
#include <limits>
#include <random>
#include <string_view>

#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

namespace {

using qro_common::FontManager;
using qro_text::NumberingFormat;
using qro_text::RunFonts;
using qro_write::NumberingDef;
using qro_write::NumberingManager;

// Template codes.
constexpr unsigned int EMPTY = 0;
constexpr unsigned int DECIMAL_DOT = 0x0409000F;
constexpr unsigned int UPPER_ROMAN_DOT = 0x04090013;
constexpr unsigned int UPPER_LETTER_DOT = 0x04090019;
constexpr unsigned int LOWER_ROMAN_DOT = 0x0409001B;
constexpr unsigned int LOWER_LETTER_DOT = 0x4392858C;
constexpr unsigned int LOWER_LETTER_PARENTHESIS = 0x3E7ED196;
constexpr unsigned int DECIMAL_PARENTHESIS = 0x6F36D066;
// The codes from here to OUTLINE_DOTS have 0xFFFF in their upper half, just like the codes of
// users' bullets. GetContentOfCode therefore has to look for them before it tests for a user's
// bullet.
constexpr unsigned int CIRCLED = 0xFFFFFFFF;
constexpr unsigned int GANADA = 0xFFFFFFFE;
constexpr unsigned int CHOSUNG = 0xFFFFFFFD;
// The numbers of all levels down to their own.
constexpr unsigned int OUTLINE_HYPHENS = 0xFFFFFFFC;
constexpr unsigned int OUTLINE_DOTS = 0xFFFFFFFB;
// These name whole definitions, not levels. CreateMultiLevelDef translates them into a code per
// level before CreateLvl sees one.
constexpr unsigned int MULTILEVEL_HYPHENS = 0xF0000000;
constexpr unsigned int MULTILEVEL_MIXED = 0xF0000001;
constexpr unsigned int MULTILEVEL_DOTS = 0xF0000002;

// The texts stand around the placeholder of the level's own number: GANADA at level 2 gives
// "(%3)".
struct NumberTemplate {
    unsigned int tplc;
    int numberFormat;
    std::u16string_view before;
    std::u16string_view behind;
};

// Used both to decode a code and to fill the numbered gallery, so a new row takes effect in both
// places.
constexpr NumberTemplate NUMBER_TEMPLATES[] = {
    {DECIMAL_DOT, 0, u"", u"."},
    {UPPER_ROMAN_DOT, 1, u"", u"."},
    {LOWER_ROMAN_DOT, 2, u"", u"."},
    {UPPER_LETTER_DOT, 3, u"", u"."},
    {LOWER_LETTER_DOT, 4, u"", u"."},
    {LOWER_LETTER_PARENTHESIS, 4, u"", u")"},
    {DECIMAL_PARENTHESIS, 0, u"", u")"},
    {CIRCLED, 18, u"", u""},
    {GANADA, 24, u"(", u")"},
    {CHOSUNG, 25, u"(", u")"},
};

// The low byte is the bullet's place in the symbol font.
constexpr unsigned int BULLET_TEMPLATES[] = {0x0409006C, 0x0409006E, 0x04090075, 0x04090076,
                                             0x040900A1, 0x040900B2, 0x040900D8, 0x040900FC};
constexpr const char* BULLET_FONT = "Wingdings";

// What a template says about one level.
struct LevelContent {
    // The defaults are what a code gets that nothing recognises: a decimal level with an empty
    // text.
    int numberFormat = NumberingFormat::FORMAT_DECIMAL;
    std::u16string text = {};
    std::string bulletFont = {};
};

// Level 0 gives "%1" and level 8 gives "%9". The placeholder has room for one digit, so a higher
// level would yield a character that is no digit.
std::u16string GetPlaceholder(int level) {
    return {u'%', static_cast<char16_t>(u'1' + level)};
}

// At level 2, nothing behind each number and "-" between them give "%1-%2-%3"; "." behind each and
// a space between give "%1. %2. %3.".
std::u16string GetOutlineText(int level, std::u16string_view behindEach,
                              std::u16string_view between) {
    std::u16string text;
    for (int upper = 0; upper <= level; ++upper) {
        text += upper > 0 ? between : u"";
        text += GetPlaceholder(upper);
        text += behindEach;
    }
    return text;
}

// With either pointer null the level is still a bullet, but has neither text nor font.
LevelContent GetBullet(const std::string* text, const std::string* font) {
    if (!text || !font)
        return {NumberingFormat::FORMAT_BULLET};
    return {NumberingFormat::FORMAT_BULLET, qro_base::ToUtf16(*text), *font};
}

LevelContent GetContentOfCode(unsigned int tplc, int level, const std::string* text,
                              const std::string* font) {
    if (tplc == EMPTY)
        return {NumberingFormat::FORMAT_NONE};
    if (tplc == OUTLINE_HYPHENS)
        return {NumberingFormat::FORMAT_DECIMAL, GetOutlineText(level, u"", u"-")};
    if (tplc == OUTLINE_DOTS)
        return {NumberingFormat::FORMAT_DECIMAL, GetOutlineText(level, u".", u" ")};
    for (const NumberTemplate& number : NUMBER_TEMPLATES) {
        if (number.tplc == tplc) {
            return {number.numberFormat, std::u16string(number.before) + GetPlaceholder(level) +
                                             std::u16string(number.behind)};
        }
    }
    if (std::find(std::begin(BULLET_TEMPLATES), std::end(BULLET_TEMPLATES), tplc) !=
        std::end(BULLET_TEMPLATES)) {
        // Symbol fonts have their glyphs in the private use range from U+F000, so 0x0409006C
        // becomes U+F06C.
        const auto bullet = static_cast<char16_t>(0xF000 + (tplc & 0xFF));
        return {NumberingFormat::FORMAT_BULLET, std::u16string(1, bullet), BULLET_FONT};
    }
    // CreateTplc hands out bullet codes from 0xFFFF0001 on, which have this upper half. Its number
    // codes begin with 0xFFFE and so end as the default content.
    const bool isUserBullet = tplc >> 16 == 0xFFFF;
    return isUserBullet ? GetBullet(text, font) : LevelContent();
}

// The font of a bullet; -1 for a level format without one.
int GetBulletFontIndex(const NumberingFormat& format, const qro_write::FormatManager& formats) {
    if (format.GetRunFormatIndex() < 0)
        return -1;
    const auto* run = formats.GetRunFormats().Get(format.GetRunFormatIndex());
    return run->HasRunFontsIndex() ? formats.GetRunFonts().Get(run->GetRunFontsIndex())->GetCs()
                                   : -1;
}

// What the level format that was registered for the code says; the code alone speaks for itself
// when there is none.
LevelContent GetLevelContent(const qro_write::Document& document, unsigned int tplc, int level,
                             const std::string* text, const std::string* font) {
    const NumberingManager& numbering = document.GetNumberingManager();
    // A negative index means that no level format stands behind the code. The numbered gallery is
    // asked first, the bulleted one when that has nothing.
    int index = numbering.GetNumberedLevelIndexFromTplc(tplc);
    if (index < 0)
        index = numbering.GetBulletedLevelIndexFromTplc(tplc);
    if (index < 0)
        return GetContentOfCode(tplc, level, text, font);

    const NumberingFormat& known = *numbering.GetNumberingFormats().Get(index);
    // A numbered level passes on its number format alone. The text is built anew for the level
    // asked for, such as "%3." at level 2.
    if (known.GetNumberFormat() != NumberingFormat::FORMAT_BULLET)
        return {known.GetNumberFormat(), GetPlaceholder(level) + u'.'};
    const int fontIndex = GetBulletFontIndex(known, document.GetFormatManager());
    // The name may be null, for instance when the level has no font; the content then carries an
    // empty one.
    const std::string* fontName = FontManager::instance->GetFontName(fontIndex);
    return {NumberingFormat::FORMAT_BULLET, known.GetLevelText(), fontName ? *fontName : ""};
}

// The same font fills four slots because the slot a character uses depends on the character, see
// GetVisibleBullet. The rest of the run format keeps its defaults.
int AddBulletRunFormat(const std::string& fontName, const qro_write::FormatManager& formats) {
    const int font = FontManager::instance->Register(fontName);
    qro_text::RunFormat run;
    run.SetRunFontsIndex(formats.GetRunFonts().Register({font, font, font, font, 0, 0}));
    return formats.GetRunFormats().Register(run);
}

// The format brings what the template doesn't say.
int AddLevelFormat(const qro_write::Document& document, NumberingFormat& format, unsigned int tplc,
                   LevelContent content) {
    format.SetStart(1);
    format.SetTemplateCode(tplc);
    format.SetNumberFormat(content.numberFormat);
    // The text alone is moved out; the bullet font is still needed below.
    format.SetLevelText(std::move(content.text));
    // A number keeps the run format index that the format came with, while a bullet must be shown
    // in its own font.
    if (content.numberFormat == NumberingFormat::FORMAT_BULLET) {
        format.SetRunFormatIndex(
            AddBulletRunFormat(content.bulletFont, document.GetFormatManager()));
    }
    // Registering comes last, when the format is complete. The index it answers is what a
    // definition stores for the level.
    return document.GetNumberingManager().GetNumberingFormats().Register(format);
}

// The first line is held within 16 bits, while the left indent is passed on as it is. An outline
// level 0 on a base of 40000 has a left indent of 40425, and its first line of -40425 becomes
// -32768.
int AddIndent(const qro_write::Document& document, int left, int firstLine) {
    using Limits = std::numeric_limits<int16_t>;
    qro_text::ParagraphFormat format;
    format.SetLeft(left);
    format.SetFirstLine(
        static_cast<int16_t>(std::clamp<int>(firstLine, Limits::min(), Limits::max())));
    return document.GetFormatManager().GetParagraphFormats().Register(format);
}

}  // namespace

void NumberingFormatUtils::RegistDefaultNumbering(NumberingManager& numbering) {
    // GetLevelContent takes a negative index as "no level format" and decodes the code itself, so
    // the templates need no pool entries before they are used.
    constexpr int NO_LEVEL_YET = -1;
    for (const unsigned int tplc : {EMPTY, OUTLINE_HYPHENS, OUTLINE_DOTS})
        numbering.RegistNumberedLevelTplc(tplc, NO_LEVEL_YET);
    for (const NumberTemplate& number : NUMBER_TEMPLATES)
        numbering.RegistNumberedLevelTplc(number.tplc, NO_LEVEL_YET);

    // The empty template is entered in both galleries and among the definitions below, as each has
    // its own register.
    numbering.RegistBulletedLevelTplc(EMPTY, NO_LEVEL_YET);
    for (const unsigned int tplc : BULLET_TEMPLATES)
        numbering.RegistBulletedLevelTplc(tplc, NO_LEVEL_YET);

    for (const unsigned int tplc : {EMPTY, MULTILEVEL_HYPHENS, MULTILEVEL_MIXED, MULTILEVEL_DOTS})
        numbering.RegistDefTplc(tplc, NO_LEVEL_YET);
}

unsigned int NumberingFormatUtils::CreateTplc(unsigned int request) {
    // The counters are shared by all documents and never reset, and being atomic they give two
    // threads different codes. They start 0x10000 apart, so the kinds stay distinct for 65535
    // codes each.
    static std::atomic<unsigned int> lastBullet = 0xFFFF0000;
    static std::atomic<unsigned int> lastNumber = 0xFFFE0000;
    static std::atomic<unsigned int> lastDefinition = 0xFFFD0000;
    switch (request) {
        case NEW_BULLET:
            return ++lastBullet;
        case NEW_NUMBER:
            return ++lastNumber;
        case NEW_DEFINITION:
            return ++lastDefinition;
        default:
            return 0;
    }
}

unsigned int NumberingFormatUtils::FindTplc(const qro_write::Document& document,
                                            const std::string* text, const std::string* font) {
    if (!text || !font)
        return 0;
    const int fontIndex = FontManager::instance->GetFontIndex(*font);
    const std::u16string levelText = qro_base::ToUtf16(*text);
    const auto& levels = document.GetNumberingManager().GetNumberingFormats();
    const int count = levels.GetSize();
    for (int index = 0; index < count; ++index) {
        const NumberingFormat& format = *levels.Get(index);
        // The text alone isn't enough, since the same character code may show another symbol in
        // another font.
        if (format.GetLevelText() == levelText &&
            GetBulletFontIndex(format, document.GetFormatManager()) == fontIndex)
            return format.GetTemplateCode();
    }
    return 0;
}

int NumberingFormatUtils::CreateLvl(qro_write::Document& document, signed char level,
                                    unsigned int tplc, const std::string* text,
                                    const std::string* font, int indentBase, bool smallStep,
                                    bool spaceSuffix) {
    NumberingFormat format;
    if (spaceSuffix)
        format.SetSuffix(NumberingFormat::SUFFIX_SPACE);

    // With a base of 0, level 2 gets a left indent of 709 as an outline, 1275 with small steps and
    // 1600 otherwise. Its number starts at 0, 850 and 1200 respectively, which is the left indent
    // less the hanging part.
    int left = indentBase;
    int hanging;
    if (tplc == OUTLINE_HYPHENS || tplc == OUTLINE_DOTS) {
        left += 425 + 142 * level;
        // Taken after the base was added, so that the number starts at the margin on whatever
        // level and base, up to the limit in AddIndent. Outlines are tested first and ignore
        // `smallStep`.
        hanging = left;
    } else if (smallStep) {
        left += 425 + 425 * level;
        hanging = 425;
    } else {
        left += 800 + 400 * level;
        hanging = 400;
    }
    format.SetParagraphFormatIndex(AddIndent(document, left, -hanging));
    return AddLevelFormat(document, format, tplc,
                          GetLevelContent(document, tplc, level, text, font));
}

// Shares the model's paragraph format by index instead of making an indent. Suffix, start value
// and run format are not taken over. The model is read before anything is registered, so it may
// itself be an entry of the pool.
int NumberingFormatUtils::CreateLvl(qro_write::Document& document, signed char level,
                                    unsigned int tplc, const std::string* text,
                                    const std::string* font, const NumberingFormat& model) {
    NumberingFormat format;
    format.SetParagraphFormatIndex(model.GetParagraphFormatIndex());
    format.SetStyleIndex(model.GetStyleIndex());
    return AddLevelFormat(document, format, tplc,
                          GetLevelContent(document, tplc, level, text, font));
}

void NumberingFormatUtils::CreateDefaultDef(qro_write::Document& document, NumberingDef& definition,
                                            bool bullet, int indentBase) {
    constexpr unsigned int BULLETS[] = {0x0409006C, 0x0409006E, 0x04090075};
    constexpr unsigned int NUMBERS[] = {DECIMAL_DOT, LOWER_LETTER_DOT, LOWER_ROMAN_DOT};
    definition.SetIdentifier(CreateListId(document.GetNumberingManager()));
    definition.SetMultiLevelType(NumberingDef::HYBRID_MULTILEVEL);
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        // The three templates repeat: levels 0, 3 and 6 look alike, and level 4 takes the second
        // one.
        const unsigned int tplc = (bullet ? BULLETS : NUMBERS)[level % 3];
        definition.SetLevel(level, CreateLvl(document, static_cast<signed char>(level), tplc,
                                             nullptr, nullptr, indentBase, false, false));
    }
}

void NumberingFormatUtils::CreateMultiLevelDef(qro_write::Document& document,
                                               NumberingDef& definition, unsigned int tplc) {
    // The levels from 4 on are left at zero, which is the code EMPTY, so GetContentOfCode gives
    // them FORMAT_NONE.
    constexpr unsigned int MIXED[NumberingDef::LEVEL_COUNT] = {
        UPPER_ROMAN_DOT, UPPER_LETTER_DOT, DECIMAL_DOT, LOWER_LETTER_PARENTHESIS};
    definition.SetIdentifier(CreateListId(document.GetNumberingManager()));
    definition.SetTemplateCode(tplc);
    definition.SetMultiLevelType(NumberingDef::MULTILEVEL);
    // With another code the definition has its identifier, code and type, but its levels stay
    // untouched.
    if (tplc != MULTILEVEL_HYPHENS && tplc != MULTILEVEL_MIXED && tplc != MULTILEVEL_DOTS)
        return;
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        const unsigned int levelTplc = tplc == MULTILEVEL_HYPHENS ? OUTLINE_HYPHENS
                                       : tplc == MULTILEVEL_DOTS  ? OUTLINE_DOTS
                                                                  : MIXED[level];
        // For the mixed template, level 3 comes out as "%4)" with a left indent of 425 + 3 * 425 =
        // 1700.
        definition.SetLevel(level, CreateLvl(document, static_cast<signed char>(level), levelTplc,
                                             nullptr, nullptr, 0, true, false));
    }
}

unsigned int NumberingFormatUtils::CreateListId(const NumberingManager& numbering) {
    // One generator per thread needs no lock, and is seeded once when the thread first gets here.
    thread_local std::mt19937 generator{std::random_device{}()};
    const auto& definitions = numbering.GetNumberingDefs();
    // Looks at the definitions in the pool. One that is still being filled is not seen, so put it
    // into the pool before asking for the next identifier.
    const auto isUsed = [&definitions](unsigned int id) {
        const int count = definitions.GetSize();
        for (int index = 0; index < count; ++index) {
            if (definitions.Get(index)->GetIdentifier() == id)
                return true;
        }
        return false;
    };
    unsigned int id;
    do {
        id = static_cast<unsigned int>(generator());
    } while (isUsed(id));
    return id;
}

}  // namespace qro_write_ctrl

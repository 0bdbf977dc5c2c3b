/*
 * Answers how wide a character is, which font and code point can show it, and what its outline
 * looks like. The public queries take the mutex and hand over to private helpers that expect it
 * held, so a helper must not call a query that locks, as std::mutex is not recursive. Measuring
 * and the search for a visible character both go from the requested font through its chain to the
 * default fonts, turning codes into symbol codes and then into lookalikes on the way. Advance
 * ratios and visible characters are looked up in lock-free caches first. System fonts and
 * accenting fonts are remembered in maps under the mutex.
 */
#include "fonts/FontManager.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <limits>
#include <numeric>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "base/Saturate.h"
#include "base/characters/CharacterType.h"
#include "common/graphics/Path.h"
#include "fonts/DefaultFontInfo.h"
#include "fonts/Font.h"
#include "fonts/FontInfo.h"
#include "fonts/FontTable.h"
#include "fonts/FontUSBType.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/SymbolLookalikes.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"

// Measuring characters, finding fonts that can show them, and glyph outlines.

namespace qro_common {

namespace {

constexpr unsigned int SPACE = 0x20;
constexpr unsigned int PILCROW = 0xB6;
// Symbol fonts map their characters to the private use area from here on.
constexpr unsigned int SYMBOL_START = 0xF000;
constexpr unsigned int UNKNOWN_SYMBOL = 0x25A1;  // a white square
constexpr int PRIVATE_USE_SUBSET = 60;
constexpr float LAST_RESORT_ADVANCE = 0.5f;

// The table is indexed by the low 16 bits, which keeps the index within 0xFFFF: 0x1F600 reads the
// entry of 0xF600.
int GetCharType(unsigned int codePoint) {
    return qro_base::CharacterType::charTypes[codePoint & 0xFFFF] &
           qro_base::CharacterType::TYPE_MASK;
}

// How far two fonts are apart in their looks: serifs, weight, width, contrast and so on.
int GetDifference(const Panose& a, const Panose& b) {
    // The sum of squared digit differences, so one large gap outweighs several small ones: digits
    // that differ by 3 and 1 give 10, four that differ by 1 give 4. Equal digits give 0.
    return std::transform_reduce(a.digits.begin(), a.digits.end(), b.digits.begin(), 0, std::plus(),
                                 [](int x, int y) { return (x - y) * (x - y); });
}

// An outline on its way into a path, whose y axis points down.
class OutlineTarget {
public:
    void MoveTo(const FT_Vector& to) { path->MoveTo(X(to), Y(to)); }
    void LineTo(const FT_Vector& to) { path->LineTo(X(to), Y(to)); }
    void QuadTo(const FT_Vector& control, const FT_Vector& to) {
        path->QuadTo(X(control), Y(control), X(to), Y(to));
    }
    void CubicTo(const FT_Vector& control1, const FT_Vector& control2, const FT_Vector& to) {
        path->CubicTo(X(control1), Y(control1), X(control2), Y(control2), X(to), Y(to));
    }

    // AppendGlyph fills these three by aggregate initialization, so they must stay public and in
    // this order.
    qro_graphics::Path* path;
    long originX;
    long originY;

private:
    float X(const FT_Vector& point) const { return static_cast<float>(originX + point.x); }
    // The font's y axis points up, so the offset is subtracted: with the origin at 100, a point 30
    // units above the baseline lands at 70.
    float Y(const FT_Vector& point) const { return static_cast<float>(originY - point.y); }
};

// Calls one operation of the target for FreeType.
template <auto Operation, typename... Points>
int Draw(Points... points, void* target) {
    (static_cast<OutlineTarget*>(target)->*Operation)(*points...);
    // Any other value would make FT_Outline_Decompose stop and report an error.
    return 0;
}

// Loading without scaling keeps both the points and the advance in font units. A face has one
// glyph slot that the next load overwrites, so the caller must hold the mutex until the outline is
// copied. Only x is a result: it grows by the advance on success and stays as it was on failure. A
// null face or path gives -1.
int AppendGlyph(FT_Face face, unsigned int glyph, float& x, float y, qro_graphics::Path* path) {
    using Point = const FT_Vector*;
    static constexpr FT_Outline_Funcs OPERATIONS = {
        Draw<&OutlineTarget::MoveTo, Point>,
        Draw<&OutlineTarget::LineTo, Point>,
        Draw<&OutlineTarget::QuadTo, Point, Point>,
        Draw<&OutlineTarget::CubicTo, Point, Point, Point>,
        0,
        0};
    if (!face || !path || FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0)
        return -1;
    OutlineTarget target{path, qro_base::SaturateToInt(x), qro_base::SaturateToInt(y)};
    // A failure may come after some contours have been added. They stay in the path, which is
    // closed so that no contour is left open.
    if (FT_Outline_Decompose(&face->glyph->outline, &OPERATIONS, &target) != 0) {
        path->Close();
        return -1;
    }
    x += static_cast<float>(face->glyph->advance.x);
    return 0;
}

}  // namespace

// The metrics are read at the first request and may still be null afterwards. ClearCacheInfo drops
// them again, so the pointer should be used while the mutex is held and not be kept.
const CharMetricsInfo* FontManager::LoadCharMetrics(FontInfo* description) {
    if (!description)
        return nullptr;
    if (!description->characterMetrics)
        ReadFontInfoData(*description);
    return description->characterMetrics.get();
}

std::optional<CharMetrics> FontManager::FindCharMetrics(int fontIndex, unsigned int codePoint,
                                                        bool bold, bool italic) {
    const CharMetricsInfo* metrics =
        LoadCharMetrics(fontTable_->ResolveFontInfo(fontIndex, bold, italic, true));
    return metrics ? metrics->GetCharMetrics(codePoint) : std::nullopt;
}

// Looks at the plain style alone, so every search built on this gives the same answer for bold and
// italic text.
bool FontManager::ShowsChar(int fontIndex, unsigned int codePoint) {
    const CharMetricsInfo* metrics =
        LoadCharMetrics(fontTable_->ResolveFontInfo(fontIndex, false, false, true));
    return metrics && metrics->IsVisibleChar(codePoint);
}

bool FontManager::CoversSubset(const FontInfo* description, int subset) {
    if (!description || !description->filePath)
        return false;
    if (subset < 0)
        return true;
    // Loading needs the table's own, modifiable description. One that the table no longer holds
    // under its number, such as one kept from before an update, fails the comparison and covers no
    // subset, though it still passes above when any subset will do.
    FontInfo* own = fontTable_->GetFontInfo(description->number);
    const CharMetricsInfo* metrics = own == description ? LoadCharMetrics(own) : nullptr;
    return metrics && subset < FontUSBType::SUBSET_COUNT &&
           metrics->GetCharMetricsRange(static_cast<unsigned char>(subset));
}

std::optional<CharMetrics> FontManager::GetCharMetrics(int fontIndex, unsigned int codePoint,
                                                       bool bold, bool italic) {
    const std::lock_guard lock(mutex_);
    return FindCharMetrics(fontIndex, codePoint, bold, italic);
}

std::optional<CharMetrics> FontManager::GetCharMetrics(const std::string& name,
                                                       unsigned int codePoint, bool bold,
                                                       bool italic) {
    return GetCharMetrics(GetFontIndex(name), codePoint, bold, italic);
}

// Plain text and letters below 0x250 are answered without taking the mutex. For the others
// GetCharMetrics takes it, so this must not be called with the mutex held.
bool FontManager::LacksStyledChar(int fontIndex, unsigned int codePoint, bool bold, bool italic) {
    constexpr unsigned int LATIN_END = 0x250;  // fonts have these letters in each of their styles
    return (bold || italic) && codePoint >= LATIN_END &&
           !GetCharMetrics(fontIndex, codePoint, bold, italic);
}

bool FontManager::IsVisibleChar(int fontIndex, unsigned int codePoint) {
    const std::lock_guard lock(mutex_);
    return ShowsChar(fontIndex, codePoint);
}

bool FontManager::IsSystemFont(int, const FontInfo* description, int subset) {
    const std::lock_guard lock(mutex_);
    return CoversSubset(description, subset);
}

// Text may name a symbol by its one-byte code: in a symbol font 0x41 becomes 0xF041. Codes from
// 0x100 on are left alone, so mapping twice changes nothing. This runs with the mutex held, so
// GetFont must not lock it.
unsigned int FontManager::MapSymbol(int fontIndex, unsigned int codePoint) const {
    const Font* font = GetFont(fontIndex);
    return font && font->symbol && codePoint < 0x100 ? codePoint + SYMBOL_START : codePoint;
}

unsigned int FontManager::FindLookalike(int fontIndex, unsigned int codePoint) {
    const Font* font = GetFont(fontIndex);
    const unsigned int lookalike = font ? GetSymbolLookalike(font->name, codePoint) : codePoint;
    // Covers 0xF021 to 0xF0FF. The place of the space, 0xF020, is left out so that a blank does
    // not turn into a box. Codes outside the range keep their lookalike even if no default font
    // shows it.
    const bool isSymbol = codePoint > SYMBOL_START + SPACE && codePoint <= SYMBOL_START + 0xFF;
    return isSymbol && !HasSubstitute(lookalike) ? UNKNOWN_SYMBOL : lookalike;
}

// These are the four sources that MeasureChar and FindVisibleChar turn to after the chain. A
// source added there must be added here as well, or FindLookalike gives a box for a character that
// could be shown.
bool FontManager::HasSubstitute(unsigned int codePoint) {
    const int substitutes[] = {
        GetScriptDefault(codePoint), GetDefaultFontIndexByCharType(GetCharType(codePoint)),
        defaultFontInfo_->GetFontIndex(codePoint), defaultFontIndexes_[DEFAULT_LAST_RESORT]};
    return std::ranges::any_of(substitutes,
                               [&](int substitute) { return ShowsChar(substitute, codePoint); });
}

bool FontManager::IsUnknownSymbol(int fontIndex, unsigned int codePoint) {
    const std::lock_guard lock(mutex_);
    const Font* font = GetFont(fontIndex);
    const std::optional<VisibleCharInfo> shown = FindVisibleChar(fontIndex, codePoint);
    // The second test leaves out symbols whose proper lookalike is the white square itself: for
    // them the box is the right picture.
    return font && shown && shown->codePoint == UNKNOWN_SYMBOL &&
           GetSymbolLookalike(font->name, codePoint) != UNKNOWN_SYMBOL;
}

// Callers pass the -1 on without a check, so looking up metrics has to accept an index that no
// font has. As size_t, a negative subset would become a huge number and fail the same bound.
int FontManager::GetScriptDefault(unsigned int codePoint) const {
    const size_t subset = FontUSBType::GetUSBType(codePoint);
    return subset < scriptDefaults_.size() ? scriptDefaults_[subset] : -1;
}

float FontManager::GetCharAdvanceRatio(int fontIndex, unsigned int codePoint, bool bold,
                                       bool italic) {
    const CharKey key{codePoint, fontIndex, bold, italic};
    const std::optional<uint32_t> cached = advanceRatios_.Get(key);
    return cached ? std::bit_cast<float>(*cached) : CacheCharAdvancedRatio(key);
}

// The cache is not asked again under the lock, so two threads that miss together merely measure
// twice. Storing before the mutex is released keeps a ratio from the old font table from being
// written after that table has been replaced. The cache holds 32-bit integers, hence the bit cast.
float FontManager::CacheCharAdvancedRatio(CharKey key) {
    const std::lock_guard lock(mutex_);
    const float ratio = MeasureChar(key.fontIndex, key.codePoint, key.bold, key.italic);
    advanceRatios_.Set(key, std::bit_cast<uint32_t>(ratio));
    return ratio;
}

float FontManager::GetCharAdvanceRatio(const std::string& name, unsigned int codePoint, bool bold,
                                       bool italic) {
    return GetCharAdvanceRatio(GetFontIndex(name), codePoint, bold, italic);
}

float FontManager::MeasureChar(int fontIndex, unsigned int codePoint, bool bold, bool italic) {
    std::optional<float> ratio;
    // Tries the wanted style and then the plain one. A plain width is passed on as not bold, so it
    // gets no bold adjustment and is divided by the units of the plain face.
    const auto measureIn = [&](int supplyingFont, unsigned int character) {
        if (const auto metrics = FindCharMetrics(supplyingFont, character, bold, italic))
            ratio = GetAdvanceRatio(*metrics, supplyingFont, fontIndex, bold, italic);
        else if (const auto plain = FindCharMetrics(supplyingFont, character, false, false))
            ratio = GetAdvanceRatio(*plain, supplyingFont, fontIndex, false, false);
        return ratio.has_value();
    };

    codePoint = MapSymbol(fontIndex, codePoint);
    if (measureIn(fontIndex, codePoint))
        return *ratio;
    // The mapped code is carried along: once a symbol font in the chain has turned 0x41 into
    // 0xF041, the fonts after it are asked for 0xF041 too. FindLookalike below deals with such
    // codes.
    for (const int chained : GetFontChain(fontIndex)) {
        if (!IsInstalled(chained))
            continue;
        codePoint = MapSymbol(chained, codePoint);
        if (measureIn(chained, codePoint))
            return *ratio;
    }
    // The first source that has the character ends the chain of conditions, and ratio then holds
    // its result. If none has it, a space in the last-resort font gives the width, and failing
    // that half the font size, which is 6 for a size of 12.
    codePoint = FindLookalike(fontIndex, codePoint);
    const int lastResort = defaultFontIndexes_[DEFAULT_LAST_RESORT];
    if (measureIn(GetScriptDefault(codePoint), codePoint) ||
        measureIn(GetDefaultFontIndexByCharType(GetCharType(codePoint)), codePoint) ||
        measureIn(lastResort, codePoint) ||
        measureIn(defaultFontInfo_->GetFontIndex(codePoint), codePoint) ||
        measureIn(lastResort, SPACE))
        return *ratio;
    return LAST_RESORT_ADVANCE;
}

float FontManager::GetAdvanceRatio(const CharMetrics& metrics, int supplyingFont, int fontIndex,
                                   bool bold, bool italic) const {
    constexpr float USUAL_UNITS_PER_EM = 1000;
    float advance = metrics.advance;
    // The adjustment goes by the requested font, while the units per em come from the font that
    // supplied the character, since the advance is in that font's units. An advance of 500 at 1000
    // units gives 0.5.
    if (bold)
        advance = AdjustAdvanceRatio(fontIndex, advance);
    const FontMetrics* font = fontTable_->GetFontMetrics(supplyingFont, bold, italic);
    return advance / (font && font->unitsPerEm != 0 ? font->unitsPerEm : USUAL_UNITS_PER_EM);
}

float FontManager::AdjustAdvanceRatio(int fontIndex, float advance) const {
    if (!advanceAdjustFonts_.contains(fontIndex))
        return advance;
    const std::string* name = GetFontName(fontIndex);
    if (advance == 1024 && name &&
        (*name == "BatangChe" || *name == "GulimChe" || *name == "DotumChe"))
        return 1025;
    // Up to the first limit the advance shrinks by 4 units, up to each further one by 1 more.
    static constexpr float LIMITS[] = {280, 330, 390, 430, 490, 540, 590,  640,
                                       690, 750, 800, 850, 900, 950, 1000, 1050};
    // Finds the first limit not below the advance, so a value equal to a limit belongs to that
    // limit. An advance of 500 stops at 540, index 5, and loses 9 units to become 491. 1024 stops
    // at 1050, index 15, and becomes 1005, unless one of the three names above applies. Beyond
    // 1050 the loss stays at 20.
    const auto limit = std::lower_bound(std::begin(LIMITS), std::end(LIMITS), advance);
    return advance - static_cast<float>(4 + (limit - std::begin(LIMITS)));
}

const FontInfo* FontManager::ResolveSystemFontInfo(int fontIndex, bool bold, bool italic) const {
    const std::lock_guard lock(mutex_);
    return FindSystemFont(fontIndex, bold, italic);
}

const FontInfo* FontManager::ResolveSystemFontInfo(int fontIndex, int scriptType, bool bold,
                                                   bool italic) {
    const std::lock_guard lock(mutex_);
    return FindSystemFont(fontIndex, scriptType, bold, italic);
}

// The description is read after the mutex has been released. That works because descriptions
// handed out stay valid until ForgetOldFonts.
const std::string* FontManager::ResolveFontFilePath(int fontIndex, bool bold, bool italic) const {
    const FontInfo* description = ResolveSystemFontInfo(fontIndex, bold, italic);
    return description && description->filePath ? &*description->filePath : nullptr;
}

// The entry is made first, with null, and filled in through the reference, which stays valid
// because map nodes do not move. A search that finds nothing is thus remembered as well.
const FontInfo* FontManager::FindSystemFont(int fontIndex, bool bold, bool italic) const {
    const auto [entry, isNew] = resolvedFonts_.try_emplace(FontKey{fontIndex, bold, italic});
    const FontInfo*& result = entry->second;
    if (!isNew)
        return result;
    const auto find = [&](int font) {
        const FontInfo* description = fontTable_->ResolveFontInfo(font, bold, italic, true);
        if (description && description->filePath)
            result = description;
        return result != nullptr;
    };
    const std::vector<int>& chain = GetFontChain(fontIndex);
    // The search stops at the first font with a file. The last-resort font is taken without that
    // test, so the result may lack a file or be null, which is why ResolveFontFilePath checks
    // both.
    if (!find(fontIndex) && std::none_of(chain.begin(), chain.end(), find)) {
        result = fontTable_->ResolveFontInfo(defaultFontIndexes_[DEFAULT_LAST_RESORT], bold, italic,
                                             true);
    }
    return result;
}

const FontInfo* FontManager::FindSystemFont(int fontIndex, int scriptType, bool bold, bool italic) {
    if (scriptType >= FontUSBType::SUBSET_COUNT)
        scriptType = -1;
    // A script type of -1 becomes 255 in the key, apart from the real subsets as long as their
    // count stays below that.
    const ScriptFontKey key{fontIndex, static_cast<unsigned char>(scriptType), bold, italic};
    const auto [entry, isNew] = scriptFonts_.try_emplace(key);
    const FontInfo*& result = entry->second;
    if (!isNew)
        return result;
    // Overwrites the result on each call, even if the description then fails the coverage test. A
    // return is therefore right only directly after a successful test, and what the last call
    // stored is what stays remembered.
    const auto find = [&](int font) {
        result = fontTable_->ResolveFontInfo(font, bold, italic, false);
        return result != nullptr;
    };
    const auto findCovering = [&](int font) {
        return find(font) && CoversSubset(result, scriptType);
    };
    const std::vector<int>& chain = GetFontChain(fontIndex);
    if (findCovering(fontIndex) || std::any_of(chain.begin(), chain.end(), findCovering))
        return result;
    // A negative script type turns into a huge number here and skips the script default. That
    // default and the two later ones without a coverage test count as found once a description
    // exists.
    const size_t subset = static_cast<size_t>(scriptType);
    if (subset < scriptDefaults_.size() && find(scriptDefaults_[subset]))
        return result;
    if (const int letter = FontUSBType::GetFirstCodePoint(scriptType);
        letter >= 0 && findCovering(defaultFontInfo_->GetFontIndex(static_cast<unsigned>(letter))))
        return result;
    if (find(GetDefaultFontIndexByScriptType(scriptType)))
        return result;
    find(defaultFontIndexes_[DEFAULT_LAST_RESORT]);
    return result;
}

// The style is ignored, so all styles of a character share one cache entry. The cache is read
// before the mutex is taken, which spares known characters the lock.
bool FontManager::ConfirmVisibleChar(int& fontIndex, unsigned int& codePoint, bool, bool) {
    const CharKey key{codePoint, fontIndex, false, false};
    if (const auto cached = visibleChars_.Get(key)) {
        const VisibleCharInfo info = VisibleCharInfo::Unpack(*cached, codePoint);
        fontIndex = info.fontIndex;
        codePoint = info.codePoint;
        return info.substituted;
    }
    const std::lock_guard lock(mutex_);
    const std::optional<VisibleCharInfo> info = FindVisibleChar(fontIndex, codePoint);
    // This outcome is not cached, so the next call searches again.
    if (!info) {
        fontIndex = defaultFontIndexes_[DEFAULT_LAST_RESORT];
        codePoint = SPACE;
        return false;
    }
    // Packing compares with the requested code point, so it must come before the caller's
    // variables are overwritten below.
    if (const std::optional<uint32_t> packed = info->Pack(codePoint))
        visibleChars_.Set(key, *packed);
    fontIndex = info->fontIndex;
    codePoint = info->codePoint;
    return info->substituted;
}

// Bit 0 tells whether it is a substitute, bits 1 and 2 hold the form, and the font index starts at
// bit 3, which leaves it 29 bits. Font 5 with the same character as a substitute gives 40 + 0 + 1
// = 41; font 5 with the symbol form and no substitution gives 40 + 2 = 42. Other lookalikes cannot
// be rebuilt from the request, so they are not packed and are searched for each time.
std::optional<uint32_t> FontManager::VisibleCharInfo::Pack(unsigned int requested) const {
    const uint32_t form = codePoint == requested ? SAME : codePoint == SPACE ? BLANK : SYMBOL;
    if (form == SYMBOL && codePoint != requested + SYMBOL_START)
        return std::nullopt;
    return static_cast<uint32_t>(fontIndex) << 3 | form << 1 | (substituted ? 1 : 0);
}

FontManager::VisibleCharInfo FontManager::VisibleCharInfo::Unpack(uint32_t packed,
                                                                  unsigned int requested) {
    const uint32_t form = packed >> 1 & 3;
    return {static_cast<int>(packed >> 3),
            form == SAME    ? requested
            : form == BLANK ? SPACE
                            : requested + SYMBOL_START,
            (packed & 1) != 0};
}

// None when not even a space can be shown.
std::optional<FontManager::VisibleCharInfo> FontManager::FindVisibleChar(int fontIndex,
                                                                         unsigned int codePoint) {
    // Moving a code to its symbol place within the requested font does not count as a
    // substitution. The code is left unmapped when the font is not installed.
    if (IsInstalled(fontIndex)) {
        codePoint = MapSymbol(fontIndex, codePoint);
        if (ShowsChar(fontIndex, codePoint))
            return VisibleCharInfo{fontIndex, codePoint, false};
    }
    for (const int chained : GetFontChain(fontIndex)) {
        if (!IsInstalled(chained))
            continue;
        // A pilcrow keeps its code, so a symbol font in the chain is asked for 0xB6 and not for
        // whatever it has at 0xF0B6.
        if (codePoint != PILCROW)
            codePoint = MapSymbol(chained, codePoint);
        if (ShowsChar(chained, codePoint))
            return VisibleCharInfo{chained, codePoint, true};
    }
    // The lookalike depends on the name of the requested font, even if a font in the chain did the
    // mapping. From here on each result counts as a substitute.
    codePoint = FindLookalike(fontIndex, codePoint);
    for (const int substitute :
         {GetScriptDefault(codePoint), GetDefaultFontIndexByCharType(GetCharType(codePoint))}) {
        if (ShowsChar(substitute, codePoint))
            return VisibleCharInfo{substitute, codePoint, true};
    }

    // Only a symbol font says what its private characters look like.
    const int anyFont = defaultFontInfo_->GetFontIndex(codePoint);
    const Font* requested = GetFont(fontIndex);
    // The font was looked up with the original code, before it may become a space here. The space
    // is then tried in that font first and in the last-resort font after it.
    if (anyFont >= 0 && requested && !requested->symbol &&
        FontUSBType::GetUSBType(codePoint) == PRIVATE_USE_SUBSET)
        codePoint = SPACE;
    const int lastResort = defaultFontIndexes_[DEFAULT_LAST_RESORT];
    if (ShowsChar(anyFont, codePoint))
        return VisibleCharInfo{anyFont, codePoint, true};
    for (const unsigned int offered : {codePoint, SPACE}) {
        if (ShowsChar(lastResort, offered))
            return VisibleCharInfo{lastResort, offered, true};
    }
    return std::nullopt;
}

// The code point cannot be changed for the caller, so neither symbol places nor lookalikes are
// tried. The font named at the end is returned without checking that it shows the character.
int FontManager::GetFontIndexForPDF(int fontIndex, unsigned int codePoint, bool, bool) {
    const std::lock_guard lock(mutex_);
    if (IsInstalled(fontIndex) && ShowsChar(fontIndex, codePoint))
        return fontIndex;
    const int scriptDefault = GetScriptDefault(codePoint);
    return ShowsChar(scriptDefault, codePoint) ? scriptDefault
                                               : fontTable_->GetFontIndex("Droid Sans Fallback");
}

// The entry starts as -1, so a search without a result, or without a model that has Panose digits,
// is remembered too and not repeated.
int FontManager::FindAccentingFont(int fontIndex, unsigned int letter, unsigned int accent) {
    const std::lock_guard lock(mutex_);
    const auto [entry, isNew] =
        accentingFonts_.try_emplace(AccentedLetterKey{fontIndex, letter, accent}, -1);
    const FontInfo* model = FindSystemFont(fontIndex, false, false);
    if (!isNew || !model || !model->panose)
        return entry->second;
    const int accents = FontUSBType::GetUSBType(accent);
    int leastDifference = std::numeric_limits<int>::max();
    for (int candidate = 0; candidate < fontTable_->GetFontCount(); ++candidate) {
        const FontInfo* face = fontTable_->ResolveFontInfo(candidate, false, false, false);
        // Reading which characters a font has takes long, so it must claim to have accents.
        if (!face || !face->IsValid() || !face->signature->HasUnicodeSubset(accents))
            continue;
        // IsValid is checked above before the signature and the Panose digits are dereferenced.
        const int difference = GetDifference(*model->panose, *face->panose);
        // The cheap comparison comes first, as ShowsChar may have to load metrics. Being strict,
        // it lets the lowest index win a tie: of differences 12, 7 and 7 the second font is kept,
        // provided it has both characters.
        if (difference < leastDifference && ShowsChar(candidate, letter) &&
            ShowsChar(candidate, accent)) {
            leastDifference = difference;
            entry->second = candidate;
        }
    }
    return entry->second;
}

// FT_Get_Char_Index gives 0 for a character the face lacks, so the face's missing-character glyph
// is drawn then and the call still succeeds.
int FontManager::OutlineToPath(const FontInfo* description, unsigned int codePoint, float& x,
                               float& y, qro_graphics::Path* path) {
    const std::lock_guard lock(mutex_);
    const FT_Face face = description ? facePool_.GetFontFace(*description) : nullptr;
    return face ? AppendGlyph(face, FT_Get_Char_Index(face, codePoint), x, y, path) : -1;
}

int FontManager::GlyphOutlineToPath(const FontInfo* description, unsigned int glyphIndex, float& x,
                                    float& y, qro_graphics::Path* path) {
    const std::lock_guard lock(mutex_);
    const FT_Face face = description ? facePool_.GetFontFace(*description) : nullptr;
    // A null face is passed on, as AppendGlyph answers it with -1.
    return AppendGlyph(face, glyphIndex, x, y, path);
}

}  // namespace qro_common

/*
 * Loads a font face and answers questions about its glyphs: numbers, advances, outlines, bounds
 * and the text they stand for. CreateFromFile opens the file with FreeType, for cairo and the
 * overall metrics, and again with HarfBuzz, which serves the questions about single glyphs. The
 * fonts don't change after that, but const methods fill three stores as they are used: letters
 * through atomics, the way back from glyphs to characters once, and strikes under a mutex. Lengths
 * are given in fractions of an em, with y downwards.
 */
#include "platform/standin/skia/SkTypeface.h"

#include <cairo-ft.h>
#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>
#include <hb.h>
#include <unicode/unorm2.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <optional>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/standin/skia/SkGlyphOrigins.h"
#include "platform/standin/skia/SkGlyphStrike.h"
#include "platform/standin/skia/SkPath.h"

namespace {

// The list of strikes is ordered by last use, and the one at its end makes room for a new one.
constexpr size_t kMostStrikes = 16;
// Bounds the recursion in Data::textOf, which substitutions that lead back to themselves would
// otherwise keep going.
constexpr int kLongestOrigin = 6;
/// European and Near Eastern alphabets lie below.
constexpr size_t kKeptLetters = 0x800;

/// Opening and closing faces isn't safe in parallel; everything else here is.
std::mutex& libraryMutex() {
    // Never deleted, so that faces closed while the program ends can still lock it.
    static auto* mutex = new std::mutex;
    return *mutex;
}

FT_Library library() {
    // Started on first use; null when FreeType can't start, and then no typeface can be created.
    static const FT_Library library = [] {
        FT_Library created = nullptr;
        return FT_Init_FreeType(&created) == 0 ? created : nullptr;
    }();
    return library;
}

// Takes the lock itself, so callers must not hold it. The untyped parameter lets cairo call it as
// a destroy function.
void closeFace(void* face) {
    const std::lock_guard lock(libraryMutex());
    FT_Done_Face(static_cast<FT_Face>(face));
}

// Tags have exactly four characters, hence the trailing space in "CFF ". A missing table comes
// back as an empty blob.
bool hasTable(hb_face_t* face, const char* tag) {
    hb_blob_t* table = hb_face_reference_table(face, hb_tag_from_string(tag, 4));
    const bool isThere = hb_blob_get_length(table) > 0;
    hb_blob_destroy(table);
    return isThere;
}

SkPath& target(void* path) {
    return *static_cast<SkPath*>(path);
}

/// Receives outlines in font units, y upwards.
hb_draw_funcs_t* outlineReceiver() {
    static hb_draw_funcs_t* const functions = [] {
        hb_draw_funcs_t* created = hb_draw_funcs_create();
        // Each receiver negates y because paths here count it downwards. The path is the one
        // outlineOf passes as draw data. The functions hold no state of their own, so one
        // immutable set serves every thread.
        hb_draw_funcs_set_move_to_func(
            created,
            [](hb_draw_funcs_t*, void* path, hb_draw_state_t*, float x, float y, void*) {
                target(path).moveTo(x, -y);
            },
            nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(
            created,
            [](hb_draw_funcs_t*, void* path, hb_draw_state_t*, float x, float y, void*) {
                target(path).lineTo(x, -y);
            },
            nullptr, nullptr);
        hb_draw_funcs_set_quadratic_to_func(
            created,
            [](hb_draw_funcs_t*, void* path, hb_draw_state_t*, float x1, float y1, float x, float y,
               void*) { target(path).quadTo(x1, -y1, x, -y); },
            nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(
            created,
            [](hb_draw_funcs_t*, void* path, hb_draw_state_t*, float x1, float y1, float x2,
               float y2, float x, float y,
               void*) { target(path).cubicTo(x1, -y1, x2, -y2, x, -y); },
            nullptr, nullptr);
        hb_draw_funcs_set_close_path_func(
            created,
            [](hb_draw_funcs_t*, void* path, hb_draw_state_t*, void*) { target(path).close(); },
            nullptr, nullptr);
        hb_draw_funcs_make_immutable(created);
        return created;
    }();
    return functions;
}

/// Of several characters with one glyph the one with the lowest rank is meant.
int rankOf(char32_t character) {
    // If U+0041 and U+E001 share a glyph, their ranks are 0 and 2 and U+0041 is kept.
    const bool isPrivate = character >= 0xE000 && character < 0xF900;
    const bool isRareArabicForm = character >= 0xFB50 && character < 0xFE00;
    return isPrivate ? 2 : isRareArabicForm ? 1 : 0;
}

/// Ligatures and letter forms that have a code of their own stand for plain letters.
std::u32string plainLetters(char32_t character) {
    // Both ranges lie below U+10000, so a single UTF-16 unit holds the character. The second stops
    // before U+FEFF, the byte order mark. U+FB01 becomes the two letters "fi".
    const bool isForm = (character >= 0xFB00 && character <= 0xFDFF) ||
                        (character >= 0xFE70 && character <= 0xFEFE);
    UErrorCode status = U_ZERO_ERROR;
    const UNormalizer2* normalizer = isForm ? unorm2_getNFKCInstance(&status) : nullptr;
    const auto form = static_cast<char16_t>(character);
    char16_t letters[32];
    const int32_t length =
        normalizer ? unorm2_normalize(normalizer, &form, 1, letters, std::size(letters), &status)
                   : -1;
    // Characters outside the ranges, and any that fail to normalize, stand for themselves.
    if (length <= 0 || U_FAILURE(status)) {
        return {character};
    }
    return {letters, letters + length};
}

/// Readers of PDF files turn right-to-left text around glyph by glyph, and some turn the letters of
/// a ligature with it. The ligature's own code, which they take apart correctly, is safe.
std::u32string joinLamAlef(const std::u32string& letters) {
    // Only a text that is exactly one of these pairs is joined. The final form U+FEFC, for
    // example, is first taken apart into U+0644 U+0627 and comes out as U+FEFB, the isolated form.
    static constexpr std::pair<std::u32string_view, char32_t> kLigatures[] = {
        {U"\u0644\u0622", U'\uFEF5'},
        {U"\u0644\u0623", U'\uFEF7'},
        {U"\u0644\u0625", U'\uFEF9'},
        {U"\u0644\u0627", U'\uFEFB'},
    };
    for (const auto& [pair, ligature] : kLigatures) {
        if (letters == pair) {
            return {ligature};
        }
    }
    return letters;
}

}  // namespace

// Everything behind a typeface. The fields down to the cairo face are set by CreateFromFile and
// only read afterwards; those below are filled on demand.
struct SkTypeface::Data {
    std::string path;
    int faceIndex = 0;
    bool isBold = false;
    bool isItalic = false;
    bool hasPlainOutlines = false;
    float unitsPerEm = 1000;
    Metrics metrics;
    hb_font_t* font = nullptr;
    cairo_font_face_t* cairoFace = nullptr;

    /// Filled as text comes; glyph 0 stands for what isn't known yet.
    std::array<std::atomic<Letter>, kKeptLetters> letters = {};

    // Guards both the characters and the origins, which must not be read before collectCharacters
    // has run.
    std::once_flag charactersCollected;
    // From glyph to character, the reverse of the font's own table.
    std::unordered_map<uint32_t, char32_t> characters;
    std::optional<SkGlyphOrigins> origins;

    // Guards the list only. Strikes are shared, so one that is dropped from the list lives on for
    // those still using it.
    std::mutex strikesMutex;
    std::vector<std::shared_ptr<SkGlyphStrike>> strikes;

    // The FreeType face isn't closed here: cairo does that through closeFace when the last
    // reference to its font face goes, which may be later.
    ~Data() {
        hb_font_destroy(font);
        cairo_font_face_destroy(cairoFace);
    }

    void collectCharacters() {
        origins.emplace(hb_font_get_face(font));
        hb_set_t* all = hb_set_create();
        hb_face_collect_unicodes(hb_font_get_face(font), all);
        // The invalid value makes hb_set_next begin with the first character.
        hb_codepoint_t character = HB_SET_VALUE_INVALID;
        while (hb_set_next(all, &character)) {
            hb_codepoint_t glyph = 0;
            if (hb_font_get_nominal_glyph(font, character, &glyph)) {
                // A new entry starts as 0, which means no character yet. Characters come in
                // ascending order and equal ranks don't replace each other, so of U+0020 and
                // U+00A0 with one glyph U+0020 stays.
                char32_t& known = characters[glyph];
                if (known == 0 || rankOf(character) < rankOf(known)) {
                    known = character;
                }
            }
        }
        hb_set_destroy(all);
    }

    /// Follows the substitutions back to glyphs that characters have.
    std::u32string textOf(uint32_t glyph, int depth) const {
        if (const auto found = characters.find(glyph); found != characters.end()) {
            return plainLetters(found->second);
        }
        std::u32string text;
        // A glyph without a character gets the joined texts of the glyphs it was made from. A
        // ligature built from the glyphs of f and i gives "fi". Where there are no parts, or the
        // depth has reached kLongestOrigin, the text is empty.
        const std::vector<uint32_t>* parts = origins->find(glyph);
        for (size_t i = 0; parts && depth < kLongestOrigin && i < parts->size(); ++i) {
            text += textOf((*parts)[i], depth + 1);
        }
        return text;
    }
};

SkTypeface::SkTypeface(std::unique_ptr<Data> data) : data_(std::move(data)) {}

SkTypeface::~SkTypeface() = default;

SkTypeface* SkTypeface::CreateFromFile(const char* path, int faceIndex) {
    FT_Face face = nullptr;
    {
        // The lock ends with this block, as closeFace below takes it again.
        const std::lock_guard lock(libraryMutex());
        if (!path || !library() || FT_New_Face(library(), path, faceIndex, &face) != 0) {
            return nullptr;
        }
    }
    hb_blob_t* blob = hb_blob_create_from_file_or_fail(path);
    // Faces that hold only bitmaps are refused, since everything here is measured from outlines.
    // Destroying a null blob does nothing.
    if (!FT_IS_SCALABLE(face) || !blob) {
        hb_blob_destroy(blob);
        closeFace(face);
        return nullptr;
    }

    auto data = std::make_unique<Data>();
    data->path = path;
    data->faceIndex = faceIndex;
    data->isBold = (face->style_flags & FT_STYLE_FLAG_BOLD) != 0;
    data->isItalic = (face->style_flags & FT_STYLE_FLAG_ITALIC) != 0;
    // The fallback keeps the divisions by the em away from zero.
    data->unitsPerEm = face->units_per_EM > 0 ? face->units_per_EM : 1000;
    const float unit = 1 / data->unitsPerEm;
    // Signs are turned because FreeType counts y upwards. With 1000 units per em, ascender 800,
    // descender -200 and height 1100, this gives -0.8, 0.2 and a line gap of 0.1. The gap is never
    // negative, even if the height is less than ascender and descender together.
    data->metrics = {-static_cast<float>(face->bbox.yMax) * unit, -face->ascender * unit,
                     -face->descender * unit, -static_cast<float>(face->bbox.yMin) * unit,
                     std::max(face->height - face->ascender + face->descender, 0) * unit};

    // The face holds its own reference to the blob, and the font to the face, so the local ones
    // are given up as soon as they have been passed on.
    hb_face_t* shape = hb_face_create(blob, static_cast<unsigned>(faceIndex));
    hb_blob_destroy(blob);
    data->hasPlainOutlines = hasTable(shape, "glyf") || hasTable(shape, "CFF ");
    data->font = hb_font_create(shape);
    hb_face_destroy(shape);
    // With the em as scale HarfBuzz answers in font units, which the methods below divide by
    // unitsPerEm. Being immutable, the font can be used by several threads without a lock.
    hb_font_set_scale(data->font, static_cast<int>(data->unitsPerEm),
                      static_cast<int>(data->unitsPerEm));
    hb_font_make_immutable(data->font);

    // Cairo tells user data apart by the address of the key, so the key has to be static.
    static const cairo_user_data_key_t kFaceKey = {};
    data->cairoFace =
        cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
    // Ties the FreeType face to cairo's, which may still need it after the typeface is gone. If
    // that fails nobody else will close it, so it is done here.
    if (cairo_font_face_set_user_data(data->cairoFace, &kFaceKey, face, closeFace) !=
        CAIRO_STATUS_SUCCESS) {
        closeFace(face);
        return nullptr;
    }
    return new SkTypeface(std::move(data));
}

SkTypeface* SkTypeface::GetDefault() {
    // Looked up once and kept until the program ends. The result is null when nothing matches or
    // the file can't be loaded, and it isn't tried again.
    static SkTypeface* const typeface = []() -> SkTypeface* {
        FcConfig* config = FcInitLoadConfigAndFonts();
        FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>("sans-serif"));
        FcConfigSubstitute(config, wanted, FcMatchPattern);
        FcDefaultSubstitute(wanted);
        FcResult result = FcResultNoMatch;
        FcPattern* match = FcFontMatch(config, wanted, &result);
        FcChar8* file = nullptr;
        int index = 0;
        SkTypeface* loaded = nullptr;
        if (match && FcPatternGetString(match, FC_FILE, 0, &file) == FcResultMatch) {
            FcPatternGetInteger(match, FC_INDEX, 0, &index);
            // Fontconfig may put the number of a named instance in the upper 16 bits; the lower
            // ones are the face. The file name belongs to the match, so loading must come before
            // the match is destroyed.
            loaded = CreateFromFile(reinterpret_cast<const char*>(file), index & 0xFFFF);
        }
        if (match) {
            FcPatternDestroy(match);
        }
        FcPatternDestroy(wanted);
        FcConfigDestroy(config);
        return loaded;
    }();
    return typeface;
}

const std::string& SkTypeface::path() const {
    return data_->path;
}

int SkTypeface::faceIndex() const {
    return data_->faceIndex;
}

bool SkTypeface::isBold() const {
    return data_->isBold;
}

bool SkTypeface::isItalic() const {
    return data_->isItalic;
}

const SkTypeface::Metrics& SkTypeface::metrics() const {
    return data_->metrics;
}

// Glyph 0 is the font's sign for a missing character, so it serves as the answer when there is
// none.
uint32_t SkTypeface::glyphOf(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(data_->font, character, &glyph) ? glyph : 0;
}

float SkTypeface::advanceOf(uint32_t glyph) const {
    return static_cast<float>(hb_font_get_glyph_h_advance(data_->font, glyph)) / data_->unitsPerEm;
}

// Relaxed order is enough because a letter is loaded and stored as a whole and every thread works
// out the same value; a race only repeats the work. Characters the font lacks have glyph 0, which
// also means unknown, so they are looked up each time.
SkTypeface::Letter SkTypeface::letterOf(char32_t character) const {
    const bool isKept = character < kKeptLetters;
    Letter letter = isKept ? data_->letters[character].load(std::memory_order_relaxed) : Letter();
    if (letter.glyph == 0) {
        letter.glyph = glyphOf(character);
        letter.advance = advanceOf(letter.glyph);
        if (isKept) {
            data_->letters[character].store(letter, std::memory_order_relaxed);
        }
    }
    return letter;
}

SkPath SkTypeface::outlineOf(uint32_t glyph) const {
    SkPath outline;
    // The outline arrives in font units and is scaled to the em afterwards: 500 of 1000 units
    // become 0.5.
    hb_font_get_glyph_shape(data_->font, glyph, outlineReceiver(), &outline);
    outline.transform(SkMatrix::Scale(1 / data_->unitsPerEm, 1 / data_->unitsPerEm));
    return outline;
}

SkRect SkTypeface::boundsOf(uint32_t glyph) const {
    // HarfBuzz gives a negative height, as the box extends down from its top. With 1000 units per
    // em, a bearing of 700 and a height of -900 give top -0.7 and bottom 0.2. A glyph without
    // extents leaves the zeros and so an empty rectangle.
    hb_glyph_extents_t box{};
    hb_font_get_glyph_extents(data_->font, glyph, &box);
    const float unit = 1 / data_->unitsPerEm;
    return SkRect{static_cast<float>(box.x_bearing) * unit,
                  static_cast<float>(-box.y_bearing) * unit,
                  static_cast<float>(box.x_bearing + box.width) * unit,
                  static_cast<float>(-box.y_bearing - box.height) * unit};
}

std::u32string SkTypeface::textOf(uint32_t glyph) const {
    // Going through the whole font is put off until text is first asked for. Other threads wait
    // here until it is done, and after that the tables are only read, so no lock is needed.
    std::call_once(data_->charactersCollected, [this] { data_->collectCharacters(); });
    return joinLamAlef(data_->textOf(glyph, 0));
}

std::shared_ptr<SkGlyphStrike> SkTypeface::strike(const SkStrikeKey& key) const {
    const std::lock_guard lock(data_->strikesMutex);
    auto& strikes = data_->strikes;
    const auto found = std::find_if(strikes.begin(), strikes.end(),
                                    [&](const auto& strike) { return strike->key() == key; });
    // A hit moves to the front and the ones before it move back by one: using C in A, B, C gives
    // C, A, B.
    if (found != strikes.end() && !(*found)->isFull()) {
        std::rotate(strikes.begin(), found, found + 1);
        return strikes.front();
    }
    // A full strike is replaced by an empty one with the same key. Otherwise the list grows until
    // it holds kMostStrikes, and then loses the one unused for longest.
    if (found != strikes.end()) {
        strikes.erase(found);
    } else if (strikes.size() == kMostStrikes) {
        strikes.pop_back();
    }
    strikes.insert(strikes.begin(), std::make_shared<SkGlyphStrike>(key));
    return strikes.front();
}

// Borrowed, like the face from shape(): take a reference to keep it longer than the typeface.
_cairo_font_face* SkTypeface::cairoFace() const {
    return data_->cairoFace;
}

hb_face_t* SkTypeface::shape() const {
    return hb_font_get_face(data_->font);
}

bool SkTypeface::hasPlainOutlines() const {
    return data_->hasPlainOutlines;
}

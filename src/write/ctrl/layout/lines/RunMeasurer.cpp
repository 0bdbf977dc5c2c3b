/*
 * Resolves the format of a run into a RunMeasure and measures single characters with it. Measure()
 * first settles what the format alone doesn't say, such as the fonts of a symbol or an equation,
 * and may replace the character on the way. Formats and circumstances together form a key, under
 * which the result of Resolve() is kept in a map. GetCharacterWidth() then takes that record,
 * picks the fonts for capitals and asks the font storages shared with the view, measuring only
 * what they don't know.
 */
#include "write/ctrl/layout/lines/RunMeasurer.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "base/characters/CharacterType.h"
#include "base/characters/Utf8.h"
#include "common/RunLanguage.h"
#include "fonts/FontManager.h"
#include "math/model/MathCharacter.h"
#include "math/model/MathProperties.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "text/TextUtils.h"
#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/WriteDocumentView.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Document.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldWithoutResult.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/SymbolNode.h"
#include "write/model/resolvers/ShownFont.h"

namespace qro_write_ctrl {

using qro_text_ctrl::CharInfo;
using qro_text_ctrl::RunFontsMetrics;
using qro_text_ctrl::RunFontsSize;
using qro_text_ctrl::TextUtils;
using qro_write_filter::RunFormatResolver;

namespace {

// Chinese and Japanese, by their Windows language identifiers.
bool IsChineseOrJapanese(int language) {
    // Whole identifiers are compared, not just the primary language, so a regional variant that
    // isn't listed doesn't count.
    constexpr std::array LANGUAGES = {0x0004, 0x0011, 0x0404, 0x0411, 0x0804,
                                      0x0C04, 0x1004, 0x1404, 0x7C04};
    return std::ranges::find(LANGUAGES, language) != LANGUAGES.end();
}

// And Azerbaijani.
bool IsTurkish(int language) {
    // The low ten bits of an identifier hold the primary language, the rest the region: 0x041F &
    // 0x3FF is 0x1F.
    constexpr int PRIMARY_LANGUAGE = 0x3FF;
    constexpr int TURKISH = 0x1F;
    constexpr int AZERBAIJANI = 0x2C;
    const int primary = language & PRIMARY_LANGUAGE;
    return primary == TURKISH || primary == AZERBAIJANI;
}

// All sides of a run's border have the same line.
float GetBorderWidth(const qro_write::FormatManager& formats, int borderIndex) {
    // A border without an upper line has a negative index here, which mustn't reach the pool.
    const int line =
        formats.GetBorders().Get(borderIndex)->GetBorderIndex(qro_text::BORDER_TYPE::TOP);
    return TextMeasure::BorderAdvance(line < 0 ? nullptr : formats.GetBorderLines().Get(line));
}

}  // namespace

uint32_t RunMeasure::MapCase(uint32_t code) const {
    constexpr uint32_t CAPITAL_I_WITH_DOT = 0x0130;
    if (!capitals)
        return code;
    // The general mapping knows nothing of the language, so the dotted i has to be caught before
    // it.
    return isTurkish && code == u'i' ? CAPITAL_I_WITH_DOT : TextMeasure::MapCase(code);
}

// Each field of Circumstances has to take part. Two keys that differ only in a field left out
// would share one record, and the second run would get the measures of the first. Formats are
// ordered by address, so the order of the map has no meaning.
bool RunMeasurer::Key::operator<(const Key& other) const {
    const auto tie = [](const Key& key) {
        return std::tie(key.formats, key.groupSizes, key.circumstances.symbolFonts,
                        key.circumstances.fontScale, key.circumstances.inEquation,
                        key.circumstances.bold, key.circumstances.italic);
    };
    return tie(*this) < tie(other);
}

// Keeps references to the document's formats and to both storages of the view, which therefore
// have to outlive the measurer.
RunMeasurer::RunMeasurer(const qro_write::Document& document, WriteDocumentView& view)
    : document_(document),
      formats_(document.GetFormatManager()),
      fontSizes_(view.GetFontSizeStorage()),
      runFontsSizes_(view.GetRunFontsSizeStorage()) {}

RunMeasurer::~RunMeasurer() = default;

const RunMeasure& RunMeasurer::Measure(const RunFormatResolver& resolver,
                                       const Circumstances& circumstances) {
    SetKey(resolver, circumstances);
    // Neighbouring characters mostly share a format, so the last record is tried before the map is
    // searched.
    if (!last_ || !(last_->first == key_)) {
        auto found = runs_.find(key_);
        if (found == runs_.end())
            found = runs_.emplace(key_, Resolve(resolver, circumstances)).first;
        // Entries of a std::map stay where they are when others are added. That keeps this pointer
        // valid, and the references handed out earlier.
        last_ = &*found;
    }
    return last_->second;
}

// May write to c.code, so it has to run before the width of the character is taken.
const RunMeasure& RunMeasurer::Measure(const RunFormatResolver& resolver,
                                       const IWriteParagraphReader& reader, int nodeType,
                                       float fontScale, CharInfo& c) {
    Circumstances circumstances{.fontScale = fontScale};
    if (nodeType == qro_text::NODE_SYMBOL) {
        // A symbol needs a run node, as it is dereferenced unchecked. Text without one counts as
        // ordinary text.
        circumstances = ResolveSymbol(*reader.GetRunNode(), fontScale, c);
    } else if (nodeType == qro_text::NODE_TEXT) {
        const qro_text::Node* run = reader.GetRunNode();
        if (run && run->GetUsage() == qro_text::Node::USAGE_MATH) {
            circumstances = ResolveMathText(
                resolver, static_cast<const qro_math::MathTextNode&>(*run), fontScale, c);
        }
    }
    return Measure(resolver, circumstances);
}

RunMeasurer::Circumstances RunMeasurer::ResolveSymbol(const qro_text::Node& run, float fontScale,
                                                      CharInfo& c) const {
    // The reader's node type can be that of a symbol while the run is a field. Only the run's own
    // type tells which cast is right.
    if (run.GetNodeType() == qro_text::NODE_SYMBOL) {
        const auto& symbol = static_cast<const qro_write::SymbolNode&>(run);
        c.code = symbol.GetCharacter();
        return {.symbolFonts = symbol.GetFontIndex(), .fontScale = fontScale};
    }
    const qro_write::Field* field = static_cast<const qro_write::FieldNode&>(run).GetField();
    const std::optional<qro_write::FieldSymbol> symbol =
        field ? qro_write::ReadSymbol(*field) : std::nullopt;
    // Without a symbol in the field the character stays as it was read, in the fonts of the run.
    if (!symbol)
        return {.fontScale = fontScale};
    c.code = symbol->character;
    return {.symbolFonts = RegisterFonts(symbol->font), .fontScale = fontScale};
}

RunMeasurer::Circumstances RunMeasurer::ResolveMathText(const RunFormatResolver& resolver,
                                                        const qro_math::MathTextNode& text,
                                                        float fontScale, CharInfo& c) const {
    using qro_math::MathCharacter;
    const int index = text.GetMathRunFormatIndex();
    const qro_math::MathRunFormat* format =
        index < 0 ? nullptr : formats_.GetMathRunFormats().Get(index);
    // Normal text in an equation is measured like text outside: with its own fonts, bold and
    // italic.
    if (format && format->GetNormalText())
        return {.fontScale = fontScale};
    // The style of the letter may already be part of the character put in here, so the look also
    // decides on bold and italic. Resolve() takes them from there instead of from the format.
    const MathCharacter::Look look = MathCharacter::GetLook(c.code, format, resolver.IsBold());
    c.code = look.character;
    return {.symbolFonts = ResolveMathFonts(resolver),
            .fontScale = fontScale,
            .inEquation = true,
            .bold = look.bold,
            .italic = look.italic};
}

// Equations have a font for the whole document, unless a run names another one.
int RunMeasurer::ResolveMathFonts(const RunFormatResolver& resolver) const {
    using qro_text::RunFonts;
    auto& pool = formats_.GetRunFonts();
    // Looks at the formats of the first group only. A font that comes from another group doesn't
    // keep the run from getting the document's equation font.
    for (const qro_text::RunFormat* format : resolver.GetGroup(0)) {
        if (!format || !format->HasRunFontsIndex())
            continue;
        const RunFonts& fonts = *pool.Get(format->GetRunFontsIndex());
        // A theme font counts as a font of its own, though it has no index to a font yet.
        if (fonts.GetFont(RunFonts::ASCII) >= 0 || fonts.IsThemeFont(RunFonts::ASCII))
            return -1;
    }
    return RegisterFonts(document_.GetMathProperties().mathFont);
}

int RunMeasurer::RegisterFonts(const std::u16string& name) const {
    using qro_text::RunFonts;
    qro_common::FontManager* manager = qro_common::FontManager::instance;
    if (!manager || name.empty())
        return -1;
    // The one font fills all four slots, so the character's type makes no difference to the
    // choice.
    const int font = manager->Register(qro_base::ToUtf8(name));
    return formats_.GetRunFonts().Register(
        RunFonts(font, font, font, font, RunFonts::HINT_DEFAULT, 0));
}

// Records of the pools never change, so their addresses tell formats apart.
void RunMeasurer::SetKey(const RunFormatResolver& resolver, const Circumstances& circumstances) {
    const RunFormatResolver::Formats formats = resolver.GetFormats();
    key_.formats.assign(formats.begin(), formats.end());
    key_.groupSizes.clear();
    // The formats alone are ambiguous: three of them may be grouped as 1 and 2 or as 2 and 1,
    // which can resolve differently.
    for (int depth = 0; depth < resolver.GetGroupCount(); ++depth)
        key_.groupSizes.push_back(static_cast<int>(resolver.GetGroup(depth).size()));
    key_.circumstances = circumstances;
}

// Sizes build on each other. With 12 points, superscript gets 12 * 0.5 = 6, and its small capitals
// 6 * 0.8 = 4.8.
RunMeasure RunMeasurer::Resolve(const RunFormatResolver& resolver,
                                const Circumstances& circumstances) {
    constexpr float SMALL_CAPITALS_SCALE = 0.8f;

    const qro_write_filter::ShownFont font(resolver);
    const bool bold = circumstances.inEquation ? circumstances.bold : font.bold;
    const bool italic = circumstances.inEquation ? circumstances.italic : font.italic;
    float size = font.size * circumstances.fontScale;
    const int fonts = ResolveFonts(resolver, circumstances);

    RunMeasure run;
    // The metrics have to be taken here, before the size shrinks for superscript or subscript.
    run.fonts = &ResolveSize(fonts, size, bold, italic, run.metrics);
    run.verticalAlignment = resolver.GetVertAlign();
    if (run.verticalAlignment != qro_text::RunFormat::BASELINE) {
        size *= RunMeasure::SCRIPT_SCALE;
        // Receives the metrics of the small size, which would otherwise replace those of the full
        // size in the record.
        const RunFontsMetrics* unused = nullptr;
        run.fonts = &ResolveSize(fonts, size, bold, italic, unused);
    }
    // Full capitals win when a format asks for both.
    const bool smallCapitals = !resolver.IsCaps() && resolver.IsSmallCaps();
    run.capitals = smallCapitals || resolver.IsCaps();
    if (smallCapitals) {
        const RunFontsMetrics* unused = nullptr;
        run.smallCapitalFonts =
            &ResolveSize(fonts, size * SMALL_CAPITALS_SCALE, bold, italic, unused);
    }

    run.snapToGrid = resolver.IsSnapToGrid();
    // The format gives a percentage: 150 becomes a factor of 1.5.
    run.scale = static_cast<float>(resolver.GetWidth()) / 100;
    run.spacing = static_cast<float>(resolver.GetSpacing());
    run.emphasisMark = resolver.GetEm();
    run.verticalPosition = resolver.GetPosition();
    run.borderIndex = resolver.GetBorderIndex();
    if (run.borderIndex >= 0)
        run.borderWidth = GetBorderWidth(formats_, run.borderIndex);
    const int languages = resolver.GetRunLanguageIndex(formats_.GetRunLanguages());
    // A run without languages keeps both flags false.
    if (languages >= 0) {
        const qro_common::RunLanguage& language = *formats_.GetRunLanguages().Get(languages);
        run.isChineseOrJapanese = IsChineseOrJapanese(language.GetEastAsian());
        run.isTurkish = IsTurkish(language.GetLatin());
    }
    return run;
}

int RunMeasurer::ResolveFonts(const RunFormatResolver& resolver,
                              const Circumstances& circumstances) {
    auto& pool = formats_.GetRunFonts();
    // An index outside the pool, such as -1, leads back to the fonts of the format.
    const bool hasSymbolFonts =
        circumstances.symbolFonts >= 0 && circumstances.symbolFonts < pool.GetSize();
    return hasSymbolFonts ? circumstances.symbolFonts : resolver.GetFontIndex(pool);
}

const RunFontsSize& RunMeasurer::ResolveSize(int fonts, float size, bool bold, bool italic,
                                             const RunFontsMetrics*& metrics) {
    const int index = TextUtils::GetRunFontsSizeIndex(
        runFontsSizes_, fontSizes_, formats_.GetRunFonts(), fonts, size, bold, italic);
    const RunFontsSize& sizes = runFontsSizes_.Get(index);
    metrics = runFontsSizes_.GetRunFontsMetrics(index);
    // Metrics are worked out once for each entry of the storage. The measuring object has to be
    // set to these fonts first, as its answer concerns the ones it was given last.
    if (!metrics) {
        measureInfo_.SetRunFontsSize(fontSizes_, sizes);
        metrics = &runFontsSizes_.AddRunFontsMetrics(index, measureInfo_.GetRunFontsMetrics());
    }
    return sizes;
}

// The order of the tests matters: a character with a glyph of its own skips the first one, so a
// shaped accent keeps the width of its glyph.
float RunMeasurer::GetCharacterWidth(const RunMeasure& run, const CharInfo& c) {
    if (c.glyph < 0 && (TextMeasure::IsAccent(c.code) || TextMeasure::IsInvisible(c.code)))
        return 0;
    // Small capitals concern only characters that the mapping changes. In "Ab" the b becomes a
    // smaller B, while the A keeps the full size.
    if (const uint32_t capital = run.MapCase(c.code); capital != c.code) {
        CharInfo shown = c;
        shown.code = capital;
        return GetWidth(run.smallCapitalFonts ? *run.smallCapitalFonts : *run.fonts, shown);
    }
    return GetWidth(*run.fonts, c);
}

float RunMeasurer::GetCharacterWidth(const RunMeasure& run, char16_t c) {
    CharInfo info;
    info.code = c;
    // The table also holds flags, such as that of digits, which the mask takes away.
    info.charType = qro_base::CharacterType::charTypes[c] & qro_base::CharacterType::TYPE_MASK;
    return GetCharacterWidth(run, info);
}

float RunMeasurer::GetWidth(const RunFontsSize& fonts, const CharInfo& c) {
    if (c.glyph >= 0) {
        constexpr float TWIPS_PER_POINT = 20;
        // Glyph metrics are hundredths of the font size. An advance of 50 at 12 points gives 0.5 *
        // 12 * 20 = 120 twips.
        return c.glyphMetrics[2] / 100 * fonts.GetSize() * TWIPS_PER_POINT;
    }
    const float width = TextUtils::GetCharacterWidth(fonts, fontSizes_, c);
    // A width that isn't positive means that the storage has no answer, and the character is
    // measured.
    if (width > 0)
        return width;
    // Setting the fonts again is spared as long as characters of the same fonts follow each other.
    if (measureInfo_.GetRunFontsSize() != &fonts)
        measureInfo_.SetRunFontsSize(fontSizes_, fonts);
    return TextUtils::GetCharacterWidth(measureInfo_, fontSizes_, c);
}

}  // namespace qro_write_ctrl

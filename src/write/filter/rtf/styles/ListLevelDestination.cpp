/*
 * Reads one level of a list into a NumberingFormat and hands it to the ListLevelOwner around it.
 * LevelText collects the text of the level and the places of its numbers from groups inside the
 * level, so both are there when OnEnd puts them together. Formatting words go into the text state,
 * from which OnEnd takes the run and paragraph formats. The bullet font has to be settled before
 * that, because it changes the same state.
 */
#include "write/filter/rtf/styles/ListLevelDestination.h"

#include <algorithm>
#include <limits>

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/TextCollector.h"
#include "write/filter/rtf/formats/FontTableDestination.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/styles/ListLevelOwner.h"
#include "write/model/Document.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_text::NumberingFormat;

namespace {

// Of \leveltext and \levelnumbers, which end with a semicolon.
class LevelText final : public TextCollector {
public:
    LevelText(RTFContext& context, ListLevelDestination& level, std::u16string& target)
        : TextCollector(context), level_(level), target_(target) {}

    // Some words about the level stand before its text.
    void OnWord(const ControlWord& word) override { level_.OnWord(word); }

private:
    // Cuts at the last semicolon, so one that belongs to the text stays: "a;b;" gives "a;b".
    // Without any, rfind returns npos and the whole text is kept.
    void OnWholeText(std::u16string& text) override { target_ = text.substr(0, text.rfind(u';')); }

    // Both refer into the level around this group, which therefore has to outlive it.
    ListLevelDestination& level_;
    std::u16string& target_;
};

// Numbers beyond 16 bits stop at the limit instead of wrapping round: 40000 becomes 32767.
int16_t ToShort(int value) {
    using Limits = std::numeric_limits<int16_t>;
    return static_cast<int16_t>(std::clamp<int>(value, Limits::min(), Limits::max()));
}

}  // namespace

std::unique_ptr<Destination> ListLevelDestination::Make(RTFContext& context, const ControlWord&) {
    // Without an open ListLevelOwner there is nobody to take the level, and the result is null.
    auto* owner = context.FindDestination<ListLevelOwner>();
    return owner ? std::make_unique<ListLevelDestination>(context, *owner) : nullptr;
}

std::unique_ptr<Destination> ListLevelDestination::MakeText(RTFContext& context,
                                                            const ControlWord& word) {
    auto* level = context.FindDestination<ListLevelDestination>();
    if (!level)
        return nullptr;
    // \leveltext fills text_, and any other word that leads here fills placeholders_.
    return std::make_unique<LevelText>(
        context, *level, word.word == RTFWord::LEVELTEXT ? level->text_ : level->placeholders_);
}

ListLevelDestination::ListLevelDestination(RTFContext& context, ListLevelOwner& owner)
    : Destination(context), owner_(owner) {
    format_.Reset();
    // What the level doesn't say comes from the text that it numbers.
    context.GetState() = {};
}

// LevelText passes its words on to this method too, so they count as if they stood directly in the
// level.
void ListLevelDestination::OnWord(const ControlWord& word) {
    constexpr uint8_t SUFFIXES[] = {NumberingFormat::SUFFIX_TAB, NumberingFormat::SUFFIX_SPACE,
                                    NumberingFormat::SUFFIX_NOTHING};
    switch (word.word) {
        case RTFWord::LEVELNFC:
        case RTFWord::LEVELNFCN:
            // A negative number, or one from FORMAT_NONE on, gives a level without a number.
            format_.SetNumberFormat(word.value >= 0 && word.value < NumberingFormat::FORMAT_NONE
                                        ? word.value
                                        : NumberingFormat::FORMAT_NONE);
            return;
        case RTFWord::LEVELJC:
        case RTFWord::LEVELJCN:
            // Only 1 and 2 are taken over; everything else becomes 0.
            format_.SetJustification(
                word.value == 1 || word.value == 2 ? static_cast<uint8_t>(word.value) : 0);
            return;
        case RTFWord::LEVELFOLLOW:
            // Checked before it serves as an index. Any other number leaves the suffix alone.
            if (word.value >= 0 && word.value < std::ssize(SUFFIXES))
                format_.SetSuffix(SUFFIXES[word.value]);
            return;
        case RTFWord::LEVELSTARTAT:
            format_.SetStart(word.value);
            return;
        case RTFWord::LEVELLEGAL:
            format_.SetLegal(word.value == 1);
            return;
        case RTFWord::LVLTENTATIVE:
            format_.SetTentative(true);
            return;
        case RTFWord::LEVELPICTURE:
            format_.SetPictureBulletId(ToShort(word.value));
            return;
        case RTFWord::LEVELTEMPLATEID:
            format_.SetTemplateCode(static_cast<uint32_t>(word.value));
            return;
        case RTFWord::LEVELSPACE:
            format_.GetLegacy().SetLegacySpace(ToShort(word.value));
            return;
        case RTFWord::LEVELINDENT:
            format_.GetLegacy().SetLegacyIndent(ToShort(word.value));
            return;
        case RTFWord::LEVELOLD:
            format_.GetLegacy().SetLegacy(word.value == 1);
            return;
        default:
            // What isn't about the level itself formats its number, and waits in the text state
            // for OnEnd.
            ApplyFormatWord(word, GetContext());
    }
}

void ListLevelDestination::OnEnd() {
    // A state in which nothing is said, as the counterpart for both formats below.
    static const TextState NOTHING;
    format_.SetLevelText(MakeLevelText());
    // Must come before the run format is made, as it may put another font into the state.
    FindBulletFont(format_.GetLevelText());
    RTFContext& context = GetContext();
    const FormatBuilder& formats = context.GetFormats();
    const TextState& state = context.GetState();
    format_.SetRunFormatIndex(formats.GetStyleRunFormat(*state.characters, *NOTHING.characters));
    format_.SetParagraphFormatIndex(
        formats.GetStyleParagraphFormat(*state.paragraph, *NOTHING.paragraph));
    if (const auto* style =
            context.GetStyles().Find(state.paragraph->style, qro_write::Style::PARAGRAPH))
        format_.SetStyleIndex(style->index);
    // In ListDestination this is still the index of this very level, because only SetLevel below
    // moves the count on.
    format_.SetRestartLimit(owner_.GetLevel());

    const auto& numbering = context.GetDocument().GetNumberingManager();
    // Registered after the last setter, so that the index stands for the finished format.
    owner_.SetLevel(format_, numbering.GetNumberingFormats().Register(format_));
}

void ListLevelDestination::FindBulletFont(std::u16string_view text) {
    using qro_text::RunFonts;
    constexpr char16_t SYMBOL_BULLET = 0xF0B7;
    // Symbol fonts have their characters in this part of the private use area, where other fonts
    // have no fitting glyphs.
    const auto isSymbol = [](char16_t unit) { return unit >= 0xF000 && unit <= 0xF0FF; };
    const auto symbol = std::ranges::find_if(text, isSymbol);
    RTFContext& context = GetContext();
    const int font = context.GetState().characters->lastFont;
    // Nothing to do without a symbol, without a font number, or if the font table knows the font
    // already.
    if (symbol == text.end() || font < 0 || context.GetFonts().GetIndex(font) >= 0)
        return;
    // The file uses a number that it hasn't declared. The first symbol decides on the font: the
    // bullet gets Symbol, all others Wingdings.
    FontTableDestination::AddFont(context, font,
                                  *symbol == SYMBOL_BULLET ? u"Symbol" : u"Wingdings");
    CharacterState& characters = context.GetState().characters.Change();
    for (const auto slot : {RunFonts::ASCII, RunFonts::H_ANSI, RunFonts::EAST_ASIA})
        characters.fonts[slot] = font;
}

std::u16string ListLevelDestination::MakeLevelText() const {
    std::u16string text;
    // Place 0 holds the length of the text in RTF, so the text starts at 1, and \levelnumbers
    // counts the same way. With the units 2, 0, "." and the placeholder 1, the result is "%1.".
    for (size_t place = 1; place < text_.size(); ++place) {
        const char16_t unit = text_[place];
        // Smaller units are indexes of levels, written from 1 on, so 0 becomes "%1". One whose
        // place isn't among the placeholders is left out.
        if (unit >= qro_write::NumberingDef::LEVEL_COUNT)
            text += unit;
        else if (placeholders_.find(static_cast<char16_t>(place)) != placeholders_.npos)
            text += {u'%', static_cast<char16_t>(u'1' + unit)};
    }
    return text;
}

}  // namespace qro_write_filter

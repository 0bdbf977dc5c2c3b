/*
 * Applies the control words that format characters to the current text state. ApplyCharacterWord
 * looks a word up in a table of handlers, each of which changes one part of the character state;
 * \plain, \chbrdr and the words about border lines are handled apart. Many handlers depend on
 * words that came earlier: the font slot, the script and the direction decide which font or size a
 * later word sets. Values that make no sense mostly leave the state alone.
 */
#include <cstdlib>

#include "base/Saturate.h"
#include "common/RunLanguage.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/formats/WordHandlers.h"
#include "write/filter/rtf/story/RTFStory.h"

namespace qro_write_filter {

namespace {

using qro_common::RunLanguage;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::Underline;
using qro_write::Shade;
using State = CharacterState;
using Do = WordHandlers<State>;

// Sizes come in half points and are kept in points: 25 becomes 12.5. Zero, negative numbers and
// those above 3276 leave the earlier size in place.
template <float State::*PROPERTY>
void SetSize(State& state, const ControlWord& word, RTFContext&) {
    constexpr int LARGEST = 2 * 1638;
    if (word.value > 0 && word.value <= LARGEST)
        state.*PROPERTY = static_cast<float>(word.value) / 2;
}

// Whether words about "associated" text mean East Asian letters. Formats have no looks of their own
// for these; programs that write them so put them into runs of their own.
bool IsEastAsian(const State& state) {
    return state.fontSlot == State::EAST_ASIAN && !state.complexScript;
}

// Where the size goes depends on the words before it: behind \dbch it is the ordinary size, unless
// the script is complex, and otherwise the complex one.
void SetAssociatedSize(State& state, const ControlWord& word, RTFContext& context) {
    if (IsEastAsian(state))
        SetSize<&State::size>(state, word, context);
    else
        SetSize<&State::sizeCs>(state, word, context);
}

// Makes the same choice as SetAssociatedSize, for properties that are on or off.
template <bool State::*PROPERTY, bool State::*COMPLEX_PROPERTY>
void SwitchAssociated(State& state, const ControlWord& word, RTFContext&) {
    state.*(IsEastAsian(state) ? PROPERTY : COMPLEX_PROPERTY) = word.IsOn();
}

// Sets the script along with the direction. An \fcs that follows can still change the script
// alone, so the order of the two words matters.
template <bool RIGHT_TO_LEFT>
void SetDirection(State& state, const ControlWord&, RTFContext&) {
    state.rightToLeft = RIGHT_TO_LEFT;
    state.complexScript = RIGHT_TO_LEFT;
}

// Complex script has a single slot of its own and leaves the other three alone. Otherwise ALL
// fills those three, and a narrower slot, as chosen by \loch, \hich or \dbch, fills just one.
void SetFontSlots(State& state, int font) {
    if (state.complexScript) {
        state.fonts[RunFonts::CS] = font;
        return;
    }
    if (state.fontSlot == State::ALL || state.fontSlot == State::ASCII)
        state.fonts[RunFonts::ASCII] = font;
    if (state.fontSlot == State::ALL || state.fontSlot == State::HIGH_ANSI)
        state.fonts[RunFonts::H_ANSI] = font;
    if (state.fontSlot == State::ALL || state.fontSlot == State::EAST_ASIAN)
        state.fonts[RunFonts::EAST_ASIA] = font;
}

// Serves \f and \af. The number is remembered even if the font table doesn't know it, but an \af
// outside complex script isn't remembered.
void SetFont(State& state, const ControlWord& word, RTFContext& context) {
    if (state.complexScript)
        state.lastFontCs = word.value;
    else if (word.word == RTFWord::F)
        state.lastFont = word.value;
    // An unknown font must not get into the slots, so they keep what they had.
    if (context.GetFonts().GetIndex(word.value) >= 0)
        SetFontSlots(state, word.value);
}

void SetHighlight(State& state, const ControlWord& word, RTFContext& context) {
    state.highlight = context.GetColors().FindHighlight(word.value).value_or(state.highlight);
}

void SetColor(State& state, const ControlWord& word, RTFContext& context) {
    state.color = context.GetColors().Find(word.value).value_or(state.color);
}

void SwitchUnderline(State& state, const ControlWord& word, RTFContext&) {
    state.underline.SetType(word.IsOn() ? Underline::SINGLE : Underline::NONE);
}

template <int TYPE>
void SetUnderline(State& state, const ControlWord&, RTFContext&) {
    state.underline.SetType(TYPE);
}

void ResetUnderline(State& state, const ControlWord&, RTFContext&) {
    state.underline = Underline();
}

void SetUnderlineColor(State& state, const ControlWord& word, RTFContext& context) {
    if (const auto color = context.GetColors().Find(word.value))
        state.underline.SetColor(*color);
}

void Lower(State& state, const ControlWord& word, RTFContext&) {
    constexpr int TWIPS_PER_HALF_POINT = 10;
    // The position is kept in twips, negative below the line: both 6 and -6 give -60. The number
    // becomes a double before abs, as the smallest int has no positive counterpart, and the
    // product is saturated because it may not fit an int.
    state.position =
        qro_base::SaturateToInt(-std::abs(static_cast<double>(word.value)) * TWIPS_PER_HALF_POINT);
}

// The number in the file is an index here, and the state has its own numbering: 1 becomes 2, and 3
// becomes 6. Numbers outside the array leave the effect unchanged.
void SetEffect(State& state, const ControlWord& word, RTFContext&) {
    constexpr int EFFECTS[] = {0, 2, 1, 6, 3, 4, 5, 0, 0};
    if (word.value >= 0 && word.value < static_cast<int>(std::size(EFFECTS)))
        state.effect = EFFECTS[word.value];
}

// Arabic and Hebrew.
constexpr bool IsComplexLanguage(int language) {
    // The low 10 bits of a language identifier are the language, the rest is the region. So 0x0401
    // and 0x0801 both give 0x01, while 0x0409 gives 0x09 and isn't complex.
    const int primary = language & 0x3FF;
    return primary == 0x01 || primary == 0x0D;
}

// An Arabic or Hebrew language goes to the complex slot even though the word is the plain \lang:
// 1025 is 0x0401 and goes there, 1033 is 0x0409 and goes to the Latin one.
void SetLanguage(State& state, const ControlWord& word, RTFContext&) {
    const auto script =
        IsComplexLanguage(word.value) ? RunLanguage::COMPLEX_SCRIPT : RunLanguage::LATIN;
    state.languages[script] = static_cast<uint16_t>(word.value);
}

void SetEastAsianLanguage(State& state, const ControlWord& word, RTFContext&) {
    state.languages[RunLanguage::EAST_ASIAN] = static_cast<uint16_t>(word.value);
}

// Other languages are ignored here, so the complex slot can't get a Latin one from \alang.
void SetComplexLanguage(State& state, const ControlWord& word, RTFContext&) {
    if (IsComplexLanguage(word.value))
        state.languages[RunLanguage::COMPLEX_SCRIPT] = static_cast<uint16_t>(word.value);
}

// Whether it comes in front of all that the file says about the text.
constexpr bool IsBeforeAll(const ControlWord& word) {
    return word.first == RTFWord::UNKNOWN || word.previous == RTFWord::REVDTTM;
}

// Some programs say so of living text, too, when only the mark of its paragraph was deleted. Then
// it comes last, behind the direction or the script of the text, which they don't number.
constexpr bool IsOfMark(const ControlWord& word) {
    // With \rtlch first and \fcs second, the word is about the text. With \rtlch first and
    // something else second, it is about the mark, unless \revdttm stands right before it.
    switch (word.first) {
        case RTFWord::LOCH:
        case RTFWord::HICH:
        case RTFWord::DBCH:
        case RTFWord::LTRCH:
        case RTFWord::RTLCH:
        case RTFWord::REVISED:
            return word.second != RTFWord::FCS && !IsBeforeAll(word);
        default:
            return false;
    }
}

void SetDeleted(State& state, const ControlWord& word, RTFContext& context) {
    // Comes before the return below, so the doubtful text is dropped even when the word itself is
    // then ignored.
    context.GetStory().DropDoubtfulText();
    // Only a word that turns deletion on can be about the mark; \deleted0 always takes effect.
    if (word.IsOn() && IsOfMark(word))
        return;
    state.deleted = word.IsOn();
    // Stays true only until the next word from the table, since ApplyCharacterWord clears it
    // before it calls a handler.
    state.isOnlyDeleted = word.IsOn() && IsBeforeAll(word);
}

// Words about border lines are missing here on purpose, as they may belong to something other than
// characters. Words in the table count as handled even if their handler does nothing, like the one
// for \webhidden.
constexpr WordTable<Do::Handler> WORDS({
    {RTFWord::B, Do::Switch<&State::bold>},
    {RTFWord::AB, SwitchAssociated<&State::bold, &State::boldCs>},
    {RTFWord::I, Do::Switch<&State::italic>},
    {RTFWord::AI, SwitchAssociated<&State::italic, &State::italicCs>},
    {RTFWord::CAPS, Do::Switch<&State::caps>},
    {RTFWord::SCAPS, Do::Switch<&State::smallCaps>},
    {RTFWord::STRIKE, Do::Switch<&State::strike>},
    {RTFWord::STRIKED, Do::Switch<&State::doubleStrike>},
    {RTFWord::OUTL, Do::Switch<&State::outline>},
    {RTFWord::SHAD, Do::Switch<&State::shadow>},
    {RTFWord::EMBO, Do::Switch<&State::emboss>},
    {RTFWord::IMPR, Do::Switch<&State::imprint>},
    {RTFWord::V, Do::Switch<&State::hidden>},
    {RTFWord::CGRID, Do::Switch<&State::snapToGrid>},
    {RTFWord::NOPROOF, Do::Switch<&State::noProof>},
    {RTFWord::WEBHIDDEN, Do::Ignore},
    {RTFWord::DELETED, SetDeleted},
    {RTFWord::MVF, Do::Switch<&State::movedAway>},

    {RTFWord::CF, SetColor},
    {RTFWord::HIGHLIGHT, SetHighlight},
    {RTFWord::FS, SetSize<&State::size>},
    {RTFWord::AFS, SetAssociatedSize},
    {RTFWord::SUPER, Do::Set<&State::verticalAlign, RunFormat::SUPERSCRIPT>},
    {RTFWord::SUB, Do::Set<&State::verticalAlign, RunFormat::SUBSCRIPT>},
    {RTFWord::NOSUPERSUB, Do::Set<&State::verticalAlign, RunFormat::BASELINE>},
    {RTFWord::UP, Do::SetNumber<&State::position, 10>},  // half points
    {RTFWord::DN, Lower},
    {RTFWord::EXPND, Do::SetNumber<&State::spacing, 5>},  // quarters of a point
    {RTFWord::EXPNDTW, Do::SetNumber<&State::spacing>},
    {RTFWord::CHARSCALEX, Do::SetNumber<&State::width>},
    {RTFWord::KERNING, Do::SetNumber<&State::kerning, 2>},  // half points
    {RTFWord::ANIMTEXT, SetEffect},
    {RTFWord::ACCNONE, Do::Set<&State::emphasis, 0>},
    {RTFWord::ACCDOT, Do::Set<&State::emphasis, 1>},
    {RTFWord::ACCCOMMA, Do::Set<&State::emphasis, 2>},
    {RTFWord::CS, Do::SetNumber<&State::style>},

    {RTFWord::F, SetFont},
    {RTFWord::AF, SetFont},
    {RTFWord::LOCH, Do::Set<&State::fontSlot, State::ASCII>},
    {RTFWord::HICH, Do::Set<&State::fontSlot, State::HIGH_ANSI>},
    {RTFWord::DBCH, Do::Set<&State::fontSlot, State::EAST_ASIAN>},
    {RTFWord::LTRCH, SetDirection<false>},
    {RTFWord::RTLCH, SetDirection<true>},
    {RTFWord::FCS, Do::Switch<&State::complexScript>},
    {RTFWord::LANG, SetLanguage},
    {RTFWord::LANGFE, SetEastAsianLanguage},
    {RTFWord::ALANG, SetComplexLanguage},

    {RTFWord::UL, SwitchUnderline},
    {RTFWord::ULC, SetUnderlineColor},
    {RTFWord::ULNONE, ResetUnderline},
    {RTFWord::ULW, SetUnderline<Underline::WORDS>},
    {RTFWord::ULDB, SetUnderline<Underline::DOUBLE>},
    {RTFWord::ULTH, SetUnderline<Underline::THICK>},
    {RTFWord::ULD, SetUnderline<Underline::DOTTED>},
    {RTFWord::ULTHD, SetUnderline<Underline::DOTTED_HEAVY>},
    {RTFWord::ULDASH, SetUnderline<Underline::DASH>},
    {RTFWord::ULTHDASH, SetUnderline<Underline::DASHED_HEAVY>},
    {RTFWord::ULLDASH, SetUnderline<Underline::DASH_LONG>},
    {RTFWord::ULTHLDASH, SetUnderline<Underline::DASH_LONG_HEAVY>},
    {RTFWord::ULDASHD, SetUnderline<Underline::DOT_DASH>},
    {RTFWord::ULTHDASHD, SetUnderline<Underline::DASH_DOT_HEAVY>},
    {RTFWord::ULDASHDD, SetUnderline<Underline::DOT_DOT_DASH>},
    {RTFWord::ULTHDASHDD, SetUnderline<Underline::DASH_DOT_DOT_HEAVY>},
    {RTFWord::ULWAVE, SetUnderline<Underline::WAVE>},
    {RTFWord::ULHWAVE, SetUnderline<Underline::WAVY_HEAVY>},
    {RTFWord::ULULDBWAVE, SetUnderline<Underline::WAVY_DOUBLE>},

    {RTFWord::CHSHDNG, Do::SetPercentPattern},
    {RTFWord::CHCBPAT, Do::SetFill},
    {RTFWord::CHCFPAT, Do::SetPatternColor},
    {RTFWord::CHBGDKHORIZ, Do::SetPattern<Shade::HORIZONTAL_STRIPE>},
    {RTFWord::CHBGDKVERT, Do::SetPattern<Shade::VERTICAL_STRIPE>},
    {RTFWord::CHBGDKFDIAG, Do::SetPattern<Shade::REVERSE_DIAGONAL_STRIPE>},
    {RTFWord::CHBGDKBDIAG, Do::SetPattern<Shade::DIAGONAL_STRIPE>},
    {RTFWord::CHBGDKCROSS, Do::SetPattern<Shade::HORIZONTAL_CROSS>},
    {RTFWord::CHBGDKDCROSS, Do::SetPattern<Shade::DIAGONAL_CROSS>},
    {RTFWord::CHBGHORIZ, Do::SetPattern<Shade::THIN_HORIZONTAL_STRIPE>},
    {RTFWord::CHBGVERT, Do::SetPattern<Shade::THIN_VERTICAL_STRIPE>},
    {RTFWord::CHBGFDIAG, Do::SetPattern<Shade::THIN_REVERSE_DIAGONAL_STRIPE>},
    {RTFWord::CHBGBDIAG, Do::SetPattern<Shade::THIN_DIAGONAL_STRIPE>},
    {RTFWord::CHBGCROSS, Do::SetPattern<Shade::THIN_HORIZONTAL_CROSS>},
    {RTFWord::CHBGDCROSS, Do::SetPattern<Shade::THIN_DIAGONAL_CROSS>},
});

}  // namespace

// Returns whether the word was one for characters. False leaves the state untouched, so the word
// can still be taken as something else.
bool ApplyCharacterWord(const ControlWord& word, RTFContext& context) {
    TextState& state = context.GetState();
    if (const auto handler = WORDS.Find(word.word)) {
        CharacterState& characters = state.characters.Change();
        // Has to stand before the call, because SetDeleted may set it again. After a leading
        // \deleted it is true; a \b behind that makes it false, while the text stays deleted.
        characters.isOnlyDeleted = false;
        handler(characters, word, context);
        return true;
    }
    switch (word.word) {
        case RTFWord::PLAIN:
            // Replaces all character formatting at once, deletion and borders included, by the
            // defaults of the document.
            state.characters = context.GetDefaults().characters;
            return true;
        case RTFWord::CHBRDR:
            state.characters.Change().borders.SelectBox();
            // Border words that follow are now for characters: in \chbrdr\brdrs\brdrw10 the last
            // two come to the default case below and change all four lines.
            state.borderOwner = TextState::CHARACTERS;
            return true;
        default:
            // The same words describe borders of other owners as well. They are taken here only
            // while characters own them, and refused otherwise.
            if (state.borderOwner != TextState::CHARACTERS || !BorderSet::Describes(word.word))
                return false;
            state.characters.Change().borders.Apply(word, context.GetColors());
            return true;
    }
}

}  // namespace qro_write_filter

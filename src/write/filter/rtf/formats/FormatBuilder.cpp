/*
 * Turns the state of runs and paragraphs into formats that hold only what differs from the styles
 * beneath them. For text, it first works out what the styles alone would give, then compares the
 * state with that and registers the difference in the document's tables. Larger properties such as
 * fonts, borders and tabs get tables of their own, and the format keeps their indexes. Throughout,
 * the index -1 stands for nothing to say, so equal states leave no trace.
 */
#include "write/filter/rtf/formats/FormatBuilder.h"

#include <algorithm>
#include <limits>
#include <type_traits>

#include "common/JCValue.h"
#include "common/RunLanguage.h"
#include "write/filter/rtf/formats/FontTable.h"
#include "write/filter/rtf/styles/StyleTable.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingDef.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/NumberingRef.h"

namespace qro_write_filter {

namespace {

using qro_common::JCValue;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_write::Tab;
using qro_write::Tabs;
using qro_write::TabValue;

// The properties of runs that are plain values, and where formats keep them.
template <typename Visitor>
void ForEachRunProperty(Visitor&& visit) {
    using State = CharacterState;
    // Each pair joins a field of the state to its setter. A property listed here takes part in
    // laying styles over each other, in inheriting and in making formats, so those steps can't
    // drift apart. Underline, shade, borders, fonts and languages need more than a setter and are
    // handled by name.
    visit(&State::bold, &RunFormat::SetBold);
    visit(&State::boldCs, &RunFormat::SetBoldCs);
    visit(&State::italic, &RunFormat::SetItalic);
    visit(&State::italicCs, &RunFormat::SetItalicCs);
    visit(&State::caps, &RunFormat::SetCaps);
    visit(&State::smallCaps, &RunFormat::SetSmallCaps);
    visit(&State::strike, &RunFormat::SetStrike);
    visit(&State::doubleStrike, &RunFormat::SetDoubleStrike);
    visit(&State::outline, &RunFormat::SetOutline);
    visit(&State::shadow, &RunFormat::SetShadow);
    visit(&State::emboss, &RunFormat::SetEmboss);
    visit(&State::imprint, &RunFormat::SetImprint);
    visit(&State::hidden, &RunFormat::SetVanish);
    visit(&State::noProof, &RunFormat::SetNoProof);
    visit(&State::snapToGrid, &RunFormat::SetSnapToGrid);
    visit(&State::rightToLeft, &RunFormat::SetRtl);
    visit(&State::size, &RunFormat::SetSize);
    visit(&State::sizeCs, &RunFormat::SetSizeCs);
    visit(&State::spacing, &RunFormat::SetSpacing);
    visit(&State::width, &RunFormat::SetWidth);
    visit(&State::kerning, &RunFormat::SetKern);
    visit(&State::position, &RunFormat::SetPosition);
    visit(&State::highlight, &RunFormat::SetHightlightColor);
    visit(&State::effect, &RunFormat::SetEffect);
    visit(&State::emphasis, &RunFormat::SetEm);
    visit(&State::verticalAlign, &RunFormat::SetVertAlign);
    visit(&State::color, &RunFormat::SetColor);
}

template <typename Visitor>
void ForEachParagraphProperty(Visitor&& visit) {
    using State = ParagraphState;
    // Holds only what can be compared and stored as it is. Alignment, shade, frame, tabs, borders
    // and lists follow in MakeParagraphFormat.
    visit(&State::textAlign, &ParagraphFormat::SetTextAlign);
    visit(&State::left, &ParagraphFormat::SetLeft);
    visit(&State::right, &ParagraphFormat::SetRight);
    visit(&State::firstLine, &ParagraphFormat::SetFirstLine);
    visit(&State::leftChars, &ParagraphFormat::SetLeftChars);
    visit(&State::rightChars, &ParagraphFormat::SetRightChars);
    visit(&State::firstLineChars, &ParagraphFormat::SetFirstLineChars);
    visit(&State::before, &ParagraphFormat::SetSpacingBefore);
    visit(&State::after, &ParagraphFormat::SetSpacingAfter);
    visit(&State::beforeAuto, &ParagraphFormat::SetSpacingBeforeAuto);
    visit(&State::afterAuto, &ParagraphFormat::SetSpacingAfterAuto);
    visit(&State::line, &ParagraphFormat::SetSpacingLine);
    visit(&State::lineRule, &ParagraphFormat::SetSpacingRule);
    visit(&State::outlineLevel, &ParagraphFormat::SetOutlineLevel);
    visit(&State::rightToLeft, &ParagraphFormat::SetBidi);
    visit(&State::adjustRightIndent, &ParagraphFormat::SetAdjustRightIndent);
    visit(&State::contextualSpacing, &ParagraphFormat::SetContextualSpacing);
    visit(&State::widowControl, &ParagraphFormat::SetWidowControl);
    visit(&State::keepLines, &ParagraphFormat::SetKeepLines);
    visit(&State::keepNext, &ParagraphFormat::SetKeepNext);
    visit(&State::pageBreakBefore, &ParagraphFormat::SetPageBreakBefore);
    visit(&State::noHyphenation, &ParagraphFormat::SetSupressAutoHypens);
    visit(&State::noLineNumbers, &ParagraphFormat::SetSupressLineNumbers);
    visit(&State::noOverlap, &ParagraphFormat::SetSupressOverlap);
    visit(&State::wordWrap, &ParagraphFormat::SetWordWrap);
    visit(&State::snapToGrid, &ParagraphFormat::SetSnapToGrid);
    visit(&State::spaceLatin, &ParagraphFormat::SetAutoSpaceDE);
    visit(&State::spaceDigits, &ParagraphFormat::SetAutoSpaceDN);
}

// Documents mirror it in right-to-left paragraphs.
int GetLogicalAlign(const ParagraphState& state) {
    // Without an alignment the result is the same in both directions: nothing is mirrored.
    if (!state.align)
        return JCValue::LEFT;
    // Subtracting from the sum of both sides swaps them: left gives right and right gives left.
    // Centred and other values pass unchanged.
    const bool isSide = *state.align == JCValue::LEFT || *state.align == JCValue::RIGHT;
    return isSide && state.rightToLeft ? JCValue::LEFT + JCValue::RIGHT - *state.align
                                       : *state.align;
}

// Passes a value to a format that may have less room for it.
template <typename Format, typename Stored, typename Value>
void Store(Format& format, void (Format::*setter)(Stored), const Value& value) {
    // Compares in 64 bits, so that the limits of each stored type fit. For a signed 16-bit setter,
    // 40000 becomes 32767, where a plain cast would wrap to -25536. Values of types other than int
    // go through as they are.
    if constexpr (std::is_same_v<Value, int>) {
        using Limits = std::numeric_limits<Stored>;
        (format.*setter)(static_cast<Stored>(
            std::clamp<int64_t>(value, int64_t{Limits::min()}, int64_t{Limits::max()})));
    } else {
        (format.*setter)(value);
    }
}

// Puts a character style over the style of its paragraph. It says only what differs from the
// default state. What both styles switch on is off, as the document resolves it.
void AddCharacterStyle(CharacterState& below, const CharacterState& style) {
    static const CharacterState DEFAULTS;
    // A value equal to the default counts as not given and leaves the one below in place.
    const auto add = [&](auto property) {
        if (!(style.*property == DEFAULTS.*property))
            below.*property = style.*property;
    };
    ForEachRunProperty([&](auto property, auto setter) {
        // The parameter type of the setter picks the rule. Those that take an int are switches: on
        // over on gives off, on over off gives on. The result is only whether the two differ, so a
        // measure with such a setter would lose its value here.
        if constexpr (std::is_same_v<decltype(setter), void (RunFormat::*)(int)>)
            below.*property = below.*property != style.*property;
        else
            add(property);
    });
    add(&CharacterState::underline);
    add(&CharacterState::shade);
    add(&CharacterState::borders);
    for (size_t slot = 0; slot < below.fonts.size(); ++slot) {
        // Negative means that the style names no font for this slot.
        if (style.fonts[slot] >= 0)
            below.fonts[slot] = style.fonts[slot];
    }
    for (size_t script = 0; script < below.languages.size(); ++script) {
        // 0 means no language, so the one below stays.
        if (style.languages[script] != 0)
            below.languages[script] = style.languages[script];
    }
}

// The tab stops that differ, with those taken away that are only below.
Tabs GetTabChanges(const Tabs& tabs, const Tabs& below) {
    // Compares whole stops, while the next helper compares positions alone. The two passes below
    // need both.
    const auto contains = [](const Tabs& stops, const Tab& tab) {
        return std::ranges::find(stops, tab) != stops.end();
    };
    const auto hasPosition = [](const Tabs& stops, const Tab& tab) {
        return std::ranges::find(stops, tab.GetPosition(), &Tab::GetPosition) != stops.end();
    };
    Tabs changes;
    // A stop that has the position of one below but differs otherwise is added and so replaces it.
    for (const Tab& tab : tabs) {
        if (!contains(below, tab))
            changes.AddTab(tab);
    }
    // Only a position that is gone gets a clearing stop. If below has stops at 720 and 1440 and
    // the paragraph has only a changed one at 720, the result is the new 720 and a clearing stop
    // at 1440. Clearing 720 as well would work against the stop just added.
    for (const Tab& tab : below) {
        if (!hasPosition(tabs, tab))
            changes.AddTab({TabValue::CLEAR, tab.GetPosition(), TabValue::NONE});
    }
    return changes;
}

}  // namespace

FormatBuilder::FormatBuilder(const qro_write::Document& document, const FontTable& fonts,
                             const StyleTable& styles, const ListNumbers& lists)
    : formats_(document.GetFormatManager()),
      numbering_(document.GetNumberingManager()),
      fonts_(fonts),
      styles_(styles),
      lists_(lists) {}

// The order matters: the paragraph style comes first, the character style goes over it, and the
// run is compared with the outcome. If both styles are bold, they give not bold together, so a run
// that is bold must say so itself, and one that is not says nothing.
int FormatBuilder::GetRunFormat(const TextState& state) const {
    const CharacterState& characters = *state.characters;
    CharacterState below = *GetParagraphStyle(state).state.characters;
    const auto* style = styles_.Find(characters.style, qro_write::Style::CHARACTER);
    if (style)
        AddCharacterStyle(below, *style->state.characters);

    RunFormat format = MakeRunFormat(characters, below);
    // Set even when no property differs, as the run must still name its style.
    if (style)
        format.SetStyleIndex(style->index);
    return Register(format);
}

int FormatBuilder::GetParagraphFormat(const TextState& state) const {
    const StyleTable::Entry& style = GetParagraphStyle(state);
    ParagraphFormat format = MakeParagraphFormat(*state.paragraph, *style.state.paragraph);
    // Compares addresses, which works because GetParagraphStyle hands out the default entry
    // itself. Paragraphs of the default style, or of an unknown one, name no style.
    if (&style != &styles_.GetDefault())
        format.SetStyleIndex(style.index);
    // The characters of the same state go with the paragraph. They are compared with both styles,
    // just like those of a run.
    format.SetRunIndex(GetRunFormat(state));
    return Register(format);
}

// Sets no style index: the caller chooses what lies below and gets the bare difference.
int FormatBuilder::GetStyleRunFormat(const CharacterState& style,
                                     const CharacterState& below) const {
    return Register(MakeRunFormat(style, below));
}

int FormatBuilder::GetStyleParagraphFormat(const ParagraphState& style,
                                           const ParagraphState& below) const {
    return Register(MakeParagraphFormat(style, below));
}

// Fills the gaps of a style from the one below, the other way round from AddCharacterStyle, and
// without switching anything off. If the default size is 24 and below has 28, a style still at 24
// gets 28, while one at 32 keeps it.
void FormatBuilder::Inherit(CharacterState& style, const CharacterState& below,
                            const CharacterState& defaults) {
    const auto inherit = [&](auto property) {
        if (style.*property == defaults.*property)
            style.*property = below.*property;
    };
    ForEachRunProperty([&](auto property, auto) { inherit(property); });
    inherit(&CharacterState::underline);
    inherit(&CharacterState::shade);
    inherit(&CharacterState::borders);
    // Inherited as a whole: a style that changes one language keeps its own values for the others,
    // too.
    inherit(&CharacterState::languages);
    inherit(&CharacterState::lastFont);
    inherit(&CharacterState::lastFontCs);
    // Fonts go slot by slot, so a style that names one font still gets the rest from below.
    for (size_t slot = 0; slot < style.fonts.size(); ++slot) {
        if (style.fonts[slot] == defaults.fonts[slot])
            style.fonts[slot] = below.fonts[slot];
    }
}

const StyleTable::Entry& FormatBuilder::GetParagraphStyle(const TextState& state) const {
    // A number that is unknown or belongs to another kind of style falls back to the default, so
    // callers always have an entry to compare with.
    const auto* style = styles_.Find(state.paragraph->style, qro_write::Style::PARAGRAPH);
    return style ? *style : styles_.GetDefault();
}

RunFormat FormatBuilder::MakeRunFormat(const CharacterState& state,
                                       const CharacterState& below) const {
    RunFormat format;
    ForEachRunProperty([&](auto property, auto setter) {
        // What is left out here comes from the styles when the document resolves the format.
        if (!(state.*property == below.*property))
            Store(format, setter, state.*property);
    });
    if (!(state.underline == below.underline))
        format.SetUnderlineIndex(formats_.GetUnderlines().Register(state.underline));
    if (!(state.shade == below.shade))
        format.SetShadeIndex(formats_.GetShades().Register(state.shade));
    // The index is set in any case, with -1 when the borders are the same. Fonts and languages
    // work alike.
    format.SetBorderIndex(GetBorderChange(state.borders, below.borders));
    format.SetRunFontsIndex(GetFontChange(state, below));
    format.SetRunLanguageIndex(GetLanguageChange(state, below));
    return format;
}

int FormatBuilder::GetFontChange(const CharacterState& state, const CharacterState& below) const {
    constexpr int NO_HINT = 0;
    RunFonts fonts(-1, -1, -1, -1, NO_HINT, 0);
    const RunFonts unchanged = fonts;
    for (const auto slot : {RunFonts::ASCII, RunFonts::EAST_ASIA, RunFonts::H_ANSI, RunFonts::CS}) {
        // Compares indexes rather than the file's numbers, since two numbers may stand for one
        // font. If 3 and 7 both have the index 5, nothing changes. An unknown number gives -1, the
        // value the slot starts with, and so adds nothing.
        const int font = fonts_.GetIndex(state.fonts[slot]);
        if (font != fonts_.GetIndex(below.fonts[slot]))
            fonts.SetFont(slot, font);
    }
    return fonts == unchanged ? -1 : formats_.GetRunFonts().Register(fonts);
}

int FormatBuilder::GetLanguageChange(const CharacterState& state,
                                     const CharacterState& below) const {
    // Works on a copy in which 0 means no change. With the same first language and another second
    // one, only the second stays. A language of 0 over a set one can't be told from no change and
    // leaves the one below.
    std::array<uint16_t, 3> changed = state.languages;
    for (size_t script = 0; script < changed.size(); ++script) {
        if (changed[script] == below.languages[script])
            changed[script] = 0;
    }
    const qro_common::RunLanguage language(changed[0], changed[1], changed[2]);
    return language == qro_common::RunLanguage() ? -1
                                                 : formats_.GetRunLanguages().Register(language);
}

ParagraphFormat FormatBuilder::MakeParagraphFormat(const ParagraphState& state,
                                                   const ParagraphState& below) const {
    ParagraphFormat format;
    ForEachParagraphProperty([&](auto property, auto setter) {
        if (!(state.*property == below.*property))
            Store(format, setter, state.*property);
    });
    // Both sides are mirrored before they are compared. With left in both but only this paragraph
    // running right to left, the results are right and left, so the alignment is stored although
    // the property itself is equal.
    if (const int align = GetLogicalAlign(state); align != GetLogicalAlign(below))
        Store(format, &ParagraphFormat::SetLogicalAlign, align);
    // Programs that read the saved copy take a height without its rule for an exact one.
    if (format.HasSpacingLine())
        Store(format, &ParagraphFormat::SetSpacingRule, state.lineRule);
    if (!(state.shade == below.shade))
        format.SetShadeIndex(formats_.GetShades().Register(state.shade));
    if (!(state.frame == below.frame))
        format.SetFrameIndex(formats_.GetFrames().Register(state.frame));
    // Tabs are stored as additions and removals against the style, not as the full list.
    if (const Tabs tabs = GetTabChanges(state.tabs, below.tabs); tabs.IsPresent())
        format.SetTabsIndex(formats_.GetTabs().Register(tabs));
    format.SetBorderIndex(GetBorderChange(state.borders, below.borders));
    SetNumbering(format, state, below);
    return format;
}

void FormatBuilder::SetNumbering(ParagraphFormat& format, const ParagraphState& state,
                                 const ParagraphState& below) const {
    const int list = FindList(state);
    const int listBelow = FindList(below);
    // The level counts only inside a list. List 4 at level 0 over list 4 at level 1 is a change,
    // but two paragraphs without a list are equal whatever their levels say.
    if (list == listBelow && (list < 0 || state.listLevel == below.listLevel))
        return;
    // The style has a list and the paragraph has none. Saying nothing would let the style's list
    // through, so a reference without a list is stored.
    if (list < 0) {
        format.SetNumberingRefIndex(numbering_.GetNumberingRefs().Register({-1, -1, true}));
        return;
    }
    format.SetNumberingRefIndex(numbering_.GetNumberingRefs().Register({list, state.listLevel}));
    // The level has indents of its own, which lie over those of the style.
    Store(format, &ParagraphFormat::SetLeft, state.left);
    // Stored even when equal to the style's value, which MakeParagraphFormat leaves out. Otherwise
    // the indent of the level would show in its place.
    Store(format, &ParagraphFormat::SetFirstLine, state.firstLine);
}

int FormatBuilder::FindList(const ParagraphState& state) const {
    constexpr int LEVEL_COUNT = 9;
    const auto list = lists_.find(state.list);
    // Must be known before the list is read, as a failed search has no value. Levels run from 0 to
    // 8, and one outside that range counts as no list, just like an unknown number.
    const bool isListed = list != lists_.end() && state.listLevel >= 0;
    return isListed && state.listLevel < LEVEL_COUNT ? list->second : -1;
}

int FormatBuilder::GetBorder(const BorderSet& borders) const {
    // Compared with an empty set, every line that exists is a change, so the result holds the
    // borders in full, or is -1 if there are none.
    return GetBorderChange(borders, BorderSet());
}

int FormatBuilder::GetBorderChange(const BorderSet& borders, const BorderSet& below) const {
    // One changed side is enough to store all sides that have a line in either set, the equal ones
    // included. If below has only a top line and these borders only a bottom one, both sides are
    // stored, the top with the empty line it has here. Sides without a line in both sets stay
    // unset.
    if (borders == below)
        return -1;
    qro_text::Border border;
    for (int number = 0; number < qro_text::Border::SIDE_COUNT; ++number) {
        const auto side = static_cast<BORDER_TYPE::Enum>(number);
        // A line that is only below has to be taken away.
        if (borders.HasLine(side) || below.HasLine(side))
            border.SetBorderIndex(side, formats_.GetBorderLines().Register(borders.GetLine(side)));
    }
    return formats_.GetBorders().Register(border);
}

int FormatBuilder::GetShade(const qro_write::Shade& shade) const {
    // Goes by the value alone, with no style beneath it.
    return shade == qro_write::Shade() ? -1 : formats_.GetShades().Register(shade);
}

int FormatBuilder::Register(const RunFormat& format) const {
    // A format that says nothing takes no place in the table. The callers above pass the -1 on, so
    // it must stay distinct from real indexes.
    return format == RunFormat() ? -1 : formats_.GetRunFormats().Register(format);
}

int FormatBuilder::Register(const ParagraphFormat& format) const {
    return format == ParagraphFormat() ? -1 : formats_.GetParagraphFormats().Register(format);
}

}  // namespace qro_write_filter

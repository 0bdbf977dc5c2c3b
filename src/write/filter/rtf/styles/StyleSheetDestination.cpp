/*
 * Turns the entries of a style sheet into styles of the document. Words and text fill one pending
 * entry, which a semicolon, the next style number or OnEnd completes; its style is then found or
 * added in the style manager and published in the style table. OnEnd lets paragraph styles without
 * a size inherit from their bases, which needs all entries to be known. The formats are set in a
 * last step of the context, from the entries that were kept.
 */
#include "write/filter/rtf/styles/StyleSheetDestination.h"

#include <algorithm>
#include <map>
#include <utility>

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/model/Document.h"
#include "write/model/styles/StyleManager.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {

using qro_write::Style;
using qro_write::StyleManager;

namespace {

// Many programs leave out the outline level of headings, as their names tell it. Text leaves it
// out, too, so that only the format of the style may have it.
ParagraphState AddOutlineLevel(ParagraphState state, const std::u16string& style) {
    constexpr int FIRST_HEADING = 1;
    // Id 1 gives level 0. Id 0 gives -1 and is left alone, as are ids too high for a level. A
    // level that the file states itself stays, too.
    const int level = qro_write::StyleValue::GetStyleId(style) - FIRST_HEADING;
    constexpr int BODY_TEXT = qro_text::ParagraphFormat::BODY_TEXT_LEVEL;
    if (state.outlineLevel == BODY_TEXT && level >= 0 && level < BODY_TEXT)
        state.outlineLevel = level;
    return state;
}

}  // namespace

StyleSheetDestination::StyleSheetDestination(RTFContext& context) : Destination(context) {
    // A paragraph style that says nothing about a format thus has the default one in its state.
    context.GetState() = context.GetDefaults();
}

void StyleSheetDestination::OnWord(const ControlWord& word) {
    switch (word.word) {
        case RTFWord::S:
            return StartEntry(Style::PARAGRAPH, word.value);
        case RTFWord::CS:
            return StartEntry(Style::CHARACTER, word.value);
        case RTFWord::TS:
            return StartEntry(Style::TABLE, word.value);
        case RTFWord::SBASEDON:
            entry_.base = word.value;
            return;
        case RTFWord::SNEXT:
            entry_.next = word.value;
            return;
        case RTFWord::SSEMIHIDDEN:
            entry_.semiHidden = word.IsOn();
            return;
        case RTFWord::SAUTOUPD:
            entry_.autoRedefine = true;
            return;
        case RTFWord::TSCFIRSTROW:
        case RTFWord::TSCLASTROW:
        case RTFWord::TSCFIRSTCOL:
        case RTFWord::TSCLASTCOL:
        case RTFWord::TSCBANDHORZODD:
        case RTFWord::TSCBANDHORZEVEN:
        case RTFWord::TSCBANDVERTODD:
        case RTFWord::TSCBANDVERTEVEN:
        case RTFWord::TSCNWCELL:
        case RTFWord::TSCNECELL:
        case RTFWord::TSCSWCELL:
        case RTFWord::TSCSECELL:
            entry_.isRegion = true;
            return;
        case RTFWord::FS:
            // Noted for InheritCharacters, which passes over styles with a size. The word is a
            // format as well, and so goes on to the default case.
            entry_.hasSize = true;
            [[fallthrough]];
        default:
            ApplyFormatWord(word, GetContext());
    }
}

void StyleSheetDestination::OnText(std::u16string_view text) {
    // Spaces between the entries belong to none.
    if (entry_.name.empty())
        text.remove_prefix(std::min(text.find_first_not_of(u' '), text.size()));
    // Nothing is left of text that has only spaces, as the minimum turns "not found" into its
    // whole length.
    if (text.empty())
        return;
    entry_.name += text;
    // The formats stand before the name, so the state is complete by now. It is taken again with
    // each piece of a name that comes in several.
    entry_.state = GetContext().GetState();
    // The last semicolon counts: "A;B;" in one piece of text gives the name "A;B".
    if (const size_t end = entry_.name.rfind(u';'); end != entry_.name.npos) {
        entry_.name.erase(end);
        EndEntry();
    }
}

void StyleSheetDestination::StartEntry(int type, int number) {
    // Some programs leave out the semicolon.
    if (!entry_.name.empty())
        EndEntry();
    entry_.type = type;
    entry_.number = number;
    // These lie over the formats of paragraphs, and hold only what they say.
    if (type != Style::PARAGRAPH)
        GetContext().GetState() = {};
}

void StyleSheetDestination::EndEntry() {
    // Resets the pending entry first, so that the next one starts afresh even if this one is
    // dropped.
    Entry entry = std::exchange(entry_, {});
    // Published under the number of its table style, a region would replace the entry for the
    // whole table.
    if (entry.isRegion)
        return;
    // This happens when the text is just a semicolon. Number 7 then gives "Style 7".
    if (entry.name.empty()) {
        const std::string number = std::to_string(entry.number);
        entry.name = u"Style " + std::u16string(number.begin(), number.end());
    }
    AddStyle(entry);
    // SetFormats dereferences the style of each entry it gets, so those without an index must stay
    // out.
    if (entry.index >= 0)
        entries_.push_back(std::move(entry));
}

void StyleSheetDestination::AddStyle(Entry& entry) {
    StyleManager& manager = GetContext().GetDocument().GetStyleManager();
    entry.name = builtInNames_.Find(entry.name, entry.type, manager);
    entry.index = manager.FindStyleByName(entry.name, true);
    const Style* installed = manager.GetStyle(entry.index);
    // A style of the same name is reused only if its type fits; otherwise the entry gets one of
    // its own type.
    if (!installed || installed->GetType() != entry.type) {
        Style style(entry.type);
        style.SetName(entry.name);
        style.SetUIName(qro_write::StyleValue::GetUIName(entry.name));
        entry.index = manager.AddStyle(style);
    }
    if (entry.index < 0)
        return;
    // The document may have had a default style of another name so far.
    if (entry.type == Style::PARAGRAPH && entry.number == 0)
        manager.SetDefaultStyleIndex(Style::PARAGRAPH, entry.index);
    // Comes after the change of the default, as Publish compares the index with it.
    Publish(entry);
}

void StyleSheetDestination::Publish(const Entry& entry) {
    StyleTable& styles = GetContext().GetStyles();
    const StyleManager& manager = GetContext().GetDocument().GetStyleManager();
    const StyleTable::Entry known{entry.index, entry.type, entry.state};
    // A second call for the same number replaces the state, which InheritCharacters relies on.
    styles.Add(entry.number, known);
    if (entry.type == Style::PARAGRAPH &&
        manager.GetDefaultStyleIndex(Style::PARAGRAPH) == entry.index) {
        styles.SetDefault(known);
    }
}

void StyleSheetDestination::InheritCharacters() {
    std::map<int, Entry*> waiting;
    for (Entry& entry : entries_) {
        if (entry.type == Style::PARAGRAPH && !entry.hasSize)
            waiting[entry.number] = &entry;
    }
    while (!waiting.empty()) {
        // A style comes behind its base.
        std::vector<Entry*> chain;
        // Follows the bases until one isn't waiting: it has a size, is done or is unknown. If 1 is
        // based on 2, and 2 on 0, which has a size, the chain is 1, 2. Each style leaves the map
        // as it joins the chain, so bases that form a circle end it, too.
        for (int number = waiting.begin()->first; waiting.contains(number);
             number = chain.back()->base) {
            chain.push_back(waiting.extract(number).mapped());
        }
        // Backwards, as each style reads what its base has published: in the example 2 inherits
        // from 0 first, then 1 from 2.
        for (auto entry = chain.rbegin(); entry != chain.rend(); ++entry)
            InheritCharacters(**entry);
    }
}

void StyleSheetDestination::InheritCharacters(Entry& entry) {
    RTFContext& context = GetContext();
    const auto* base = context.GetStyles().Find(entry.base, Style::PARAGRAPH);
    if (!base)
        return;
    FormatBuilder::Inherit(entry.state.characters.Change(), *base->state.characters,
                           *context.GetDefaults().characters);
    // The style table holds a copy of the state from before the change.
    Publish(entry);
}

void StyleSheetDestination::OnEnd() {
    if (!entry_.name.empty())
        EndEntry();
    // Waits until here because a base may stand behind the styles that build on it.
    InheritCharacters();
    RTFContext& context = GetContext();
    // The step owns the entries, as it may run when this destination is gone. The context it only
    // refers to.
    context.AddLastStep(
        [&context, entries = std::move(entries_)] { SetFormats(context, entries); });
}

void StyleSheetDestination::SetFormats(RTFContext& context, const Entries& entries) {
    static const TextState NOTHING;
    const FormatBuilder& formats = context.GetFormats();
    StyleManager& manager = context.GetDocument().GetStyleManager();
    for (const Entry& entry : entries) {
        const StyleTable::Entry* base = context.GetStyles().Find(entry.base, entry.type);
        const StyleTable::Entry* next = context.GetStyles().Find(entry.next, Style::PARAGRAPH);
        // A style without a base of its own type is compared with an empty state instead.
        const TextState& below = base ? base->state : NOTHING;

        // Changes a copy and puts it back, so that what isn't set below stays as it was, such as
        // the name.
        Style style = *manager.GetStyle(entry.index);
        style.SetInstalled(false);
        // Two numbers in the file may lead to the same style in the manager, which must not become
        // its own base.
        style.SetBasedOnStyleIndex(base && base->index != entry.index ? base->index : -1);
        style.SetNextStyleIndex(next ? next->index : -1);
        style.SetSemiHidden(entry.semiHidden);
        style.SetAutoRedefine(entry.autoRedefine);
        // Text repeats what its table style says about it, and rows and cells do so, too.
        const bool isForTables = entry.type == Style::TABLE;
        style.SetRunFormatIndex(
            isForTables ? -1
                        : formats.GetStyleRunFormat(*entry.state.characters, *below.characters));
        style.SetParagraphFormatIndex(
            entry.type == Style::PARAGRAPH
                ? formats.GetStyleParagraphFormat(
                      AddOutlineLevel(*entry.state.paragraph, entry.name), *below.paragraph)
                : -1);
        // A reused style may have had such formats; -1 takes them away.
        style.SetTableFormatIndex(-1);
        style.SetRowFormatIndex(-1);
        style.SetCellFormatIndex(-1);
        style.SetTableStyleOverridesIndex(-1);
        manager.SetStyle(entry.index, style);
    }
}

}  // namespace qro_write_filter

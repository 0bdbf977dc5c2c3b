/*
 * Gathers the words and the text of one font at a time in a pending entry and registers it when a
 * semicolon, the next font number or the end of the table closes it. Registering goes through the
 * font manager first, because the index it returns is the key under which the document and the
 * font table keep the rest.
 */
#include "write/filter/rtf/formats/FontTableDestination.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <utility>

#include "base/characters/Utf8.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/model/Document.h"

namespace qro_write_filter {

// Outside the unnamed namespace because the header declares it and the entries point to its rows.
struct FontFamily {
    RTFWord word;
    const char* name;
    const char* documentName;  // as documents call it
};

namespace {

constexpr FontFamily FAMILIES[] = {
    {RTFWord::FNIL, "Nil", "auto"},         {RTFWord::FROMAN, "Roman", "roman"},
    {RTFWord::FSWISS, "Swiss", "swiss"},    {RTFWord::FMODERN, "Modern", "modern"},
    {RTFWord::FSCRIPT, "Script", "script"}, {RTFWord::FDECOR, "Decorative", "decorative"},
    {RTFWord::FBIDI, "Bidi", "auto"},
};

struct CharsetSuffix {
    int charset;
    std::u16string_view suffix;
};

// What the names of fonts end in that stand for one alphabet of a larger font.
constexpr CharsetSuffix CHARSET_SUFFIXES[] = {
    {0, u"Western"},        {136, u"chinesebig5"}, {161, u"Greek"},    {162, u"Tur"},
    {163, u"(Vietnamese)"}, {177, u"(Hebrew)"},    {178, u"(Arabic)"}, {186, u"Baltic"},
    {204, u"Cyr"},          {238, u"CE"},
};

// Cuts the name where the suffix stands as a word of its own.
void RemoveCharset(std::u16string& name, int charset) {
    // A character set without a row leaves the name as it is.
    const auto* row = std::ranges::find(CHARSET_SUFFIXES, charset, &CharsetSuffix::charset);
    if (row == std::end(CHARSET_SUFFIXES))
        return;
    const std::u16string_view suffix = row->suffix;
    // Takes the space before the suffix and all that follows it. With 238, "Arial CE" becomes
    // "Arial". With 204, "Arial Cyrillic" stays whole, since a letter follows "Cyr".
    for (size_t start = name.find(suffix); start != name.npos;
         start = name.find(suffix, start + 1)) {
        const size_t end = start + suffix.size();
        if ((start == 0 || name[start - 1] == u' ') && (end == name.size() || name[end] == u' ')) {
            name.erase(start > 0 ? start - 1 : 0);
            return;
        }
    }
}

}  // namespace

// Skips CleanName, so the name is registered exactly as given, with the default character set and
// no family.
void FontTableDestination::AddFont(RTFContext& context, int number, std::u16string name) {
    Entry entry;
    entry.number = number;
    entry.name = std::move(name);
    Register(entry, context);
}

void FontTableDestination::OnWord(const ControlWord& word) {
    RTFContext& context = GetContext();
    switch (word.word) {
        case RTFWord::F:
            // Some programs leave out the semicolon.
            if (!entry_.name.empty())
                EndEntry();
            entry_.number = word.value;
            context.GetState().characters.Change().lastFont = word.value;
            return;
        case RTFWord::FCHARSET:
            // The index -1 holds the place until Register knows the real one and overwrites it.
            // This works only when the number comes before the character set.
            entry_.charset = word.value;
            // The name itself may be written in it.
            if (entry_.number >= 0)
                context.GetFonts().Add(entry_.number, {-1, word.value});
            return;
        case RTFWord::FPRQ:
            entry_.pitch = word.value;
            return;
        default:
            if (const auto* family = std::ranges::find(FAMILIES, word.word, &FontFamily::word);
                family != std::end(FAMILIES)) {
                entry_.family = family;
            }
    }
}

void FontTableDestination::OnText(std::u16string_view text) {
    // A name may come in pieces, and one text may close several entries. From "Arial;Times",
    // "Arial" ends an entry and "Times" waits for more.
    for (size_t end = 0; (end = text.find(u';')) != text.npos; text.remove_prefix(end + 1)) {
        entry_.name += text.substr(0, end);
        EndEntry();
    }
    // Spaces between the entries belong to none.
    if (entry_.name.empty())
        text.remove_prefix(std::min(text.find_first_not_of(u' '), text.size()));
    // For a text of spaces alone the search above finds nothing, and the minimum then removes the
    // whole text.
    entry_.name += text;
}

void FontTableDestination::OnEnd() {
    if (!entry_.name.empty())
        EndEntry();
}

void FontTableDestination::EndEntry() {
    // Resets the number, character set, pitch and family along with the name, so that the next
    // font inherits none of them.
    Entry entry = std::exchange(entry_, {});
    if (CleanName(entry))
        Register(entry, GetContext());
}

bool FontTableDestination::CleanName(Entry& entry) {
    std::u16string& name = entry.name;
    // A name of spaces alone becomes empty here, since the failed search plus one is 0, and then
    // gets the placeholder.
    name.erase(name.find_last_not_of(u' ') + 1);
    if (name.empty())
        name = u"abcd";
    // Begins the names of fonts for vertical text.
    if (const size_t sign = name.find(u'@'); sign != name.npos)
        name.erase(sign, 1);
    RemoveCharset(name, entry.charset);
    return !name.empty();
}

void FontTableDestination::Register(const Entry& entry, RTFContext& context) {
    const std::string name = qro_base::ToUtf8(entry.name);
    auto description = std::make_unique<qro_common::FontInfo>();
    description->name = name;
    if (entry.family)
        description->familyName = entry.family->name;
    description->characterSet = static_cast<unsigned char>(entry.charset);
    description->pitch = static_cast<unsigned char>(entry.pitch);
    // Ownership is given up here, so the lines below use the local name and not the description.
    const int index = qro_common::FontManager::instance->Register(description.release());

    qro_write::Document& document = context.GetDocument();
    document.RegisterFont(index, name);
    if (entry.family)
        document.RegisterFamily(index, entry.family->documentName);
    document.RegisterCharset(index, entry.charset);
    // Without a number no text can refer to the font, but the manager and the document know it all
    // the same.
    if (entry.number >= 0)
        context.GetFonts().Add(entry.number, {index, entry.charset});
}

}  // namespace qro_write_filter

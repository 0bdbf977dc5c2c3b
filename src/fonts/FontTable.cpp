/*
 * Holds what is known about fonts under two kinds of number. A font index stands for a name in
 * fonts_ and outlives RemoveAll, so documents can keep it; a description's number is its position
 * in descriptions_ and is given anew at each start. RegisterFontInfo connects the two: it enters
 * the description in the styled list of its font, in namesakes_ and in the name index, while
 * descriptions_ alone owns it. Lookups go from a name to a font index and from there through the
 * styled list to a face. For a restart, TakeFontsWithoutFile, RemoveAll and
 * RestoreFontsWithoutFile must run in that order.
 */
#include "fonts/FontTable.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "fonts/FontInfo.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/files/FontInfoSerializer.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"

namespace qro_common {

namespace {

constexpr char EXTRA_BOLD[] = "ExtraBold";

constexpr std::array<std::string_view, 16> SYMBOL_FONTS = {
    "Symbol",       "Webdings",       "Wingdings",       "Wingdings 2",       "Wingdings 3",
    "Drenn Symbol", "Drenn Webdings", "Drenn Wingdings", "Drenn Wingdings 2", "Drenn Wingdings 3",
    "Drenn Web",    "Drenn Wings",    "Drenn Wing2",     "Drenn Wing3",       "Bookshelf Symbol 7",
    "MT Extra",
};

constexpr std::string_view CHARSET_SUFFIXES[] = {" ce", " cyr", " greek", " tur", " baltic"};

// What the names of a font share, however a document writes them.
std::string GetSharedName(std::string name) {
    // Only ASCII letters are lowered, and at most one suffix is cut: "Arial CE" and "ARIAL" both
    // give "arial".
    for (char& c : name) {
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    }
    for (const std::string_view suffix : CHARSET_SUFFIXES) {
        if (name.ends_with(suffix))
            return name.substr(0, name.size() - suffix.size());
    }
    return name;
}

// All that a document says about a font, in one text. It is the name when there is no more.
std::string GetDeclaration(const FontInfo& font) {
    // Character set and pitch don't count here, so a description that has just these beside its
    // name is still treated as a bare name.
    const bool isJustAName = !font.panose && !font.signature && !font.familyName &&
                             !font.alternativeName && font.localisedNames.empty();
    std::string text = *font.name;
    if (isJustAName)
        return text;
    // No two descriptions give the same text, as each piece tells its length.
    const auto add = [&text](std::string_view piece) {
        // The piece "ab" is added as a zero byte followed by "2 ab".
        text += '\0' + std::to_string(piece.size()) + ' ';
        text += piece;
    };
    const auto addNumbers = [&add](const auto& numbers) {
        add({reinterpret_cast<const char*>(numbers.data()), sizeof(numbers)});
    };
    for (const auto& name : {font.familyName, font.alternativeName}) {
        // The marker tells a missing name from an empty one, which would otherwise both add an
        // empty piece.
        add(name ? "named" : "");
        add(name.value_or(""));
    }
    addNumbers(
        std::array{font.characterSet, font.pitch, static_cast<unsigned char>(font.notTrueType)});
    add(font.panose ? "classified" : "");
    if (font.panose)
        addNumbers(font.panose->digits);
    add(font.signature ? "signed" : "");
    if (font.signature) {
        addNumbers(font.signature->usb);
        addNumbers(font.signature->csb);
    }
    for (const auto& [language, name] : font.localisedNames) {
        add(std::to_string(language));
        add(name);
    }
    return text;
}

bool IsExtraBold(const std::optional<std::string>& text) {
    return text && text->find(EXTRA_BOLD) != std::string::npos;
}

}  // namespace

FontTable::FontTable() = default;

FontTable::~FontTable() = default;

// Styled lists and namesakes point to descriptions, so they go first. fonts_ stays, and its flags
// return to those of a font not installed; the symbol flag is kept because it follows from the
// name alone. Empty entries left by TakeFontsWithoutFile are skipped by PutAside.
void FontTable::RemoveAll() {
    styledLists_.clear();
    namesakes_.clear();
    declarations_.clear();
    for (auto& description : descriptions_)
        PutAside(std::move(description));
    descriptions_.clear();
    fontIndexes_.clear();
    for (int fontIndex = 0; fontIndex < GetFontCount(); ++fontIndex) {
        SetFontFlag(fontIndex, &Font::notInstalled, true);
        SetFontFlag(fontIndex, &Font::cjk, false);
        SetFontFlag(fontIndex, &Font::extraBold, false);
    }
}

// The description moves to removed_ instead of being destroyed, so pointers that GetFontInfo or
// GetFontInfoList gave out don't dangle after a restart.
void FontTable::PutAside(std::unique_ptr<FontInfo> description) {
    if (!description)
        return;
    // Nobody outside sees these, and they are the largest part.
    description->characterMetrics.reset();
    description->kerning.reset();
    removed_.push_back(std::move(description));
}

// Takes ownership unless the description is null or has no name; then it returns -1 and the caller
// still owns it. Without keepWhenRefused, a description that is already declared or that the
// styled list refuses is freed on return, so the caller may use only the returned index.
int FontTable::RegisterFontInfo(FontInfo* description, bool keepWhenRefused) {
    if (!description || !description->name)
        return -1;
    std::unique_ptr<FontInfo> owned(description);
    SeparateExtraBold(*description);
    const int fontCount = GetFontCount();
    const int fontIndex = fonts_.Register(Font(*description->name));
    // An index equal to the former count means that the name is new. Known names keep their index
    // and their kind.
    if (fontIndex == fontCount)
        UpdateFontKinds(fontIndex);
    if (!GetStyledFontInfoList(fontIndex))
        SetStyledFontInfoList(fontIndex, new StyledFontInfoList(fontIndex));

    StyledFontInfoList& list = *GetStyledFontInfoList(fontIndex);
    const bool isKnown = !keepWhenRefused && IsDeclared(*description);
    // InformFontInfo stands first so that the list hears of the description even when it would be
    // kept anyway.
    if (!isKnown && (list.InformFontInfo(*description) || keepWhenRefused)) {
        description->number = GetFontInfoCount();
        namesakes_[GetSharedName(*description->name)].push_back(description);
        // The bare name is recorded for installed fonts too, so a document that merely names one
        // adds no further description.
        declarations_.insert(*description->name);
        if (!description->styleName && !description->filePath)
            declarations_.insert(GetDeclaration(*description));
        descriptions_.push_back(std::move(owned));
        RegisterLocaleFontName(description, fontIndex);
        list.ConfirmDefaultFontInfo();
        // Its line height is known to suit documents as it is.
        if (description->cjk)
            SetFontFlag(fontIndex, &Font::cjk, description->familyName != "Times New Roman");
    }
    if (description->filePath)
        ClearNotInstalled(fontIndex);
    if (IsExtraBold(description->name))
        SetFontFlag(fontIndex, &Font::extraBold, true);
    return fontIndex;
}

const FontTable::Descriptions* FontTable::FindByName(const std::string& name) const {
    const auto found = namesakes_.find(GetSharedName(name));
    return found != namesakes_.end() ? &found->second : nullptr;
}

// Gives one entry for each description, so a font with a regular and a bold face appears twice.
std::vector<int> FontTable::FindNamesakes(const std::string& name) const {
    std::vector<int> fonts;
    if (const Descriptions* descriptions = FindByName(name)) {
        for (const FontInfo* description : *descriptions)
            fonts.push_back(fonts_.Find(Font(*description->name)));
    }
    return fonts;
}

bool FontTable::IsDeclared(const FontInfo& description) const {
    return !description.styleName && !description.filePath &&
           declarations_.contains(GetDeclaration(description));
}

// For a name already declared, the new description is dropped and the existing font index
// returned.
int FontTable::RegisterName(const std::string& name) {
    auto description = std::make_unique<FontInfo>();
    description->name = name;
    return RegisterFontInfo(description.release(), false);
}

// Makes the extra bold weight a font of its own, since styled lists are asked only for bold and
// italic. A second call changes nothing, because the style is "Regular" by then, and a name that
// already contains the word isn't extended.
void FontTable::SeparateExtraBold(FontInfo& description) {
    if (!description.name || !IsExtraBold(description.styleName))
        return;
    if (!IsExtraBold(description.name))
        *description.name += std::string(" ") + EXTRA_BOLD;
    description.styleName = "Regular";
    // They may be those of the plain font, which needs them itself.
    description.localisedNames.clear();
}

void FontTable::RegisterLocaleFontName(FontInfo* description, int fontIndex) {
    // The first font to claim a name keeps it; later ones don't take it over.
    for (const auto& [language, name] : description->localisedNames)
        fontIndexes_.try_emplace(name, fontIndex);
    if (!description->localisedNames.empty() ||
        fontIndexes_.try_emplace(*description->name, fontIndex).second)
        return;
    // The name was taken already. If the plain face found under this font isn't valid, it is
    // completed from the new description.
    FontInfo* known = ResolveFontInfo(fontIndex, false, false, true);
    if (known && known != description && !known->IsValid())
        known->Update(*description);
}

void FontTable::BuildFont() {
    for (const auto& description : descriptions_) {
        const int fontIndex = fonts_.Register(Font(*description->name));
        if (!GetStyledFontInfoList(fontIndex))
            SetStyledFontInfoList(fontIndex, new StyledFontInfoList(fontIndex));
        GetStyledFontInfoList(fontIndex)->InformFontInfo(*description);
        RegisterLocaleFontName(description.get(), fontIndex);
    }
}

bool FontTable::LoadFontInfo(FontInfoSerializer& serializer) {
    RemoveAll();
    std::vector<FontInfo*> list;
    const bool read = serializer.Read(list);
    // Ownership is taken at once, so that a failed read frees what was read and leaves the table
    // empty.
    std::vector<std::unique_ptr<FontInfo>> descriptions(list.begin(), list.end());
    // A description that can't be registered would shift the numbers of all that follow, by which
    // they find their data files.
    const bool complete =
        static_cast<int>(descriptions.size()) == serializer.GetFontInfoCount() &&
        std::all_of(descriptions.begin(), descriptions.end(),
                    [](const auto& description) { return description->name.has_value(); });
    if (!read || !complete)
        return false;
    // Descriptions that a styled list refuses are kept too, so the one at position 3 of the file
    // gets number 3.
    for (auto& description : descriptions)
        RegisterFontInfo(description.release(), true);
    return true;
}

void FontTable::UpdateFontKinds(int fontIndex) {
    const Font* font = GetFont(fontIndex);
    if (font &&
        std::find(SYMBOL_FONTS.begin(), SYMBOL_FONTS.end(), font->name) != SYMBOL_FONTS.end())
        SetFontFlag(fontIndex, &Font::symbol, true);
}

void FontTable::SetStyledFontInfoList(int fontIndex, StyledFontInfoList* list) {
    if (fontIndex >= static_cast<int>(styledLists_.size()))
        styledLists_.resize(fontIndex + 1);
    // Resetting to the list already held would destroy it and leave a dangling pointer.
    if (styledLists_[fontIndex].get() != list)
        styledLists_[fontIndex].reset(list);
}

StyledFontInfoList* FontTable::GetStyledFontInfoList(int fontIndex) const {
    return fontIndex >= 0 && fontIndex < static_cast<int>(styledLists_.size())
               ? styledLists_[fontIndex].get()
               : nullptr;
}

int FontTable::GetFontIndex(const std::string& name) const {
    const auto found = fontIndexes_.find(name);
    return found != fontIndexes_.end() ? found->second : -1;
}

const Font* FontTable::GetFont(int fontIndex) const {
    return fontIndex >= 0 && fontIndex < GetFontCount() ? fonts_.Get(fontIndex) : nullptr;
}

// The plain face decides, or the default face if there is none; a file that only the bold face has
// doesn't count while a plain face without one exists.
bool FontTable::IsInstalled(int fontIndex) const {
    const FontInfo* description = ResolveFontInfo(fontIndex, false, false, true);
    return description && description->filePath;
}

void FontTable::ClearNotInstalled(int fontIndex) {
    SetFontFlag(fontIndex, &Font::notInstalled, false);
}

// Fonts are replaced as a whole with a changed copy, and only when the flag really differs. An
// unknown index is ignored.
void FontTable::SetFontFlag(int fontIndex, bool Font::*flag, bool value) {
    const Font* font = GetFont(fontIndex);
    if (!font || font->*flag == value)
        return;
    Font changed(*font);
    changed.*flag = value;
    fonts_.Replace(fontIndex, changed);
}

FontInfo* FontTable::GetFontInfo(int position) const {
    return position >= 0 && position < GetFontInfoCount() ? descriptions_[position].get() : nullptr;
}

std::vector<FontInfo*> FontTable::GetFontInfoList() const {
    std::vector<FontInfo*> list;
    for (const auto& description : descriptions_)
        list.push_back(description.get());
    return list;
}

// An invalid position gives font 0, not -1 as in GetFontIndex.
int FontTable::GetDefaultFontIndex(int position) const {
    const FontInfo* description = GetFontInfo(position);
    return description ? fonts_.Find(Font(*description->name)) : 0;
}

// Asks for the wanted style first and then for the default face, so a bold request may return a
// plain face. With evenWithoutFile false, a face lacking a file is passed over, which is why
// GetFontFilePath can dereference the path unchecked.
FontInfo* FontTable::ResolveFontInfo(int fontIndex, bool bold, bool italic,
                                     bool evenWithoutFile) const {
    const StyledFontInfoList* list = GetStyledFontInfoList(fontIndex);
    if (!list)
        return nullptr;
    for (FontInfo* face : {list->GetFontInfo(bold, italic), list->GetDefaultFontInfo()}) {
        if (face && (evenWithoutFile || face->filePath))
            return face;
    }
    return nullptr;
}

const std::string* FontTable::GetFontFilePath(int fontIndex, bool bold, bool italic) const {
    const FontInfo* face = ResolveFontInfo(fontIndex, bold, italic, false);
    return face ? &*face->filePath : nullptr;
}

const std::string* FontTable::GetFontFilePath(const std::string& name, bool bold,
                                              bool italic) const {
    return GetFontFilePath(GetFontIndex(name), bold, italic);
}

const FontMetrics* FontTable::GetFontMetrics(int fontIndex, bool bold, bool italic) const {
    const FontInfo* face = ResolveFontInfo(fontIndex, bold, italic, true);
    return face ? face->metrics.get() : nullptr;
}

const FontMetrics* FontTable::GetFontMetrics(const std::string& name, bool bold,
                                             bool italic) const {
    return GetFontMetrics(GetFontIndex(name), bold, italic);
}

FontInfo* FontTable::FindFontInfo(const FontInfo& description) const {
    const int fontIndex = description.name ? GetFontIndex(*description.name) : -1;
    const StyledFontInfoList* list = GetStyledFontInfoList(fontIndex);
    if (!list)
        return nullptr;
    // The very same face of the same file goes before the list's own choice, so two files with
    // equal names and styles keep separate descriptions. Font indexes are compared instead of
    // names, so a localised name matches as well.
    const auto same =
        std::find_if(descriptions_.begin(), descriptions_.end(), [&](const auto& known) {
            return known->filePath && known->filePath == description.filePath &&
                   known->faceIndex == description.faceIndex &&
                   known->styleName == description.styleName &&
                   GetFontIndex(*known->name) == fontIndex;
        });
    return same != descriptions_.end() ? same->get() : list->FindFontInfo(description);
}

// Each font appears once, at its first description: descriptions of fonts 4, 4, 0, 2 give 4, 0, 2.
// A new table that registers them in this order numbers the fonts 0, 1, 2.
std::vector<int> FontTable::GetFontIndexesInListOrder() const {
    std::vector<int> order;
    std::vector<bool> seen(GetFontCount());
    for (const auto& description : descriptions_) {
        const int fontIndex = fonts_.Find(Font(*description->name));
        if (!seen[fontIndex])
            order.push_back(fontIndex);
        seen[fontIndex] = true;
    }
    return order;
}

void FontTable::UpdateModifiedFontInfoState() {
    for (const auto& description : descriptions_) {
        // STATE_NOT_FOUND is also the resting state between scans. A face met in this scan returns
        // to it and keeps its path; one still in it was not met and loses its path. Its
        // description stays, so the numbers of the others don't shift.
        if (description->updateState == FontInfo::STATE_FOUND)
            description->updateState = FontInfo::STATE_NOT_FOUND;
        else if (description->updateState == FontInfo::STATE_NOT_FOUND)
            description->filePath.reset();
    }
    // Counted afresh over all descriptions, because a font stays installed as long as one of its
    // faces has a file.
    std::vector<bool> installed(GetFontCount());
    for (const auto& description : descriptions_) {
        if (description->filePath)
            installed[fonts_.Find(Font(*description->name))] = true;
    }
    for (int fontIndex = 0; fontIndex < GetFontCount(); ++fontIndex)
        SetFontFlag(fontIndex, &Font::notInstalled, !installed[fontIndex]);
}

void FontTable::ConfirmStyledFontInfoListDefaultFontInfo() {
    for (const auto& list : styledLists_) {
        if (list)
            list->ConfirmDefaultFontInfo();
    }
}

void FontTable::ClearCacheInfo() {
    for (const auto& description : descriptions_) {
        description->characterMetrics.reset();
        description->kerning.reset();
    }
}

// Leaves empty pointers in descriptions_, which other methods dereference, so RemoveAll has to
// follow before anything else uses the table.
std::vector<std::unique_ptr<FontInfo>> FontTable::TakeFontsWithoutFile() {
    std::vector<std::unique_ptr<FontInfo>> taken;
    for (auto& description : descriptions_) {
        if (!description->filePath)
            taken.push_back(std::move(description));
    }
    return taken;
}

void FontTable::RestoreFontsWithoutFile(std::vector<std::unique_ptr<FontInfo>> descriptions) {
    for (auto& description : descriptions) {
        // A font that the start has described again doesn't need its old description, which is put
        // aside rather than freed.
        if (GetStyledFontInfoList(fonts_.Find(Font(*description->name))))
            PutAside(std::move(description));
        else
            RegisterFontInfo(description.release(), true);
    }
    // A font known from an earlier start may now have no description, for instance after it was
    // uninstalled. Registering its name gives the old index a styled list again without adding a
    // font.
    for (int fontIndex = 0; fontIndex < GetFontCount(); ++fontIndex) {
        if (!GetStyledFontInfoList(fontIndex))
            RegisterName(GetFont(fontIndex)->name);
    }
}

}  // namespace qro_common

/*
 * Gives the rest of the program one way into the font table, from names to indexes and from
 * indexes to descriptions, files and metrics. Register adds a font and, when it isn't installed,
 * ChainToNamesake notes substitutes for it, which ResolveFontMetrics later tries in order. Methods
 * that search or change the table hold mutex_ while they do so, whereas small helpers such as
 * GetFont, GetFontChain and IsInstalled take no lock, and locked methods call them while holding
 * it. The default font indexes are a last step for text whose own font doesn't help.
 */
#include "fonts/FontManager.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "fonts/DefaultFontInfo.h"
#include "fonts/Font.h"
#include "fonts/FontInfo.h"
#include "fonts/FontTable.h"
#include "fonts/files/FontInfoFileExtracter.h"
#include "fonts/files/FontSettings.h"
#include "fonts/metrics/FontMetrics.h"

namespace qro_common {

namespace {

// For text in a font that is missing like every other.
constexpr FontMetrics LAST_RESORT_METRICS = [] {
    // Ascent and descent together fill the em of 1000 units: at size 10 a line reaches 8 above the
    // baseline and 2 below.
    FontMetrics metrics;
    metrics.ascent = 800;
    metrics.descent = -200;
    metrics.unitsPerEm = 1000;
    return metrics;
}();

}  // namespace

FontManager* FontManager::instance = nullptr;

FontManager::FontManager(FontInfoFileExtracter* extracter)
    : extracter_(extracter),
      uiLangCode_(static_cast<unsigned short>(getUILangCode())),
      fontTable_(std::make_unique<FontTable>()),
      defaultFontInfo_(std::make_unique<DefaultFontInfo>()) {
    // -1 means that no default font has been chosen.
    std::ranges::fill(defaultFontIndexes_, -1);
}

FontManager::~FontManager() = default;

void FontManager::UpdateUILangCode() {
    // Affects the names that GetLocaleName picks from now on.
    uiLangCode_ = static_cast<unsigned short>(getUILangCode());
}

unsigned short FontManager::GetUILangCode() const {
    return uiLangCode_;
}

const std::string& FontManager::GetStoragePath() const {
    return storagePath_;
}

void FontManager::SetStoragePath(const std::string& folder) {
    storagePath_ = folder;
}

const std::vector<std::string>& FontManager::GetFontDirectoryPathList() const {
    return fontDirectoryPaths_;
}

void FontManager::AddFontDirectoryPath(const std::string& folder) {
    fontDirectoryPaths_.push_back(folder);
}

int FontManager::GetFontIndex(const std::string& name) const {
    const std::lock_guard lock(mutex_);
    return fontTable_->GetFontIndex(name);
}

// Search and registration share one lock, so two threads can't both find the name missing and add
// it. Only a new name is given a chain.
int FontManager::Register(const std::string& name) {
    const std::lock_guard lock(mutex_);
    int fontIndex = fontTable_->GetFontIndex(name);
    if (fontIndex < 0) {
        fontIndex = fontTable_->RegisterName(name);
        ChainToNamesake(fontIndex);
    }
    return fontIndex;
}

int FontManager::Register(FontInfo* description) {
    // Owned from the start, so that a description without a name is freed on the early return.
    std::unique_ptr<FontInfo> owned(description);
    if (!description || !description->name)
        return -1;
    const std::lock_guard lock(mutex_);
    // The name may be a localised one of an installed font.
    const Font* known = GetFont(fontTable_->GetFontIndex(*description->name));
    // Takes the name from the pool, so the description joins the font already known instead of
    // adding another.
    if (known)
        description->name = known->name;
    // Ownership passes to the font table here.
    const int fontIndex = fontTable_->RegisterFontInfo(owned.release(), false);
    if (!known)
        ChainToNamesake(fontIndex);
    return fontIndex;
}

// Gives a missing font the first usable namesake, followed by that one's own substitutes. If font
// 7 has namesake 3, whose chain is 5, the chain of 7 becomes 3, 5. An existing chain is left as it
// is. The index must belong to a font in the table, since its name is read directly.
void FontManager::ChainToNamesake(int fontIndex) {
    if (IsInstalled(fontIndex) || fontChains_.contains(fontIndex))
        return;
    for (const int namesake : fontTable_->FindNamesakes(GetFont(fontIndex)->name)) {
        // A copy, because the namesake is put in front and its own chain must not change.
        std::vector<int> chain = GetFontChain(namesake);
        // A namesake that isn't installed still helps if it has a chain; with neither it leads
        // nowhere.
        if (namesake == fontIndex || (chain.empty() && !IsInstalled(namesake)))
            continue;
        chain.insert(chain.begin(), namesake);
        fontChains_.emplace(fontIndex, std::move(chain));
        return;
    }
}

const Font* FontManager::GetFont(int fontIndex) const {
    return fontTable_->GetFont(fontIndex);
}

// Null for an unknown index. The pointer leads into the font's record and isn't a copy.
const std::string* FontManager::GetFontName(int fontIndex) const {
    const Font* font = GetFont(fontIndex);
    return font ? &font->name : nullptr;
}

// Falls back on the registered name when there is no name for the language or it is empty. The
// description must therefore have a name.
const std::string& FontManager::GetLocaleName(const FontInfo& description) const {
    const auto localised = description.localisedNames.find(uiLangCode_);
    const bool found = localised != description.localisedNames.end() && !localised->second.empty();
    return found ? localised->second : *description.name;
}

const std::string& FontManager::GetLocaleFontName(int fontIndex) const {
    // Static, because the method returns a reference that has to outlive the call.
    static const std::string NO_NAME;
    const std::lock_guard lock(mutex_);
    const FontInfo* description = fontTable_->ResolveFontInfo(fontIndex, false, false, true);
    return description ? GetLocaleName(*description) : NO_NAME;
}

// Appends to the list without clearing it, and leaves out fonts that have no file. The pointers
// refer to text held by the descriptions, so they last only as long as those names stay unchanged.
void FontManager::GetLocaleSystemFontNames(std::vector<const char*>& names) const {
    const std::lock_guard lock(mutex_);
    for (int fontIndex = 0; fontIndex < fontTable_->GetFontCount(); ++fontIndex) {
        const FontInfo* description = fontTable_->ResolveFontInfo(fontIndex, false, false, true);
        if (description && description->filePath)
            names.push_back(GetLocaleName(*description).c_str());
    }
}

const FontInfo* FontManager::GetFontInfo(int fontIndex, bool bold, bool italic) const {
    const std::lock_guard lock(mutex_);
    return fontTable_->ResolveFontInfo(fontIndex, bold, italic, true);
}

const std::string* FontManager::GetFontFilePath(int fontIndex, bool bold, bool italic) const {
    const std::lock_guard lock(mutex_);
    return fontTable_->GetFontFilePath(fontIndex, bold, italic);
}

const std::string* FontManager::GetFontFilePath(const std::string& name, bool bold,
                                                bool italic) const {
    const std::lock_guard lock(mutex_);
    return fontTable_->GetFontFilePath(name, bold, italic);
}

const FontMetrics* FontManager::GetFontMetrics(int fontIndex, bool bold, bool italic) const {
    const std::lock_guard lock(mutex_);
    return fontTable_->GetFontMetrics(fontIndex, bold, italic);
}

const FontMetrics* FontManager::GetFontMetrics(const std::string& name, bool bold,
                                               bool italic) const {
    const std::lock_guard lock(mutex_);
    return fontTable_->GetFontMetrics(name, bold, italic);
}

// Tries the font itself, its chain in order, the last-resort default and finally the fixed
// metrics, in regular style throughout. The result is never null, so callers needn't check it.
const FontMetrics* FontManager::ResolveFontMetrics(int fontIndex) const {
    const std::lock_guard lock(mutex_);
    if (const FontMetrics* own = fontTable_->GetFontMetrics(fontIndex, false, false))
        return own;
    for (const int chained : GetFontChain(fontIndex)) {
        if (const FontMetrics* metrics = fontTable_->GetFontMetrics(chained, false, false))
            return metrics;
    }
    // The index may still be -1 here, hence the check on the result.
    const FontMetrics* last =
        fontTable_->GetFontMetrics(defaultFontIndexes_[DEFAULT_LAST_RESORT], false, false);
    return last ? last : &LAST_RESORT_METRICS;
}

// True for a missing font whose name asks for extra bold, so that its substitute can be drawn
// bold. An installed one doesn't count, nor does an unknown index.
bool FontManager::IsFontBold(int fontIndex) const {
    const Font* font = GetFont(fontIndex);
    return font && font->extraBold && font->notInstalled;
}

int FontManager::GetDefaultFontIndexByCharType(int charType) const {
    switch (charType) {
        case qro_base::CharacterType::TYPE_BASIC:
            return defaultFontIndexes_[DEFAULT_ASCII];
        case qro_base::CharacterType::TYPE_LATIN:
            return defaultFontIndexes_[DEFAULT_HIGH_ANSI];
        case qro_base::CharacterType::TYPE_COMPLEX:
            return defaultFontIndexes_[DEFAULT_COMPLEX_SCRIPT];
        // Whatever isn't basic, Latin or complex counts as East Asian, unlike in
        // GetDefaultFontIndexByScriptType, where the rest goes to the high ANSI font.
        default:
            return defaultFontIndexes_[DEFAULT_EAST_ASIAN];
    }
}

int FontManager::GetDefaultFontIndexByScriptType(int scriptType) const {
    // The cases are Unicode subset numbers. A subset not listed, such as 9 for Cyrillic, gets the
    // high ANSI font.
    switch (scriptType) {
        case 0:  // Basic Latin
            return defaultFontIndexes_[DEFAULT_ASCII];
        case 11:  // Hebrew
        case 13:  // Arabic
        case 15:  // Devanagari
        case 16:  // Bengali
        case 24:  // Thai
        case 25:  // Lao
            return defaultFontIndexes_[DEFAULT_COMPLEX_SCRIPT];
        case 48:  // CJK Symbols And Punctuation
        case 49:  // Hiragana
        case 50:  // Katakana
        case 52:  // Hangul Compatibility Jamo
        case 54:  // Enclosed CJK Letters And Months
        case 55:  // CJK Compatibility
        case 56:  // Hangul Syllables
        case 59:  // CJK Unified Ideographs
        case 61:  // CJK Compatibility Ideographs
        case 65:  // CJK Compatibility Forms
        case 68:  // Halfwidth And Fullwidth Forms
            return defaultFontIndexes_[DEFAULT_EAST_ASIAN];
        default:
            return defaultFontIndexes_[DEFAULT_HIGH_ANSI];
    }
}

// Returns a shared empty list for a font without substitutes, so callers can loop over the result
// unchecked. The reference leads into fontChains_, which is why ChainToNamesake copies it before
// adding to the map.
const std::vector<int>& FontManager::GetFontChain(int fontIndex) const {
    static const std::vector<int> NO_CHAIN;
    const auto chain = fontChains_.find(fontIndex);
    return chain != fontChains_.end() ? chain->second : NO_CHAIN;
}

// An index that the table doesn't know counts as not installed.
bool FontManager::IsInstalled(int fontIndex) const {
    const Font* font = GetFont(fontIndex);
    return font && !font->notInstalled;
}

}  // namespace qro_common

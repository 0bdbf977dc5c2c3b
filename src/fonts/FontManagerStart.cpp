/*
 * Fills the font table, either from cache files or by walking the font folders, and then loads
 * what depends on it. Initialize runs Start, which tries LoadCache first and turns to the
 * UpdateFontInfo overloads only when the cache doesn't fit the folders and an update was asked
 * for. The cache files store positions in the description list, so font indexes are translated
 * when they are read and written. Chains, script defaults and the adjustment set are looked up by
 * name and therefore follow once the table is full. Character metrics are fetched later, font by
 * font, in ReadFontInfoData.
 */
#include "fonts/FontManager.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>

#include "base/Log.h"
#include "base/io/File.h"
#include "common/LangCode.h"
#include "fonts/DefaultFontInfo.h"
#include "fonts/FontInfo.h"
#include "fonts/FontTable.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/files/DefaultFontsReader.h"
#include "fonts/files/FontChainReader.h"
#include "fonts/files/FontFileAnalyzer.h"
#include "fonts/files/FontInfoFileExtracter.h"
#include "fonts/files/FontInfoSerializer.h"
#include "fonts/files/FontSettings.h"
#include "fonts/files/ScriptDefaultFontsReader.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"

// Starting the font manager: from the font-info cache, or by a scan of the font folders that builds
// the cache.

namespace qro_common {

namespace {

namespace fs = std::filesystem;

constexpr char FALLBACK_FONT[] = "Liberation Sans";

// Korean fonts whose bold advances are a little too wide.
constexpr const char* ADVANCE_ADJUST_FONTS[] = {
    "굴림",     "굴림체", "돋움",     "돋움체",    "바탕",     "바탕체",     "궁서",     "벨로바탕",
    "벨로돋움", "새굴림", "휴먼고딕", "휴먼모음T", "휴먼옛체", "휴먼매직체", "한양해서",
};

// A folder that can't be opened gives an empty list, and an error on the way ends the list early
// without an exception. Sorting keeps the scan order, and so the numbering of new descriptions,
// independent of the file system.
std::vector<fs::directory_entry> ListFolder(const std::string& folder) {
    std::vector<fs::directory_entry> entries;
    std::error_code error;
    fs::directory_iterator entry(folder, error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error))
        entries.push_back(*entry);
    std::sort(entries.begin(), entries.end());
    return entries;
}

}  // namespace

// Fonts without a file are taken out before Clear and put back after Start, even when it fails, so
// that font indexes held by open documents still lead to a description. They go back last because
// the table then knows which fonts the start has already described.
bool FontManager::Initialize(bool update) {
    const std::lock_guard lock(mutex_);
    const std::clock_t start = std::clock();
    auto documentFonts = fontTable_->TakeFontsWithoutFile();
    Clear();
    const bool started = Start(update);
    fontTable_->RestoreFontsWithoutFile(std::move(documentFonts));
    if (!started)
        return false;
    LoadFontChain();
    LoadScriptDefaultFont();
    InitDefaultFontInfo();
    InitializeAdvanceRatioAdjustFontSet();
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                  "Elapsed Time of fontManager initialize() == %.3f sec",
                  static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
    return true;
}

bool FontManager::Update() {
    return Initialize(true);
}

// The checks stop at the first that holds: a missing table or an unreadable header counts as
// modified, and the folders are compared only after the header was read.
bool FontManager::IsModified() {
    FontInfoSerializer serializer(storagePath_);
    return !serializer.IsTableExists() || !serializer.ReadHeader() ||
           serializer.IsModified(fontDirectoryPaths_);
}

void FontManager::Reset() {
    const std::lock_guard lock(mutex_);
    Clear();
}

void FontManager::ForgetOldFonts() {
    const std::lock_guard lock(mutex_);
    fontTable_->ForgetRemoved();
}

// loadedFonts_ holds plain pointers to the table's descriptions, so it is emptied along with them.
// Font indexes survive, because FontTable::RemoveAll keeps its fonts, and so the sets of indexes
// cjkExceptFonts_ and advanceAdjustFonts_ are left alone.
void FontManager::Clear() {
    ++startCount_;
    fontChains_.clear();
    fontTable_->RemoveAll();
    defaultFontInfo_ = std::make_unique<DefaultFontInfo>();
    advanceRatios_.Clear();
    visibleChars_.Clear();
    resolvedFonts_.clear();
    scriptFonts_.clear();
    accentingFonts_.clear();
    loadedFonts_.clear();
    facePool_.CloseAll();
}

void FontManager::RemoveAllFiles() {
    const std::lock_guard lock(mutex_);
    RemoveCacheFiles();
}

// Takes no lock itself, because LoadCache calls it while Initialize holds mutex_.
void FontManager::RemoveCacheFiles() {
    const std::string folder = storagePath_ + getFontInfoStorageName();
    std::remove((folder + getFontInfoTableName()).c_str());
    std::remove((folder + getFontInfoChecksumName()).c_str());
    std::remove((folder + getDefaultFontInfoFileName()).c_str());
    for (const fs::directory_entry& entry : ListFolder(folder + getFontInfoDataDirectoryName())) {
        std::error_code ignored;
        const fs::file_type type = entry.symlink_status(ignored).type();
        if (type == fs::file_type::regular || type == fs::file_type::symlink)
            fs::remove(entry.path(), ignored);
    }
}

// Once LoadCache has failed, the result is just the value of update: a requested scan counts as
// started whatever it finds.
bool FontManager::Start(bool update) {
    FontInfoSerializer serializer(storagePath_);
    if (LoadCache(serializer))
        return true;
    if (update)
        UpdateFontInfo(serializer);
    return update;
}

// True when the cache describes the font folders as they are. It is only read.
bool FontManager::LoadCache(FontInfoSerializer& serializer) {
    const auto placePreparedTable = [&] {
        RemoveCacheFiles();
        extracter_->Reload();
        extracter_->ExtractFontTable();
    };
    if (!serializer.IsTableExists())
        placePreparedTable();
    bool loaded = fontTable_->LoadFontInfo(serializer);
    // A table of another version is replaced by the prepared one and read once more. One of the
    // right version that still can't be loaded is left for the scan to rebuild.
    if (!loaded && !serializer.IsVersionMatched()) {
        placePreparedTable();
        loaded = fontTable_->LoadFontInfo(serializer);
    }
    InitializeCJKExceptFontSet();
    // When only the folders have changed, the loaded descriptions stay in the table, and the scan
    // uses them to avoid analysing unchanged faces again.
    if (!loaded || serializer.IsModified(fontDirectoryPaths_))
        return false;

    LoadDefaultFont();
    // A prepared table comes without the fonts of last resort; any other without them is damaged.
    const std::string path = storagePath_ + getFontInfoStorageName() + getDefaultFontInfoFileName();
    if (!serializer.ReadDefaultFontInfo(*defaultFontInfo_))
        return !qro_base::isFileExists(path.c_str());
    // The file holds positions in list order. With the order 4, 0, 2, a stored 1 becomes font
    // index 0.
    defaultFontInfo_->ReplaceFontIndexes(fontTable_->GetFontIndexesInListOrder());
    return true;
}

void FontManager::UpdateFontInfo(FontInfoSerializer& serializer) {
    if (fontDirectoryPaths_.empty())
        return;
    // The scan collects this anew from unchanged faces too, so what an earlier read left must go
    // first.
    defaultFontInfo_->RemoveAll();
    FontFileAnalyzer analyzer;
    for (const std::string& folder : fontDirectoryPaths_) {
        qro_base::confirmFilePathExists(folder.c_str());
        UpdateFontInfo(analyzer, serializer, folder);
    }
    fontTable_->UpdateModifiedFontInfoState();
    LoadDefaultFont();
    WriteFontInfo(serializer);
}

void FontManager::UpdateFontInfo(FontFileAnalyzer& analyzer, FontInfoSerializer& serializer,
                                 const std::string& folder) {
    for (const fs::directory_entry& entry : ListFolder(folder)) {
        std::error_code ignored;
        // The link itself is examined, not its target. A linked folder is therefore not entered,
        // which keeps links from leading the walk in circles, while a linked font file is accepted
        // below.
        const fs::file_type type = entry.symlink_status(ignored).type();
        const std::string& path = entry.path().native();
        if (type == fs::file_type::directory) {
            UpdateFontInfo(analyzer, serializer, path);
            continue;
        }
        const bool file = type == fs::file_type::regular || type == fs::file_type::symlink;
        if (!file || !isFontFile(entry.path().filename()) ||
            !UpdateFontInfo(analyzer, serializer, path, 0))
            continue;
        constexpr int MAX_FACE_COUNT = 255;
        // The count belongs to the file opened for face 0. A collection of 3 goes on with faces 1
        // and 2; above 255 only face 0 is taken, since the index is stored in an unsigned char.
        const int faceCount = analyzer.GetFaceCount();
        for (int face = 1; face < faceCount && faceCount <= MAX_FACE_COUNT; ++face)
            UpdateFontInfo(analyzer, serializer, path, face);
    }
}

// False when the face can't be opened.
bool FontManager::UpdateFontInfo(FontFileAnalyzer& analyzer, FontInfoSerializer& serializer,
                                 const std::string& filePath, int faceIndex) {
    if (!analyzer.Open(filePath.c_str(), faceIndex) || !CanDraw(analyzer))
        return false;
    std::unique_ptr<FontInfo> found(analyzer.Analyze());
    // A face without a name can't be registered, but true lets the caller go on to the other faces
    // of the file.
    if (!found || !found->name)
        return true;
    // This must precede the lookup because it can change the name: "Foo" in the style "ExtraBold"
    // is searched as "Foo ExtraBold" in the style "Regular".
    FontTable::SeparateExtraBold(*found);
    found->filePath = filePath;
    found->faceIndex = static_cast<unsigned char>(faceIndex);
    found->updateState = FontInfo::STATE_FOUND;

    FontInfo* face = fontTable_->FindFontInfo(*found);
    int fontIndex;
    bool changed = true;
    if (face && face->styleName == found->styleName) {
        // The file size alone decides whether the characters are measured again. A known face
        // keeps its description and thereby its number, which leads to its data file.
        changed = face->fileSize != found->fileSize;
        face->fileSize = found->fileSize;
        face->filePath = found->filePath;
        face->faceIndex = found->faceIndex;
        face->updateState = found->updateState;
        face->metrics = std::move(found->metrics);
        face->panose = std::move(found->panose);
        face->signature = std::move(found->signature);
        fontIndex = fontTable_->GetFontIndex(*face->name);
    } else {
        face = found.release();
        // The face is still used below, so it must be kept even if the styled list refuses it;
        // otherwise it would be freed on return.
        fontIndex = fontTable_->RegisterFontInfo(face, true);
    }
    if (IsCJKExceptFont(fontIndex))
        face->cjk = false;
    analyzer.ApplyDefaultFontInfo(fontIndex, *defaultFontInfo_);
    if (changed) {
        analyzer.AnalyzeData(*face);
        serializer.WriteData(*face);
        // They are read back when the font is measured.
        face->characterMetrics.reset();
        face->kerning.reset();
    }
    return true;
}

void FontManager::WriteFontInfo(FontInfoSerializer& serializer) {
    // Font indexes in the files are those that a new table will give. Ours may differ, because open
    // documents hold them since an earlier start.
    const std::vector<int> listOrder = fontTable_->GetFontIndexesInListOrder();
    // This is the reverse of listOrder: with 5 fonts and the order 4, 0, 2 it becomes 1, -1, 2,
    // -1, 0. A font without a description keeps -1.
    std::vector<int> storedIndexes(fontTable_->GetFontCount(), -1);
    for (size_t position = 0; position < listOrder.size(); ++position)
        storedIndexes[listOrder[position]] = static_cast<int>(position);

    std::vector<int> defaults;
    for (const int fontIndex : defaultFontIndexes_)
        defaults.push_back(fontIndex >= 0 ? storedIndexes[fontIndex] : -1);
    serializer.SetDefaultFontIndexes(defaults);
    if (!serializer.Write(fontTable_->GetFontInfoList(), fontDirectoryPaths_))
        return;
    // The indexes are translated for writing only and turned back right after, as the running
    // manager works with its own.
    defaultFontInfo_->ReplaceFontIndexes(storedIndexes);
    serializer.WriteDefaultFontInfo(*defaultFontInfo_);
    defaultFontInfo_->ReplaceFontIndexes(listOrder);
}

void FontManager::LoadDefaultFont() {
    const DefaultFontsReader reader(storagePath_);
    const bool present = reader.IsFileExists();
    // An extracted list is deleted again after reading, so a file found here at the next start is
    // one that was put there separately.
    if (!present)
        extracter_->ExtractDefaultFontsList();
    const auto indexes = reader.Read(*fontTable_);
    if (!present)
        std::remove(reader.GetPath().c_str());
    // If no list could be read, earlier defaults stay in force unless the last resort is still
    // unset.
    if (indexes || defaultFontIndexes_[DEFAULT_LAST_RESORT] < 0)
        InitDefaultFontIndexes(indexes.value_or(std::vector<int>()));
}

// A list of any other length, an empty one included, sets all entries to the fallback font, or to
// -1 if the table doesn't know it.
void FontManager::InitDefaultFontIndexes(const std::vector<int>& indexes) {
    if (indexes.size() == defaultFontIndexes_.size())
        std::copy(indexes.begin(), indexes.end(), defaultFontIndexes_.begin());
    else
        std::ranges::fill(defaultFontIndexes_, fontTable_->GetFontIndex(FALLBACK_FONT));
}

void FontManager::InitDefaultFontInfo() {
    fontTable_->ConfirmStyledFontInfoListDefaultFontInfo();
}

void FontManager::LoadFontChain() {
    extracter_->ExtractFontChain();
    FontChainReader(storagePath_).Read(*fontTable_, fontChains_);
    // A document may hold the index of a name that was unknown when it was opened and that now is a
    // localised name of an installed font.
    for (int fontIndex = 0; fontIndex < fontTable_->GetFontCount(); ++fontIndex) {
        // Say a document named font 7, and installed font 2 has that name among its localised
        // ones: the lookup gives 2, and font 7 is chained to it. A chain already read from the
        // file is not replaced.
        const int named = fontTable_->GetFontIndex(GetFont(fontIndex)->name);
        if (!IsInstalled(fontIndex) && named >= 0 && named != fontIndex)
            fontChains_.try_emplace(fontIndex, 1, named);
        ChainToNamesake(fontIndex);
    }
}

void FontManager::LoadScriptDefaultFont() {
    const std::string tag = LangCode::GetLang(uiLangCode_);
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                  "FontManager uiLangCode = %d", int(uiLangCode_));
    std::string path = storagePath_ + getFontInfoStorageName() + getScriptDefaultFontsName();
    if (extracter_->ExtractScriptDefaultFontsList(tag.c_str()))
        path += "_" + tag;
    else
        extracter_->ExtractScriptDefaultFontsList();
    scriptDefaults_ = ScriptDefaultFontsReader(path).Read(*fontTable_);
}

void FontManager::InitializeCJKExceptFontSet() {
    if (const int fontIndex = fontTable_->GetFontIndex("Times New Roman"); fontIndex >= 0)
        cjkExceptFonts_.insert(fontIndex);
}

bool FontManager::IsCJKExceptFont(int fontIndex) const {
    return cjkExceptFonts_.contains(fontIndex);
}

void FontManager::InitializeAdvanceRatioAdjustFontSet() {
    for (const char* name : ADVANCE_ADJUST_FONTS) {
        if (const int fontIndex = fontTable_->GetFontIndex(name); fontIndex >= 0)
            advanceAdjustFonts_.insert(fontIndex);
    }
}

// Tries the data file first. If that fails, the file is deleted, and a description without a font
// file gets the prepared data for its number, while any other is measured from its font file and
// the result written back.
void FontManager::ReadFontInfoData(FontInfo& description) {
    constexpr size_t MAX_LOADED_FONTS = 10000;
    if (!description.metrics)
        return;
    // The front is the font loaded longest ago, not the one least used. At 10001 entries it gives
    // up its metrics before the new one is added, so the list grows no further.
    if (loadedFonts_.size() > MAX_LOADED_FONTS) {
        loadedFonts_.front()->characterMetrics.reset();
        loadedFonts_.front()->kerning.reset();
        loadedFonts_.pop_front();
    }

    const FontInfoSerializer serializer(storagePath_);
    if (!serializer.ReadData(description)) {
        std::string path;
        serializer.MakeFontInfoDataFilePath(description, path);
        std::remove(path.c_str());
        FontFileAnalyzer analyzer;
        if (!description.filePath) {
            extracter_->ExtractFontInfoData(description.number);
            serializer.ReadData(description);
        } else if (analyzer.Open(description.filePath->c_str(), description.faceIndex)) {
            analyzer.AnalyzeData(description);
            serializer.WriteData(description);
        }
    }
    // Without any character, so that a font which can't be read isn't tried for every character.
    if (!description.characterMetrics)
        description.characterMetrics = std::make_unique<CharMetricsInfo>();
    loadedFonts_.push_back(&description);
}

void FontManager::ClearCacheInfo() {
    const std::lock_guard lock(mutex_);
    fontTable_->ClearCacheInfo();
    // Emptied together with the metrics, or a font that is loaded again would stand in the list
    // twice.
    loadedFonts_.clear();
}

}  // namespace qro_common

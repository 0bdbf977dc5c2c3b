#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/NonCopyable.h"
#include "fonts/FontFacePool.h"
#include "fonts/FontKeys.h"
#include "fonts/metrics/CharMetrics.h"
#include "fonts/metrics/CharacterCache.h"

namespace qro_graphics {
class Path;
}  // namespace qro_graphics

namespace qro_common {

class CharMetricsInfo;
class DefaultFontInfo;
class Font;
class FontFileAnalyzer;
class FontInfo;
class FontInfoFileExtracter;
class FontInfoSerializer;
class FontMetrics;
class FontTable;

// The one font service of the engine: gives every font name a font index, and answers metrics,
// advances, substitutes, files and outlines for it.
//
// Every public query may run on any thread, also while Initialize, Update or Reset replace the
// whole font table. What earlier calls returned stays valid until ForgetOldFonts. Font indexes
// outlive an Update.
class FontManager : public qro_base::NonCopyable {
public:
    // The manager in use; null until the platform has started one.
    static FontManager* instance;

    // Takes ownership of the extracter.
    explicit FontManager(FontInfoFileExtracter* extracter);
    virtual ~FontManager();

    // Starts from the font-info cache. With update set, a missing or stale cache is built anew from
    // the font folders; otherwise it makes the start fail.
    virtual bool Initialize(bool update);
    virtual bool Update();

    // Another number whenever a manager has started, since a font index may then stand for another
    // font.
    static unsigned int GetStartCount() { return startCount_; }

    // Whether the cache is missing, unreadable, of another version or older than a font folder.
    bool IsModified();
    void Reset();
    // Frees what was replaced. No document may be open, as its threads may still read it.
    void ForgetOldFonts();
    void RemoveAllFiles();

    // Drops the character metrics and kerning of every font; they are loaded again when needed.
    void ClearCacheInfo();

    void UpdateUILangCode();
    unsigned short GetUILangCode() const;
    const std::string& GetStoragePath() const;
    const std::vector<std::string>& GetFontDirectoryPathList() const;

    // Registration. Register never fails for a name: one that is new gets a font without a file.
    // The description must carry a name; it belongs to the manager afterwards, which may destroy
    // it.
    int GetFontIndex(const std::string& name) const;
    int Register(const std::string& name);
    int Register(FontInfo* description);

    // Null for an index that no font has.
    const Font* GetFont(int fontIndex) const;
    const std::string* GetFontName(int fontIndex) const;

    // The name in the user-interface language where the font has one, else its own; empty for an
    // index that no font has.
    const std::string& GetLocaleFontName(int fontIndex) const;

    // Appends the names of the installed fonts; the strings belong to the manager.
    void GetLocaleSystemFontNames(std::vector<const char*>& names) const;

    // The description that serves the style, even one without a file; null when there is none.
    const FontInfo* GetFontInfo(int fontIndex, bool bold, bool italic) const;

    // The file of the installed font itself, null when it is not installed.
    const std::string* GetFontFilePath(int fontIndex, bool bold, bool italic) const;
    const std::string* GetFontFilePath(const std::string& name, bool bold, bool italic) const;

    // An installed font that can stand for the font, also one that covers a script (a Unicode
    // subset number, negative for any); null when nothing is installed.
    const FontInfo* ResolveSystemFontInfo(int fontIndex, bool bold, bool italic) const;
    const FontInfo* ResolveSystemFontInfo(int fontIndex, int scriptType, bool bold, bool italic);
    const std::string* ResolveFontFilePath(int fontIndex, bool bold, bool italic) const;

    int GetDefaultFontIndexByCharType(int charType) const;
    int GetDefaultFontIndexByScriptType(int scriptType) const;

    // A font that is registered only by a name containing "ExtraBold": it must be drawn bold.
    bool IsFontBold(int fontIndex) const;

    // The metrics of the font itself; null when it has none.
    const FontMetrics* GetFontMetrics(int fontIndex, bool bold, bool italic) const;
    const FontMetrics* GetFontMetrics(const std::string& name, bool bold, bool italic) const;

    // The metrics of the font or of the first fallback that has some. Never null.
    const FontMetrics* ResolveFontMetrics(int fontIndex) const;

    // The character's own metrics in the font, without any fallback.
    std::optional<CharMetrics> GetCharMetrics(int fontIndex, unsigned int codePoint, bool bold,
                                              bool italic);
    std::optional<CharMetrics> GetCharMetrics(const std::string& name, unsigned int codePoint,
                                              bool bold, bool italic);
    bool IsVisibleChar(int fontIndex, unsigned int codePoint);

    // Whether the description is installed and covers the Unicode subset (negative for any).
    bool IsSystemFont(int fontIndex, const FontInfo* description, int subset);

    // Advance widths as a fraction of the font size, through the fallbacks of the font.
    float GetCharAdvanceRatio(int fontIndex, unsigned int codePoint, bool bold, bool italic);
    float GetCharAdvanceRatio(const std::string& name, unsigned int codePoint, bool bold,
                              bool italic);

    // Whether the face of that style lacks a character that the font's plain one may have.
    bool LacksStyledChar(int fontIndex, unsigned int codePoint, bool bold, bool italic);
    // Finds a font and a code point that can show the character and stores both. True when they
    // stand in for the ones asked for.
    bool ConfirmVisibleChar(int& fontIndex, unsigned int& codePoint, bool bold, bool italic);
    // Whether the character is one of a symbol font that nothing here looks like: a box shows it.
    bool IsUnknownSymbol(int fontIndex, unsigned int codePoint);
    int GetFontIndexForPDF(int fontIndex, unsigned int codePoint, bool bold, bool italic);
    // The installed font that has the letter and the accent and looks most like the given one, -1
    // when there is none.
    int FindAccentingFont(int fontIndex, unsigned int letter, unsigned int accent);

    // Append the outline at (x, y), in font units with y downwards, and advance x. 0 on success, -1
    // on failure.
    int OutlineToPath(const FontInfo* description, unsigned int codePoint, float& x, float& y,
                      qro_graphics::Path* path);
    int GlyphOutlineToPath(const FontInfo* description, unsigned int glyphIndex, float& x, float& y,
                           qro_graphics::Path* path);

protected:
    // For the platform's constructor. The folder ends in "/".
    void SetStoragePath(const std::string& folder);
    void AddFontDirectoryPath(const std::string& folder);
    // Whether the platform draws the open face. Others are left out, so that their characters come
    // from fonts that show them.
    virtual bool CanDraw(const FontFileAnalyzer&) const { return true; }

private:
    // What stands in for a character, or the character itself.
    class VisibleCharInfo {
    public:
        int fontIndex = -1;
        unsigned int codePoint = 0;
        bool substituted = false;

        // For the cache: the character is the requested one, its place in a symbol font or a space.
        // Nothing for the rare others.
        std::optional<uint32_t> Pack(unsigned int requested) const;
        static VisibleCharInfo Unpack(uint32_t packed, unsigned int requested);

    private:
        enum Form : uint32_t { SAME, SYMBOL, BLANK };
    };

    // Positions in defaultFontIndexes_, in the order of the default-fonts file.
    enum DefaultFontSlot : int {
        DEFAULT_ASCII,
        DEFAULT_HIGH_ANSI,
        DEFAULT_EAST_ASIAN,
        DEFAULT_COMPLEX_SCRIPT,
        DEFAULT_LAST_RESORT,
        DEFAULT_SLOT_COUNT
    };

    // Steps of the start. Like all private members but CacheCharAdvancedRatio they expect the mutex
    // to be held.
    void Clear();
    void RemoveCacheFiles();
    bool Start(bool update);
    bool LoadCache(FontInfoSerializer& serializer);
    void UpdateFontInfo(FontInfoSerializer& serializer);
    void UpdateFontInfo(FontFileAnalyzer& analyzer, FontInfoSerializer& serializer,
                        const std::string& folder);
    bool UpdateFontInfo(FontFileAnalyzer& analyzer, FontInfoSerializer& serializer,
                        const std::string& filePath, int faceIndex);
    void WriteFontInfo(FontInfoSerializer& serializer);
    void LoadDefaultFont();
    void InitDefaultFontIndexes(const std::vector<int>& indexes);
    void InitDefaultFontInfo();
    void LoadFontChain();
    void LoadScriptDefaultFont();
    void InitializeCJKExceptFontSet();
    bool IsCJKExceptFont(int fontIndex) const;
    void InitializeAdvanceRatioAdjustFontSet();

    // Loads the character metrics and kerning of a description that has none.
    void ReadFontInfoData(FontInfo& description);
    // Null for a font without metrics.
    const CharMetricsInfo* LoadCharMetrics(FontInfo* description);

    // A missing font without substitutes gets those of one whose name differs only in capitals or
    // in a character set.
    void ChainToNamesake(int fontIndex);

    // The queries behind the public ones.
    const std::vector<int>& GetFontChain(int fontIndex) const;
    int GetScriptDefault(unsigned int codePoint) const;
    bool IsInstalled(int fontIndex) const;
    unsigned int MapSymbol(int fontIndex, unsigned int codePoint) const;
    const std::string& GetLocaleName(const FontInfo& description) const;
    std::optional<CharMetrics> FindCharMetrics(int fontIndex, unsigned int codePoint, bool bold,
                                               bool italic);
    bool ShowsChar(int fontIndex, unsigned int codePoint);
    bool CoversSubset(const FontInfo* description, int subset);
    const FontInfo* FindSystemFont(int fontIndex, bool bold, bool italic) const;
    const FontInfo* FindSystemFont(int fontIndex, int scriptType, bool bold, bool italic);
    // Kept out of line, so that measuring a known character stays a handful of instructions.
    [[gnu::noinline]] float CacheCharAdvancedRatio(CharKey key);
    float MeasureChar(int fontIndex, unsigned int codePoint, bool bold, bool italic);
    float GetAdvanceRatio(const CharMetrics& metrics, int supplyingFont, int fontIndex, bool bold,
                          bool italic) const;
    float AdjustAdvanceRatio(int fontIndex, float advance) const;
    std::optional<VisibleCharInfo> FindVisibleChar(int fontIndex, unsigned int codePoint);
    // What other fonts have in the place of a symbol font's character, at least a box.
    unsigned int FindLookalike(int fontIndex, unsigned int codePoint);
    bool HasSubstitute(unsigned int codePoint);

    static inline std::atomic<unsigned int> startCount_ = 0;

    const std::unique_ptr<FontInfoFileExtracter> extracter_;
    std::string storagePath_;
    std::vector<std::string> fontDirectoryPaths_;
    std::atomic<unsigned short> uiLangCode_;

    // Set at the start and fixed until the next one. The first are read without the lock.
    std::array<std::atomic<int>, DEFAULT_SLOT_COUNT> defaultFontIndexes_;
    std::vector<int> scriptDefaults_;  // by Unicode subset number
    std::set<int> advanceAdjustFonts_;
    std::set<int> cjkExceptFonts_;
    const std::unique_ptr<FontTable> fontTable_;

    // These two need no lock.
    CharacterCache advanceRatios_;
    CharacterCache visibleChars_;

    // Guards everything below and the font table, but for its records. Public queries take it once.
    mutable std::mutex mutex_;
    std::map<int, std::vector<int>> fontChains_;
    std::unique_ptr<DefaultFontInfo> defaultFontInfo_;
    mutable std::map<FontKey, const FontInfo*> resolvedFonts_;
    std::map<ScriptFontKey, const FontInfo*> scriptFonts_;
    std::map<AccentedLetterKey, int> accentingFonts_;
    std::deque<FontInfo*> loadedFonts_;  // those with character metrics, oldest first
    FontFacePool facePool_;
};

}  // namespace qro_common

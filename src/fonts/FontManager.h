#pragma once

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/NonCopyable.h"
#include "fonts/CharMetrics.h"
#include "fonts/FontFacePool.h"
#include "fonts/FontKeys.h"

namespace qro_graphics {
class Path;
}  // namespace qro_graphics

namespace qro_common {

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
// Every public query may run on any thread. Initialize, Update and Reset replace the whole font
// table: descriptions, metrics, records and strings that earlier calls returned end with it, so no
// document may be measured or drawn meanwhile. Font indexes outlive an Update.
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

    // Whether the cache is missing, unreadable, of another version or older than a font folder.
    bool IsModified();
    void Reset();
    void RemoveAllFiles();

    // Drops the character metrics and kerning of every font; they are loaded again when needed.
    void ClearCacheInfo();

    void UpdateUILangCode();
    unsigned short GetUILangCode() const;
    const std::string& GetStoragePath() const;
    const std::vector<std::string>& GetFontDirectoryPathList() const;

    // Registration. Register never fails for a name: one that is new gets a font without a file.
    // The description must carry a name; it belongs to the manager afterwards, which may destroy it.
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

    // An installed font that can stand for the font, also one that covers a script (a Unicode subset
    // number, negative for any); null when nothing is installed.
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
    float GetGlyphAdvanceRatio(int fontIndex, int scriptType, unsigned int glyphIndex, bool bold,
                               bool italic);

    // Finds a font and a code point that can show the character and stores both. True when they
    // stand in for the ones asked for.
    bool ConfirmVisibleChar(int& fontIndex, unsigned int& codePoint, bool bold, bool italic);
    int GetFontIndexForPDF(int fontIndex, unsigned int codePoint, bool bold, bool italic);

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

private:
    class VisibleCharInfoKey {
    public:
        unsigned int codePoint = 0;
        int fontIndex = -1;

        auto operator<=>(const VisibleCharInfoKey&) const = default;
    };

    class VisibleCharInfo {
    public:
        int fontIndex = -1;
        unsigned int codePoint = 0;
        bool substituted = false;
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

    // Steps of the start.
    void UpdateFontInfo(FontInfoSerializer& serializer);
    void UpdateFontInfo(FontFileAnalyzer& analyzer, FontInfoSerializer& serializer,
                        const std::string& folder);
    bool UpdateFontInfo(FontFileAnalyzer& analyzer, FontInfoSerializer& serializer,
                        const std::string& filePath, int faceIndex);
    bool LoadDefaultFont(FontInfoSerializer& serializer);
    void InitDefaultFontIndexes(const std::vector<int>& indexes);
    void InitDefaultFontInfo();
    bool LoadFontChain();
    void LoadScriptDefaultFont();
    void InitializeCJKExceptFontSet();
    bool IsCJKExceptFont(int fontIndex) const;
    void InitializeAdvanceRatioAdjustFontSet();

    // Loads the description's character metrics and kerning. Called with the mutex held.
    void ReadFontInfoData(FontInfo& description, int fontIndex);

    float CacheCharAdvancedRatio(const CharKey& key, const CharMetrics& metrics,
                                 const FontMetrics& fontMetrics);
    float AdjustAdvanceRatio(int fontIndex, float advance) const;

    const std::unique_ptr<FontInfoFileExtracter> extracter_;
    std::array<int, DEFAULT_SLOT_COUNT> defaultFontIndexes_;
    unsigned short uiLangCode_;
    std::string storagePath_;
    std::vector<std::string> fontDirectoryPaths_;

    std::unique_ptr<FontTable> fontTable_;
    std::unique_ptr<DefaultFontInfo> defaultFontInfo_;
    std::vector<int> scriptDefaults_;  // by Unicode subset number
    std::map<int, std::unique_ptr<std::vector<int>>> fontChains_;
    std::set<int> advanceAdjustFonts_;
    std::set<int> cjkExceptFonts_;

    // Guards everything below, the font table included. Public queries take it once; what they call
    // inside expects it to be held.
    mutable std::mutex mutex_;
    std::map<CharKey, float> advanceRatios_;
    std::map<CharKey, float> glyphAdvanceRatios_;  // by glyph index and description number
    std::map<VisibleCharInfoKey, VisibleCharInfo> visibleChars_;
    mutable std::map<FontKey, const FontInfo*> resolvedFonts_;
    std::map<ScriptFontKey, const FontInfo*> scriptFonts_;
    std::deque<FontInfo*> loadedFonts_;  // those with character metrics, oldest first
    FontFacePool facePool_;
};

}  // namespace qro_common

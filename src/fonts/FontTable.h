#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "common/Storage.h"
#include "fonts/Font.h"
#include "fonts/StyledFontInfoList.h"

namespace qro_common {

class FontInfo;
class FontInfoSerializer;
class FontMetrics;

// The catalogue of fonts: owns every description and gives each font name its index. Indexes stay
// valid as long as the table. Only GetFont and GetFontCount may run beside other calls.
class FontTable {
public:
    FontTable();
    FontTable(const FontTable&) = delete;
    FontTable& operator=(const FontTable&) = delete;
    virtual ~FontTable();

    // Drops all descriptions and names. The records stay, as fonts that are not installed, so that
    // a font which comes back gets its old index. Others may still read the descriptions, which are
    // put aside until ForgetRemoved.
    void RemoveAll();
    void ForgetRemoved() { removed_.clear(); }

    // The fonts that are called the same but for capitals and a character set behind the name, such
    // as "courier new" and "Courier New CYR", the font itself among them.
    std::vector<int> FindNamesakes(const std::string& name) const;

    // Takes ownership of a description that has a name and answers its font index; -1 for any
    // other. A face of a style that the font already has is kept only on request.
    int RegisterFontInfo(FontInfo* description, bool keepWhenRefused);
    // Registers a font of which nothing but the name is known.
    int RegisterName(const std::string& name);
    void RegisterLocaleFontName(FontInfo* description, int fontIndex);

    // Whether an equal description is there already. Each document declares the same fonts again.
    bool IsDeclared(const FontInfo& description) const;

    // An ExtraBold face is filed as the regular face of a font of its own.
    static void SeparateExtraBold(FontInfo& description);

    // Files the descriptions of the list anew.
    void BuildFont();
    // False, with an empty table, when the cache is missing or incomplete.
    bool LoadFontInfo(FontInfoSerializer& serializer);
    // Sets the symbol flag of a font that is known by name to need it.
    void UpdateFontKinds(int fontIndex);

    // Takes ownership of the list.
    void SetStyledFontInfoList(int fontIndex, StyledFontInfoList* list);
    // Null when the font has no description.
    StyledFontInfoList* GetStyledFontInfoList(int fontIndex) const;

    // -1 for a name that no font has. Localised names count.
    int GetFontIndex(const std::string& name) const;
    // Null for an index that no font has.
    const Font* GetFont(int fontIndex) const;
    int GetFontCount() const { return fonts_.GetSize(); }
    // Whether the font has a regular or default face with a file.
    bool IsInstalled(int fontIndex) const;
    void ClearNotInstalled(int fontIndex);

    // By position in the list; null outside of it.
    FontInfo* GetFontInfo(int position) const;
    int GetFontInfoCount() const { return static_cast<int>(descriptions_.size()); }
    std::vector<FontInfo*> GetFontInfoList() const;
    // The font index of the description at a position, 0 outside of the list.
    int GetDefaultFontIndex(int position) const;

    // The description that serves the font in a style, null when there is none.
    FontInfo* ResolveFontInfo(int fontIndex, bool bold, bool italic, bool evenWithoutFile) const;
    FontInfo* GetFontInfo(int fontIndex, bool bold, bool italic, bool evenWithoutFile) const {
        return ResolveFontInfo(fontIndex, bold, italic, evenWithoutFile);
    }
    const std::string* GetFontFilePath(int fontIndex, bool bold, bool italic) const;
    const std::string* GetFontFilePath(const std::string& name, bool bold, bool italic) const;
    const FontMetrics* GetFontMetrics(int fontIndex, bool bold, bool italic) const;
    const FontMetrics* GetFontMetrics(const std::string& name, bool bold, bool italic) const;

    // The description of the same face from an earlier scan or, failing that, the one that holds
    // its style; null when there is neither.
    FontInfo* FindFontInfo(const FontInfo& description) const;

    // The font indexes in the order in which the descriptions bring them up: the numbers that a new
    // table would give to the same descriptions.
    std::vector<int> GetFontIndexesInListOrder() const;

    // Ends a scan: a description that it did not find is no longer installed.
    void UpdateModifiedFontInfoState();
    void ConfirmStyledFontInfoListDefaultFontInfo();

    // Drops the character metrics and the kerning of every font.
    void ClearCacheInfo();

    // Descriptions of fonts without a file: what documents say about fonts that are missing here.
    // Take removes them, for a RemoveAll that follows at once. Restore brings back those whose
    // font has no other description, and describes every font that is then left without one.
    std::vector<std::unique_ptr<FontInfo>> TakeFontsWithoutFile();
    void RestoreFontsWithoutFile(std::vector<std::unique_ptr<FontInfo>> descriptions);

private:
    using Descriptions = std::vector<const FontInfo*>;

    // Null when there are none.
    const Descriptions* FindByName(const std::string& name) const;
    // Changes the record only when the flag differs.
    void SetFontFlag(int fontIndex, bool Font::*flag, bool value);

    void PutAside(std::unique_ptr<FontInfo> description);

    std::vector<std::unique_ptr<FontInfo>> descriptions_;
    std::vector<std::unique_ptr<FontInfo>> removed_;
    std::unordered_map<std::string, Descriptions> namesakes_;  // by what their names share
    std::unordered_set<std::string> declarations_;             // names, and what documents say
    std::map<std::string, int> fontIndexes_;                   // by name, also by localised name
    Storage<Font> fonts_;
    std::vector<std::unique_ptr<StyledFontInfoList>> styledLists_;  // by font index
};

}  // namespace qro_common

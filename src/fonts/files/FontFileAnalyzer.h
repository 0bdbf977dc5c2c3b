#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H

#include "base/NonCopyable.h"

namespace qro_common {

class DefaultFontInfo;
class FontInfo;
class FontMetrics;
struct Panose;
struct Sig;

// Turns the faces of font files into descriptions, one open face at a time.
class FontFileAnalyzer : public qro_base::NonCopyable {
public:
    FontFileAnalyzer();
    virtual ~FontFileAnalyzer();

    // Opens one face, closing the one before. False for a file that is no font, and for a face
    // without an OS/2 table.
    bool Open(const char* path, int faceIndex);
    void Close();

    // Whether the open face has outlines. Some have only pictures.
    bool HasOutlines() const { return face_ && FT_IS_SCALABLE(face_); }
    // The number of faces in the file last opened.
    int GetFaceCount() const { return faceCount_; }
    // The size of the file last opened, 0 when it can't be read.
    int GetFileSize() const { return fileSize_; }

    // A new description of the open face, which the caller deletes; null when no face is open. It
    // has no file path, face index or number yet, and no name when the font gives none.
    FontInfo* Analyze();

    // Fills in the character metrics and the kerning of the open face.
    void AnalyzeData(FontInfo& description);
    void AnalyzeCharMetricsInfo(FontInfo& description);
    void AnalyzeKerningInfo(FontInfo& description);

    // Records the font as able to draw every character that the open face maps.
    void ApplyDefaultFontInfo(int fontIndex, DefaultFontInfo& defaults);

    // In font units; 0 when the glyph can't be loaded.
    float GetGlyphAdvance(unsigned short glyphIndex);

    // New records of the open face, which the caller deletes; null for an absent table.
    FontMetrics* MakeFontMetrics(const TT_OS2* os2);
    Panose* MakePanose(const TT_OS2* os2);
    Sig* MakeSig(const TT_OS2* os2);

    // A lone surrogate becomes three bytes, like any other unit.
    static std::string ConvertU2ToUtf8(std::u16string_view text);

private:
    void ReadLocalisedNames(std::map<int, std::string>& names) const;

    // Calls visit(character, glyphIndex) for every character of the Unicode map, or of the symbol
    // map when that one is empty. False when neither has a character.
    template <typename Visitor>
    bool VisitCharacters(Visitor visit);

    FT_Library library_ = nullptr;  // null when FreeType could not start
    FT_Face face_ = nullptr;
    const TT_OS2* os2_ = nullptr;
    int faceCount_ = 0;
    int fileSize_ = 0;
    unsigned short uiLangCode_;
};

}  // namespace qro_common

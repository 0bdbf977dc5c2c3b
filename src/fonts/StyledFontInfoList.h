#pragma once

namespace qro_common {

class FontInfo;

// The faces of one font by style. The font table owns them.
class StyledFontInfoList {
public:
    explicit StyledFontInfoList(int fontIndex) : fontIndex_(fontIndex) {}
    virtual ~StyledFontInfoList() = default;

    int GetFontIndex() const { return fontIndex_; }

    // Offers a face; the first of a style keeps its place. False when the list refuses it.
    bool InformFontInfo(FontInfo& face);

    // The face of the style that the given one names, null when the font has none.
    FontInfo* FindFontInfo(const FontInfo& face) const;
    FontInfo* GetFontInfo(bool bold, bool italic) const { return faces_[SlotOf(bold, italic)]; }

    // The face that stands in for the styles which the font lacks.
    FontInfo* GetDefaultFontInfo() const { return default_; }
    void ConfirmDefaultFontInfo();

private:
    static constexpr int REGULAR = 0;

    static int SlotOf(bool bold, bool italic) { return (bold ? 1 : 0) + (italic ? 2 : 0); }
    static int SlotOf(const FontInfo& face);

    int fontIndex_;
    FontInfo* faces_[4] = {};  // in the order in which they are chosen as the default
    FontInfo* default_ = nullptr;
};

}  // namespace qro_common

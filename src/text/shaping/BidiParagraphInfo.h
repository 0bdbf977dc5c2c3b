#pragma once

#include <cstdint>
#include <vector>

namespace qro_text_ctrl {

// What comes out of shaping: a record for each glyph or placeholder, handed out one by one.
class BidiParagraphInfo {
public:
    enum CSCharType : int {
        CLUSTER_START = 0,
        CHARACTER_WITHOUT_GLYPH = 1,
        FURTHER_GLYPH = 2,
        NO_CLUSTER = 3,
    };

    struct ReshapeInfo {
        uint32_t pos = 0;  // of the character, in the shaped text
        int glyph = -1;    // -1 for a character that the font lacks or another glyph shows
        // Lengths are hundredths of the font size, with y upwards.
        float xOffset = 0;
        float yOffset = 0;
        float xAdvance = 0;
        float yAdvance = 0;
        bool isBoundary = false;      // the caret may stand before the character
        bool mayBreakBefore = false;  // the line may end there
        bool hasNoGlyph = false;      // a glyph before shows the character too
        uint8_t glyphNumber = 0;      // within its cluster
        // Kept by AddReshapeInfo on the first record of a cluster.
        uint8_t extraGlyphCount = 0;
        uint8_t extraCharacterCount = 0;
    };

    BidiParagraphInfo();

    void Clear();
    void AddReshapeInfo(const ReshapeInfo& info, CSCharType type);
    const std::vector<ReshapeInfo>& GetReshapeInfos() const { return infos_; }
    // Turns to the first record of a position; false when there is none.
    bool SetPosition(int position);
    // Null when all were handed out. Valid until the next record is added.
    const ReshapeInfo* GetNextReshapeInfo();

    int8_t scriptType = -1;
    bool rightToLeft = false;

private:
    static constexpr uint32_t NONE = UINT32_MAX;

    std::vector<ReshapeInfo> infos_;
    uint32_t next_ = 0;
    uint32_t clusterStart_ = NONE;  // an index: the records move as they grow
};

}  // namespace qro_text_ctrl

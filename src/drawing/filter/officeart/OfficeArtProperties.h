/*
 * Names the properties and switches of shapes in binary drawings and holds a set of them. The
 * container keeps raw values as files have them, sorted by id, and converts on each access. Tables
 * come in through Read, which merges them into what is already there, so a later table overrides
 * an earlier one. Setters put in values one at a time, TakeFrom splits off the upper ids for a
 * table of their own, and Write makes a record of what is left.
 */
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "drawing/filter/officeart/OfficeArtRecord.h"

namespace qro_drawing_filter {

// The properties of a shape, with the names of the published format. Names that end in FLAGS hold
// up to 16 switches each.
enum class OfficeArtId : uint16_t {
    // The numbers are those in files, where two higher bits share the word with them, so ids must
    // stay below 0x4000. Their order is also the order of writing, and it decides what TakeFrom
    // takes.
    ROTATION = 0x0004,
    // The last six bits are all set, and by this pattern alone Merge recognises a set of switches.
    // An ordinary property with such a number would be combined bit by bit instead of replaced.
    PROTECTION_FLAGS = 0x007F,

    L_TXID = 0x0080,
    DX_TEXT_LEFT = 0x0081,
    DY_TEXT_TOP = 0x0082,
    DX_TEXT_RIGHT = 0x0083,
    DY_TEXT_BOTTOM = 0x0084,
    WRAP_TEXT = 0x0085,
    ANCHOR_TEXT = 0x0087,
    TXFL_TEXT_FLOW = 0x0088,
    CDIR_FONT = 0x0089,
    HSP_NEXT = 0x008A,
    TXDIR = 0x008B,
    TEXT_FLAGS = 0x00BF,

    GTEXT_UNICODE = 0x00C0,
    GTEXT_ALIGN = 0x00C2,
    GTEXT_SIZE = 0x00C3,
    GTEXT_SPACING = 0x00C4,
    GTEXT_FONT = 0x00C5,
    GTEXT_FLAGS = 0x00FF,

    CROP_FROM_TOP = 0x0100,
    CROP_FROM_BOTTOM = 0x0101,
    CROP_FROM_LEFT = 0x0102,
    CROP_FROM_RIGHT = 0x0103,
    PIB = 0x0104,
    PIB_NAME = 0x0105,
    PIB_FLAGS = 0x0106,  // a number, not switches
    PICTURE_TRANSPARENT = 0x0107,
    PICTURE_CONTRAST = 0x0108,
    PICTURE_BRIGHTNESS = 0x0109,
    PICTURE_GAMMA = 0x010A,
    PICTURE_ID = 0x010B,
    PICTURE_RECOLOR = 0x011A,
    PICTURE_FLAGS = 0x013F,

    GEO_LEFT = 0x0140,
    GEO_TOP = 0x0141,
    GEO_RIGHT = 0x0142,
    GEO_BOTTOM = 0x0143,
    SHAPE_PATH = 0x0144,
    // Holds an array, as do others below; their ids are also listed next to the code that reads
    // tables, because their stated length can lack the array's header.
    P_VERTICES = 0x0145,
    P_SEGMENT_INFO = 0x0146,
    // The adjustments have consecutive ids: the eighth is 0x0147 + 7 = 0x014E, and the tenth is
    // 0x0150. Those without a name here can be reached by counting on.
    ADJUST_VALUE = 0x0147,
    ADJUST_8_VALUE = 0x014E,
    ADJUST_10_VALUE = 0x0150,
    P_CONNECTION_SITES = 0x0151,
    P_CONNECTION_SITES_DIR = 0x0152,
    X_LIMO = 0x0153,
    Y_LIMO = 0x0154,
    P_ADJUST_HANDLES = 0x0155,
    P_GUIDES = 0x0156,
    P_INSCRIBE = 0x0157,
    CXK = 0x0158,
    GEOMETRY_FLAGS = 0x017F,

    FILL_TYPE = 0x0180,
    FILL_COLOR = 0x0181,
    FILL_OPACITY = 0x0182,
    FILL_BACK_COLOR = 0x0183,
    FILL_BACK_OPACITY = 0x0184,
    FILL_CR_MOD = 0x0185,
    FILL_BLIP = 0x0186,
    FILL_BLIP_NAME = 0x0187,
    FILL_BLIP_FLAGS = 0x0188,  // a number, not switches
    FILL_WIDTH = 0x0189,
    FILL_HEIGHT = 0x018A,
    FILL_ANGLE = 0x018B,
    FILL_FOCUS = 0x018C,
    FILL_TO_LEFT = 0x018D,
    FILL_TO_TOP = 0x018E,
    FILL_TO_RIGHT = 0x018F,
    FILL_TO_BOTTOM = 0x0190,
    FILL_RECT_LEFT = 0x0191,
    FILL_RECT_TOP = 0x0192,
    FILL_RECT_RIGHT = 0x0193,
    FILL_RECT_BOTTOM = 0x0194,
    FILL_DZTYPE = 0x0195,
    FILL_SHADE_PRESET = 0x0196,
    FILL_SHADE_COLORS = 0x0197,
    FILL_ORIGIN_X = 0x0198,
    FILL_ORIGIN_Y = 0x0199,
    FILL_SHAPE_ORIGIN_X = 0x019A,
    FILL_SHAPE_ORIGIN_Y = 0x019B,
    FILL_SHADE_TYPE = 0x019C,
    FILL_FLAGS = 0x01BF,

    LINE_COLOR = 0x01C0,
    LINE_OPACITY = 0x01C1,
    LINE_BACK_COLOR = 0x01C2,
    LINE_CR_MOD = 0x01C3,
    LINE_TYPE = 0x01C4,
    LINE_FILL_BLIP = 0x01C5,
    LINE_FILL_BLIP_NAME = 0x01C6,
    LINE_FILL_BLIP_FLAGS = 0x01C7,  // a number, not switches
    LINE_FILL_WIDTH = 0x01C8,
    LINE_FILL_HEIGHT = 0x01C9,
    LINE_FILL_DZTYPE = 0x01CA,
    LINE_WIDTH = 0x01CB,
    LINE_MITER_LIMIT = 0x01CC,
    LINE_STYLE = 0x01CD,
    LINE_DASHING = 0x01CE,
    LINE_DASH_STYLE = 0x01CF,
    LINE_START_ARROWHEAD = 0x01D0,
    LINE_END_ARROWHEAD = 0x01D1,
    LINE_START_ARROW_WIDTH = 0x01D2,
    LINE_START_ARROW_LENGTH = 0x01D3,
    LINE_END_ARROW_WIDTH = 0x01D4,
    LINE_END_ARROW_LENGTH = 0x01D5,
    LINE_JOIN_STYLE = 0x01D6,
    LINE_END_CAP_STYLE = 0x01D7,
    LINE_FLAGS = 0x01FF,

    SHADOW_TYPE = 0x0200,
    SHADOW_COLOR = 0x0201,
    SHADOW_HIGHLIGHT = 0x0202,
    SHADOW_CR_MOD = 0x0203,
    SHADOW_OPACITY = 0x0204,
    SHADOW_OFFSET_X = 0x0205,
    SHADOW_OFFSET_Y = 0x0206,
    SHADOW_SECOND_OFFSET_X = 0x0207,
    SHADOW_SECOND_OFFSET_Y = 0x0208,
    SHADOW_SCALE_X_TO_X = 0x0209,
    SHADOW_SCALE_Y_TO_X = 0x020A,
    SHADOW_SCALE_X_TO_Y = 0x020B,
    SHADOW_SCALE_Y_TO_Y = 0x020C,
    SHADOW_PERSPECTIVE_X = 0x020D,
    SHADOW_PERSPECTIVE_Y = 0x020E,
    SHADOW_WEIGHT = 0x020F,
    SHADOW_ORIGIN_X = 0x0210,
    SHADOW_ORIGIN_Y = 0x0211,
    SHADOW_SOFTNESS = 0x021C,
    SHADOW_FLAGS = 0x023F,

    HSP_MASTER = 0x0301,
    CXSTYLE = 0x0303,
    B_W_MODE = 0x0304,
    B_W_MODE_PURE_B_W = 0x0305,
    SHAPE_FLAGS = 0x033F,
    CALLOUT_FLAGS = 0x037F,

    WZ_NAME = 0x0380,
    WZ_DESCRIPTION = 0x0381,
    PIHL_SHAPE = 0x0382,
    P_WRAP_POLYGON_VERTICES = 0x0383,
    DX_WRAP_DIST_LEFT = 0x0384,
    DY_WRAP_DIST_TOP = 0x0385,
    DX_WRAP_DIST_RIGHT = 0x0386,
    DY_WRAP_DIST_BOTTOM = 0x0387,
    LID_REGROUP = 0x0388,
    WZ_TOOLTIP = 0x038D,
    POSH = 0x038F,
    POSRELH = 0x0390,
    POSV = 0x0391,
    POSRELV = 0x0392,
    BORDER_TOP_COLOR = 0x039B,
    BORDER_LEFT_COLOR = 0x039C,
    BORDER_BOTTOM_COLOR = 0x039D,
    BORDER_RIGHT_COLOR = 0x039E,
    METRO_BLOB = 0x03A9,
    DHGT = 0x03AA,
    GROUP_SHAPE_FLAGS = 0x03BF,
    DIAGRAM_FLAGS = 0x053F,
    // Each side of the border has a group of 64 ids, so the same property recurs 0x40 further on:
    // 0x054F, 0x058F, 0x05CF and 0x060F. Within the group it stands where LINE_DASH_STYLE stands
    // among the line properties.
    LINE_LEFT_DASH_STYLE = 0x054F,
    LINE_LEFT_FLAGS = 0x057F,
    LINE_TOP_DASH_STYLE = 0x058F,
    LINE_TOP_FLAGS = 0x05BF,
    LINE_RIGHT_DASH_STYLE = 0x05CF,
    LINE_RIGHT_FLAGS = 0x05FF,
    LINE_BOTTOM_DASH_STYLE = 0x060F,
    LINE_BOTTOM_FLAGS = 0x063F,
};

// A switch in one of the sets. Another bit, 16 places higher, tells whether it is meant at all.
struct OfficeArtFlag {
    // Has to be one of the ids that end in six set bits, or merging would overwrite the other
    // switches of the set.
    OfficeArtId set;
    // A single bit of the lower half; the mark that it is meant lies at bit << 16.
    uint16_t bit;
};

namespace officeart_flags {

constexpr OfficeArtFlag LOCK_AGAINST_GROUPING{OfficeArtId::PROTECTION_FLAGS, 0x0001};
constexpr OfficeArtFlag LOCK_POSITION{OfficeArtId::PROTECTION_FLAGS, 0x0040};
constexpr OfficeArtFlag LOCK_ASPECT_RATIO{OfficeArtId::PROTECTION_FLAGS, 0x0080};
constexpr OfficeArtFlag LOCK_ROTATION{OfficeArtId::PROTECTION_FLAGS, 0x0100};
constexpr OfficeArtFlag FIT_SHAPE_TO_TEXT{OfficeArtId::TEXT_FLAGS, 0x0002};
constexpr OfficeArtFlag ROTATE_TEXT{OfficeArtId::TEXT_FLAGS, 0x0004};
constexpr OfficeArtFlag AUTO_TEXT_MARGIN{OfficeArtId::TEXT_FLAGS, 0x0008};
constexpr OfficeArtFlag GTEXT_UNDERLINE{OfficeArtId::GTEXT_FLAGS, 0x0008};
constexpr OfficeArtFlag GTEXT_ITALIC{OfficeArtId::GTEXT_FLAGS, 0x0010};
constexpr OfficeArtFlag GTEXT_BOLD{OfficeArtId::GTEXT_FLAGS, 0x0020};
constexpr OfficeArtFlag GTEXT_SHRINK_FIT{OfficeArtId::GTEXT_FLAGS, 0x0200};
constexpr OfficeArtFlag GTEXT_KERN{OfficeArtId::GTEXT_FLAGS, 0x1000};
constexpr OfficeArtFlag GTEXT_VERTICAL{OfficeArtId::GTEXT_FLAGS, 0x2000};
constexpr OfficeArtFlag GTEXT{OfficeArtId::GTEXT_FLAGS, 0x4000};
constexpr OfficeArtFlag PICTURE_BI_LEVEL{OfficeArtId::PICTURE_FLAGS, 0x0002};
constexpr OfficeArtFlag PICTURE_GRAY{OfficeArtId::PICTURE_FLAGS, 0x0004};
constexpr OfficeArtFlag FILL_USE_RECT{OfficeArtId::FILL_FLAGS, 0x0002};
constexpr OfficeArtFlag FILL_SHAPE{OfficeArtId::FILL_FLAGS, 0x0004};
constexpr OfficeArtFlag HIT_TEST_FILL{OfficeArtId::FILL_FLAGS, 0x0008};
constexpr OfficeArtFlag FILLED{OfficeArtId::FILL_FLAGS, 0x0010};
constexpr OfficeArtFlag ARROWHEADS_OK{OfficeArtId::LINE_FLAGS, 0x0010};
constexpr OfficeArtFlag LINE{OfficeArtId::LINE_FLAGS, 0x0008};
constexpr OfficeArtFlag SHADOW{OfficeArtId::SHADOW_FLAGS, 0x0002};
constexpr OfficeArtFlag BACKGROUND{OfficeArtId::SHAPE_FLAGS, 0x0001};
constexpr OfficeArtFlag HIDDEN{OfficeArtId::GROUP_SHAPE_FLAGS, 0x0002};
constexpr OfficeArtFlag IS_BUTTON{OfficeArtId::GROUP_SHAPE_FLAGS, 0x0008};
constexpr OfficeArtFlag BEHIND_DOCUMENT{OfficeArtId::GROUP_SHAPE_FLAGS, 0x0020};
constexpr OfficeArtFlag ALLOW_OVERLAP{OfficeArtId::GROUP_SHAPE_FLAGS, 0x0200};
// The mark for this one is 0x80000000, the sign bit of the stored value. That is why the methods
// turn values into unsigned ones before they shift or mask.
constexpr OfficeArtFlag LAYOUT_IN_CELL{OfficeArtId::GROUP_SHAPE_FLAGS, 0x8000};
constexpr OfficeArtFlag PSEUDO_INLINE{OfficeArtId::DIAGRAM_FLAGS, 0x0001};

}  // namespace officeart_flags

// The properties that a shape is given, each once. Lengths are twips here and EMU in files.
class OfficeArtProperties {
public:
    // A table may name a property again; the last one counts.
    void Read(const OfficeArtRecord& table);
    // Takes over what the others say, switch by switch.
    void Merge(const OfficeArtProperties& others);
    // Takes out those from the id on.
    OfficeArtProperties TakeFrom(OfficeArtId first);
    // A record of its own, with ascending ids. Writes nothing when there are no properties.
    void Write(OfficeArtRecord::Type type, qro_base::ByteWriter& writer) const;

    bool IsEmpty() const { return properties_.empty(); }
    // Also true for a property that holds data, for which Get gives nothing.
    bool Has(OfficeArtId id) const { return properties_.contains(id); }

    // Nothing for a property that isn't there. One that holds data has no value.
    std::optional<int32_t> Get(OfficeArtId id) const;
    // For values with 16 bits behind the point, where 65536 is 1.
    std::optional<float> GetFixed(OfficeArtId id) const;
    std::optional<float> GetEmu(OfficeArtId id) const;
    // Nothing unless the switch is meant.
    std::optional<bool> GetFlag(const OfficeArtFlag& flag) const;
    // Whether it is on, meant or not.
    bool IsOn(const OfficeArtFlag& flag) const;
    // Points into this object, so it is good until the property is changed or removed. Empty both
    // for a missing property and for one with a plain value.
    std::span<const uint8_t> GetData(OfficeArtId id) const;
    // Without the terminating null.
    std::optional<std::u16string> GetText(OfficeArtId id) const;

    // Replaces the whole property, including data and the mark of a picture. For a set of switches
    // it overwrites all of them, so SetFlag is the way to change one.
    void Set(OfficeArtId id, int32_t value) { properties_[id] = {value}; }
    // Rounds to the nearest 65536th, so 0.5 is stored as 32768; results too large for 32 bits are
    // cut to the limit.
    void SetFixed(OfficeArtId id, float value);
    void SetEmu(OfficeArtId id, float twips);
    // Marks the switch as meant even when it goes off, and leaves the others in its set alone.
    void SetFlag(const OfficeArtFlag& flag, bool on);
    // The number of a picture in the store of the drawing group, from 1 on.
    void SetBlip(OfficeArtId id, int32_t number) { properties_[id] = {number, {}, false, true}; }
    // The property counts as one with data even if these are empty, and is then written with a
    // length of 0.
    void SetData(OfficeArtId id, std::vector<uint8_t> data);
    void SetText(OfficeArtId id, std::u16string_view text);
    // Does nothing for an id that isn't there. The id of a set of switches takes all its switches
    // along.
    void Remove(OfficeArtId id) { properties_.erase(id); }
    // All properties that hold data instead of a value.
    void RemoveData() {
        // Numbers of pictures stay, since they are plain values.
        std::erase_if(properties_, [](const auto& entry) { return entry.second.isComplex; });
    }

private:
    // Either a value or data, as isComplex tells. The length that files have in place of the value
    // isn't kept: Write takes it from the data.
    struct Property {
        int32_t value = 0;
        // A copy of the bytes, so the record may go once it has been read.
        std::vector<uint8_t> data = {};
        bool isComplex = false;
        // Tells files that the value is the number of a picture. Get returns that number like any
        // other value; the mark is kept so that it is written again.
        bool isBlip = false;
    };

    // Sorted by id, which Write needs for ascending tables and TakeFrom for cutting at one place.
    // Having one entry for an id also lets the size serve as the count in the record's header.
    std::map<OfficeArtId, Property> properties_;
};

}  // namespace qro_drawing_filter

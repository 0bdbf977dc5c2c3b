#include "write/ctrl/layout/lines/TextMeasure.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Saturate.h"
#include "base/characters/CharacterType.h"
#include "text/TextUtils.h"
#include "text/formats/BorderLine.h"
#include "text/nodes/NodeType.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_ctrl {

using qro_text_ctrl::TextUtils;
using qro_write::Tab;
using qro_write::TabValue;

namespace {

// How many cells of a grid a length fills. One that is over by rounding alone takes no further one.
float CountCells(float length, float pitch) {
    constexpr float TOLERANCE = 0.001f;
    return std::ceil(length / pitch - TOLERANCE);
}

// A list's number may take the indent as its stop although the document doesn't want that, if there
// is no other and it is near.
bool IsIndentStopTaken(const qro_write_filter::TabsInfo& tabs, const Tab& stop, int position,
                       float defaultDistance) {
    const bool isIndentStop = tabs.GetIndentPosition() != 0 &&
                              tabs.GetIndentPosition() == stop.GetPosition() &&
                              stop.GetAlignment() == TabValue::LEFT;
    return !isIndentStop || (tabs.GetTabs().GetTabCount() == 1 &&
                             static_cast<double>(stop.GetPosition()) - position < defaultDistance);
}

// Whether the end mark of a field is read for what the field shows, and not for itself.
bool StandsForSymbol(const qro_text::Node& mark) {
    const qro_write::Field* field = static_cast<const qro_write::FieldNode&>(mark).GetField();
    return field && !field->HasFlag(qro_write::Field::FLAG_CODE_SHOWN);
}

}  // namespace

bool TextMeasure::ReadCodePoint(IWriteParagraphReader& reader, qro_text_ctrl::CharInfo& info,
                                int& nodeType, bool& formatChanged) {
    if (!reader.Read(info, nodeType, formatChanged))
        return false;
    if (nodeType == qro_text::NODE_END_FIELD && StandsForSymbol(*reader.GetRunNode())) {
        nodeType = qro_text::NODE_SYMBOL;
        info.charType = qro_base::CharacterType::TYPE_BASIC;
    }
    if (!TextUtils::IsHighSurrogate(info.code) || reader.IsEnd())
        return true;

    qro_text_ctrl::CharInfo next;
    int nextType = 0;
    bool changedAgain = false;
    if (reader.Read(next, nextType, changedAgain) && TextUtils::IsLowSurrogate(next.code)) {
        info.code = TextUtils::MakeUcsChar(static_cast<char16_t>(info.code),
                                           static_cast<char16_t>(next.code));
        formatChanged |= changedAgain;
    } else {
        reader.Init(info.pos + 1);
    }
    return true;
}

const Tab* TextMeasure::FindTabStop(const qro_write_filter::TabsInfo* tabs, float position,
                                    float defaultTabStop, bool numberLabel, bool ignoreIndentStop) {
    if (!tabs)
        return nullptr;
    // Stops stand at whole twips; sums of widths miss them by a little.
    const int twips = qro_base::SaturateToInt(std::floor(position + 0.5f));
    for (const Tab& stop : tabs->GetTabs()) {
        if (numberLabel) {
            if (stop.GetPosition() >= twips &&
                (!ignoreIndentStop ||
                 IsIndentStopTaken(*tabs, stop, twips,
                                   DefaultTabDistance(position, defaultTabStop))))
                return &stop;
        } else if (stop.GetPosition() > twips && stop.GetAlignment() != TabValue::BAR &&
                   stop.GetAlignment() != TabValue::CLEAR) {
            return &stop;
        }
    }
    return nullptr;
}

float TextMeasure::DefaultTabDistance(float position, float defaultTabStop) {
    constexpr float NO_DISTANCE = 0.1f;
    if (defaultTabStop <= 0)
        return 0;
    const float passed = std::fmod(position, defaultTabStop);
    const float distance = position < 0 ? -passed : defaultTabStop - passed;
    return distance < NO_DISTANCE ? distance + defaultTabStop : distance;
}

float TextMeasure::SnapToGrid(float width, float pitch) {
    return pitch > 0 ? pitch * std::max(CountCells(width, pitch), 1.0f) : width;
}

float TextMeasure::SnapPosition(float position, float base, float pitch) {
    return pitch > 0 && position > base ? base + pitch * CountCells(position - base, pitch)
                                        : position;
}

uint32_t TextMeasure::MapCase(uint32_t code) {
    return code <= 0xFFFF &&
                   qro_base::CharacterType::charTypes[code] & qro_base::CharacterType::LOWER_CASE
               ? qro_base::CharacterType::ToUpperCase(static_cast<char16_t>(code))
               : code;
}

bool TextMeasure::IsInvisible(uint32_t code) {
    struct Range {
        uint32_t first;
        uint32_t last;
    };
    static constexpr Range RANGES[] = {
        {0x061C, 0x061C},    // Arabic mark of direction
        {0x200B, 0x200F},    // spaces without width, joiners, marks of direction
        {0x202A, 0x202E},    // embedded directions
        {0x2060, 0x206F},    // word joiner, isolated directions
        {0xFE00, 0xFE0F},    // variants of the character before
        {0xFEFF, 0xFEFF},    // byte order mark
        {0xE0000, 0xE0FFF},  // tags, further variants
    };
    return code >= RANGES[0].first && std::ranges::any_of(RANGES, [code](const Range& range) {
               return code >= range.first && code <= range.last;
           });
}

bool TextMeasure::IsMathStructure(int nodeType) {
    return nodeType >= qro_text::NODE_RUN_MATH_OMATH_PARA &&
           nodeType <= qro_text::NODE_RUN_MATH_PHANT;
}

bool TextMeasure::IsIdeographic(uint32_t code) {
    struct Range {
        uint32_t first;
        uint32_t last;
    };
    static constexpr Range RANGES[] = {
        {0x2E80, 0x2FDF},    // radicals
        {0x3001, 0x312F},    // punctuation, kana, bopomofo
        {0x31A0, 0x4DBF},    // further kana and bopomofo, enclosed characters, ideographs
        {0x4E00, 0x9FFF},    // ideographs
        {0xF900, 0xFAFF},    // compatibility ideographs
        {0xFE30, 0xFE4F},    // upright punctuation
        {0xFF01, 0xFF9F},    // full-width Latin letters, half-width kana
        {0xFFE0, 0xFFE6},    // full-width signs
        {0x20000, 0x3FFFF},  // further ideographs
    };
    return code >= RANGES[0].first && std::ranges::any_of(RANGES, [code](const Range& range) {
               return code >= range.first && code <= range.last;
           });
}

bool TextMeasure::IsCompressible(uint32_t code) {
    constexpr std::array<char16_t, 10> PUNCTUATION = {u'（', u'）', u'，', u'．', u'：',
                                                      u'；', u'［', u'］', u'｛', u'｝'};
    return code >= PUNCTUATION.front() && code <= PUNCTUATION.back() &&
           std::ranges::find(PUNCTUATION, code) != PUNCTUATION.end();
}

char16_t TextMeasure::LeaderChar(int leader) {
    constexpr std::array<char16_t, 6> LEADERS = {u'\t', u'.', u'-', u'_', u'-', u'='};
    return leader >= 0 && leader < static_cast<int>(LEADERS.size()) ? LEADERS[leader] : u'.';
}

float TextMeasure::BorderAdvance(const qro_text::BorderLine* line) {
    return line ? static_cast<float>(
                      BorderUtils::CalcTwipBorderSize(line->GetStyle(), line->GetWidth()))
                : 0;
}

}  // namespace qro_write_ctrl

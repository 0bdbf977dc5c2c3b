#include "drawing/filter/vml/VMLValueImporter.h"

#include <span>
#include <string_view>

namespace qro_drawing_filter {

namespace {

struct Entry {
    std::u16string_view word;
    int code;
};

int Find(std::span<const Entry> entries, std::u16string_view word, int missing = 0) {
    for (const Entry& entry : entries) {
        if (entry.word == word)
            return entry.code;
    }
    return missing;
}

constexpr Entry X_ALIGNMENTS[] = {
    {u"left", 0},   {u"center", 1},  {u"right", 2},
    {u"inside", 3}, {u"outside", 4}, {u"absolute", 255},
};

constexpr Entry Y_ALIGNMENTS[] = {
    {u"inline", 0}, {u"top", 1},     {u"center", 2},     {u"bottom", 3},
    {u"inside", 4}, {u"outside", 5}, {u"absolute", 255},
};

constexpr Entry HORIZONTAL_ANCHORS[] = {
    {u"char", 1},
    {u"text", 0},
    {u"column", 0},
    {u"page", 3},
    {u"margin", 2},
    {u"line", 0},
    {u"paragraph", 0},
    {u"inner-margin-area", 4},
    {u"outer-margin-area", 6},
    {u"left-margin-area", 5},
    {u"right-margin-area", 7},
    {u"bottom-margin-area", 7},
    {u"top-margin-area", 5},
};

constexpr Entry VERTICAL_ANCHORS[] = {
    {u"char", 11},
    {u"text", 11},
    {u"column", 0},
    {u"page", 3},
    {u"margin", 2},
    {u"line", 10},
    {u"paragraph", 11},
    {u"inner-margin-area", 4},
    {u"outer-margin-area", 6},
    {u"left-margin-area", 9},
    {u"right-margin-area", 8},
    {u"bottom-margin-area", 8},
    {u"top-margin-area", 9},
};

constexpr Entry WRAP_TYPES[] = {
    {u"none", 0},    {u"square", 1},  {u"tight", 2},        {u"behind", 3},
    {u"infront", 4}, {u"through", 5}, {u"topAndBottom", 6},
};

constexpr Entry COLORS[] = {
    {u"black", 0x000000},  {u"silver", 0xC0C0C0}, {u"gray", 0x808080},   {u"white", 0xFFFFFF},
    {u"maroon", 0x800000}, {u"red", 0xFF0000},    {u"purple", 0x800080}, {u"fuchsia", 0xFF00FF},
    {u"green", 0x008000},  {u"lime", 0x00FF00},   {u"olive", 0x808000},  {u"yellow", 0xFFFF00},
    {u"navy", 0x000080},   {u"blue", 0x0000FF},   {u"teal", 0x008080},   {u"aqua", 0x00FFFF},
};

constexpr Entry TEXT_ANCHORS[] = {{u"top", 0}, {u"middle", 1}, {u"bottom", 2}};

}  // namespace

int VMLValueImporter::GetXAlign(const std::u16string& value) const {
    return Find(X_ALIGNMENTS, value);
}

int VMLValueImporter::GetYAlign(const std::u16string& value) const {
    return Find(Y_ALIGNMENTS, value);
}

int VMLValueImporter::GetHAnchor(const std::u16string& value) const {
    return Find(HORIZONTAL_ANCHORS, value);
}

int VMLValueImporter::GetVAnchor(const std::u16string& value) const {
    return Find(VERTICAL_ANCHORS, value);
}

int VMLValueImporter::GetWrapType(const std::u16string& value) const {
    return Find(WRAP_TYPES, value);
}

qro_drawing::TextValue::AnchorType VMLValueImporter::GetTextAnchor(
    const std::u16string& value) const {
    return static_cast<qro_drawing::TextValue::AnchorType>(Find(TEXT_ANCHORS, value));
}

uint32_t VMLValueImporter::GetColor(std::u16string_view name) const {
    return static_cast<uint32_t>(Find(COLORS, name, -1));
}

}  // namespace qro_drawing_filter

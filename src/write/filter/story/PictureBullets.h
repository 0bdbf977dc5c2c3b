#pragma once

#include <string_view>

namespace qro_write_filter {

// DOC files hide the pictures of their lists in the text. This bookmark covers them, and levels
// name theirs by its place there.
inline constexpr std::u16string_view PICTURE_BULLETS = u"_PictureBullets";

}  // namespace qro_write_filter

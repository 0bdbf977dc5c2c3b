/*
 * Takes over three scheme pointers once, at construction, and hands out plain pointers to them
 * that are valid only as long as the theme lives.
 */
#pragma once

#include <memory>

#include "base/NonCopyable.h"
#include "common/colors/ColorScheme.h"
#include "common/colors/FontScheme.h"
#include "common/colors/FormatScheme.h"

namespace qro_common {

// A document theme. It owns its schemes, any of which may be absent.
class Theme : public qro_base::NonCopyable {
public:
    // Each pointer must be null or come from new, as a unique_ptr will delete it.
    Theme(ColorScheme* colors, FontScheme* fonts, FormatScheme* formats)
        : colorScheme_(colors), fontScheme_(fonts), formatScheme_(formats) {}
    virtual ~Theme() = default;

    const ColorScheme* GetColorScheme() const { return colorScheme_.get(); }
    const FontScheme* GetFontScheme() const { return fontScheme_.get(); }
    const FormatScheme* GetFormatScheme() const { return formatScheme_.get(); }

private:
    std::unique_ptr<const ColorScheme> colorScheme_;
    std::unique_ptr<const FontScheme> fontScheme_;
    std::unique_ptr<const FormatScheme> formatScheme_;
};

}  // namespace qro_common

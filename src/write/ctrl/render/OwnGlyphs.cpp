/*
 * Answers whether a face shows a character from its own font file at the expected width, and keeps
 * the answers for low codes per face, as each search takes several calls to the font manager.
 */
#include "write/ctrl/render/OwnGlyphs.h"

#include <algorithm>

#include "fonts/FontManager.h"

namespace qro_write_ctrl {

void OwnGlyphs::SetFace(const Face& face) {
    const auto known = std::ranges::find(faces_, face, &Answers::face);
    // For a new face this is the size of the list, the index that push_back then fills.
    current_ = static_cast<size_t>(known - faces_.begin());
    if (known == faces_.end())
        faces_.push_back({.face = face, .known = {}, .own = {}});
}

bool OwnGlyphs::Has(uint32_t code) {
    // SetFace must have run, or there is no entry here.
    Answers& answers = faces_[current_];
    if (code >= KEPT_LETTERS)
        return Find(answers, code);
    if (!answers.known[code]) {
        answers.known[code] = true;
        answers.own[code] = Find(answers, code);
    }
    return answers.own[code];
}

bool OwnGlyphs::Find(Answers& answers, uint32_t code) const {
    if (!fonts_)
        return true;
    const auto& [font, bold, italic, hasScript] = answers.face;
    int shownFont = font;
    unsigned int shown = code;
    const bool substituted = fonts_->ConfirmVisibleChar(shownFont, shown, bold, italic);
    if (fonts_->LacksStyledChar(shownFont, shown, bold, italic))
        return false;
    if (!substituted)
        return shown == code;
    if (shown != code || hasScript)
        return false;
    // Files are compared again only when a different font was substituted than last time.
    if (shownFont != answers.standIn) {
        answers.standIn = shownFont;
        answers.isSameFile = fonts_->ResolveSystemFontInfo(font, bold, italic) ==
                             fonts_->ResolveSystemFontInfo(shownFont, bold, italic);
    }
    return answers.isSameFile && fonts_->GetCharAdvanceRatio(font, code, bold, italic) ==
                                     fonts_->GetCharAdvanceRatio(shownFont, code, bold, italic);
}

}  // namespace qro_write_ctrl

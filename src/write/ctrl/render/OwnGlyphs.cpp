#include "write/ctrl/render/OwnGlyphs.h"

#include <algorithm>

#include "fonts/FontManager.h"

namespace qro_write_ctrl {

void OwnGlyphs::SetFace(const Face& face) {
    const auto known = std::ranges::find(faces_, face, &Answers::face);
    current_ = static_cast<size_t>(known - faces_.begin());
    if (known == faces_.end())
        faces_.push_back({face, {}, {}});
}

bool OwnGlyphs::Has(uint32_t code) {
    Answers& answers = faces_[current_];
    if (code >= KEPT_LETTERS)
        return Find(answers.face, code);
    if (!answers.known[code]) {
        answers.known[code] = true;
        answers.own[code] = Find(answers.face, code);
    }
    return answers.own[code];
}

bool OwnGlyphs::Find(const Face& face, uint32_t code) const {
    if (!fonts_)
        return true;
    int shownFont = face.font;
    unsigned int shown = code;
    const bool substituted = fonts_->ConfirmVisibleChar(shownFont, shown, face.bold, face.italic);
    if (fonts_->LacksStyledChar(shownFont, shown, face.bold, face.italic))
        return false;
    if (!substituted)
        return shown == code;
    return shown == code && !face.hasScript &&
           fonts_->ResolveSystemFontInfo(face.font, face.bold, face.italic) ==
               fonts_->ResolveSystemFontInfo(shownFont, face.bold, face.italic) &&
           fonts_->GetCharAdvanceRatio(face.font, code, face.bold, face.italic) ==
               fonts_->GetCharAdvanceRatio(shownFont, code, face.bold, face.italic);
}

}  // namespace qro_write_ctrl

/*
 * Turns a constant font description into a FontInfo, gives that to the shared font manager and
 * lists the resulting index in the document under the font's name.
 */
#include "write/ctrl/styles/DocumentFont.h"

#include <memory>

#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/Sig.h"
#include "write/model/Document.h"

namespace qro_write_ctrl {

int DocumentFont::Register(qro_write::Document& document) const {
    auto info = std::make_unique<qro_common::FontInfo>();
    info->name = name;
    if (familyName)
        info->familyName = familyName;
    if (alternativeName)
        info->alternativeName = alternativeName;
    info->pitch = qro_common::FontInfo::PITCH_VARIABLE;
    info->characterSet = characterSet;
    info->panose = std::make_unique<qro_common::Panose>(panose);
    info->signature = std::make_unique<qro_common::Sig>(unicodeSubsets, codePages);
    // release() gives up ownership and leaves info null, so all its fields must be filled in
    // before this line.
    const int index = qro_common::FontManager::instance->Register(info.release());
    document.RegisterFont(index, name);
    return index;
}

}  // namespace qro_write_ctrl

#include "text/shaping/BidiParagraphInfo.h"

#include <algorithm>

namespace qro_text_ctrl {

BidiParagraphInfo::BidiParagraphInfo() {
    // Enough for nearly every paragraph.
    infos_.reserve(1024);
}

void BidiParagraphInfo::Clear() {
    scriptType = -1;
    rightToLeft = false;
    infos_.clear();
    next_ = 0;
    clusterStart_ = NONE;
}

void BidiParagraphInfo::AddReshapeInfo(const ReshapeInfo& info, CSCharType type) {
    infos_.push_back(info);
    switch (type) {
        case CLUSTER_START:
            clusterStart_ = static_cast<uint32_t>(infos_.size() - 1);
            break;
        case CHARACTER_WITHOUT_GLYPH:
            if (clusterStart_ != NONE)
                ++infos_[clusterStart_].extraCharacterCount;
            break;
        case FURTHER_GLYPH:
            if (clusterStart_ != NONE)
                ++infos_[clusterStart_].extraGlyphCount;
            break;
        default:
            clusterStart_ = NONE;
    }
}

bool BidiParagraphInfo::SetPosition(int position) {
    const auto found =
        std::ranges::find(infos_, static_cast<uint32_t>(position), &ReshapeInfo::pos);
    next_ = found != infos_.end() ? static_cast<uint32_t>(found - infos_.begin()) : NONE;
    return next_ != NONE;
}

const BidiParagraphInfo::ReshapeInfo* BidiParagraphInfo::GetNextReshapeInfo() {
    return next_ < infos_.size() ? &infos_[next_++] : nullptr;
}

}  // namespace qro_text_ctrl

#pragma once

#include <optional>

#include "write/filter/rtf/styles/ListLevelOwner.h"
#include "write/model/styles/NumberingDef.h"

namespace qro_write_filter {

// The definition of a list, to which those of \listoverride refer.
class ListDestination final : public ListLevelOwner {
public:
    using ListLevelOwner::ListLevelOwner;

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

    int GetLevel() const override { return level_; }
    void SetLevel(const qro_text::NumberingFormat& format, int index) override;

private:
    qro_write::NumberingDef definition_;
    std::optional<int> identifier_;
    int level_ = 0;
};

}  // namespace qro_write_filter

#pragma once

#include <optional>

#include "write/filter/rtf/Destination.h"
#include "write/model/styles/NumberingIns.h"

namespace qro_write_filter {

// A list as paragraphs name it, by the number of \ls. It may replace levels of its definition.
class ListOverrideDestination final : public Destination {
public:
    using Destination::Destination;

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

    qro_write::NumberingIns& GetList() { return list_; }
    // The number of the level that the next \lfolevel is about.
    int TakeLevel() { return level_++; }

private:
    qro_write::NumberingIns list_{-1, -1};
    std::optional<int> number_;
    int level_ = 0;
};

}  // namespace qro_write_filter

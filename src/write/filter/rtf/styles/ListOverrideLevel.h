#pragma once

#include <memory>
#include <optional>

#include "write/filter/rtf/styles/ListLevelOwner.h"

namespace qro_write_filter {

class ListOverrideDestination;

// What a list changes about one level of its definition: the number with which it starts, or all.
class ListOverrideLevel final : public ListLevelOwner {
public:
    // Null outside \listoverride.
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word);

    ListOverrideLevel(RTFContext& context, ListOverrideDestination& list);

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

    int GetLevel() const override { return level_; }
    void SetLevel(const qro_text::NumberingFormat& format, int index) override;

private:
    ListOverrideDestination& list_;
    int level_;
    bool restarts_ = false;
    std::optional<int> start_;
};

}  // namespace qro_write_filter

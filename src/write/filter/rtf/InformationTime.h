#pragma once

#include <ctime>
#include <memory>

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// \creatim and \revtim: when the document was made and last saved, in the time of this device.
class InformationTime final : public Destination {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word) {
        return std::make_unique<InformationTime>(context, word.word);
    }

    InformationTime(RTFContext& context, RTFWord word) : Destination(context), word_(word) {}

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

private:
    const RTFWord word_;
    std::tm time_ = {.tm_mon = -1, .tm_year = -1900, .tm_isdst = -1};
};

}  // namespace qro_write_filter

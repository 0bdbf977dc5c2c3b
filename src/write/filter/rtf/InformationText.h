/*
 * The base class gathers the group's text up to its end, then it goes to the summary property that
 * word_ selects. OnBytes picks the character set before the bytes are decoded.
 */
#pragma once

#include <memory>

#include "write/filter/rtf/TextCollector.h"

namespace qro_write_filter {

// \title, \author and other texts of the document's information.
class InformationText final : public TextCollector {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word) {
        return std::make_unique<InformationText>(context, word.word);
    }

    InformationText(RTFContext& context, RTFWord word) : TextCollector(context), word_(word) {}

    bool OnBytes(std::string_view bytes) override;

private:
    void OnWholeText(std::u16string& text) override;

    const RTFWord word_;
};

}  // namespace qro_write_filter

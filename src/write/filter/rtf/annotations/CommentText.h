#pragma once

#include <memory>
#include <string>

#include "write/filter/rtf/TextCollector.h"

namespace qro_write_filter {

// The small groups around a comment: where its range begins and ends, and who wrote it.
class CommentText final : public TextCollector {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word) {
        return std::make_unique<CommentText>(context, word.word);
    }

    CommentText(RTFContext& context, RTFWord word) : TextCollector(context), word_(word) {}

private:
    void OnWholeText(std::u16string& text) override;

    const RTFWord word_;
};

}  // namespace qro_write_filter

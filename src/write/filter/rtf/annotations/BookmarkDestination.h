#pragma once

#include <memory>
#include <string>

#include "write/filter/rtf/TextCollector.h"

namespace qro_write_filter {

// \bkmkstart and \bkmkend, which belong together when they give the same name.
class BookmarkDestination final : public TextCollector {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word) {
        return std::make_unique<BookmarkDestination>(context, word.word);
    }

    BookmarkDestination(RTFContext& context, RTFWord word) : TextCollector(context), word_(word) {}

    void OnWord(const ControlWord& word) override;

private:
    void OnWholeText(std::u16string& name) override;

    const RTFWord word_;
    // Of a table, -1 for none.
    int firstColumn_ = -1;
    int lastColumn_ = -1;
};

}  // namespace qro_write_filter

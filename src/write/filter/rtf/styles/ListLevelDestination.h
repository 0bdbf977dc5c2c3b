#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "text/formats/NumberingFormat.h"
#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

class ListLevelOwner;

// A level of a list: its number or bullet, and the formats that it brings along.
class ListLevelDestination final : public Destination {
public:
    // Null outside lists.
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word);
    // For \leveltext and \levelnumbers in it; null elsewhere.
    static std::unique_ptr<Destination> MakeText(RTFContext& context, const ControlWord& word);

    ListLevelDestination(RTFContext& context, ListLevelOwner& owner);

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

private:
    std::u16string MakeLevelText() const;
    // Some programs leave the fonts of bullets out of the font table. The bullets tell which they
    // are.
    void FindBulletFont(std::u16string_view text);

    ListLevelOwner& owner_;
    qro_text::NumberingFormat format_;
    // As the file has them: a length, then characters and numbers of levels; and the places of
    // these numbers, counted from 1.
    std::u16string text_;
    std::u16string placeholders_;
};

}  // namespace qro_write_filter

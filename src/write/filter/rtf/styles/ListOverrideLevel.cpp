/*
 * Reads one level override inside a list and passes it on to the list that encloses it. The level
 * itself, if there is one, goes there at once through SetLevel; a changed start waits for OnEnd.
 */
#include "write/filter/rtf/styles/ListOverrideLevel.h"

#include "text/formats/NumberingFormat.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/styles/ListOverrideDestination.h"

namespace qro_write_filter {

std::unique_ptr<Destination> ListOverrideLevel::Make(RTFContext& context, const ControlWord&) {
    auto* list = context.FindDestination<ListOverrideDestination>();
    return list ? std::make_unique<ListOverrideLevel>(context, *list) : nullptr;
}

// Taking the level here counts it even if the group changes nothing, so the next override gets the
// following number.
ListOverrideLevel::ListOverrideLevel(RTFContext& context, ListOverrideDestination& list)
    : ListLevelOwner(context), list_(list), level_(list.TakeLevel()) {}

void ListOverrideLevel::OnWord(const ControlWord& word) {
    if (word.word == RTFWord::LISTOVERRIDESTARTAT)
        restarts_ = true;
    else if (word.word == RTFWord::LEVELSTARTAT)
        start_ = word.value;
}

void ListOverrideLevel::SetLevel(const qro_text::NumberingFormat& format, int index) {
    list_.GetList().SetLevelOverride(level_, index);
    // A restart then uses the start of the new level, unless \levelstartat follows.
    start_ = format.GetStart();
}

void ListOverrideLevel::OnEnd() {
    if (restarts_)
        list_.GetList().SetStartOverride(level_, start_);
}

}  // namespace qro_write_filter

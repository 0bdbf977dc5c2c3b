/*
 * Gathers the number and the definition of one list while its group is read. At the end it
 * registers the list with the numbering manager and files the resulting index under that number,
 * where ListText looks for it.
 */
#include "write/filter/rtf/styles/ListOverrideDestination.h"

#include "write/filter/rtf/RTFContext.h"
#include "write/model/Document.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

void ListOverrideDestination::OnWord(const ControlWord& word) {
    if (word.word == RTFWord::LS) {
        number_ = word.value;
    } else if (word.word == RTFWord::LISTID) {
        const auto& definitions = GetContext().GetListDefinitions();
        const auto definition = definitions.find(word.value);
        list_.SetDefinitionIndex(definition != definitions.end() ? definition->second : -1);
    }
}

void ListOverrideDestination::OnEnd() {
    // Without a number no paragraph could name the list, and an unknown definition has left the
    // index at -1. Such a list gets no entry in GetLists().
    if (!number_ || list_.GetDefinitionIndex() < 0)
        return;
    qro_write::NumberingManager& numbering = GetContext().GetDocument().GetNumberingManager();
    list_.SetSerialNumber(numbering.IncreaseSerialNumber());
    const int index = numbering.GetNumberingInstances().Register(list_);
    numbering.KeepList(index);
    GetContext().GetLists()[*number_] = index;
}

}  // namespace qro_write_filter

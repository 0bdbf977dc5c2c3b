/*
 * Gathers the definition of one list from its words and from the levels that arrive through
 * SetLevel, and registers it when the group ends. Only then is its index known, under which the
 * identifier from the file is noted for later lookups.
 */
#include "write/filter/rtf/styles/ListDestination.h"

#include "write/filter/rtf/RTFContext.h"
#include "write/model/Document.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_write::NumberingDef;

void ListDestination::OnWord(const ControlWord& word) {
    switch (word.word) {
        case RTFWord::LISTID:
            // Also kept here as an optional: a list without \listid is still registered, but gets
            // no entry in the lookup.
            identifier_ = word.value;
            definition_.SetIdentifier(static_cast<uint32_t>(word.value));
            return;
        case RTFWord::LISTTEMPLATEID:
            definition_.SetTemplateCode(static_cast<uint32_t>(word.value));
            return;
        case RTFWord::LISTSIMPLE:
            definition_.SetMultiLevelType(word.value == 1 ? NumberingDef::SINGLE_LEVEL
                                                          : NumberingDef::MULTILEVEL);
            return;
        case RTFWord::LISTHYBRID:
            definition_.SetMultiLevelType(NumberingDef::HYBRID_MULTILEVEL);
            return;
        default:
            return;
    }
}

void ListDestination::SetLevel(const qro_text::NumberingFormat&, int index) {
    // Levels count in the order of the file, from 0. The count moves on after storing, so GetLevel
    // names the level being read until then.
    definition_.SetLevel(level_, index);
    ++level_;
}

void ListDestination::OnEnd() {
    qro_write::NumberingManager& numbering = GetContext().GetDocument().GetNumberingManager();
    const int index = numbering.GetNumberingDefs().Register(definition_);
    // Needs the index from Register, as do the two steps after it.
    numbering.KeepDefinition(index);
    if (identifier_)
        GetContext().GetListDefinitions()[*identifier_] = index;
    if (definition_.GetMultiLevelType() == NumberingDef::MULTILEVEL)
        numbering.RegistDefTplc(definition_.GetTemplateCode(), index);
}

}  // namespace qro_write_filter

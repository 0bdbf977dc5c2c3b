/*
 * Copies numbering from one document to another along its chain: reference, list, definition,
 * levels. Each step copies the source's entry, replaces the indices in it with those of the target
 * and registers the result there. The maps remember what was adopted, so paragraphs of one list
 * stay in one list only as long as the same object adopts them all.
 */
#include "write/ctrl/editing/clipboard/ListAdoption.h"

#include "text/formats/RunFormat.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_write::NumberingDef;

ListAdoption::ListAdoption(const qro_write::Document& source, const qro_write::Document& target)
    : source_(source), target_(target.GetNumberingManager()) {}

int ListAdoption::Adopt(int reference) {
    qro_write::NumberingRef copy = *source_.GetNumberingManager().GetNumberingRefs().Get(reference);
    // A negative index names no list and is kept as it is.
    if (copy.GetInstanceIndex() >= 0)
        copy.SetInstanceIndex(AdoptList(copy.GetInstanceIndex()));
    return target_.GetNumberingRefs().Register(copy);
}

int ListAdoption::AdoptList(int index) {
    if (const auto known = lists_.find(index); known != lists_.end())
        return known->second;
    qro_write::NumberingIns list =
        *source_.GetNumberingManager().GetNumberingInstances().Get(index);
    if (list.GetDefinitionIndex() >= 0)
        list.SetDefinitionIndex(AdoptDefinition(index, list.GetDefinitionIndex()));
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level)
        list.SetLevelOverride(level, AdoptLevel(list.GetLevelOverride(level)));
    // A new number from the target, as the one from the source may be taken there.
    list.SetSerialNumber(target_.IncreaseSerialNumber());
    return lists_[index] = target_.GetNumberingInstances().Register(list);
}

// With the levels that hold, also where they are those of a numbering style.
int ListAdoption::AdoptDefinition(int list, int index) {
    // Lists that share a definition in the source also share its copy, which has the levels found
    // through the list that came first.
    if (const auto known = definitions_.find(index); known != definitions_.end())
        return known->second;
    const qro_write::NumberingManager& numbering = source_.GetNumberingManager();
    NumberingDef copy = *numbering.GetNumberingDefs().Get(index);
    copy.SetStyleLink(-1);
    copy.SetNumberingStyleLink(-1);
    copy.SetIdentifier(NumberingFormatUtils::CreateListId(target_));
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        // Asking through a reference finds the definition that really supplies the level, which
        // may be another than the one at index. That is why the style links can be dropped from
        // the copy. A level that nobody supplies becomes -1.
        const int reference = numbering.GetNumberingRefs().Register({list, level});
        const NumberingDef* shown = GetNumberingDef(reference, level, source_);
        copy.SetLevel(level, shown ? AdoptLevel(shown->GetLevel(level)) : -1);
    }
    return definitions_[index] = target_.GetNumberingDefs().Register(copy);
}

int ListAdoption::AdoptLevel(int index) const {
    // A list without an override for a level has -1 there, which has to stay -1.
    if (index < 0)
        return -1;
    auto level = *source_.GetNumberingManager().GetNumberingFormats().Get(index);
    level.SetStyleIndex(-1);
    level.SetPictureBulletId(-1);
    level.SetRunFormatIndex(dropStyle(level.GetRunFormatIndex(), source_));
    return target_.GetNumberingFormats().Register(level);
}

int dropStyle(int runFormat, const qro_write::Document& document) {
    auto& formats = document.GetFormatManager().GetRunFormats();
    if (runFormat < 0 || !formats.Get(runFormat)->HasStyleIndex())
        return runFormat;
    // Others may use the registered format by its index, so a copy is changed and registered
    // instead.
    qro_text::RunFormat format = *formats.Get(runFormat);
    format.SetStyleIndex(-1);
    return formats.Register(format);
}

}  // namespace qro_write_ctrl

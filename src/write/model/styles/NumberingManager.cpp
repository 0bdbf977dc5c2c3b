/*
 * Finds the level format or list definition that applies to a paragraph's numbering reference, and
 * looks up template codes in the galleries. The way leads from the reference to its list, from the
 * list to its definition and, where that lacks a level, through the paragraph format of a
 * numbering style to one further definition. The helpers pass null along when a stage is absent,
 * so they can be nested without tests between them.
 */
#include "write/model/styles/NumberingManager.h"

#include <algorithm>

#include "text/formats/ParagraphFormat.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write {

namespace {

void AppendCodes(const std::map<unsigned int, int>& registry, std::vector<unsigned int>& codes) {
    for (const auto& [code, index] : registry)
        codes.push_back(code);
}

// A code that was registered with index -1 gives the same answer as one that isn't registered.
int FindIndex(const std::map<unsigned int, int>& registry, unsigned int code) {
    const auto found = registry.find(code);
    return found == registry.end() ? -1 : found->second;
}

// Null when the reference names no list, or one that isn't there.
const NumberingIns* FindInstance(const NumberingManager& numbering, int referenceIndex) {
    // Any other value must be an index in the pool of references, since only the list's index is
    // checked against the size of its pool.
    if (referenceIndex == -1)
        return nullptr;
    const int index = numbering.GetNumberingRefs().Get(referenceIndex)->GetInstanceIndex();
    const auto& instances = numbering.GetNumberingInstances();
    return index >= 0 && index < instances.GetSize() ? instances.Get(index) : nullptr;
}

// Null for a list that was read without a definition.
const NumberingDef* FindDefinition(const NumberingManager& numbering,
                                   const NumberingIns* instance) {
    if (!instance || instance->GetDefinitionIndex() == -1)
        return nullptr;
    return numbering.GetNumberingDefs().Get(instance->GetDefinitionIndex());
}

// The definition of the list that the numbering style behind a definition's link uses. Null when
// there is no link or it leads nowhere.
const NumberingDef* FindLinkedDefinition(const NumberingDef& definition,
                                         const Document& document) {
    // A definition without a link ends here, as GetStyle answers null for an index outside the
    // table.
    const Style* style = document.GetStyleManager().GetStyle(definition.GetNumberingStyleLink());
    if (!style || !style->HasParagraphFormatIndex())
        return nullptr;
    const qro_text::ParagraphFormat* format =
        document.GetFormatManager().GetParagraphFormats().Get(style->GetParagraphFormatIndex());
    const NumberingManager& numbering = document.GetNumberingManager();
    // The style's paragraph format has a numbering reference of its own, so the steps are the same
    // as for a paragraph. The link of the definition found isn't followed, so definitions that
    // link to each other cause no endless loop.
    return FindDefinition(numbering, FindInstance(numbering, format->GetNumberingRefIndex()));
}

} // namespace

void NumberingManager::GetBulletedLevelTplcs(std::vector<unsigned int>& codes) const {
    AppendCodes(bulletedLevels_, codes);
}

void NumberingManager::GetNumberedLevelTplcs(std::vector<unsigned int>& codes) const {
    AppendCodes(numberedLevels_, codes);
}

void NumberingManager::GetDefTplcs(std::vector<unsigned int>& codes) const {
    AppendCodes(definitionTemplates_, codes);
}

int NumberingManager::GetBulletedLevelIndexFromTplc(unsigned int tplc) const {
    return FindIndex(bulletedLevels_, tplc);
}

int NumberingManager::GetNumberedLevelIndexFromTplc(unsigned int tplc) const {
    return FindIndex(numberedLevels_, tplc);
}

int NumberingManager::GetDefIndexFromTplc(unsigned int tplc) const {
    return FindIndex(definitionTemplates_, tplc);
}

int GetNumberingLevelIndex(int referenceIndex, const Document& document) {
    const NumberingManager& numbering = document.GetNumberingManager();
    const NumberingIns* instance = FindInstance(numbering, referenceIndex);
    if (!instance)
        return -1;
    // A level of -1 becomes 0. A level above 8 stays, and ends in -1 because overrides and
    // definitions check the range themselves.
    const int level = std::max(numbering.GetNumberingRefs().Get(referenceIndex)->GetLevel(), 0);
    // This comes before the search for the definition, so an override holds even in a list that
    // has none.
    if (const int index = instance->GetLevelOverride(level); index != -1)
        return index;
    const NumberingDef* definition = FindDefinition(numbering, instance);
    if (!definition)
        return -1;
    if (const int index = definition->GetLevel(level); index != -1)
        return index;
    const NumberingDef* linked = FindLinkedDefinition(*definition, document);
    // Only the definition behind the link counts here, not the overrides of the list that the
    // style uses.
    return linked ? linked->GetLevel(level) : -1;
}

const NumberingDef* GetNumberingDef(int referenceIndex, int level, const Document& document) {
    const NumberingManager& numbering = document.GetNumberingManager();
    const NumberingDef* definition =
        FindDefinition(numbering, FindInstance(numbering, referenceIndex));
    level = std::max(level, 0);
    if (!definition || !NumberingDef::IsLevel(level))
        return nullptr;
    // Level overrides of the list play no part: the definition is the answer even where the list
    // replaces this level's format.
    if (definition->GetLevel(level) >= 0)
        return definition;
    const NumberingDef* linked = FindLinkedDefinition(*definition, document);
    // Neither result is certain to have the level, so a caller must still expect -1 from its
    // GetLevel.
    return linked ? linked : definition;
}

} // namespace qro_write

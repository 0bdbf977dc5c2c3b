#pragma once

#include <map>
#include <vector>

#include "base/NonCopyable.h"
#include "common/Storage.h"
#include "text/formats/NumberingFormat.h"
#include "write/model/Forward.h"
#include "write/model/styles/NumberingDef.h"
#include "write/model/styles/NumberingIns.h"
#include "write/model/styles/NumberingRef.h"

namespace qro_write {

// The lists of a document, and the galleries from which new ones are made.
class NumberingManager : public qro_base::NonCopyable {
public:
    // The number for a new list instance; the first one is 1.
    int IncreaseSerialNumber() { return ++serialNumber_; }
    int GetSerialNumber() const { return serialNumber_; }

    // The galleries of bullets, numbers and multilevel lists, by template code. The first
    // registration of a code holds, even if its index is -1.
    void RegistBulletedLevelTplc(unsigned int tplc, int index) {
        bulletedLevels_.emplace(tplc, index);
    }
    void RegistNumberedLevelTplc(unsigned int tplc, int index) {
        numberedLevels_.emplace(tplc, index);
    }
    void RegistDefTplc(unsigned int tplc, int index) { definitionTemplates_.emplace(tplc, index); }

    // Append the codes in ascending order.
    void GetBulletedLevelTplcs(std::vector<unsigned int>& codes) const;
    void GetNumberedLevelTplcs(std::vector<unsigned int>& codes) const;
    void GetDefTplcs(std::vector<unsigned int>& codes) const;

    // -1 for a code that isn't registered.
    int GetBulletedLevelIndexFromTplc(unsigned int tplc) const;
    int GetNumberedLevelIndexFromTplc(unsigned int tplc) const;
    int GetDefIndexFromTplc(unsigned int tplc) const;

    // The shape ids of the pictures that serve as bullets, by the number that level formats use.
    std::map<unsigned int, int>& GetPictureBullets() { return pictureBullets_; }
    const std::map<unsigned int, int>& GetPictureBullets() const { return pictureBullets_; }

    // The definitions and lists that the document came with. They are saved even if no text uses
    // them, unlike those that editing leaves behind.
    void KeepDefinition(int index) { keptDefinitions_.push_back(index); }
    void KeepList(int index) { keptLists_.push_back(index); }
    const std::vector<int>& GetKeptDefinitions() const { return keptDefinitions_; }
    const std::vector<int>& GetKeptLists() const { return keptLists_; }

    // The pools: level formats, list definitions, lists, and what paragraphs say about them. They
    // may grow while others read them, so a constant manager also gives them for adding.
    qro_common::Storage<qro_text::NumberingFormat>& GetNumberingFormats() const { return formats_; }
    qro_common::Storage<NumberingDef>& GetNumberingDefs() const { return definitions_; }
    qro_common::Storage<NumberingIns>& GetNumberingInstances() const { return instances_; }
    qro_common::Storage<NumberingRef>& GetNumberingRefs() const { return references_; }

private:
    int serialNumber_ = 0;
    mutable qro_common::Storage<qro_text::NumberingFormat> formats_;
    mutable qro_common::Storage<NumberingDef> definitions_;
    mutable qro_common::Storage<NumberingIns> instances_;
    mutable qro_common::Storage<NumberingRef> references_;
    std::map<unsigned int, int> bulletedLevels_;
    std::map<unsigned int, int> numberedLevels_;
    std::map<unsigned int, int> definitionTemplates_;
    std::map<unsigned int, int> pictureBullets_;
    std::vector<int> keptDefinitions_;
    std::vector<int> keptLists_;
};

// The level format that holds for a numbering reference, -1 for none. A reference to a list without
// a level means the first one.
int GetNumberingLevelIndex(int referenceIndex, const Document& document);
// The definition that gives a level of the referenced list, null for none. It may be that of the
// numbering style to which the list's own definition links.
const NumberingDef* GetNumberingDef(int referenceIndex, int level, const Document& document);

} // namespace qro_write

#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "write/filter/doc/records/LVL.h"
#include "write/filter/doc/write/FileNumbers.h"
#include "write/filter/doc/write/ParagraphPropertiesWriter.h"
#include "write/filter/doc/write/RunPropertiesWriter.h"

namespace qro_text {
class NumberingFormat;
}
namespace qro_write {
class NumberingDef;
class NumberingIns;
class NumberingManager;
}  // namespace qro_write

namespace qro_write_filter {

class DocExportContext;
struct LFOData;

// Writes the lists: their definitions, the lists themselves, and what else the file says of them.
class ListWriter {
public:
    explicit ListWriter(DocExportContext& context);

    void Write();

private:
    // A definition as the file has it.
    struct Definition {
        const qro_write::NumberingDef* source;
        // Null for levels that don't exist. One for a simple list, else nine.
        std::vector<const qro_text::NumberingFormat*> levels;
    };

    void CollectDefinitions();
    Definition GetDefinition(int list) const;

    void WriteDefinitions();
    void WriteLists();
    void WriteNames();
    void WriteTemplates();
    void WriteStyles();

    // The place of a style in the style sheet, or what stands for none there.
    uint16_t GetStyle(int index) const;
    LVL GetLevel(const qro_text::NumberingFormat* format, int level) const;
    LFOData GetChanges(const qro_write::NumberingIns& list) const;

    DocExportContext& context_;
    const qro_write::NumberingManager& numbering_;
    const RunPropertiesWriter runs_;
    const ParagraphPropertiesWriter paragraphs_;

    // The places of the definitions in the file, and what stands there.
    FileNumbers definitionNumbers_;
    std::vector<Definition> definitions_;
};

}  // namespace qro_write_filter

#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "text/formats/NumberingFormat.h"
#include "write/filter/doc/read/StyleFormatReader.h"
#include "write/filter/doc/records/LSTF.h"
#include "write/filter/doc/records/LVL.h"
#include "write/model/Forward.h"
#include "write/model/styles/NumberingDef.h"

namespace qro_base {
class ByteReader;
}

namespace qro_write_filter {

struct DocImportContext;
struct LFO;

// Reads the tables of the file that describe its lists.
class ListTables {
public:
    explicit ListTables(DocImportContext& context);

    // The lists of the document in the order of the file.
    std::vector<int> Read();
    // The level that names a paragraph style, after reading.
    std::optional<int> FindLevel(int style) const;

private:
    using Templates = std::array<Tplc, qro_write::NumberingDef::LEVEL_COUNT>;

    void ReadTemplates();
    void ReadNames();
    void ReadStyles();
    void ReadDefinitions();

    void AddDefinition(int index, const LSTF& header, qro_base::ByteReader& levels);
    int AddLevel(int level, const LVL& record, qro_text::NumberingFormat format);
    int AddList(const LFO& header, qro_base::ByteReader& data);

    DocImportContext& context_;
    qro_write::NumberingManager& numbering_;
    StyleFormatReader formats_;

    // Of each definition, as far as the file says something about it.
    std::vector<std::optional<Templates>> templates_;
    std::vector<std::u16string> names_;
    std::map<int, int> styles_;

    std::map<int32_t, int> definitions_;  // by lsid
    std::map<int, int> styleLevels_;
};

}  // namespace qro_write_filter

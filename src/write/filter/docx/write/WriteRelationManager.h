#pragma once

#include "openxml/OpenXMLExportRelsManager.h"

namespace qro_write_filter {

// The relationships of a DOCX part: those of the document part also name headers and footers.
class WriteRelationManager : public qro_filter_import_openxml::OpenXMLExportRelsManager {
public:
    using OpenXMLExportRelsManager::OpenXMLExportRelsManager;

    // The number of a new reference to a header's or footer's story. Each reference gets a part.
    int AddHeader(int storyId) { return AddReference(headers_, storyId); }
    int AddFooter(int storyId) { return AddReference(footers_, storyId); }

    // Story ids from the numbers of their references.
    const Table& GetHeaders() const { return headers_; }
    const Table& GetFooters() const { return footers_; }

private:
    int AddReference(Table& table, int storyId) {
        const int number = TakeNumber();
        table.emplace(number, storyId);
        return number;
    }

    Table headers_;
    Table footers_;
};

}  // namespace qro_write_filter

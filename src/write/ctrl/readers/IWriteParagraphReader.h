#pragma once

#include "write/ctrl/readers/IParagraphReader.h"

namespace qro_write {
class TableNode;
}

namespace qro_write_ctrl {

class IWriteParagraphReader : public qro_text_ctrl::IParagraphReader {
public:
    // The table that the reader stands at in STATE_TABLE.
    virtual qro_write::TableNode* GetTableNode() const = 0;
};

}  // namespace qro_write_ctrl

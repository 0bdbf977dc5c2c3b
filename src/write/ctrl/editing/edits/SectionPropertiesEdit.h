#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

// The page size, margins, columns and headers of a section. The record itself stays: pages point to
// it.
class SectionPropertiesEdit : public StoryEdit {
public:
    SectionPropertiesEdit(WriteDocumentSession& session, int offset,
                          const qro_write::SectionProperties& before)
        : StoryEdit(session, -1), offset_(offset), other_(before) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::SECTION_PROPERTIES; }

private:
    void Swap();

    const int offset_;
    qro_write::SectionProperties other_;
};

}  // namespace qro_write_ctrl

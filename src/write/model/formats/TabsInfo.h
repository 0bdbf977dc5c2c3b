#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "write/model/formats/Tabs.h"

namespace qro_write_filter {

// The tab stops that hold for a paragraph, merged from its styles and its own format.
class TabsInfo : public qro_base::Clonable {
public:
    TabsInfo* Clone() const override { return new TabsInfo(*this); }

    const qro_write::Tabs& GetTabs() const { return tabs_; }
    qro_write::Tabs& GetTabs() { return tabs_; }
    void SetTabs(const qro_write::Tabs& tabs) { tabs_ = tabs; }

    // The left indent, which is a tab stop too; 0 when there is none. In twips.
    int GetIndentPosition() const { return indentPosition_; }
    void SetIndentPosition(int position) { indentPosition_ = position; }

private:
    qro_write::Tabs tabs_;
    int32_t indentPosition_ = 0;
};

} // namespace qro_write_filter

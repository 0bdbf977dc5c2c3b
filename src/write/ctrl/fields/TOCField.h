#pragma once

#include <string>
#include <vector>

#include "write/ctrl/fields/EditField.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/TOCEntryInfo.h"
#include "write/ctrl/fields/TOCInfo.h"

namespace qro_write_ctrl {

// A table of contents. Its result is a paragraph for each heading.
class TOCField final : public EditField {
public:
    TOCField() : EditField(FieldType::TOC) {}

    TOCField* Clone() const override { return new TOCField(*this); }
    uint16_t GetType() const override { return FieldType::TOC; }
    void Inform(const FieldArguments& arguments, const FieldSwitches& switches) override;
    // A table that lists something else than headings stays as it is.
    uint16_t Update(FieldContext& context, const FieldArguments& arguments,
                    const FieldSwitches& switches) override;

    const TOCInfo& GetInfo() const { return info_; }

private:
    // An old result isn't lost to it.
    uint16_t ShowError(const FieldContext& context, uint16_t error) const;
    void ShowEntries(FieldContext& context, std::vector<TOCEntryInfo> entries) const;
    bool EndsParagraph() const;

    TOCInfo info_;
    std::u16string styles_;  // further ones that are listed, with their levels
    bool hasValidLevels_ = true;
    bool listsHeadings_ = true;  // not figures or marked words
    bool listsStylesOnly_ = false;
};

// Reads a range of levels from 1 to 9, such as "1-3", or one level for both ends. False for one
// that makes no sense.
bool parseTOCLevel(const std::u16string& text, int& from, int& to);

}  // namespace qro_write_ctrl

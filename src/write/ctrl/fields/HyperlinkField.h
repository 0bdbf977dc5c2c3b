#pragma once

#include <string>

#include "write/ctrl/fields/EditField.h"
#include "write/ctrl/fields/FieldType.h"

namespace qro_write_ctrl {

// A link, whose result is what the reader taps. What its instruction doesn't say is empty.
class HyperlinkField final : public EditField {
public:
    HyperlinkField() : EditField(FieldType::HYPERLINK) {}

    HyperlinkField* Clone() const override { return new HyperlinkField(*this); }
    uint16_t GetType() const override { return FieldType::HYPERLINK; }
    bool CheckSpecificSwitch(uint16_t character, bool& takesArgument) const override;
    void Inform(const FieldArguments& arguments, const FieldSwitches& switches) override;
    // The result stays, unless there is none and the link leads nowhere.
    uint16_t Update(FieldContext& context, const FieldArguments& arguments,
                    const FieldSwitches& switches) override;

    // Another document or a page of the web.
    const std::u16string& GetAddress() const { return address_; }
    // A bookmark there, or in this document.
    const std::u16string& GetLocation() const { return location_; }
    const std::u16string& GetScreenTip() const { return screenTip_; }
    const std::u16string& GetTargetFrame() const { return targetFrame_; }

    // What a browser would open: the address when it is one, else the location behind a "#".
    static std::u16string MakeFullUrl(const std::u16string& address,
                                      const std::u16string& location);

private:
    std::u16string address_;
    std::u16string location_;
    std::u16string screenTip_;
    std::u16string targetFrame_;
};

}  // namespace qro_write_ctrl

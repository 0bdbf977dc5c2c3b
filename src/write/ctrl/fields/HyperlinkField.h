/*
 * Keeps the target of a link as Inform has read it from the instruction, and answers questions
 * about it from that one member. Update calls Inform itself, so the getters follow the instruction
 * after either call.
 */
#pragma once

#include <string>

#include "write/ctrl/fields/EditField.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/fields/HyperlinkTarget.h"

namespace qro_write_ctrl {

// A link, whose result is what the reader taps.
class HyperlinkField final : public EditField {
public:
    HyperlinkField() : EditField(FieldType::HYPERLINK) {}

    HyperlinkField* Clone() const override { return new HyperlinkField(*this); }
    uint16_t GetType() const override { return FieldType::HYPERLINK; }
    void Inform(const FieldArguments& arguments, const FieldSwitches& switches) override;
    // The result stays, unless there is none and the link leads nowhere.
    uint16_t Update(FieldContext& context, const FieldArguments& arguments,
                    const FieldSwitches& switches) override;

    const std::u16string& GetAddress() const { return target_.address; }
    const std::u16string& GetLocation() const { return target_.location; }
    const std::u16string& GetScreenTip() const {
        // A screen tip that is present wins even when it is empty; only a missing one is replaced
        // by the target's name.
        return target_.screenTip ? *target_.screenTip : target_.GetName();
    }
    const std::u16string& GetTargetFrame() const { return target_.targetFrame; }
    const qro_write::HyperlinkTarget& GetTarget() const { return target_; }

private:
    // The getters hand out references into this member, so another Inform changes what they refer
    // to.
    qro_write::HyperlinkTarget target_;
};

}  // namespace qro_write_ctrl

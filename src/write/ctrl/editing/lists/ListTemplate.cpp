#include "write/ctrl/editing/lists/ListTemplate.h"

#include <algorithm>
#include <iterator>

#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/model/Document.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingManager;

namespace {

constexpr unsigned int NUMBER_LEVEL = 0x0409000F;
constexpr unsigned int BULLET_LEVEL = 0x0409006C;
constexpr unsigned int BULLET_LEVELS[] = {BULLET_LEVEL, 0x0409006E, 0x04090075, 0x04090076,
                                          0x040900A1,   0x040900B2, 0x040900D8, 0x040900FC};
constexpr unsigned int FIRST_MULTILEVEL = 0xF0000000;
constexpr unsigned int LAST_MULTILEVEL = 0xF0000002;

bool isBullet(const NumberingFormat& level) {
    return level.GetNumberFormat() == NumberingFormat::FORMAT_BULLET;
}

}  // namespace

bool ListTemplate::IsBullet() const {
    return code_ == USUAL_BULLET || code_ == NumberingFormatUtils::NEW_BULLET ||
           std::find(std::begin(BULLET_LEVELS), std::end(BULLET_LEVELS), code_) !=
               std::end(BULLET_LEVELS) ||
           (!IsUsual() &&
            document_.GetNumberingManager().GetBulletedLevelIndexFromTplc(code_) != -1);
}

bool ListTemplate::IsMultilevel() const {
    return (code_ >= FIRST_MULTILEVEL && code_ <= LAST_MULTILEVEL) ||
           (!IsUsual() && document_.GetNumberingManager().GetDefIndexFromTplc(code_) != -1);
}

bool ListTemplate::FitsLevel(const NumberingFormat& level) const {
    switch (code_) {
        case USUAL_BULLET:
            return isBullet(level) || level.GetTemplateCode() == BULLET_LEVEL;
        case USUAL_NUMBER:
            return !isBullet(level) || level.GetTemplateCode() == NUMBER_LEVEL;
        default:
            return level.GetTemplateCode() == code_;
    }
}

bool ListTemplate::EndsLevel(const NumberingFormat& level) const {
    return code_ == (isBullet(level) ? USUAL_BULLET : USUAL_NUMBER);
}

int ListTemplate::MakeLevel(int level, int indentBase) const {
    const unsigned int levelCode = GetLevelCode();
    return RegisterLevel(levelCode, NumberingFormatUtils::CreateLvl(
                                        document_, static_cast<signed char>(level), levelCode,
                                        text_, font_, indentBase, false, false));
}

int ListTemplate::MakeLevel(int level, const NumberingFormat& model) const {
    const unsigned int levelCode = GetLevelCode();
    return RegisterLevel(levelCode,
                         NumberingFormatUtils::CreateLvl(document_, static_cast<signed char>(level),
                                                         levelCode, text_, font_, model));
}

int ListTemplate::MakeSuitableLevel(int level, const NumberingFormat& model) const {
    auto& formats = document_.GetNumberingManager().GetNumberingFormats();
    NumberingDef usual;
    NumberingFormatUtils::CreateDefaultDef(document_, usual, IsBullet(), 0);
    NumberingFormat format = *formats.Get(usual.GetLevel(level));
    format.SetParagraphFormatIndex(model.GetParagraphFormatIndex());
    format.SetStyleIndex(model.GetStyleIndex());
    return formats.Register(format);
}

int ListTemplate::MakeDefinition(int level, int indentBase) const {
    const NumberingManager& numbering = document_.GetNumberingManager();
    NumberingDef definition;
    const int known = IsUsual() ? -1 : numbering.GetDefIndexFromTplc(code_);
    if (known >= 0) {
        definition = *numbering.GetNumberingDefs().Get(known);
        definition.SetIdentifier(NumberingFormatUtils::CreateListId(numbering));
    } else if (IsMultilevel()) {
        NumberingFormatUtils::CreateMultiLevelDef(document_, definition, code_);
    } else {
        NumberingFormatUtils::CreateDefaultDef(document_, definition, IsBullet(), indentBase);
        definition.SetLevel(level, MakeLevel(level, indentBase));
    }
    return numbering.GetNumberingDefs().Register(definition);
}

unsigned int ListTemplate::GetLevelCode() const {
    switch (code_) {
        case USUAL_NUMBER:
            return NUMBER_LEVEL;
        case USUAL_BULLET:
            return BULLET_LEVEL;
        case NumberingFormatUtils::NEW_BULLET: {
            const unsigned int known = NumberingFormatUtils::FindTplc(document_, text_, font_);
            return known != 0 ? known : NumberingFormatUtils::CreateTplc(code_);
        }
        case NumberingFormatUtils::NEW_NUMBER:
            return NumberingFormatUtils::CreateTplc(code_);
        default:
            return code_;
    }
}

int ListTemplate::RegisterLevel(unsigned int levelCode, int index) const {
    NumberingManager& numbering = document_.GetNumberingManager();
    if (code_ == NumberingFormatUtils::NEW_BULLET)
        numbering.RegistBulletedLevelTplc(levelCode, index);
    else if (code_ == NumberingFormatUtils::NEW_NUMBER)
        numbering.RegistNumberedLevelTplc(levelCode, index);
    return index;
}

int MakeList(const qro_write::Document& document, int definition, int level) {
    NumberingManager& numbering = document.GetNumberingManager();
    const int list = numbering.GetNumberingInstances().Register(
        qro_write::NumberingIns(definition, numbering.IncreaseSerialNumber()));
    return numbering.GetNumberingRefs().Register(qro_write::NumberingRef(list, level));
}

}  // namespace qro_write_ctrl

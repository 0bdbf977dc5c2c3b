#include "write/ctrl/queries/DocumentInformation.h"

#include "base/characters/Utf8.h"
#include "common/DateUtil.h"
#include "common/colors/ThemeManager.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_write::DocumentSummaryProperties;

namespace {

struct TextInfo {
    const std::u16string& (DocumentSummaryProperties::*get)() const;
    void (DocumentSummaryProperties::*set)(const std::u16string&);
};

struct DateInfo {
    int64_t (DocumentSummaryProperties::*get)() const;
    void (DocumentSummaryProperties::*set)(int64_t);
};

#define INFO(name) \
    { &DocumentSummaryProperties::Get##name, &DocumentSummaryProperties::Set##name }

constexpr TextInfo TEXTS[] = {
    INFO(Author),   INFO(Category),   INFO(Company), INFO(Description),        INFO(HyperlineBase),
    INFO(Keywords), INFO(LastAuthor), INFO(Manager), INFO(PresentationFormat), INFO(Subject),
    INFO(Title),    INFO(Version),
};
constexpr DateInfo DATES[] = {INFO(LastPrinted), INFO(LastSaved), INFO(Created)};

#undef INFO

bool isText(int kind) {
    return kind >= DocumentInfo::AUTHOR && kind <= DocumentInfo::VERSION;
}

bool isDate(int kind) {
    return kind >= DocumentInfo::LAST_PRINTED && kind <= DocumentInfo::CREATED;
}

}  // namespace

std::u16string getDocInfo(WriteDocumentSession& session, int kind) {
    const DocumentSummaryProperties& properties = session.GetDocument()->GetSummaryProperties();
    if (isText(kind))
        return (properties.*TEXTS[kind].get)();
    const int64_t time =
        isDate(kind) ? (properties.*DATES[kind - DocumentInfo::LAST_PRINTED].get)() : 0;
    std::u16string text;
    // The platform takes 0 for the present moment.
    if (time != 0)
        qro_common::getW3CDTFFromUTCTime(text, time);
    return text;
}

void setDocInfo(WriteDocumentSession& session, int kind, const std::u16string& value) {
    DocumentSummaryProperties& properties = session.GetDocument()->GetSummaryProperties();
    if (isText(kind))
        (properties.*TEXTS[kind].set)(value);
    if (kind == DocumentInfo::TITLE)
        session.GetDocument()->SetTitle(qro_base::ToUtf8(value));
    if (isDate(kind))
        (properties.*
         DATES[kind - DocumentInfo::LAST_PRINTED].set)(qro_common::getUTCTimeFromW3CDTF(value));
}

std::array<unsigned int, 12> getThemeColors(WriteDocumentSession& session) {
    using qro_common::ColorValue;
    constexpr unsigned int OPAQUE = 0xFF000000;
    constexpr unsigned int BACKGROUND_2 = 14;
    constexpr unsigned int TEXT_2 = 15;
    constexpr unsigned int SLOTS[] = {
        ColorValue::BG1,       BACKGROUND_2,        TEXT_2,
        ColorValue::FOL_HLINK, ColorValue::HLINK,   ColorValue::ACCENT1,
        ColorValue::ACCENT2,   ColorValue::ACCENT3, ColorValue::ACCENT4,
        ColorValue::ACCENT5,   ColorValue::ACCENT6};
    const qro_common::ColorScheme* scheme =
        session.GetDocument()->GetThemeManager().GetColorScheme();
    std::array<unsigned int, 12> colors{};
    for (size_t i = 0; i < std::size(SLOTS); ++i) {
        const qro_common::Color color(static_cast<ColorValue::SchemeColor>(SLOTS[i]));
        const ColorValue::Rgb rgb = color.GetRGB(scheme, nullptr);
        colors[i + 1] = OPAQUE | rgb.red << 16 | rgb.green << 8 | rgb.blue;
    }
    return colors;
}

std::vector<const qro_write::Style*> getStyleList(WriteDocumentSession& session) {
    const qro_write::StyleManager& manager = session.GetDocument()->GetStyleManager();
    std::vector<const qro_write::Style*> styles;
    for (const char16_t* name :
         {u"Normal", u"heading 1", u"heading 2", u"heading 3", u"Title", u"Subtitle"}) {
        const qro_write::Style* style = manager.GetStyle(manager.FindStyleByName(name, true));
        if (style)
            styles.push_back(style);
    }
    return styles;
}

}  // namespace qro_write_ctrl

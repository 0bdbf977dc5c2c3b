#include "write/filter/docx/write/styles/StyleFileExporter.h"

#include <span>

#include "base/xml/XMLWriter.h"
#include "write/filter/StyleCollector.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/filter/docx/write/styles/StyleIds.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_write::Style;
using qro_write::TableStyleOverride;
using qro_xml::XMLElement;

namespace {

// A style without a type of its own is one for paragraphs.
std::u16string_view GetTypeWord(int type) {
    const bool isKnown = type >= 0 && type < Style::TYPE_COUNT;
    return value_names::GetWord(value_names::STYLE_TYPE, isKnown ? type : Style::PARAGRAPH);
}

struct Flag {
    std::string_view name;
    bool (Style::*get)() const;
};

constexpr Flag FLAGS_BEFORE_PRIORITY[] = {
    {"w:autoRedefine", &Style::GetAutoRedefine},
    {"w:hidden", &Style::GetHidden},
};

constexpr Flag FLAGS[] = {
    {"w:semiHidden", &Style::GetSemiHidden},
    {"w:unhideWhenUsed", &Style::GetUnhideWhenUsed},
    {"w:qFormat", &Style::GetQuickFormat},
    {"w:locked", &Style::GetLocked},
    {"w:personal", &Style::GetPersonal},
    {"w:personalCompose", &Style::GetPersonalCompose},
    {"w:personalReply", &Style::GetPersonalReply},
};

}  // namespace

StyleFileExporter::StyleFileExporter(const qro_write::Document& document,
                                     const StyleCollector& used, const StyleIds& styleIds,
                                     FormatFileExporter& formats, qro_xml::XMLWriter& xml)
    : document_(document),
      styleManager_(document.GetStyleManager()),
      used_(used),
      styleIds_(styleIds),
      formats_(formats),
      xml_(xml) {}

void StyleFileExporter::InitNamespace() {
    xml_.Namespace(DocxExportConstants::NS_MarkupCompatibility);
    xml_.Namespace(DocxExportConstants::NS_WordprocessingML2010);
    xml_.Attribute("mc:Ignorable", "w14");
    xml_.Namespace(DocxExportConstants::NS_Relationships);
    xml_.Namespace(DocxExportConstants::NS_WordprocessingML2006);
}

void StyleFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("w:styles");
    InitNamespace();
}

void StyleFileExporter::ExportPart() {
    StartDocument();
    ExportDefaults();
    ExportKeptElements(xml_, styleManager_.GetLatentStyles());
    for (const int index : used_.GetStyles())
        ExportStyle(index);
    EndDocument();
}

void StyleFileExporter::EndDocument() {
    xml_.EndDocument();
}

// Where nothing is named, each program has defaults of its own.
void StyleFileExporter::ExportDefaults() {
    const qro_write::DocProperties& settings = document_.GetDocProperties();
    if (!settings.GetNamesDefaultRunFormat() && !settings.GetNamesDefaultParagraphFormat())
        return;
    const XMLElement defaults(xml_, "w:docDefaults");
    if (settings.GetNamesDefaultRunFormat()) {
        const XMLElement run(xml_, "w:rPrDefault");
        formats_.ExportDefaultRunFormat();
    }
    if (!settings.GetNamesDefaultParagraphFormat())
        return;
    const XMLElement paragraph(xml_, "w:pPrDefault");
    const int paragraphFormat = formats_.GetDefaultParagraphFormatIndex();
    if (paragraphFormat >= 0)
        formats_.ExportParagraphFormat(paragraphFormat);
    else
        xml_.Empty("w:pPr");
}

void StyleFileExporter::ExportStyle(int index) {
    const Style& style = *used_.GetStyle(index);
    const XMLElement element(xml_, "w:style", "w:type", GetTypeWord(style.GetType()));
    const bool isKnownType = style.GetType() >= 0 && style.GetType() < Style::TYPE_COUNT;
    if (isKnownType && styleManager_.GetDefaultStyleIndex(style.GetType()) == index)
        xml_.Attribute("w:default", true);
    if (!style.GetBuiltIn())
        xml_.Attribute("w:customStyle", true);
    xml_.Attribute("w:styleId", styleIds_.Get(index));
    ExportNames(style);
    const auto exportFlags = [&](std::span<const Flag> flags) {
        for (const Flag& flag : flags) {
            if ((style.*flag.get)())
                xml_.Empty(flag.name);
        }
    };
    exportFlags(FLAGS_BEFORE_PRIORITY);
    if (style.GetPriority() > 0)
        xml_.Empty("w:uiPriority", "w:val", style.GetPriority());
    exportFlags(FLAGS);
    const FormatFileExporter::StyleGroup group(formats_, style.GetBasedOnStyleIndex());
    ExportFormats(style, style.GetInstalled());
    ExportTableStyleOverrides(style);
}

void StyleFileExporter::ExportNames(const Style& style) {
    const auto write = [this](std::string_view name, std::u16string_view value) {
        if (!value.empty())
            xml_.Empty(name, "w:val", value);
    };
    write("w:name", style.GetName());
    write("w:aliases", style.GetAliases());
    write("w:basedOn", styleIds_.Get(style.GetBasedOnStyleIndex()));
    write("w:next", styleIds_.Get(style.GetNextStyleIndex()));
    write("w:link", styleIds_.Get(styleManager_.FindLinkedStyle(style)));
}

template <typename Owner>
void StyleFileExporter::ExportFormats(const Owner& owner, bool isInstalled) {
    formats_.ExportParagraphFormat(owner.GetParagraphFormatIndex());
    if (isInstalled)
        formats_.ExportInstalledRunFormat(owner.GetRunFormatIndex());
    else
        formats_.ExportRunFormat(owner.GetRunFormatIndex());
    if (owner.GetTableFormatIndex() >= 0)
        formats_.ExportTableFormat(owner.GetTableFormatIndex(), nullptr);
    formats_.ExportRowFormat(owner.GetRowFormatIndex());
    formats_.ExportCellFormat(owner.GetCellFormatIndex());
}

void StyleFileExporter::ExportTableStyleOverrides(const Style& style) {
    const auto* overrides =
        Find(styleManager_.GetTableStyleOverrideSets(), style.GetTableStyleOverridesIndex());
    if (!overrides)
        return;
    for (int type = 0; type < TableStyleOverride::TYPE_COUNT; ++type) {
        const auto* region =
            Find(styleManager_.GetTableStyleOverrides(), overrides->GetTableStyleOverride(type));
        if (!region)
            continue;
        const XMLElement element(
            xml_, "w:tblStylePr", "w:type",
            value_names::GetWord(value_names::TABLE_STYLE_OVERRIDE_TYPE, type));
        ExportFormats(*region, style.GetInstalled());
    }
}

}  // namespace qro_write_filter

/*
 * Builds the styles, default formats and latent styles of a document from the start and end tags
 * of the DOCX styles part. Tags run through an element table to methods that fill shared working
 * state: one style, its conditional table formats, and the formats of runs, paragraphs, tables,
 * rows and cells. An end tag registers a finished format and puts its index into whatever scope
 * encloses it. Closing a style hands it to the style manager and records its id, so that styles
 * can refer to each other by index. References to ids not yet seen wait until the closing "styles"
 * tag.
 */
#include "write/filter/docx/read/formats/StyleFileHandler.h"

#include <algorithm>
#include <utility>

#include "base/characters/NumberText.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {

using qro_text::RunFormat;
using qro_write::Style;
using qro_write::TableStyleOverride;

StyleFileHandler::StyleFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                                   DocxFilterContext& context)
    : XMLSourceHandler(source),
      DocxFormatReader(STYLES, *this, document, context),
      styleManager_(document.GetStyleManager()) {
    elements_.Add(GetRunElements());
    // No end method is given, because EndTag calls EndTextEffect itself before the table gets the
    // end tag.
    elements_.AddOthers(XMLVocabulary::DRAWINGML, &StyleFileHandler::StartTextEffect, nullptr);
    elements_.Add(GetParagraphElements());
    elements_.Add(GetBorderElements());
    elements_.Add(GetSideElements());
    elements_.Add(GetTableElements());
    // Change records hold former properties, often in an "rPr" or "pPr" of their own. Read as
    // usual, the "rPr" inside "rPrChange" would reach StartRPr and reset the run format that is
    // still being gathered, so the whole element is skipped.
    for (const char16_t* name :
         {u"pPrChange", u"rPrChange", u"tblPrChange", u"tblPrExChange", u"tblGridChange",
          u"tcPrChange", u"trPrChange", u"numberingChange"}) {
        elements_.Add(name, &StyleFileHandler::StartUnsupportedTag);
    }
    // "styles" needs work only at its end, when the ids of all styles are known. The plain on/off
    // elements share one template, which gets the setter to call as its argument.
    elements_.Add({
        {u"styles", nullptr, &StyleFileHandler::EndStyles},
        {u"latentStyles", &StyleFileHandler::StartLatentStyles},
        {u"docDefaults", &StyleFileHandler::StartDocDefaults, &StyleFileHandler::EndDocDefaults},
        {u"rPrDefault", &StyleFileHandler::StartRprDefault, &StyleFileHandler::EndRprDefault},
        {u"pPrDefault", &StyleFileHandler::StartPprDefault, &StyleFileHandler::EndPprDefault},
        {u"style", &StyleFileHandler::StartStyle, &StyleFileHandler::EndStyle},
        {u"name", &StyleFileHandler::StartName},
        {u"aliases", &StyleFileHandler::StartAliases},
        {u"link", &StyleFileHandler::StartLink},
        {u"basedOn", &StyleFileHandler::StartBasedOn},
        {u"next", &StyleFileHandler::StartNext},
        {u"autoRedefine", &StyleFileHandler::StartStyleFlag<&Style::SetAutoRedefine>},
        {u"locked", &StyleFileHandler::StartStyleFlag<&Style::SetLocked>},
        {u"personal", &StyleFileHandler::StartStyleFlag<&Style::SetPersonal>},
        {u"personalCompose", &StyleFileHandler::StartStyleFlag<&Style::SetPersonalCompose>},
        {u"personalReply", &StyleFileHandler::StartStyleFlag<&Style::SetPersonalReply>},
        {u"qFormat", &StyleFileHandler::StartStyleFlag<&Style::SetQuickFormat>},
        {u"semiHidden", &StyleFileHandler::StartStyleFlag<&Style::SetSemiHidden>},
        {u"unhideWhenUsed", &StyleFileHandler::StartStyleFlag<&Style::SetUnhideWhenUsed>},
        {u"uiPriority", &StyleFileHandler::StartUIPriority},
        {u"hidden", &StyleFileHandler::StartHidden},
        {u"tblStylePr", &StyleFileHandler::StartTableStylePr, &StyleFileHandler::EndTableStylePr},
        {u"rPr", &StyleFileHandler::StartRPr, &StyleFileHandler::EndRPr},
        {u"pPr", &StyleFileHandler::StartPPr, &StyleFileHandler::EndPPr},
        {u"tblPr", &StyleFileHandler::StartTblPr, &StyleFileHandler::EndTblPr},
        {u"trPr", &StyleFileHandler::StartTrPr, &StyleFileHandler::EndTrPr},
        {u"tcPr", &StyleFileHandler::StartTcPr, &StyleFileHandler::EndTcPr},
        {u"numPr", &StyleFileHandler::StartNumPr},
        {u"ilvl", &StyleFileHandler::StartIlvl},
        {u"numId", &StyleFileHandler::StartNumId},
    });
}

void StyleFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                XMLAttributes& attributes) {
    KeepTextEffect(!elements_.IsSkipping(), prefix, localName, attributes);
    // While the latent styles are open, the keeper takes the tags and the table doesn't see them.
    // The "latentStyles" tag itself comes through the table, where StartLatentStyles opens the
    // keeper.
    if (!latentStyles_.Start(GetVocabulary(), localName, attributes))
        elements_.Start(*this, prefix, localName, attributes);
}

void StyleFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    EndTextEffect();
    if (!latentStyles_.End())
        elements_.End(*this, prefix, localName);
}

void StyleFileHandler::StartUnsupportedTag(std::u16string&, std::u16string&, XMLAttributes&) {
    elements_.Skip();
}

void StyleFileHandler::StartTextEffect(std::u16string&, std::u16string& localName,
                                       XMLAttributes& attributes) {
    // Effects are read only directly within run properties. Elsewhere, or when ReadTextEffect
    // turns the element down, it is skipped.
    if (GetScope() != RUN_SCOPE || !ReadTextEffect(localName, attributes))
        elements_.Skip();
}

void StyleFileHandler::StartLatentStyles(std::u16string&, std::u16string& localName,
                                         XMLAttributes& attributes) {
    // Once elements have been kept, a further "latentStyles" is skipped, so that two lists don't
    // mix.
    if (latentStyles_.GetElements().empty())
        latentStyles_.Open(localName, attributes);
    else
        elements_.Skip();
}

int StyleFileHandler::FindOrDefer(const XMLAttributes& attributes, std::u16string& deferred) const {
    const std::u16string& id = *GetValue(attributes);
    const std::optional<int> index = context_.FindStyleIndex(id);
    // A known id also clears what was deferred. If "basedOn" occurs twice in a style, the second
    // one with a known id drops the reference left by the first, which EndStyles would otherwise
    // apply over it.
    deferred = index ? std::u16string() : id;
    return index.value_or(-1);
}

void StyleFileHandler::EndStyles(std::u16string&, std::u16string&) {
    styleManager_.SetLatentStyles(latentStyles_.GetElements());
    // The first style of a document takes the place of one that is missing.
    const auto find = [this](const std::u16string& id) {
        return context_.FindStyleIndex(id).value_or(0);
    };
    // EndStyle makes an entry even for a style that waits for nothing, so empty strings are normal
    // here and leave the index that was set while reading.
    for (const auto& [index, references] : deferredStyles_) {
        const Style* known = styleManager_.GetStyle(index);
        if (!known)
            continue;
        // The manager gives read access only, so a copy is changed and set back under the same
        // index. Indices already handed out stay valid.
        Style style = *known;
        if (!references.basedOn.empty()) {
            const int base = find(references.basedOn);
            const Style* baseStyle = styleManager_.GetStyle(base);
            // A deferred base has to share the type of the style. If a paragraph style names a
            // missing base, find gives 0; should style 0 be a character style, the base becomes -1
            // instead.
            const bool isOfSameType = baseStyle && baseStyle->GetType() == style.GetType();
            style.SetBasedOnStyleIndex(isOfSameType ? base : -1);
        }
        if (!references.next.empty())
            style.SetNextStyleIndex(find(references.next));
        styleManager_.SetStyle(index, style);
    }
}

// Defaults: their properties add up in the formats, which "rPr" and "pPr" don't reset here.

void StyleFileHandler::StartDocDefaults(std::u16string&, std::u16string&, XMLAttributes&) {
    // While this is set, StartRPr and StartPPr keep what the formats already hold, StartRFonts
    // notes the default fonts, and the two methods that end the defaults may write to the
    // document.
    inDocDefaults_ = true;
}

void StyleFileHandler::EndDocDefaults(std::u16string&, std::u16string&) {
    inDocDefaults_ = false;
}

void StyleFileHandler::StartRprDefault(std::u16string&, std::u16string&, XMLAttributes&) {
    // StartRPr doesn't reset the format within the defaults, so it has to happen here. The fonts
    // go back to -1 too, which is what the document gets if no "rFonts" follows.
    formats_.run.Reset();
    defaultFontsIndex_ = -1;
}

void StyleFileHandler::StartRFonts(std::u16string& uri, std::u16string& name,
                                   XMLAttributes& attributes) {
    DocxFormatReader::StartRFonts(uri, name, attributes);
    // Only the fonts of the defaults are remembered; those of a style go no further than the call
    // above.
    if (inDocDefaults_)
        defaultFontsIndex_ = RegisterNamedFonts(attributes);
}

void StyleFileHandler::EndRprDefault(std::u16string&, std::u16string&) {
    if (!inDocDefaults_)
        return;
    // An "rPr" inside has set the index to -1 on closing, so the gathered format is registered
    // now. Without an "rPr" the format is the one reset at the start. The index then stays
    // pending, and EndPPr puts it into the paragraph properties that follow.
    if (pendingRunFormatIndex_ < 0)
        pendingRunFormatIndex_ = formatManager_.GetRunFormats().Register(formats_.run);
    document_.SetDefaultRunFontsIndex(defaultFontsIndex_);
    document_.SetDefaultRunFormatIndex(pendingRunFormatIndex_);
}

void StyleFileHandler::StartPprDefault(std::u16string&, std::u16string&, XMLAttributes&) {
    formats_.paragraph.Reset();
}

void StyleFileHandler::EndPprDefault(std::u16string&, std::u16string&) {
    if (!inDocDefaults_)
        return;
    // The format registered here already carries the run index that EndPPr gave it, if the
    // defaults had a "pPr".
    if (pendingParagraphFormatIndex_ < 0)
        pendingParagraphFormatIndex_ =
            formatManager_.GetParagraphFormats().Register(formats_.paragraph);
    document_.SetDefaultParagraphFormatIndex(pendingParagraphFormatIndex_);
}

// Styles.

void StyleFileHandler::StartStyle(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    PushScope(STYLE_SCOPE);
    style_.Reset();
    // Built-in is assumed until "customStyle" says otherwise, since the attribute may be absent.
    style_.SetBuiltIn(true);
    conditionalFormats_ = {};
    hasNumbering_ = false;
    numId_ = -1;
    listLevel_ = 0;
    // This and the resets above keep references, numbering and conditional formats of the previous
    // style from leaking into this one.
    deferred_ = {};
    if (const std::u16string* type = FindValue(attributes, u"type"))
        style_.SetType(context_.valueImporter.GetStyleType(*type));
    if (const std::u16string* id = FindValue(attributes, u"styleId"))
        style_.SetStyleId(*id);
    if (const std::u16string* isDefault = FindValue(attributes, u"default"))
        style_.SetDefault(ParseOnOffValue(*isDefault));
    if (const std::u16string* isCustom = FindValue(attributes, u"customStyle"))
        style_.SetBuiltIn(!ParseOnOffValue(*isCustom));
}

// Built-in styles take the place of those that are there; of custom styles with one name and type
// the first one stays.
void StyleFileHandler::EndStyle(std::u16string&, std::u16string&) {
    if (!PopScope(STYLE_SCOPE))
        return;
    // Only a style with at least one conditional format gets a set. The indices nest: the style
    // points to a set, and the set points to the registered format of each part.
    if (!(conditionalFormats_ == qro_write::TableStyleOverrides())) {
        style_.SetTableStyleOverridesIndex(
            styleManager_.GetTableStyleOverrideSets().Register(conditionalFormats_));
    }
    // Some programs refer to styles by their names, and give no ids.
    if (style_.GetStyleId().empty())
        style_.SetStyleId(style_.GetName());
    // This comes after the id was filled in, so a style without an id is known by the name written
    // in the file, not by the one that Find puts in its place.
    if (style_.GetBuiltIn()) {
        style_.SetName(builtInNames_.Find(style_.GetName(), style_.GetType(), styleManager_));
        style_.SetUIName(qro_write::StyleValue::GetUIName(style_.GetName()));
    }
    // Looked up twice, because the name may still change below.
    const auto findKnown = [&] {
        return styleManager_.FindStyleByName(style_.GetName(), style_.GetBuiltIn());
    };
    int index = findKnown();
    // A custom style can't share its name with a custom style of another type. Say a paragraph
    // style "Quote" is there and a character style "Quote" with the id "QuoteChar" follows: the
    // second one is named "QuoteChar", and the lookup is repeated with that name. A style without
    // a name gets its id in the same way.
    const bool nameIsTaken = index >= 0 && !style_.GetBuiltIn() &&
                             styleManager_.GetStyle(index)->GetType() != style_.GetType();
    if (style_.GetName().empty() || nameIsTaken) {
        style_.SetName(style_.GetStyleId());
        style_.SetUIName(style_.GetStyleId());
        index = findKnown();
    }

    const bool isNew = index < 0;
    // Replacing a built-in style in place keeps its index, so references to it still hold.
    if (!isNew && style_.GetBuiltIn())
        styleManager_.SetStyle(index, style_);
    else
        index = styleManager_.AddStyle(style_);
    // The id is entered before the return below, so that references to a custom style that was
    // dropped as a duplicate still lead to a style.
    context_.styleIds.Insert(style_.GetStyleId(), index);
    if (!isNew && !style_.GetBuiltIn())
        return;
    // Past the return, a dropped duplicate can't overwrite the references or the numbering of the
    // style that stayed. A replaced built-in style does get its entry renewed, even with empty
    // references, so those of its predecessor aren't applied at the end.
    deferredStyles_[index] = deferred_;
    // The flag is needed besides the number: a "numPr" with only an "ilvl" leaves the number at -1
    // but still records the level.
    if (hasNumbering_) {
        context_.styleNumberings[index] = numId_;
        context_.ownStyleLevels[index] = listLevel_;
    }
}

void StyleFileHandler::StartName(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* name = GetValue(attributes)) {
        style_.SetName(*name);
        // For a built-in style EndStyle sets both names again, once the type is certain to have
        // been read.
        style_.SetUIName(qro_write::StyleValue::GetUIName(*name));
    }
}

void StyleFileHandler::StartAliases(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        style_.SetAliases(*value);
}

void StyleFileHandler::StartLink(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        style_.SetLink(*value);
}

void StyleFileHandler::StartBasedOn(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // For an id not yet known this sets -1 for now, and EndStyles fills in the index.
    if (!attributes.empty())
        style_.SetBasedOnStyleIndex(FindOrDefer(attributes, deferred_.basedOn));
}

void StyleFileHandler::StartNext(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!attributes.empty())
        style_.SetNextStyleIndex(FindOrDefer(attributes, deferred_.next));
}

void StyleFileHandler::StartUIPriority(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    // The priority is held to 0 through 4095: 5000 becomes 4095, and -3 becomes 0.
    constexpr int LAST = 0xFFF;
    if (const std::u16string* value = GetValue(attributes))
        style_.SetPriority(std::clamp(qro_base::atoi_utf16(value->c_str()), 0, LAST));
}

void StyleFileHandler::StartHidden(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The same element name serves styles and rows, so the scope decides. A row stores an explicit
    // off as well as an on. In other scopes the element has no effect.
    if (GetScope() == STYLE_SCOPE)
        style_.SetHidden(GetOnOff(attributes));
    else if (GetScope() == ROW_SCOPE)
        formats_.row.SetHidden(GetOnOff(attributes) ? RunFormat::TOGGLE_ON : RunFormat::TOGGLE_OFF);
}

// A part of a table without a type belongs nowhere: it is read and dropped.
void StyleFileHandler::StartTableStylePr(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    // The scope is opened even if the type is missing or unknown. Otherwise the formats inside
    // would end up in the style itself.
    PushScope(CONDITIONAL_SCOPE);
    conditionalFormat_ = {};
    const std::u16string* type = GetValue(attributes, u"type");
    conditionalType_ = type ? context_.valueImporter.GetTableStyleOverrideType(*type) : -1;
}

void StyleFileHandler::EndTableStylePr(std::u16string&, std::u16string&) {
    // The scope is popped first, so it closes even when the part is dropped for want of a type.
    if (!PopScope(CONDITIONAL_SCOPE) || conditionalType_ < 0)
        return;
    conditionalFormats_.SetTableStyleOverride(
        conditionalType_, styleManager_.GetTableStyleOverrides().Register(conditionalFormat_));
}

// Formats.

void StyleFileHandler::StoreFormat(int index, void (Style::*ofStyle)(int),
                                   void (TableStyleOverride::*ofPart)(int)) {
    // Callers pop their own scope first, so this sees the enclosing one. A "tcPr" inside
    // "tblStylePr" goes to the conditional format, and one directly in "style" goes to the style.
    // Within the defaults neither case applies and the index is dropped; EndRprDefault and
    // EndPprDefault store those formats.
    if (GetScope() == STYLE_SCOPE)
        (style_.*ofStyle)(index);
    else if (GetScope() == CONDITIONAL_SCOPE)
        (conditionalFormat_.*ofPart)(index);
}

void StyleFileHandler::StartRPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(RUN_SCOPE);
    if (!inDocDefaults_)
        formats_.run.Reset();
}

void StyleFileHandler::EndRPr(std::u16string&, std::u16string&) {
    if (!PopScope(RUN_SCOPE))
        return;
    StoreFormat(formatManager_.GetRunFormats().Register(formats_.run), &Style::SetRunFormatIndex,
                &TableStyleOverride::SetRunFormatIndex);
    // Ends the hold of the default run format on later paragraph properties. Within the defaults
    // it also makes EndRprDefault register what was just read.
    pendingRunFormatIndex_ = -1;
}

void StyleFileHandler::StartPPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(PARAGRAPH_SCOPE);
    if (!inDocDefaults_)
        formats_.paragraph.Reset();
}

void StyleFileHandler::EndPPr(std::u16string&, std::u16string&) {
    if (!PopScope(PARAGRAPH_SCOPE))
        return;
    // This is the run format left by the defaults, or -1 once any "rPr" has closed since. It has
    // to be set before registering, as the registered format is found by its index afterwards.
    formats_.paragraph.SetRunIndex(pendingRunFormatIndex_);
    StoreFormat(formatManager_.GetParagraphFormats().Register(formats_.paragraph),
                &Style::SetParagraphFormatIndex, &TableStyleOverride::SetParagraphFormatIndex);
    // Makes EndPprDefault register the paragraph format just read instead of reusing an earlier
    // index.
    pendingParagraphFormatIndex_ = -1;
}

void StyleFileHandler::StartTblPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(TABLE_SCOPE);
    // Tables, rows and cells have no share in the defaults, so their formats are reset each time
    // without asking inDocDefaults_.
    formats_.table.Reset();
}

void StyleFileHandler::EndTblPr(std::u16string&, std::u16string&) {
    if (PopScope(TABLE_SCOPE)) {
        StoreFormat(formatManager_.GetTableFormats().Register(formats_.table),
                    &Style::SetTableFormatIndex, &TableStyleOverride::SetTableFormatIndex);
    }
}

void StyleFileHandler::StartTrPr(std::u16string&, std::u16string&, XMLAttributes&) {
    // This scope is also what tells StartHidden that "hidden" belongs to a row.
    PushScope(ROW_SCOPE);
    formats_.row.Reset();
}

void StyleFileHandler::EndTrPr(std::u16string&, std::u16string&) {
    if (PopScope(ROW_SCOPE)) {
        StoreFormat(formatManager_.GetRowFormats().Register(formats_.row),
                    &Style::SetRowFormatIndex, &TableStyleOverride::SetRowFormatIndex);
    }
}

void StyleFileHandler::StartTcPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(CELL_SCOPE);
    formats_.cell.Reset();
}

void StyleFileHandler::EndTcPr(std::u16string&, std::u16string&) {
    if (PopScope(CELL_SCOPE)) {
        StoreFormat(formatManager_.GetCellFormats().Register(formats_.cell),
                    &Style::SetCellFormatIndex, &TableStyleOverride::SetCellFormatIndex);
    }
}

void StyleFileHandler::StartNumPr(std::u16string&, std::u16string&, XMLAttributes&) {
    // The element itself counts, even if it is empty: the style then gets the number -1 and level
    // 0 set in StartStyle.
    hasNumbering_ = true;
}

void StyleFileHandler::StartIlvl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        listLevel_ = qro_base::atoi_utf16(value->c_str());
}

void StyleFileHandler::StartNumId(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Kept as the number from the file; EndStyle passes it on through the context under the index
    // of the style.
    if (const std::u16string* value = GetValue(attributes))
        numId_ = qro_base::atoi_utf16(value->c_str());
}

}  // namespace qro_write_filter

/*
 * Reads the numbering part of a package: picture bullets, list definitions and the lists that use
 * them. A definition gathers its levels in definition_ and is registered at its end, and
 * definitions_ maps its number in the file to the registered index. A list looks up its definition
 * there, adds its overrides in instance_ and leaves its own index in context_.numberingInstances.
 * Definitions therefore have to be read before the lists that name them. The scope stack tells
 * nested handlers where a level, paragraph or run format belongs, since they share levelFormat_,
 * level_ and formats_.
 */
#include "write/filter/docx/read/formats/NumberingFileHandler.h"

#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_write::NumberingDef;

NumberingFileHandler::NumberingFileHandler(
    qro_base::ZipFile& package, qro_xml::XMLSource& source,
    qro_filter_import_openxml::RelationshipMap* relationships, qro_write::Document& document,
    DocxFilterContext& context)
    : OpenXMLSourceHandler(package, source, relationships),
      DocxFormatReader(LISTS, *this, document, context),
      numberingManager_(document.GetNumberingManager()) {
    elements_.Add(GetRunElements());
    elements_.AddOthers(XMLVocabulary::DRAWINGML, &NumberingFileHandler::StartDrawingML,
                        &NumberingFileHandler::EndDrawingML);
    elements_.Add(XMLVocabulary::WORDPROCESSING_DRAWING,
                  {{u"extent", &NumberingFileHandler::StartExtent}});
    elements_.Add(GetParagraphElements());
    elements_.Add(GetBorderElements());
    // The change elements hold former properties in nested elements such as pPr and rPr. If they
    // were read, StartPPr and StartRPr would reset the current formats and put the old ones in
    // their place.
    for (const char16_t* name : {u"pPrChange", u"rPrChange", u"numberingChange", u"rect"})
        elements_.Add(name, &NumberingFileHandler::StartUnsupportedTag);
    elements_.AddOthers(XMLVocabulary::VML, &NumberingFileHandler::StartPicture,
                        &NumberingFileHandler::EndPicture);
    elements_.Add({
        {u"numPicBullet", &NumberingFileHandler::StartNumPicBullet,
         &NumberingFileHandler::EndNumPicBullet},
        {u"abstractNum", &NumberingFileHandler::StartAbstractNum,
         &NumberingFileHandler::EndAbstractNum},
        {u"multiLevelType", &NumberingFileHandler::StartMultiLevelType},
        {u"tmpl", &NumberingFileHandler::StartTmpl},
        {u"name", &NumberingFileHandler::StartName},
        {u"nsid", &NumberingFileHandler::StartNsid},
        {u"numStyleLink", &NumberingFileHandler::StartNumStyleLink},
        {u"styleLink", &NumberingFileHandler::StartStyleLink},
        {u"lvl", &NumberingFileHandler::StartLvl, &NumberingFileHandler::EndLvl},
        {u"isLgl", &NumberingFileHandler::StartIsLgl},
        {u"legacy", &NumberingFileHandler::StartLegacy},
        {u"lvlJc", &NumberingFileHandler::StartLvlJc},
        {u"lvlPicBulletId", &NumberingFileHandler::StartLvlPicBulletId},
        {u"lvlRestart", &NumberingFileHandler::StartLvlRestart},
        {u"lvlText", &NumberingFileHandler::StartLvlText},
        {u"numFmt", &NumberingFileHandler::StartNumFmt},
        {u"start", &NumberingFileHandler::StartStart},
        {u"suff", &NumberingFileHandler::StartSuff},
        {u"pStyle", &NumberingFileHandler::StartPStyle},
        {u"pPr", &NumberingFileHandler::StartPPr, &NumberingFileHandler::EndPPr},
        {u"rPr", &NumberingFileHandler::StartRPr, &NumberingFileHandler::EndRPr},
        {u"num", &NumberingFileHandler::StartNum, &NumberingFileHandler::EndNum},
        {u"abstractNumId", &NumberingFileHandler::StartAbstractNumId},
        {u"lvlOverride", &NumberingFileHandler::StartLvlOverride,
         &NumberingFileHandler::EndLvlOverride},
        {u"startOverride", &NumberingFileHandler::StartStartOverride},
    });
}

void NumberingFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    // The skipping state is taken before the element is started, because its own handler may call
    // Skip.
    KeepTextEffect(!elements_.IsSkipping(), prefix, localName, attributes);
    elements_.Start(*this, prefix, localName, attributes);
}

void NumberingFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    EndTextEffect();
    elements_.End(*this, prefix, localName);
}

void NumberingFileHandler::StartUnsupportedTag(std::u16string&, std::u16string&, XMLAttributes&) {
    elements_.Skip();
}

void NumberingFileHandler::StartDrawingML(std::u16string&, std::u16string& localName,
                                          XMLAttributes& attributes) {
    // Inside a picture bullet, DrawingML belongs to the picture. Elsewhere it can only be a text
    // effect of a run, so ReadTextEffect is tried in that scope alone, and what it doesn't accept
    // is skipped.
    if (pictureAnchor_)
        context_.drawingMLHandler->StartElement(localName, attributes);
    else if (GetScope() != RUN_SCOPE || !ReadTextEffect(localName, attributes))
        elements_.Skip();
}

void NumberingFileHandler::EndDrawingML(std::u16string&, std::u16string& localName) {
    if (pictureAnchor_)
        context_.drawingMLHandler->EndElement(localName);
}

// Picture bullets. Their shapes stand in no text.

void NumberingFileHandler::StartNumPicBullet(std::u16string&, std::u16string&,
                                             XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"numPicBulletId");
    // All three handlers are needed, as EndNumPicBullet uses them without a check. After a skip
    // pictureAnchor_ stays null, which makes the other picture handlers pass their elements by.
    if (!id || !context_.drawingMLHandler || !context_.vmlHandler || !context_.vmlLayoutHandler)
        return elements_.Skip();
    pictureId_ = static_cast<unsigned int>(atoi_utf16(id->c_str()));
    pictureAnchor_ = std::make_unique<ShapeAnchor>();
    // The layout handler gets a bare pointer, while this class keeps the ownership.
    // EndNumPicBullet has to take the pointer back before the anchor is deleted.
    context_.vmlLayoutHandler->SetAnchor(pictureAnchor_.get());
    auto* container = document_.GetDrawingGroupContainer().GetDrawingContainer(
        qro_write::DrawingGroupContainer::BULLETS);
    // Both drawing handlers come from the shared context, so they are pointed at this part's
    // relationships and at the container for bullets each time.
    context_.vmlHandler->SetRelationships(GetRelationships());
    context_.vmlHandler->SetDrawingContainer(container);
    context_.drawingMLHandler->SetRelationships(GetRelationships());
    context_.drawingMLHandler->SetDrawingContainer(container);
}

void NumberingFileHandler::EndNumPicBullet(std::u16string&, std::u16string&) {
    if (!pictureAnchor_)
        return;
    // A shape drawn in DrawingML has to be handed to the anchor here, before the shape is looked
    // up and the handler is reset.
    if (qro_drawing::Shape* drawn = context_.drawingMLHandler->GetCurrentShape())
        pictureAnchor_->Take(*drawn);
    qro_drawing::Shape* shape = pictureAnchor_->GetShape();
    const auto& pictures =
        document_.GetDrawingGroupContainer().GetFormatManager().GetImageFormats();
    // The picture itself may be missing.
    if (shape && shape->HasImageFormatIndex() &&
        pictures.Get(shape->GetImageFormatIndex())->GetImageIndex() >= 0) {
        shape->SetSize(pictureAnchor_->bounds.width, pictureAnchor_->bounds.height);
        numberingManager_.GetPictureBullets().emplace(pictureId_, shape->GetShapeId());
    }
    // The handlers are reset only after the shape was used. The anchor goes last, once the layout
    // handler no longer points to it.
    context_.drawingMLHandler->Reset();
    context_.vmlHandler->Reset();
    context_.vmlLayoutHandler->SetAnchor(nullptr);
    pictureAnchor_.reset();
}

void NumberingFileHandler::StartExtent(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    const std::u16string* width = FindValue(attributes, u"cx");
    const std::u16string* height = FindValue(attributes, u"cy");
    // Both lengths are needed. The size ends up in the anchor's bounds, which EndNumPicBullet
    // gives to the shape.
    if (pictureAnchor_ && width && height)
        pictureAnchor_->SetSize(ReadEmu(*width), ReadEmu(*height));
}

void NumberingFileHandler::StartPicture(std::u16string&, std::u16string& localName,
                                        XMLAttributes& attributes) {
    if (pictureAnchor_)
        context_.vmlHandler->StartElement(localName, attributes);
}

void NumberingFileHandler::EndPicture(std::u16string&, std::u16string& localName) {
    if (pictureAnchor_)
        context_.vmlHandler->EndElement(localName);
}

// List definitions.

void NumberingFileHandler::StartAbstractNum(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    PushScope(LIST_DEFINITION_SCOPE);
    definition_.Reset();
    const std::u16string* id = GetValue(attributes, u"abstractNumId");
    // listId_ serves definitions and lists alike, but the two kinds of number are kept in separate
    // maps. A definition without a number is entered under -1.
    listId_ = id ? atoi_utf16(id->c_str()) : -1;
}

void NumberingFileHandler::EndAbstractNum(std::u16string&, std::u16string&) {
    if (!PopScope(LIST_DEFINITION_SCOPE))
        return;
    // Registration waits for the end of the element, because the levels and other properties
    // arrive in its children. If a number occurs twice, the later definition replaces the earlier
    // one in definitions_.
    const int index = RegisterDefinition();
    definitions_[listId_] = index;
    numberingManager_.KeepDefinition(index);
    if (definition_.GetMultiLevelType() == NumberingDef::MULTILEVEL)
        numberingManager_.RegistDefTplc(definition_.GetTemplateCode(), index);
}

// Lists of one definition continue each other's numbers, those of two equal ones don't.
int NumberingFileHandler::RegisterDefinition() {
    auto& definitions = numberingManager_.GetNumberingDefs();
    int index = definitions.Register(definition_);
    // An index that is already in the set belongs to another definition of this file. A new
    // identifier makes this one different, and it is registered again until its index is unused.
    // If two equal definitions both yield 4, the first keeps 4 and the second gets a new
    // identifier and, say, 5.
    while (!definitionIndices_.insert(index).second) {
        definition_.SetIdentifier(++lastIdentifier_);
        index = definitions.Register(definition_);
    }
    return index;
}

void NumberingFileHandler::StartMultiLevelType(std::u16string&, std::u16string&,
                                               XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        definition_.SetMultiLevelType(context_.valueImporter.GetMultiLevelType(*value));
}

void NumberingFileHandler::StartTmpl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        definition_.SetTemplateCode(Narrow<uint32_t>(ReadHexadecimal(*value)));
}

void NumberingFileHandler::StartName(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        definition_.SetName(*value);
}

void NumberingFileHandler::StartNsid(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        definition_.SetIdentifier(Narrow<uint32_t>(ReadHexadecimal(*value)));
}

void NumberingFileHandler::StartNumStyleLink(std::u16string&, std::u16string&,
                                             XMLAttributes& attributes) {
    // The style has to be known to the context by now. For an unknown one, the link is set to -1.
    if (const std::u16string* value = GetValue(attributes))
        definition_.SetNumberingStyleLink(context_.FindStyleIndex(*value).value_or(-1));
}

void NumberingFileHandler::StartStyleLink(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        definition_.SetStyleLink(context_.FindStyleIndex(*value).value_or(-1));
}

// Levels. One with a number outside 0 to 8 has no place in a list: it is read and dropped.

void NumberingFileHandler::StartLvl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    PushScope(LEVEL_SCOPE);
    levelFormat_.Reset();
    // level_ is not reset without "ilvl", so a level inside an override takes the number that
    // StartLvlOverride has read.
    if (const std::u16string* value = FindValue(attributes, u"ilvl"))
        level_ = atoi_utf16(value->c_str());
    if (const std::u16string* value = FindValue(attributes, u"tplc"))
        levelFormat_.SetTemplateCode(Narrow<uint32_t>(ReadHexadecimal(*value)));
    if (const std::u16string* value = FindValue(attributes, u"tentative"))
        levelFormat_.SetTentative(ParseOnOffValue(*value));
}

void NumberingFileHandler::EndLvl(std::u16string&, std::u16string&) {
    // The scope is popped before the level is checked, so that a level that is dropped still
    // leaves the stack balanced.
    if (!PopScope(LEVEL_SCOPE) || !NumberingDef::IsLevel(level_))
        return;
    // A limit of -1 means that none was set, and the level's own number takes its place: level 3
    // without lvlRestart gets 3.
    if (levelFormat_.GetRestartLimit() == -1)
        levelFormat_.SetRestartLimit(level_);
    const int index = numberingManager_.GetNumberingFormats().Register(levelFormat_);
    // With the level's own scope popped, the current one is that of the enclosing element. It
    // decides whether the format goes into the definition or overrides a level of one list.
    if (GetScope() == LIST_DEFINITION_SCOPE)
        definition_.SetLevel(level_, index);
    else if (GetScope() == LEVEL_OVERRIDE_SCOPE)
        instance_.SetLevelOverride(level_, index);
}

void NumberingFileHandler::StartIsLgl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    levelFormat_.SetLegal(GetOnOff(attributes));
}

void NumberingFileHandler::StartLegacy(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    // Attributes that are absent keep the defaults of a new Legacy, and the result replaces the
    // level's former settings as a whole.
    qro_text::NumberingFormat::Legacy legacy;
    if (const std::u16string* value = FindValue(attributes, u"legacy"))
        legacy.SetLegacy(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"legacySpace"))
        legacy.SetLegacySpace(Narrow<int16_t>(ReadIntegerTwips(*value)));
    if (const std::u16string* value = FindValue(attributes, u"legacyIndent"))
        legacy.SetLegacyIndent(Narrow<int16_t>(ReadIntegerTwips(*value)));
    levelFormat_.SetLegacy(legacy);
}

void NumberingFileHandler::StartLvlJc(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        levelFormat_.SetJustification(Narrow<uint8_t>(context_.valueImporter.GetJc(*value)));
}

void NumberingFileHandler::StartLvlPicBulletId(std::u16string&, std::u16string&,
                                               XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        levelFormat_.SetPictureBulletId(Narrow<int16_t>(atoi_utf16(value->c_str())));
}

void NumberingFileHandler::StartLvlRestart(std::u16string&, std::u16string&,
                                           XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // Without a value the limit is the level above: level 3 gets 2. For level 0 this gives -1,
    // which EndLvl takes as not set and turns into 0.
    levelFormat_.SetRestartLimit(value ? atoi_utf16(value->c_str()) : level_ - 1);
}

void NumberingFileHandler::StartLvlText(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    if (const std::u16string* value = FindValue(attributes, u"val"))
        levelFormat_.SetLevelText(*value);
}

void NumberingFileHandler::StartNumFmt(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value)
        return;
    levelFormat_.SetNumberFormat(context_.valueImporter.GetNumFormat(*value));
    const std::u16string* pattern = FindValue(attributes, u"format");
    // The pattern counts only with the "custom" format. Next to another value such as "decimal" it
    // is ignored.
    if (pattern && *value == u"custom")
        levelFormat_.SetNumberPattern(*pattern);
}

void NumberingFileHandler::StartStart(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // An element without a value starts the level at 1.
    levelFormat_.SetStart(value ? atoi_utf16(value->c_str()) : 1);
}

void NumberingFileHandler::StartSuff(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        levelFormat_.SetSuffix(Narrow<uint8_t>(context_.valueImporter.GetLevelSuffix(*value)));
}

void NumberingFileHandler::StartPStyle(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // The level is checked here already, because EndLvl would come too late to keep a number
    // outside the range out of the context's styleLevels.
    if (!value || !NumberingDef::IsLevel(level_))
        return;
    if (const std::optional<int> style = context_.FindStyleIndex(*value)) {
        // The link is kept on both sides: the context learns the level of the style, and the level
        // learns the index of the style.
        context_.styleLevels.emplace(*style, level_);
        levelFormat_.SetStyleIndex(*style);
    }
}

void NumberingFileHandler::StartPPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(PARAGRAPH_SCOPE);
    formats_.paragraph.Reset();
}

void NumberingFileHandler::EndPPr(std::u16string&, std::u16string&) {
    // A nested rPr has ended by now, so the paragraph format already carries its run index when it
    // is registered.
    if (PopScope(PARAGRAPH_SCOPE)) {
        levelFormat_.SetParagraphFormatIndex(
            formatManager_.GetParagraphFormats().Register(formats_.paragraph));
    }
}

void NumberingFileHandler::StartRPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(RUN_SCOPE);
    formats_.run.Reset();
}

void NumberingFileHandler::EndRPr(std::u16string&, std::u16string&) {
    if (!PopScope(RUN_SCOPE))
        return;
    const int index = formatManager_.GetRunFormats().Register(formats_.run);
    // An rPr inside pPr belongs to the paragraph format, and one directly in a level to the level.
    // As the run scope is popped first, GetScope gives the enclosing element.
    if (GetScope() == PARAGRAPH_SCOPE)
        formats_.paragraph.SetRunIndex(index);
    else
        levelFormat_.SetRunFormatIndex(index);
}

// Lists.

void NumberingFileHandler::StartNum(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    PushScope(LIST_SCOPE);
    // The instance is made anew for each list, so that no override from the previous list carries
    // over.
    instance_ = {-1, -1};
    if (const std::u16string* id = GetValue(attributes, u"numId"))
        listId_ = atoi_utf16(id->c_str());
}

void NumberingFileHandler::EndNum(std::u16string&, std::u16string&) {
    if (!PopScope(LIST_SCOPE))
        return;
    // The serial number has to be set before Register, which takes the instance as it is at that
    // moment.
    instance_.SetSerialNumber(numberingManager_.IncreaseSerialNumber());
    const int index = numberingManager_.GetNumberingInstances().Register(instance_);
    // This entry leads from the list's number in the file to its registered index. For a number
    // that is used twice, the later list counts.
    context_.numberingInstances[listId_] = index;
    numberingManager_.KeepList(index);
}

// A list whose definition is missing has no numbers.
void NumberingFileHandler::StartAbstractNumId(std::u16string&, std::u16string&,
                                              XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes)) {
        // If definition 7 was registered at index 2, a list that names 7 gets 2. A number that
        // isn't in definitions_ gives -1.
        const auto definition = definitions_.find(atoi_utf16(value->c_str()));
        instance_.SetDefinitionIndex(definition != definitions_.end() ? definition->second : -1);
    }
}

void NumberingFileHandler::StartLvlOverride(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    // The scope sends a nested lvl to instance_ in EndLvl, and level_ is the number that
    // StartStartOverride uses.
    PushScope(LEVEL_OVERRIDE_SCOPE);
    if (const std::u16string* value = GetValue(attributes, u"ilvl"))
        level_ = atoi_utf16(value->c_str());
}

void NumberingFileHandler::EndLvlOverride(std::u16string&, std::u16string&) {
    // Nothing is left to store here, since nested levels and start values have gone into instance_
    // already.
    PopScope(LEVEL_OVERRIDE_SCOPE);
}

void NumberingFileHandler::StartStartOverride(std::u16string&, std::u16string&,
                                              XMLAttributes& attributes) {
    // Without a value the list gets no start of its own for this level.
    if (const std::u16string* value = GetValue(attributes))
        instance_.SetStartOverride(level_, atoi_utf16(value->c_str()));
}

}  // namespace qro_write_filter

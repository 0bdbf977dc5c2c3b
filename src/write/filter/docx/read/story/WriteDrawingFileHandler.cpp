/*
 * Reads the text of shapes in a diagram's drawing into stories of the document, and leaves the
 * shapes themselves to the base class. A text body opens a story and a text box with the same id;
 * paragraphs are built one at a time and appended to the story when they end. Run and paragraph
 * properties fill reusable formats, which are registered at their end tags, and the indexes apply
 * to the text that follows. While story_ is set, fills go to the run and not to the shape, so it
 * must be cleared when the body closes.
 */
#include "write/filter/docx/read/story/WriteDrawingFileHandler.h"

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "common/colors/ThemeManager.h"
#include "ctrl/DocumentSession.h"
#include "drawing/model/Shape.h"
#include "fonts/FontManager.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_base::atof_utf16;
using qro_base::SaturateCast;
using qro_text::RunFormat;
using qro_write::NodeUtils;
using qro_write::NumberingDef;

namespace {

// A value too large for an int stops at its limit instead of overflowing.
int ReadTwipsOfEmu(const std::u16string& text) {
    return qro_base::SaturateToInt(ReadEmu(text));
}

// What the format counts in hundredths.
double ReadHundredths(const std::u16string& text) {
    // For example, "1850" gives 18.5.
    return atof_utf16(text.c_str()) / 100;
}

// Elements inside run properties whose colour is not that of the text.
bool IsUnderlineColor(const std::u16string& localName) {
    return localName == u"uFill" || localName == u"uLn";
}

// The one list that all bullets of diagrams belong to.
int GetBulletReference(qro_write::Document& document) {
    constexpr const char* FONT = "굴림";
    constexpr uint32_t IDENTIFIER = 0x0FC075B6;

    // The parts are registered from the inside out, because each one refers to the one before by
    // index: font, run format, level, definition, instance, reference. All values are constant, so
    // every call describes the same list.
    const int font = qro_common::FontManager::instance->Register(FONT);
    document.RegisterFont(font, FONT);
    const qro_write::FormatManager& formats = document.GetFormatManager();
    RunFormat run;
    run.SetRunFontsIndex(
        formats.GetRunFonts().Register(qro_text::RunFonts(font, -1, font, -1, 0, 0)));

    qro_text::NumberingFormat level;
    level.SetNumberFormat(qro_text::NumberingFormat::FORMAT_BULLET);
    level.SetStart(1);
    level.SetLevelText(u"•");
    level.SetRunFormatIndex(formats.GetRunFormats().Register(run));

    const qro_write::NumberingManager& lists = document.GetNumberingManager();
    NumberingDef definition;
    definition.SetIdentifier(IDENTIFIER);
    definition.SetMultiLevelType(NumberingDef::SINGLE_LEVEL);
    definition.SetLevel(0, lists.GetNumberingFormats().Register(level));
    const qro_write::NumberingIns list(lists.GetNumberingDefs().Register(definition), -1);
    // The reference pairs the list with level 0, the only level defined above.
    return lists.GetNumberingRefs().Register({lists.GetNumberingInstances().Register(list), 0});
}

}  // namespace

WriteDrawingFileHandler::WriteDrawingFileHandler(
    qro_base::ZipFile& package, qro_xml::XMLSource& source,
    qro_drawing_filter::DrawingMLFilterContext& drawingContext, qro_write::Document& document,
    DocxFilterContext& context)
    : DrawingFileHandler(package, source, drawingContext),
      document_(document),
      importContext_(context) {}

// Stands here, where WriteTextBox and ParagraphNode are whole types, which their unique pointers
// need for deletion.
WriteDrawingFileHandler::~WriteDrawingFileHandler() = default;

// A damaged part may end inside a text.
void WriteDrawingFileHandler::EndDocument() {
    CloseTextBody();
}

void WriteDrawingFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                       XMLAttributes& attributes) {
    // Each start tag sets this anew, so an element nested in "t" switches text off too.
    inText_ = localName == u"t";
    // Set before the base class handles the tag and cleared only after it has handled the end tag.
    // A fill that it reports in between, even at the end tag itself, thus counts as the
    // underline's.
    if (IsUnderlineColor(localName))
        inUnderline_ = true;
    DrawingFileHandler::StartTag(prefix, localName, attributes);
}

void WriteDrawingFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    inText_ = false;
    DrawingFileHandler::EndTag(prefix, localName);
    if (IsUnderlineColor(localName))
        inUnderline_ = false;
}

// Text takes the format index current at this moment, so run properties must have ended before
// their text arrives. White space between elements is dropped because inText_ is false there.
void WriteDrawingFileHandler::Text(std::u16string& text) {
    if (paragraph_ && inText_)
        NodeUtils::AppendTextNode(*paragraph_, text, nullptr, runFormatIndex_);
}

// The text of a shape.

void WriteDrawingFileHandler::StartTxBody(std::u16string&, std::u16string&, XMLAttributes&) {
    // Finishes a body whose end tag never came, before story_ and textBox_ are replaced.
    CloseTextBody();
    const int id = document_.IncreaseLastStoryId();
    // The story joins the document at once, while the text box waits for the end of the body. The
    // common id is what connects the two.
    story_ = new qro_write::Story(id, qro_text::NODE_TEXTBOX);
    document_.AddStory(story_);
    textBox_ = std::make_unique<qro_write::WriteTextBox>(id);
}

void WriteDrawingFileHandler::EndTxBody(std::u16string&, std::u16string&) {
    CloseTextBody();
}

// Does nothing if no body is open, so the end tag, the next body and the end of the document may
// all call it.
void WriteDrawingFileHandler::CloseTextBody() {
    if (!story_)
        return;
    // A story needs at least one paragraph, so an empty body gets an empty one. A paragraph that
    // is still open is closed below instead.
    if (!paragraph_ && story_->GetRootNode()->GetChildCount() == 0)
        paragraph_ = std::make_unique<qro_text::ParagraphNode>(1, 2, -1);
    CloseParagraph();
    // Cleared only after CloseParagraph, which appends to the story. From here GetFormattedShape
    // and TakeFill serve the shape again.
    story_ = nullptr;
    // Without a current shape the text box stays in textBox_ until the next body replaces it.
    if (qro_drawing::Shape* shape = GetCurrentShape())
        shape->SetClientTextbox(textBox_.release());
}

// Paragraphs.

void WriteDrawingFileHandler::StarP(std::u16string&, std::u16string&, XMLAttributes&) {
    // No paragraph is made outside a body. So whenever paragraph_ is set, story_ is too, and
    // CloseParagraph relies on that.
    if (!story_)
        return;
    paragraph_ = std::make_unique<qro_text::ParagraphNode>(1, 2, -1);
    // Without this, a paragraph lacking properties would take the formats of the previous one.
    paragraphMarkFormatIndex_ = -1;
    runFormatIndex_ = -1;
}

void WriteDrawingFileHandler::EndP(std::u16string&, std::u16string&) {
    CloseParagraph();
    // A request to stop is passed to the parser between paragraphs, when the one just read is
    // already in the story.
    if (importContext_.session->IsStopRequested())
        parser_.stopRequested = true;
}

void WriteDrawingFileHandler::CloseParagraph() {
    if (!paragraph_)
        return;
    // The break must come last, after all runs, and carries the format from endParaRPr, or -1 if
    // there was none.
    NodeUtils::AppendParagraphBreakNode(*paragraph_, nullptr, paragraphMarkFormatIndex_);
    story_->GetRootNode()->Append(paragraph_.release(), nullptr);
}

void WriteDrawingFileHandler::StartPpr(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    const DocxValueImporter& words = importContext_.valueImporter;
    // The format is reused, so it is emptied first; otherwise the bullet or margins of the
    // previous paragraph would remain.
    paragraphFormat_.Reset();
    if (const std::u16string* value = FindValue(attributes, u"algn"))
        paragraphFormat_.SetLogicalAlign(Narrow<uint8_t>(words.GetDrawingMLTextAlignMap(*value)));
    if (const std::u16string* value = FindValue(attributes, u"fontAlgn"))
        paragraphFormat_.SetTextAlign(Narrow<uint8_t>(words.GetDrawingMLTextFontAlignMap(*value)));
    if (const std::u16string* value = FindValue(attributes, u"marL"))
        paragraphFormat_.SetLeft(ReadTwipsOfEmu(*value));
    if (const std::u16string* value = FindValue(attributes, u"marR"))
        paragraphFormat_.SetRight(ReadTwipsOfEmu(*value));
    if (const std::u16string* value = FindValue(attributes, u"indent"))
        paragraphFormat_.SetFirstLine(Narrow<int16_t>(ReadTwipsOfEmu(*value)));
    if (const std::u16string* value = FindValue(attributes, u"rtl"))
        paragraphFormat_.SetBidi(ParseOnOffValue(*value));
}

// A field in the paragraph may have the element once more.
void WriteDrawingFileHandler::EndPpr(std::u16string&, std::u16string&) {
    // The first element wins: once the paragraph has a format index, a later one in a field is
    // read into paragraphFormat_ but never assigned.
    if (paragraph_ && paragraph_->GetFormatIndex() < 0) {
        paragraph_->SetFormatIndex(
            document_.GetFormatManager().GetParagraphFormats().Register(paragraphFormat_));
    }
}

// The character in the attributes isn't looked at: any bullet character becomes the common list
// with its "•". This must come before EndPpr, which registers the format.
void WriteDrawingFileHandler::StartBuChar(std::u16string&, std::u16string&, XMLAttributes&) {
    if (paragraph_)
        paragraphFormat_.SetNumberingRefIndex(GetBulletReference(document_));
}

void WriteDrawingFileHandler::StartBr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!paragraph_)
        return;
    const std::u16string* type = FindValue(attributes, u"type");
    const std::u16string* clear = FindValue(attributes, u"clear");
    // No type means a line break, and the default case treats types other than column and page in
    // the same way. Only there does "clear" matter, with 0 if it is absent.
    switch (type ? importContext_.valueImporter.GetBrType(*type) : qro_text::NODE_LINE_BREAK) {
        case qro_text::NODE_COLUMN_BREAK:
            NodeUtils::AppendColumnBreakNode(*paragraph_, nullptr, runFormatIndex_);
            break;
        case qro_text::NODE_PAGE_BREAK:
            NodeUtils::AppendPageBreakNode(*paragraph_, nullptr, runFormatIndex_, true);
            break;
        default: {
            const int kind = clear ? importContext_.valueImporter.GetBrClear(*clear) : 0;
            NodeUtils::AppendLineBreakNode(*paragraph_, nullptr,
                                           static_cast<qro_text::NodeValue::BrClear>(kind),
                                           runFormatIndex_);
            break;
        }
    }
}

// Runs.

void WriteDrawingFileHandler::StartR(std::u16string&, std::u16string&, XMLAttributes&) {
    // A run may have no properties, so the colour of the shape is tried here already. If there is
    // one, a format with just this colour is registered; otherwise the index is -1. Properties
    // that follow replace the index in EndRpr.
    runFormat_.Reset();
    TakeColorOfShape();
    runFormatIndex_ = runFormat_.HasColor()
                          ? document_.GetFormatManager().GetRunFormats().Register(runFormat_)
                          : -1;
}

void WriteDrawingFileHandler::StartRpr(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    StartRunProperties(attributes);
}

void WriteDrawingFileHandler::EndRpr(std::u16string&, std::u16string&) {
    // False if the element began outside a paragraph; nothing was read then, and the index stays
    // as it is.
    if (inRunProperties_)
        runFormatIndex_ = EndRunProperties();
}

void WriteDrawingFileHandler::StartEndParaRPr(std::u16string&, std::u16string&,
                                              XMLAttributes& attributes) {
    StartRunProperties(attributes);
}

void WriteDrawingFileHandler::EndEndParaRPr(std::u16string&, std::u16string&) {
    // Same reading as for a run, but the index is kept for the paragraph break, which
    // CloseParagraph appends later.
    if (inRunProperties_)
        paragraphMarkFormatIndex_ = EndRunProperties();
}

void WriteDrawingFileHandler::StartRunProperties(const XMLAttributes& attributes) {
    if (!paragraph_)
        return;
    // Lets TakeFill accept a colour until EndRunProperties. The format is emptied here, so the
    // colour that StartR may have taken from the shape has to be looked up again at the end.
    inRunProperties_ = true;
    runFormat_.Reset();
    if (const std::u16string* value = FindValue(attributes, u"b"))
        runFormat_.SetBold(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"i"))
        runFormat_.SetItalic(ParseOnOffValue(*value));
    // Size, spacing and kerning come in hundredths: sz "1800" gives 18. The size keeps its
    // fraction, while spacing and kerning are cast to 16-bit integers that stop at their limits.
    if (const std::u16string* value = FindValue(attributes, u"sz"))
        runFormat_.SetSize(static_cast<float>(ReadHundredths(*value)));
    if (const std::u16string* value = FindValue(attributes, u"spc"))
        runFormat_.SetSpacing(SaturateCast<int16_t>(ReadHundredths(*value)));
    if (const std::u16string* value = FindValue(attributes, u"kern"))
        runFormat_.SetKern(SaturateCast<uint16_t>(ReadHundredths(*value)));
    if (const std::u16string* value = FindValue(attributes, u"baseline")) {
        // Only the sign matters: "30000" gives superscript, "-25000" subscript and "0" the
        // baseline. The distance itself is not kept.
        const int raise = qro_base::SaturateToInt(atof_utf16(value->c_str()));
        runFormat_.SetVertAlign(raise > 0   ? RunFormat::SUPERSCRIPT
                                : raise < 0 ? RunFormat::SUBSCRIPT
                                            : RunFormat::BASELINE);
    }
    // Values other than "all" and "small" leave both settings untouched.
    if (const std::u16string* value = FindValue(attributes, u"cap")) {
        if (*value == u"all")
            runFormat_.SetCaps(true);
        else if (*value == u"small")
            runFormat_.SetSmallCaps(true);
    }
    if (const std::u16string* value = FindValue(attributes, u"strike"))
        SetStrikeType(*value);
    if (const std::u16string* value = FindValue(attributes, u"noProof"))
        runFormat_.SetNoProof(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"u")) {
        qro_text::Underline underline;
        underline.SetType(importContext_.valueImporter.GetDrawingMLUnderlineMap(*value));
        // The run holds only an index, so the underline is registered first. It has a type but no
        // colour here.
        runFormat_.SetUnderlineIndex(
            document_.GetFormatManager().GetUnderlines().Register(underline));
    }
}

int WriteDrawingFileHandler::EndRunProperties() {
    inRunProperties_ = false;
    // Asked only at the end, because a fill inside the properties arrives after their start tag. A
    // colour of the run's own thus comes before that of the shape.
    if (!runFormat_.HasColor())
        TakeColorOfShape();
    return document_.GetFormatManager().GetRunFormats().Register(runFormat_);
}

void WriteDrawingFileHandler::TakeColorOfShape() {
    const qro_drawing::Shape* shape = GetCurrentShape();
    const qro_drawing::ShapeStyle* style = shape ? shape->GetShapeStyle() : nullptr;
    // An automatic colour counts as none, and the run stays without one. Otherwise this overwrites
    // the run's colour, so callers must make sure that it has none yet.
    if (style && !style->GetFontReferenceColor().IsAutomatic())
        SetColor(style->GetFontReferenceColor());
}

// Theme colours are resolved against the document's colour scheme now, and the run keeps plain
// RGB.
void WriteDrawingFileHandler::SetColor(const qro_common::Color& color) {
    runFormat_.SetColor(
        color.GetARGB(document_.GetThemeManager().GetColorScheme(), nullptr).ToRgb());
}

// "dblStrike", "sngStrike" or "noStrike".
void WriteDrawingFileHandler::SetStrikeType(const std::u16string& value) {
    // The first letter is enough to tell the three values apart; an empty value counts as
    // "noStrike".
    const char16_t type = value.empty() ? u'n' : value.front();
    if (type == u'd') {
        runFormat_.SetDoubleStrike(true);
    } else if (type == u's') {
        runFormat_.SetStrike(true);
    } else {
        // Both are set to false explicitly, which differs from leaving them unset.
        runFormat_.SetStrike(false);
        runFormat_.SetDoubleStrike(false);
    }
}

// Null while a text body is open, so the base class finds no shape to apply formatting to.
qro_drawing::Shape* WriteDrawingFileHandler::GetFormattedShape() const {
    return story_ ? nullptr : DrawingFileHandler::GetFormattedShape();
}

void WriteDrawingFileHandler::TakeFill(const qro_common::FillFormat& fill) {
    using qro_common::FillFormat;
    // Outside a text body the fill belongs to the shape, and the base class handles it.
    if (!story_) {
        DrawingFileHandler::TakeFill(fill);
        return;
    }
    // Only a solid fill in the run's own properties can become a text colour. Gradients, unfilled
    // text and underline fills leave the colour unset, so EndRunProperties may still take that of
    // the shape.
    if (!inRunProperties_ || inUnderline_ || !fill.GetFilled() ||
        fill.GetFillType() != FillFormat::SOLID)
        return;
    SetColor(fill.GetColor());
}

}  // namespace qro_write_filter

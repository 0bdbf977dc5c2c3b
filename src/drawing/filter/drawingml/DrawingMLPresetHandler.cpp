/*
 * Reads the XML definitions of preset shapes and writes C++ code from them, which sets up the
 * adjust values and builds the geometry of each shape. StartTag looks an element up in a table,
 * writes the fixed code of its row and then calls its start function; a name that the table lacks
 * is taken for that of a shape. Names of adjust values and guides are collected in guides_, so
 * that later formulas and points can be written with indexes. The code relies on the order in the
 * file: adjust values, guides, text rectangle, paths. CloseOutputs ends the run and tells whether
 * all was written.
 */
#include "drawing/filter/drawingml/DrawingMLPresetHandler.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "base/io/FileOutputStream.h"
#include "drawing/filter/drawingml/DrawingMLPresetContext.h"
#include "drawing/model/geometry/Formula.h"

namespace qro_drawing_filter {

using qro_drawing::Argument;
using qro_drawing::Formula;
using qro_xml::XMLAttribute;
using Handler = DrawingMLPresetHandler;

namespace {

// The number that the constructor takes; empty for a class without one.
std::string GetNumber(const Argument& argument) {
    // The type decides which cast is valid. With the empty result, WriteArgument writes a
    // constructor call with empty brackets.
    switch (argument.GetType()) {
        case Argument::VALUE:
            return std::to_string(static_cast<const qro_drawing::Value&>(argument).GetValue());
        case Argument::FORMULA_INDEX:
            return std::to_string(
                static_cast<const qro_drawing::FormulaIndex&>(argument).GetIndex());
        case Argument::ADJUST_INDEX:
            return std::to_string(
                static_cast<const qro_drawing::AdjustIndex&>(argument).GetIndex());
        default:
            return {};
    }
}

// The classes of these formulas get false as an argument in the written code, the others none. A
// new formula with an angle must be added here if its constructor takes the unit.
bool TakesAngleUnit(Formula::Type type) {
    return type == Formula::SIN || type == Formula::COS || type == Formula::TAN ||
           type == Formula::ATAN2;
}

}  // namespace

// The standard's own file misspells its root.
constexpr Handler::Element Handler::ELEMENTS[] = {
    {.name = u"presetShapeDefinitons"},
    {.name = u"avLst", .start = &Handler::StartAvLst, .end = &Handler::EndAvLst},
    {.name = u"gdLst",
     .code = "\tFormula* formula;\n"
             "\tgeometryProperties->SetFormula(formula = new Formula());\n",
     .start = &Handler::StartGdLst,
     .end = &Handler::EndGdLst},
    {.name = u"gd", .start = &Handler::StartGd},
    {.name = u"ahLst"},
    {.name = u"ahXY"},
    {.name = u"ahPolar"},
    {.name = u"pos"},
    {.name = u"cxnLst"},
    {.name = u"cxn"},
    {.name = u"rect", .start = &Handler::StartRect, .end = &Handler::EndRect},
    {.name = u"pathLst",
     .code = "\tShapePath* shapePath;\n"
             "\tSegment* segment;\n"
             "\tgeometryProperties->SetShapePath(shapePath = new ShapePath());\n",
     .end = &Handler::EndPathLst},
    {.name = u"path", .start = &Handler::StartPath, .end = &Handler::EndPath},
    {.name = u"close", .code = "\tshapePath->AddSegment(new Close());\n"},
    {.name = u"moveTo", .code = "\tshapePath->AddSegment(segment = new MoveTo());\n"},
    {.name = u"lnTo", .code = "\tshapePath->AddSegment(segment = new LineTo());\n"},
    {.name = u"arcTo",
     .code = "\tshapePath->AddSegment(segment = new AngleArcTo());\n",
     .start = &Handler::StartArcTo},
    {.name = u"quadBezTo", .code = "\tshapePath->AddSegment(segment = new QuadraticBezierTo());\n"},
    {.name = u"cubicBezTo", .code = "\tshapePath->AddSegment(segment = new CubicBezierTo());\n"},
    {.name = u"pt", .start = &Handler::StartPt},
};

Handler::Output::Output(const char* path)
    : stream_(new qro_base::FileOutputStream(path, "w"), 32768) {}

void Handler::Output::Write(std::string_view text) {
    // The write stands first in the condition, so it is tried even after an earlier one has
    // failed. A failure is remembered until Close reports it.
    isComplete_ = stream_.Write(text.data(), text.size()) && isComplete_;
}

void Handler::Output::Flush() {
    isComplete_ = stream_.Flush() && isComplete_;
}

bool Handler::Output::Close() {
    Flush();
    // The stream is closed before the earlier result is looked at; the other way round, a failed
    // write would leave it open.
    return stream_.Close() && isComplete_;
}

DrawingMLPresetHandler::DrawingMLPresetHandler(qro_xml::XMLSource& source,
                                               const DrawingMLPresetContext& context)
    : XMLSourceHandler(source),
      context_(context),
      initHeader_("/tmp/PresetDrawingMLInitHeader.txt"),
      initSource_("/tmp/PresetDrawingMLInitSource.txt"),
      createHeader_("/tmp/PresetDrawingMLCreateHeader.txt"),
      createSource_("/tmp/PresetDrawingMLCreateSource.txt") {
    using enum DrawingMLConstants::ATTRIBUTE;
    // StartGd, StartPath and HandleArguments compare these ids instead of names, so an attribute
    // they are to read has to be registered here.
    for (const int id : {ATTR_X, ATTR_Y, ATTR_NAME, ATTR_FMLA, ATTR_FILL, ATTR_STROKE, ATTR_W_R,
                         ATTR_H_R, ATTR_ST_ANG, ATTR_SW_ANG, ATTR_L, ATTR_T, ATTR_R, ATTR_B})
        PutAttrId(context.constants.GetAttr(static_cast<unsigned short>(id)), id);
}

bool Handler::CloseOutputs() {
    bool isComplete = true;
    // Close comes before the earlier result for the same reason as in Output: one file that fails
    // must not keep the others from being closed.
    for (Output* output : {&initHeader_, &initSource_, &createHeader_, &createSource_})
        isComplete = output->Close() && isComplete;
    return isComplete;
}

const Handler::Element* Handler::FindElement(const std::u16string& name) {
    const auto* const found = std::ranges::find(ELEMENTS, name, &Element::name);
    return found != std::end(ELEMENTS) ? found : nullptr;
}

void Handler::StartTag(std::u16string&, std::u16string& localName, Attributes& attributes) {
    const Element* const element = FindElement(localName);
    // Elements that need no code, such as ahLst and pos, still have rows in the table. Without
    // them they would start a shape of that name here.
    if (!element)
        return StartShapeType(localName);
    // The fixed code has to come first, since it declares or creates the variables that the start
    // function's lines use, such as the segment of an arcTo.
    if (element->code)
        createSource_.Write(element->code);
    if (element->start)
        (this->*element->start)(attributes);
}

void Handler::EndTag(std::u16string&, std::u16string& localName) {
    const Element* const element = FindElement(localName);
    if (!element)
        return EndShapeType();
    if (element->end)
        (this->*element->end)();
}

void Handler::StartShapeType(const std::u16string& name) {
    constexpr char TO_UPPER_CASE = 'a' - 'A';
    shapeName_ = qro_base::ToUtf8(name);
    if (!shapeName_.empty())
        shapeName_.front() = static_cast<char>(shapeName_.front() - TO_UPPER_CASE);
    // Only the first letter changes, and it must be a small one: roundRect gives CreateRoundRect.
    // The function opened here is closed by EndPathLst.
    createHeader_.Write("\tvoid Create" + shapeName_ +
                        "(GeometryProperties* geometryProperties);\n");
    createSource_.Write("void GeometryFactory::Create" + shapeName_ +
                        "(GeometryProperties* geometryProperties) {\n");
}

void Handler::EndShapeType() {
    // An empty name means that no shape is open, which StartRect depends on. The guides go too, as
    // the indexes of the next shape start afresh.
    shapeName_.clear();
    guides_.Clear();
    initSource_.Write("\n");
    createSource_.Write("\n");
    for (Output* output : {&initHeader_, &initSource_, &createHeader_, &createSource_})
        output->Flush();
}

void Handler::StartAvLst(const Attributes&) {
    initHeader_.Write("\tvoid Init" + shapeName_ + "();\n");
    initSource_.Write("void AutoShape::Init" + shapeName_ +
                      "() {\n"
                      "\tAdjustValue* adjustValue;\n"
                      "\n"
                      "\tSetAdjustValue(adjustValue = new AdjustValue());\n");
}

void Handler::EndAvLst() {
    // Closes the function that StartAvLst opened. The values between the two come from StartGd.
    initSource_.Write("}\n");
}

void Handler::StartGdLst(const Attributes&) {
    // The element gd occurs in both lists, and this flag tells StartGd which one it is in.
    isInGuideList_ = true;
}

void Handler::EndGdLst() {
    createSource_.Write("\n");
    isInGuideList_ = false;
}

void Handler::StartGd(const Attributes& attributes) {
    std::u16string name;
    const std::u16string* formula = nullptr;
    for (const XMLAttribute* attribute : attributes) {
        const int id = GetAttrId(attribute->localName);
        if (id == DrawingMLConstants::ATTR_NAME)
            name = attribute->value;
        else if (id == DrawingMLConstants::ATTR_FMLA)
            formula = &attribute->value;
    }
    if (!formula)
        return;

    // An adjust value must be a constant and goes into the Init function; a guide is a formula and
    // goes into the Create function. A value that can't be read adds neither a name nor a line, so
    // the indexes of the adjust values match the written ones.
    if (!isInGuideList_) {
        const std::optional<int> value = GuideReader::HandleAdjustValue(*formula);
        if (!value)
            return;
        guides_.AddAdjustValue(name);
        WriteAdjustValue(*value);
    } else if (const std::unique_ptr<Formula> guide = guides_.HandleFormula(*formula)) {
        // The name is added after its formula is read, so a formula is resolved with the names
        // before it.
        guides_.AddFormula(name);
        WriteFormula(*guide);
    }
}

void Handler::StartRect(const Attributes& attributes) {
    using enum DrawingMLConstants::ATTRIBUTE;
    // There is a shape called rect, and text rectangles have the same name. If no shape is open,
    // this is the shape; otherwise it is the rectangle for the text.
    isRectShape_ = shapeName_.empty();
    if (isRectShape_)
        return StartShapeType(u"rect");
    const Arguments edges = HandleArguments(attributes, {ATTR_L, ATTR_T, ATTR_R, ATTR_B});
    if (edges.size() != 4)
        return;
    createSource_.Write(
        "\tTextBoxRect* textBoxRect;\n"
        "\n"
        "\tgeometryProperties->SetTextBoxRect(textBoxRect = new TextBoxRect());\n");
    WriteArgument("textBoxRect->Set", edges);
}

void Handler::EndRect() {
    // For the shape rect, the flag is true at its start, false at the start of the text rectangle
    // and true again after that one's end, so the second end closes the shape. In other shapes it
    // stays true until the next StartRect sets it anew.
    if (isRectShape_)
        EndShapeType();
    // The end of a text rectangle may be followed by that of the shape around it.
    isRectShape_ = !isRectShape_;
    createSource_.Write("\n");
}

void Handler::EndPathLst() {
    // This bracket ends the Create function, so nothing that writes code for the shape may follow
    // the path list.
    createSource_.Write("}\n");
}

void Handler::StartPath(const Attributes& attributes) {
    // The values are kept because their segments are written after those of the path, at its end.
    for (const XMLAttribute* attribute : attributes) {
        const int id = GetAttrId(attribute->localName);
        if (id == DrawingMLConstants::ATTR_FILL)
            pathFill_ = attribute->value;
        else if (id == DrawingMLConstants::ATTR_STROKE)
            pathStroke_ = attribute->value;
    }
}

void Handler::EndPath() {
    // Missing attributes leave the strings empty and add nothing. End comes last in each path, and
    // both strings are cleared so that the next path doesn't inherit them.
    if (pathStroke_ == u"false")
        createSource_.Write("\tshapePath->AddSegment(new NoStroke());\n");
    if (pathFill_ == u"none")
        createSource_.Write("\tshapePath->AddSegment(new NoFill());\n");
    createSource_.Write("\tshapePath->AddSegment(new End());\n");
    pathStroke_.clear();
    pathFill_.clear();
}

void Handler::StartArcTo(const Attributes& attributes) {
    using enum DrawingMLConstants::ATTRIBUTE;
    const Arguments arc =
        HandleArguments(attributes, {ATTR_W_R, ATTR_H_R, ATTR_ST_ANG, ATTR_SW_ANG});
    // With an attribute missing, the segment remains without arguments, as a call with fewer would
    // give them the wrong meaning.
    if (arc.size() == 4)
        WriteArgument("segment->AddArgument", arc);
}

void Handler::StartPt(const Attributes& attributes) {
    using enum DrawingMLConstants::ATTRIBUTE;
    const Arguments point = HandleArguments(attributes, {ATTR_X, ATTR_Y});
    if (point.size() == 2)
        WriteArgument("segment->AddArgument", point);
}

Handler::Arguments Handler::HandleArguments(const Attributes& attributes,
                                            std::initializer_list<int> ids) const {
    Arguments arguments;
    // The ids choose the attributes but don't sort them. The arguments keep the order of the file,
    // so it must be the one the written call expects, such as x before y.
    for (const XMLAttribute* attribute : attributes) {
        if (std::ranges::count(ids, GetAttrId(attribute->localName)) > 0)
            arguments.push_back(guides_.HandleArgument(attribute->value));
    }
    return arguments;
}

void Handler::WriteAdjustValue(int value) {
    initSource_.Write("\tadjustValue->AddValue(" + std::to_string(value) + ");\n");
}

void Handler::WriteFormula(const Formula& formula) {
    const Formula::Type type = formula.GetType();
    // A formula type without a class name is left out together with its arguments.
    const char* const name = context_.valueExporter.GetFmla(type);
    if (!name)
        return;
    // The written line assigns the new formula to the variable, so the AddArgument line after it
    // applies to this formula.
    createSource_.Write("\tformula->AddFormula(formula = new " + std::string(name) +
                        (TakesAngleUnit(type) ? "(false));\n" : "());\n"));
    Arguments arguments;
    // The arguments are cloned because the list needs its own, and the formula keeps those it has.
    for (int i = 0; i < formula.GetArgumentCount(); ++i)
        arguments.emplace_back(formula.GetArgument(i)->Clone());
    WriteArgument("formula->AddArgument", arguments);
}

// Builds one call with a new object for each argument. Two arguments of a class X with the numbers
// 3 and 5 give "call(new X(3), new X(5));".
void Handler::WriteArgument(std::string_view call, const Arguments& arguments) {
    std::string line = "\t" + std::string(call) + "(";
    const char* separator = "";
    for (const auto& argument : arguments) {
        const char* const name = context_.valueExporter.GetArg(argument->GetType());
        // The line is written only when it is whole, so one argument without a class name drops
        // the entire call.
        if (!name)
            return;
        line += separator + ("new " + std::string(name)) + "(" + GetNumber(*argument) + ")";
        separator = ", ";
    }
    createSource_.Write(line + ");\n");
}

}  // namespace qro_drawing_filter

#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/io/BufferedOutputStream.h"
#include "base/xml/XMLSourceHandler.h"
#include "drawing/filter/drawingml/GuideReader.h"

namespace qro_drawing {
class Argument;
class Formula;
}  // namespace qro_drawing

namespace qro_drawing_filter {

struct DrawingMLPresetContext;

// Reads preset shape definitions and writes, for each of them, the source code of a function that
// builds the geometry and of one that sets the adjust values, with their declarations.
class DrawingMLPresetHandler final : public qro_xml::XMLSourceHandler {
public:
    // Opens the files that the source code goes to.
    DrawingMLPresetHandler(qro_xml::XMLSource& source, const DrawingMLPresetContext& context);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  qro_xml::XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string&) override {}

    // Whether all source code has reached its files.
    bool CloseOutputs();

private:
    class Output {
    public:
        explicit Output(const char* path);

        void Write(std::string_view text);
        void Flush();
        bool Close();

    private:
        qro_base::BufferedOutputStream stream_;
        bool isComplete_ = true;
    };

    using Attributes = qro_xml::XMLAttributes;
    using Arguments = std::vector<std::unique_ptr<const qro_drawing::Argument>>;
    // What an element does; null where it does nothing.
    struct Element {
        const char16_t* name;
        // Written as it stands, before `start`.
        const char* code = nullptr;
        void (DrawingMLPresetHandler::*start)(const Attributes& attributes) = nullptr;
        void (DrawingMLPresetHandler::*end)() = nullptr;
    };
    static const Element ELEMENTS[];
    // Null for the name of a shape.
    static const Element* FindElement(const std::u16string& name);

    // Every element that has no meaning of its own defines a shape, and is named after it.
    void StartShapeType(const std::u16string& name);
    void EndShapeType();

    void StartAvLst(const Attributes& attributes);
    void EndAvLst();
    void StartGdLst(const Attributes& attributes);
    void EndGdLst();
    // An adjust value or a guide, as the list has it.
    void StartGd(const Attributes& attributes);

    void StartRect(const Attributes& attributes);
    void EndRect();
    void EndPathLst();
    void StartPath(const Attributes& attributes);
    void EndPath();
    void StartArcTo(const Attributes& attributes);
    void StartPt(const Attributes& attributes);

    // The values of these attributes, in the order of the file.
    Arguments HandleArguments(const Attributes& attributes, std::initializer_list<int> ids) const;

    void WriteAdjustValue(int value);
    void WriteFormula(const qro_drawing::Formula& formula);
    // Writes nothing when the class of an argument has no name.
    void WriteArgument(std::string_view call, const Arguments& arguments);

    const DrawingMLPresetContext& context_;
    Output initHeader_;
    Output initSource_;
    Output createHeader_;
    Output createSource_;

    // Empty between the definitions.
    std::string shapeName_;
    GuideReader guides_;
    bool isInGuideList_ = false;
    // The text rectangle and the shape of that name are elements alike.
    bool isRectShape_ = false;
    std::u16string pathStroke_;
    std::u16string pathFill_;
};

}  // namespace qro_drawing_filter

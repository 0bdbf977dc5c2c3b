/*
 * Turns equation markup into the nodes of one paragraph and back into markup, so that the two can
 * be compared. Read runs a parser whose handler passes the m: elements to the math reader and
 * tracks the run formats itself; Write lets the exporter walk the paragraph and call back into
 * this class for formats and text. Both share the paragraph and the table of run formats, so Write
 * needs an earlier Read that has met a w:p.
 */
#pragma once

#include <limits>
#include <memory>
#include <string>
#include <string_view>

#include "base/characters/Utf8.h"
#include "base/io/MemoryInputStream.h"
#include "base/io/MemoryOutputStream.h"
#include "base/xml/XMLParser.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLSourceHandler.h"
#include "base/xml/XMLWriter.h"
#include "math/filter/OMathAttributes.h"
#include "math/filter/OMathContentExporter.h"
#include "math/filter/OMathExporter.h"
#include "math/filter/OMathHandler.h"
#include "math/filter/OMathRunProperties.h"
#include "math/model/MathProperties.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

// Equations without a document around them: each w:p is a paragraph, and w:rPr holds nothing but
// the index of a run format. The last paragraph is kept.
class EquationFile : public qro_math_filter::OMathContentExporter {
public:
    void Read(const std::string& xml) {
        auto* in = new qro_base::MemoryInputStream(xml.data(), xml.size());
        qro_xml::XMLSource source(in);
        Handler handler(source, *this);
        handler.Handle();
    }

    // The equation that begins with the child.
    std::string Write(int childIndex = 0) {
        // The stream fills this fixed buffer of 65,536 bytes, which bounds the length of an
        // equation; the string is then cut to what was written.
        std::string text(1 << 16, '\0');
        qro_base::MemoryOutputStream out(text.data(), static_cast<unsigned int>(text.size()));
        qro_xml::XMLWriter xml(out);
        xml_ = &xml;
        qro_math_filter::OMathExporter exporter(xml, runFormats);
        writtenChildren = exporter.Write(*paragraph, childIndex, *this);
        xml.Flush();
        text.resize(out.Tell());
        return text;
    }

    qro_math::MathProperties properties;
    // Read registers the formats here and hands on only their indexes, so the exporter needs this
    // same table to resolve them.
    qro_math_filter::OMathExporter::RunFormats runFormats;
    std::unique_ptr<qro_text::ParagraphNode> paragraph;
    int writtenChildren = 0;

private:
    class Handler : public qro_xml::XMLSourceHandler {
    public:
        Handler(qro_xml::XMLSource& source, EquationFile& file)
            : XMLSourceHandler(source), file_(file), reader_(file.properties) {}

        void StartDocument() override {}
        void EndDocument() override {}
        void StartTag(std::u16string& prefix, std::u16string& name,
                      qro_xml::XMLAttributes& attributes) override {
            if (prefix != u"m") {
                StartOther(name, attributes);
                return;
            }
            // A run starts without formats, so neither the run before it nor the w:rPr of an
            // m:ctrlPr reaches into it. Elements outside m:rPr may leave values in format_, but
            // the reset at the next m:rPr discards them.
            if (name == u"r")
                runFormat_ = mathRunFormat_ = -1;
            else if (name == u"rPr")
                format_.Reset();
            else
                qro_math_filter::ReadRunProperty(name, attributes, format_);
            reader_.StartElement(name, attributes, file_.paragraph.get());
        }
        void EndTag(std::u16string& prefix, std::u16string& name) override {
            if (prefix != u"m") {
                if (name == u"p")
                    reader_.CloseParagraph(*file_.paragraph);
                return;
            }
            // The format is complete only when m:rPr ends. The m:t comes later in the run, so the
            // index is ready when its text arrives.
            if (name == u"rPr")
                mathRunFormat_ = file_.runFormats.Register(format_);
            else if (name == u"ctrlPr")
                reader_.SetFormatIndexOfLastMathNode(runFormat_);
            reader_.EndElement(name);
        }
        void Text(std::u16string& text) override {
            if (reader_.IsInEquation(file_.paragraph.get())) {
                qro_math::NodeUtils::AppendMathTextNode(*file_.paragraph, text, nullptr, runFormat_,
                                                        mathRunFormat_);
            }
        }

    private:
        // The index is the first character of the first attribute, '3' giving 3, so w:rPr needs
        // that attribute with one digit from 0 to 9.
        void StartOther(const std::u16string& name, const qro_xml::XMLAttributes& attributes) {
            if (name == u"p")
                file_.paragraph = std::make_unique<qro_text::ParagraphNode>(8, 8, -1);
            else if (name == u"rPr")
                runFormat_ = attributes[0]->value[0] - u'0';
        }

        EquationFile& file_;
        qro_math_filter::OMathHandler reader_;
        qro_math::MathRunFormat format_;
        int runFormat_ = -1;
        int mathRunFormat_ = -1;
    };

    void ExportRunFormat(int runFormatIndex) override {
        if (runFormatIndex >= 0)
            xml_->Empty("w:rPr", "index", runFormatIndex);
    }
    // The range excludes end and can be part of a text node: an exponent 2 with + 1 behind it is
    // one node but takes two calls.
    void ExportRunContent(qro_text::Node&, int start, int end) override {
        std::u16string text(static_cast<size_t>(end - start), u'\0');
        paragraph->GetText().CopyTo(start, end - start, text.data());
        const qro_xml::XMLElement element(*xml_, "m:t");
        xml_->Text(text);
    }
    int ExportMarks(int) override { return std::numeric_limits<int>::max(); }
    void ExportEndMarks(int, int) override {}

    qro_xml::XMLWriter* xml_ = nullptr;
};

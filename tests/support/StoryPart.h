#pragma once

#include <memory>
#include <string>

#include "ctrl/DocumentSession.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "support/TestPackage.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace test_support {

// Reads parts of a DOCX package as an import does, with the handlers that its readers share. Set up
// what earlier parts would have left in `context` before reading.
class StoryPart {
public:
    StoryPart();
    ~StoryPart();

    // The XML inside a header, read into a story of the document; null when there is no text.
    // `parts` are further parts of the package, such as "word/_rels/header1.xml.rels".
    qro_write::Story* ReadHeader(const std::string& content, TestPackage::Parts parts = {});

    // The same for the footnotes, the endnotes and the comments, which leave their texts in
    // `context`, and for the body, which takes them up from there.
    void ReadFootnotes(const std::string& content);
    void ReadEndnotes(const std::string& content);
    void ReadComments(const std::string& content);
    qro_write::Story& ReadBody(const std::string& content);

    // The text of a story. Marks and breaks are the characters that stand for them.
    static std::u16string GetText(const qro_write::Story& story);

    // WordprocessingML with the usual namespaces declared on the element.
    static std::string Wrap(const std::string& element, const std::string& content);

private:
    template <typename Reader, typename... Arguments>
    void Read(const std::string& element, const std::string& content, Arguments... arguments);

    class Session : public qro_filter::DocumentSession {
    public:
        Session() : DocumentSession(1, "test.docx", new qro_write::Document) {}
        int GetDocumentType() override { return 0; }
    };

    std::unique_ptr<Session> session_;

public:
    qro_write::Document& document;
    qro_write_filter::DocxFilterContext context;
    qro_drawing_filter::DrawingMLHandler drawingMLHandler;
    qro_write_filter::WriteVMLLayoutHandler vmlLayoutHandler;
    qro_drawing_filter::VMLHandler vmlHandler;

    qro_filter::DocumentSession& GetSession() { return *session_; }
};

}  // namespace test_support

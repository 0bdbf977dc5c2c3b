/*
 * Runs the docx readers on pieces of WordprocessingML and gives back what they put into a
 * document. Content is wrapped in a root element, stored as a part of a package made for that
 * call, and handed to the handler for that kind of part. The calls on one object share its
 * session, document and context, so what one call has read is still there for the next.
 */
#include "support/StoryPart.h"

#include <limits>

#include "base/xml/XMLSource.h"
#include "write/filter/docx/read/story/CommentFileHandler.h"
#include "write/filter/docx/read/story/DocumentFileHandler.h"
#include "write/filter/docx/read/story/HeaderFooterFileHandler.h"
#include "write/filter/docx/read/story/NoteFileHandlers.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace test_support {

// Each initialiser leans on earlier ones: the document comes from the session, the context needs
// both, and the handlers take parts of the context. Members are initialised in the order the class
// declares them, so that order must stay the same as here.
StoryPart::StoryPart()
    : session_(std::make_unique<Session>()),
      document(static_cast<qro_write::Document&>(*session_->GetDocument())),
      context(*session_, document.GetDrawingGroupContainer()),
      drawingMLHandler(context.drawingMLContext),
      vmlLayoutHandler(context.vmlContext),
      vmlHandler(context.vmlContext, vmlLayoutHandler) {
    // Context and handlers refer to each other, so these pointers can be set only now. They point
    // into this object, and a copied context would still lead to the handlers here.
    context.drawingMLHandler = &drawingMLHandler;
    context.vmlLayoutHandler = &vmlLayoutHandler;
    context.vmlHandler = &vmlHandler;
}

StoryPart::~StoryPart() = default;

// The content can use the prefixes below without declaring them; another one needs its declaration
// here or in the content. The element is used for both tags, so it must be a bare name such as
// w:hdr, without attributes.
std::string StoryPart::Wrap(const std::string& element, const std::string& content) {
    return "<?xml version=\"1.0\" encoding=\"UTF-8\"?><" + element +
           " xmlns:w=\"http://schemas.openxmlformats.org/wordprocessingml/2006/main\""
           " xmlns:r=\"http://schemas.openxmlformats.org/officeDocument/2006/relationships\""
           " xmlns:m=\"http://schemas.openxmlformats.org/officeDocument/2006/math\""
           " xmlns:mc=\"http://schemas.openxmlformats.org/markup-compatibility/2006\""
           " xmlns:a=\"http://schemas.openxmlformats.org/drawingml/2006/main\""
           " xmlns:wp=\"http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing\""
           " xmlns:wps=\"http://schemas.microsoft.com/office/word/2010/wordprocessingShape\""
           " xmlns:v=\"urn:schemas-microsoft-com:vml\""
           " xmlns:o=\"urn:schemas-microsoft-com:office:office\">" +
           content + "</" + element + ">";
}

// The header replaces an entry of the same name in the parts, which are a copy, so the caller's
// map stays as it is. A negative id means that the handler made no story, and the answer is null.
qro_write::Story* StoryPart::ReadHeader(const std::string& content, TestPackage::Parts parts) {
    parts["word/header1.xml"] = Wrap("w:hdr", content);
    const TestPackage package(parts);
    qro_xml::XMLSource source(package.Get(), "word/header1.xml");
    qro_write_filter::HeaderFooterFileHandler reader(package.Get(), source, nullptr, document,
                                                     context);
    reader.Handle();
    return reader.getStoryId() < 0 ? nullptr : document.GetStory(reader.getStoryId());
}

// Whatever follows the content goes to the end of the reader's constructor call, for readers that
// take more than the five usual arguments.
template <typename Reader, typename... Arguments>
void StoryPart::Read(const std::string& element, const std::string& content,
                     Arguments... arguments) {
    const TestPackage package({{"word/part.xml", Wrap(element, content)}});
    qro_xml::XMLSource source(package.Get(), "word/part.xml");
    Reader(package.Get(), source, nullptr, document, context, arguments...).Handle();
}

void StoryPart::ReadFootnotes(const std::string& content) {
    Read<qro_write_filter::FootNotesFileHandler>("w:footnotes", content);
}

void StoryPart::ReadEndnotes(const std::string& content) {
    Read<qro_write_filter::EndNotesFileHandler>("w:endnotes", content);
}

void StoryPart::ReadComments(const std::string& content) {
    Read<qro_write_filter::CommentFileHandler>("w:comments", content);
}

qro_write::Story& StoryPart::ReadBody(const std::string& content) {
    // The body element is added here, so the content is just what stands inside it.
    Read<qro_write_filter::DocumentFileHandler>("w:document", "<w:body>" + content + "</w:body>",
                                                nullptr, 0);
    return *document.GetMainStory();
}

std::u16string StoryPart::GetText(const qro_write::Story& story) {
    std::u16string text;
    // As high as the type allows, so the whole story is taken.
    uint64_t remaining = std::numeric_limits<uint64_t>::max();
    story.GetRootNode()->FillContents(text, 0, remaining);
    return text;
}

}  // namespace test_support

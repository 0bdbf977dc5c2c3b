#pragma once

#include <string_view>

#include "base/xml/XMLAttribute.h"

namespace qro_xml {

// Reads one vocabulary inside parts that are written in another, such as the shapes in a story.
//
// How it is used: the reader of the part gets all events from the parser and hands over whole
// subtrees. From the first element of the vocabulary on, StartElement and EndElement come for each
// of its elements, known or not, in document order and in pairs, whatever the prefixes are; a
// damaged part may end in the middle. They don't come for
//   - elements of another vocabulary inside. The text of a shape goes back to the reader of the
//     story, which gives what it has read to the shape that is open;
//   - what the reader of the part wants for itself or passes over, such as the choices of alternate
//     content that aren't read.
// In such an inner text further subtrees may begin. The reader of the part calls Save before and
// Restore behind each of them: what was open outside is not open inside.
class XMLSubtreeReader {
public:
    virtual ~XMLSubtreeReader() = default;

    virtual void StartElement(std::u16string_view localName, XMLAttributes& attributes) = 0;
    virtual void EndElement(std::u16string_view localName) = 0;

    virtual void Save() = 0;
    virtual void Restore() = 0;
};

}  // namespace qro_xml

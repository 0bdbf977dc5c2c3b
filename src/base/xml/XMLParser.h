#pragma once

#include <memory>

namespace qro_base {
class BufferedReader;
}

namespace qro_xml {

class XMLHandler;
class XMLSource;

// Reads an XML document in one pass and calls a handler. It builds no tree and doesn't check that
// tags match; malformed input ends the document quietly at that point.
class XMLParser {
public:
    XMLParser(XMLHandler& handler, bool skipWhitespaceText);
    XMLParser(const XMLParser&) = delete;
    XMLParser& operator=(const XMLParser&) = delete;
    virtual ~XMLParser();

    // False, without any event, when the source provides no reader; else true.
    bool Parse(XMLSource& source);

    // Whether the document ended, or became malformed, before its elements were closed.
    bool IsTruncated() const { return truncated_; }

    // What the reader has left during Parse, else 0.
    unsigned long Available() const;

    // The name of a parse state.
    static const char* GetStateString(unsigned char state);

    // A handler sets it to end the document after the next end tag. Only the constructor clears it.
    bool stopRequested = false;

private:
    XMLHandler& handler_;
    std::unique_ptr<qro_base::BufferedReader> reader_; // while Parse runs
    const bool skipWhitespaceText_;
    bool truncated_ = false;
};

} // namespace qro_xml

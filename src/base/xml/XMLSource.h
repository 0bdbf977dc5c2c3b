#pragma once

#include "base/NonCopyable.h"

#include <string>

namespace qro_base {
class BufferedReader;
class InputStream;
class MemoryInputStream;
class ZipFile;
} // namespace qro_base

namespace qro_xml {

// Where the bytes of an XML document come from, and their encoding, which is settled from the
// document's first bytes.
class XMLSource : public qro_base::NonCopyable {
public:
    // An entry of a package, which must outlive the source and its readers.
    XMLSource(qro_base::ZipFile& package, const char* entryName);

    // A file.
    explicit XMLSource(const char* path);

    // A stream made with new. The first reader takes it over; there is no second one.
    explicit XMLSource(qro_base::InputStream& in);
    explicit XMLSource(qro_base::MemoryInputStream* in);

    void SetEncoding(qro_base::InputStream& in);
    const std::string& GetEncoding() const { return encoding_; }

    // A new reader over the whole text, owned by the caller; null when the source isn't valid.
    qro_base::BufferedReader* CreateBufferedReader();

    // The name of the entry, or the path of the file; empty for a stream.
    const std::string& GetPath() const { return path_; }

    // Whether there were bytes to read.
    bool IsValid() const { return valid_; }

    // Whether nobody waits for the rest any more: the package that it is in says so.
    bool IsStopped() const;

private:
    void Init(qro_base::InputStream& in);

    qro_base::ZipFile* package_ = nullptr;
    std::string path_;
    qro_base::InputStream* stream_ = nullptr;
    bool valid_ = false;
    std::string encoding_;
    std::string head_; // the bytes read to find the encoding
};

} // namespace qro_xml

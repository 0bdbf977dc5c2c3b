/*
 * Finds out from the first bytes of a document which encoding to read it in, and creates readers
 * for it. For a package entry or a path, a stream is opened just for this look, and
 * CreateBufferedReader opens a new one from the start on each call. A caller's stream can't be
 * opened again: its first bytes stay in head_, and ResumedStream plays them back before the rest,
 * once.
 */
#include "base/xml/XMLSource.h"

#include "base/characters/BufferedReader.h"
#include "base/io/FileInputStream.h"
#include "base/io/MemoryInputStream.h"
#include "base/zip/ZipEntryInputStream.h"
#include "base/zip/ZipFile.h"

#include <cstring>
#include <string_view>
#include <strings.h>

namespace qro_xml {

using qro_base::BufferedReader;
using qro_base::FileInputStream;
using qro_base::InputStream;
using qro_base::ZipEntryInputStream;

namespace {

// Enough for a 16-bit declaration too: <?xml version="1.0" encoding=" takes 30 units, which are 60
// bytes.
constexpr unsigned long HEAD_SIZE = 100;
constexpr unsigned long BUFFER_SIZE = 32768;
constexpr std::string_view DECLARATION = "encoding=\"";

// The value of the encoding attribute in 8-bit text; empty when there is none.
std::string_view FindDeclaredEncoding(std::string_view head) {
    const size_t declaration = head.find(DECLARATION);
    if (declaration == std::string_view::npos) {
        return {};
    }
    const size_t start = declaration + DECLARATION.size();
    const size_t end = head.find('"', start);
    // A value cut off by the end of the head counts as none.
    return end == std::string_view::npos ? std::string_view() : head.substr(start, end - start);
}

// Whether the encoding attribute stands there in little-endian 16-bit units.
bool HasWideDeclaration(std::string_view head) {
    std::u16string units;
    for (size_t i = 0; i + 1 < head.size(); i += 2) {
        // The low byte comes first, so 3C 00 gives "<". Without the unsigned casts, bytes above
        // 127 would be sign-extended and spoil the other half.
        units += static_cast<char16_t>(static_cast<unsigned char>(head[i]) |
                                       static_cast<unsigned char>(head[i + 1]) << 8);
    }
    return units.find(std::u16string(DECLARATION.begin(), DECLARATION.end())) !=
           std::u16string::npos;
}

// Delivers the bytes that were read to find the encoding, then the rest of the stream.
class ResumedStream : public InputStream {
public:
    ResumedStream(std::string head, InputStream* rest) : head_(std::move(head)), rest_(rest) {
        SetOpen(rest->IsOpen());
    }

    int Read() override {
        return position_ < head_.size() ? static_cast<unsigned char>(head_[position_++])
                                        : rest_->Read();
    }

    unsigned long Read(char* buffer, unsigned long length) override {
        // With 100 bytes kept and 32768 asked for, 100 come from the head and rest_ is asked for
        // 32668. Once the head is used up, this is 0.
        const unsigned long fromHead = std::min(length, head_.size() - position_);
        std::memcpy(buffer, head_.data() + position_, fromHead);
        position_ += fromHead;
        if (fromHead == length) {
            return length;
        }
        const unsigned long count = rest_->Read(buffer + fromHead, length - fromHead);
        // A count above what was asked for can't be a length, so it adds nothing to the bytes from
        // the head.
        return fromHead + (count > length - fromHead ? 0 : count);
    }

    bool Close() override { return rest_->Close(); }
    unsigned long Available() override { return head_.size() - position_ + rest_->Available(); }

    bool Skip(unsigned long count) override {
        const unsigned long fromHead = std::min(count, head_.size() - position_);
        position_ += fromHead;
        return fromHead == count || rest_->Skip(count - fromHead);
    }

private:
    std::string head_;
    size_t position_ = 0;
    std::unique_ptr<InputStream> rest_;
};

} // namespace

XMLSource::XMLSource(qro_base::ZipFile& package, const char* entryName) : path_(entryName) {
    // Returns before package_ is set and before any look at the bytes.
    if (package.GetEntries().empty()) {
        return;
    }
    package_ = &package;
    ZipEntryInputStream in(package, entryName);
    Init(in);
    in.Close();
}

XMLSource::XMLSource(const char* path) : path_(path ? path : "") {
    FileInputStream in(path_, false);
    Init(in);
}

// ResumedStream later takes this stream over and deletes it, so it must come from new.
XMLSource::XMLSource(InputStream& in) : stream_(&in) {
    Init(in);
    // No reader will take over a stream without content, so it is closed here.
    if (!valid_) {
        in.Close();
    }
}

XMLSource::XMLSource(qro_base::MemoryInputStream* in)
    : XMLSource(static_cast<InputStream&>(*in)) {}

void XMLSource::Init(InputStream& in) {
    if (in.Available() > 0) {
        SetEncoding(in);
        valid_ = true;
    }
}

void XMLSource::SetEncoding(InputStream& in) {
    char bytes[HEAD_SIZE];
    const unsigned long count = in.Read(bytes, HEAD_SIZE);
    // As in ResumedStream, a count above the requested length is taken as no bytes.
    head_.assign(bytes, count > HEAD_SIZE ? 0 : count);

    // Either byte order mark gives the same name. The mark stays in head_ and is delivered with
    // the other bytes.
    if (head_.starts_with("\xFF\xFE") || head_.starts_with("\xFE\xFF")) {
        encoding_ = "utf-16";
        return;
    }
    encoding_ = FindDeclaredEncoding(head_);
    if (encoding_.empty()) {
        // In 16-bit text a zero byte stands between the letters, so the 8-bit search before this
        // can't find the declaration.
        encoding_ = HasWideDeclaration(head_) ? "utf-16le" : "utf-8";
    } else if (strncasecmp(encoding_.c_str(), "utf-16", 6) == 0) {
        // Written by programs that kept the name while they changed the bytes: text in which the
        // declaration can be read byte by byte has no 16-bit units.
        encoding_ = "utf-8";
    }
}

bool XMLSource::IsStopped() const {
    // Sources made from a path or a stream can't be stopped.
    return package_ && package_->IsStopped();
}

BufferedReader* XMLSource::CreateBufferedReader() {
    if (!valid_) {
        return nullptr;
    }
    InputStream* in;
    if (package_) {
        in = new ZipEntryInputStream(*package_, path_.c_str());
    } else if (stream_) {
        in = new ResumedStream(std::move(head_), std::exchange(stream_, nullptr));
        valid_ = false; // the stream is given away
    } else {
        in = new FileInputStream(path_, false);
    }
    // The caller owns the reader; XMLParser keeps it in a unique_ptr.
    return new BufferedReader(in, encoding_, BUFFER_SIZE);
}

} // namespace qro_xml

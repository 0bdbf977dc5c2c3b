/*
 * Opens the compound file and gives the rest of the import access to its streams. ReadDoc has to
 * succeed first: it opens the main stream, learns from its header which table stream to use, and
 * decrypts if needed. Decryption replaces the streams by copies in memory, so later reads work the
 * same way for both sorts of file. The reads by offset share one function that cuts requests to
 * the size of the stream, and answers with no bytes if they start beyond it.
 */
#include "write/filter/doc/read/DocReader.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/io/MemoryInputStream.h"
#include "ctrl/filter/IFilterListener.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "write/filter/doc/read/DocDecryption.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

DocReader::DocReader(const std::string& path, std::string password)
    : password_(std::move(password)), source_(path), file_(&source_) {}

DocReader::~DocReader() = default;

int DocReader::ReadDoc() {
    if (!file_.isValid || !OpenStream("WordDocument", main_))
        return IFilterListener::BAD_CONTENT;
    // A stream that is listed but can't be opened is told apart from one that isn't there at all.
    if (!main_.stream->IsOpen())
        return IFilterListener::UNREADABLE;
    // The header comes before the table stream because it holds the version and the name of that
    // stream.
    fib_ = FIB(*main_.stream);
    if (fib_.GetVersion() < FIB::WORD_97)
        return IFilterListener::OLD_FORMAT;

    if (!OpenStream(qro_base::ToUtf8(fib_.GetTableStreamName()), table_))
        return IFilterListener::BAD_CONTENT;
    if (!table_.stream->IsOpen())
        return IFilterListener::UNREADABLE;
    // The result is ignored, since a file may do without this stream. Decrypt passes over it when
    // it is missing.
    OpenStream("Data", data_);
    if (fib_.IsEncrypted() && !Decrypt())
        return IFilterListener::PASSWORD_WRONG;
    return IFilterListener::SUCCESS;
}

bool DocReader::OpenStream(const std::string& name, Stream& stream) {
    const qro_olefs::StreamEntry* entry = file_.root->FindStream(name);
    if (!entry)
        return false;
    stream.stream.reset(entry->CreateInputStream(file_));
    stream.size = stream.stream->Available();
    return true;
}

bool DocReader::Decrypt() {
    constexpr size_t HEADER_SIZE = 512;
    // Opening needs the start of the table stream as it stands in the file, so it comes before the
    // loop that replaces the streams. No result here ends up as a wrong password.
    const std::unique_ptr<DocDecryption> decryption =
        DocDecryption::Open(fib_, Read(table_, 0, HEADER_SIZE), password_);
    if (!decryption)
        return false;
    for (Stream* stream : {&main_, &table_, &data_}) {
        if (!stream->stream)
            continue;
        // The whole stream is read through the old one before that is replaced below.
        stream->bytes = Read(*stream, 0, stream->size);
        if (stream == &main_)
            decryption->DecryptMainStream(stream->bytes);
        else
            decryption->Decrypt(stream->bytes);
        // Fewer bytes may have been read than the stream announced, and the limits in Read have to
        // fit the new stream.
        stream->size = stream->bytes.size();
        stream->stream = std::make_unique<qro_base::MemoryInputStream>(
            reinterpret_cast<const char*>(stream->bytes.data()), stream->bytes.size());
    }
    // This needs the main stream after decryption, so it can only follow the loop.
    fib_.ReadDecrypted(*main_.stream);
    return true;
}

std::vector<uint8_t> DocReader::ReadTable(FIB::PAIR pair) const {
    const auto [offset, length] = fib_.GetPair(pair);
    return Read(table_, offset, length);
}

std::vector<uint8_t> DocReader::ReadTableAndRest(FIB::PAIR pair) const {
    const auto [offset, length] = fib_.GetPair(pair);
    // A length of 0 means that there is no table. Otherwise everything to the end is read: at
    // offset 900 of 1000 with length 40, ReadTable gives 40 bytes and this gives 100.
    return length > 0 ? Read(table_, offset, table_.size) : std::vector<uint8_t>();
}

std::vector<uint8_t> DocReader::ReadMain(uint64_t offset, size_t length) const {
    return Read(main_, offset, length);
}

std::vector<uint8_t> DocReader::ReadData(uint64_t offset, size_t length) const {
    return Read(data_, offset, length);
}

std::vector<uint8_t> DocReader::ReadStream(const char* name) {
    // This goes to the file itself and not to the streams opened above, so the bytes come as they
    // are stored, without decryption.
    const qro_olefs::StreamEntry* entry = file_.root->FindStream(name);
    return entry ? entry->ReadAll(file_) : std::vector<uint8_t>();
}

const qro_olefs::StorageEntry* DocReader::GetObjectPool() const {
    const qro_olefs::Entry* entry = file_.root->FindChild("ObjectPool");
    // Only a storage may be cast to one, so a stream of this name counts as missing.
    return entry && !entry->IsStream() ? static_cast<const qro_olefs::StorageEntry*>(entry)
                                       : nullptr;
}

std::vector<uint8_t> DocReader::Read(const Stream& stream, uint64_t offset, uint64_t length) {
    // Testing the offset first keeps the subtraction below from wrapping around.
    if (offset >= stream.size || !stream.stream->Seek(offset, SEEK_SET))
        return {};
    // Asking for 100 bytes at offset 30 of a stream of 50 gives 20. Callers have to expect fewer
    // bytes than they asked for, or none.
    std::vector<uint8_t> bytes(std::min(length, stream.size - offset));
    bytes.resize(stream.stream->Read(reinterpret_cast<char*>(bytes.data()), bytes.size()));
    return bytes;
}

}  // namespace qro_write_filter

#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/NonCopyable.h"
#include "olefs/FileOleSource.h"
#include "olefs/OleFileSystem.h"
#include "write/filter/doc/FIB.h"

namespace qro_base {
class SeekableInputStream;
}

namespace qro_write_filter {

// Opens a DOC file: its streams, decrypted where a password protects them, and its information
// block.
class DocReader : public qro_base::NonCopyable {
public:
    // The password is in UTF-8.
    DocReader(const std::string& path, std::string password);
    ~DocReader() override;

    // Comes first. How opening ended, an IFilterListener::STATUS; everything below only works after
    // a success.
    int ReadDoc();

    const FIB& GetFIB() const { return fib_; }
    const std::string& GetPassword() const { return password_; }

    // A structure of the table stream: the bytes that are there, none when the file lacks it.
    std::vector<uint8_t> ReadTable(FIB::PAIR pair) const;
    // The same with all that follows it: some records stand behind the table that counts them.
    std::vector<uint8_t> ReadTableAndRest(FIB::PAIR pair) const;
    // Some bytes of the main stream, as far as they are there.
    std::vector<uint8_t> ReadMain(uint64_t offset, size_t length) const;
    // Some bytes of the Data stream.
    std::vector<uint8_t> ReadData(uint64_t offset, size_t length) const;
    // A stream that isn't protected, such as that with the title and the authors.
    std::vector<uint8_t> ReadStream(const char* name);

    // The streams are shared: whoever reads goes to the place first. They hold the text, and the
    // pictures in it; null when the file has no Data stream.
    qro_base::SeekableInputStream& GetMainStream() const { return *main_.stream; }
    uint64_t GetMainSize() const { return main_.size; }
    qro_base::SeekableInputStream* GetDataStream() const { return data_.stream.get(); }

    // The embedded objects, null when the file has none.
    const qro_olefs::StorageEntry* GetObjectPool() const;
    qro_olefs::OleFileSystem& GetFileSystem() { return file_; }

private:
    struct Stream {
        // Of a decrypted stream.
        std::vector<uint8_t> bytes;
        std::unique_ptr<qro_base::SeekableInputStream> stream;
        uint64_t size = 0;
    };

    // False when the file has no stream of this name.
    bool OpenStream(const std::string& name, Stream& stream);
    // False when the password doesn't open the file.
    bool Decrypt();
    static std::vector<uint8_t> Read(const Stream& stream, uint64_t offset, uint64_t length);

    std::string password_;
    qro_olefs::FileOleSource source_;
    qro_olefs::OleFileSystem file_;
    FIB fib_;
    Stream main_;
    Stream table_;
    Stream data_;
};

}  // namespace qro_write_filter

/*
 * Reads packages straight from their bytes, including those with 64-bit sizes and places. The
 * constructor finds the directory through the end of the file and turns it into records, which
 * listing and opening then search without reading it again. OpenEntry puts the file at the entry's
 * content, and ReadEntry continues from there, unpacking where needed. The file position, the
 * bytes remaining and the inflate state are shared, so one entry is open at a time and is read
 * from front to back.
 */
#include "base/zip/Zip64File.h"

#include "base/zip/ZipEntry.h"

#include <algorithm>
#include <limits>
#include <string_view>

namespace qro_base {

namespace {

constexpr std::string_view DIRECTORY_END("PK\5\6", 4);
constexpr std::string_view HUGE_DIRECTORY_END("PK\6\6", 4);
constexpr std::string_view HUGE_DIRECTORY_LOCATOR("PK\6\7", 4);
constexpr std::string_view DIRECTORY_RECORD("PK\1\2", 4);
constexpr std::string_view ENTRY("PK\3\4", 4);
// The sizes are those of the fixed parts; names, extra fields and comments follow them.
constexpr size_t DIRECTORY_END_SIZE = 22;
constexpr size_t HUGE_DIRECTORY_END_SIZE = 56;
constexpr size_t LOCATOR_SIZE = 20;
constexpr size_t RECORD_SIZE = 46;
constexpr size_t ENTRY_SIZE = 30;
constexpr uint64_t IN_FIELD = 0xFFFFFFFF; // in place of a number that the field for huge ones has

// 0 behind the end.
uint64_t ReadNumber(std::string_view bytes, size_t start, size_t size) {
    uint64_t number = 0;
    // Numbers are little-endian, so the last byte is taken first: 34 12 gives 0x1234. A number
    // that doesn't fit wholly into the bytes gives 0.
    for (size_t i = size; i-- > 0 && start + size <= bytes.size();) {
        number = number << 8 | static_cast<unsigned char>(bytes[start + i]);
    }
    return number;
}

// The content of the field for huge numbers, empty without one.
std::string_view FindField(std::string_view fields) {
    constexpr uint64_t HUGE_NUMBERS = 1;
    // Each field has a two-byte kind, a two-byte size and then its content. A step is at least 4
    // bytes, so the loop ends even when sizes are 0.
    while (fields.size() >= 4) {
        const size_t size = ReadNumber(fields, 2, 2);
        if (ReadNumber(fields, 0, 2) == HUGE_NUMBERS) {
            return fields.substr(4, size);
        }
        fields.remove_prefix(std::min(fields.size(), 4 + size));
    }
    return {};
}

} // namespace

Zip64File::Zip64File(const char* path) {
    if (path) {
        file_.open(path, std::ios::binary);
    }
    const std::string directory = ReadDirectory();
    // Stops at the first bytes without the signature, so a damaged directory keeps the records
    // before the damage.
    for (std::string_view rest = directory; rest.starts_with(DIRECTORY_RECORD);) {
        records_.push_back(ReadRecord(rest));
        // The lengths of the name, the extra fields and the comment. A name of 11 bytes and
        // nothing else makes a record of 57.
        const size_t size = RECORD_SIZE + ReadNumber(rest, 28, 2) + ReadNumber(rest, 30, 2) +
                            ReadNumber(rest, 32, 2);
        rest.remove_prefix(std::min(rest.size(), size));
    }
}

Zip64File::~Zip64File() {
    Zip64File::CloseEntry();
}

// Less when the file ends before.
std::string Zip64File::ReadBytes(uint64_t start, uint64_t size) {
    // An earlier read that hit the end leaves its error flags, and seeking would fail with them.
    file_.clear();
    file_.seekg(0, std::ios::end);
    // A file that didn't open reports -1, which becomes a length of 0, so the result is empty.
    const auto end = static_cast<uint64_t>(std::max<std::streamoff>(file_.tellg(), 0));
    // Keeps the subtraction below from wrapping, and a false size from asking for more memory than
    // the file has bytes. In a file of 100 bytes, 50 from place 90 give 10.
    start = std::min(start, end);
    std::string bytes(std::min(size, end - start), '\0');
    file_.seekg(static_cast<std::streamoff>(start));
    file_.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    return bytes;
}

// The records of all entries, one behind the other.
std::string Zip64File::ReadDirectory() {
    // The comment at the end of a package has up to 65535 bytes, so the end record and the locator
    // begin within the last 65577.
    constexpr std::streamoff LONGEST_TAIL = LOCATOR_SIZE + DIRECTORY_END_SIZE + 0xFFFF;
    file_.seekg(0, std::ios::end);
    const std::streamoff start = std::max<std::streamoff>(file_.tellg() - LONGEST_TAIL, 0);
    const std::string tail = ReadBytes(static_cast<uint64_t>(start), LONGEST_TAIL);
    // Searched from the back, since packed content may contain the same bytes by chance.
    const size_t end = tail.rfind(DIRECTORY_END);
    if (end == std::string::npos) {
        return {};
    }
    // The directory of a huge package has a longer record, and its place stands before this one.
    if (end >= LOCATOR_SIZE && tail.compare(end - LOCATOR_SIZE, HUGE_DIRECTORY_LOCATOR.size(),
                                            HUGE_DIRECTORY_LOCATOR) == 0) {
        const std::string record =
            ReadBytes(ReadNumber(tail, end - LOCATOR_SIZE + 8, 8), HUGE_DIRECTORY_END_SIZE);
        // Without the longer record at that place, the short one below is used.
        if (record.starts_with(HUGE_DIRECTORY_END)) {
            return ReadBytes(ReadNumber(record, 48, 8), ReadNumber(record, 40, 8));
        }
    }
    return ReadBytes(ReadNumber(tail, end + 16, 4), ReadNumber(tail, end + 12, 4));
}

Zip64File::Record Zip64File::ReadRecord(std::string_view bytes) {
    // A record that is cut off leaves nothing here; substr would throw for a start behind the end.
    const auto rest = bytes.substr(std::min(bytes.size(), RECORD_SIZE));
    const size_t nameSize = ReadNumber(bytes, 28, 2);
    std::string_view field = FindField(
        rest.substr(std::min(rest.size(), nameSize)).substr(0, ReadNumber(bytes, 30, 2)));
    // The field has only the numbers that aren't in their places.
    const auto readNumber = [&](size_t place) {
        const uint64_t number = ReadNumber(bytes, place, 4);
        if (number != IN_FIELD || field.size() < 8) {
            return number;
        }
        const uint64_t huge = ReadNumber(field, 0, 8);
        field.remove_prefix(8);
        return huge;
    };
    Record record;
    record.name = rest.substr(0, nameSize);
    // These three must be read in this order, that of the field, because each number taken from it
    // is removed. If the size and the start are 0xFFFFFFFF but the packed size is 1000, the first
    // 8 bytes are the size and the next 8 the start.
    record.size = readNumber(24);
    record.packedSize = readNumber(20);
    record.start = readNumber(42);
    const uint64_t method = ReadNumber(bytes, 10, 2);
    const bool encrypted = ReadNumber(bytes, 8, 2) & 1;
    record.compressed = method == Z_DEFLATED;
    // Entries that are encrypted or packed by another method are still listed, but OpenEntry
    // refuses them.
    record.readable = !encrypted && (method == 0 || record.compressed);
    return record;
}

bool Zip64File::GetEntries(std::vector<ZipEntry*>& entries) {
    for (const Record& record : records_) {
        // A huge entry is listed with 2147483647 bytes; reading goes by the packed size and isn't
        // limited by this.
        const uint64_t size = std::min<uint64_t>(record.size, std::numeric_limits<int>::max());
        entries.push_back(new ZipEntry(record.name.c_str(), static_cast<long>(size)));
    }
    return !records_.empty();
}

bool Zip64File::OpenEntry(const char* name) {
    // Comes first, so a failed call leaves no entry open. Of entries with the same name, the first
    // in the directory is taken.
    CloseEntry();
    const auto record = std::ranges::find(records_, name, &Record::name);
    if (record == records_.end() || !record->readable) {
        return false;
    }
    const std::string entry = ReadBytes(record->start, ENTRY_SIZE);
    if (!entry.starts_with(ENTRY)) {
        return false;
    }
    // The lengths come from the entry's own header, as its extra fields may differ from those in
    // the directory. With a start of 0 and a name of 11 bytes, the content begins at 41.
    const uint64_t content =
        record->start + ENTRY_SIZE + ReadNumber(entry, 26, 2) + ReadNumber(entry, 28, 2);
    // Must follow ReadBytes, which moves the file position.
    file_.seekg(static_cast<std::streamoff>(content));
    stream_ = {};
    // Negative window bits mean raw deflate data, without the zlib header that packages don't
    // have.
    if (record->compressed && inflateInit2(&stream_, -MAX_WBITS) != Z_OK) {
        return false;
    }
    // Set after inflateInit2 has succeeded, so CloseEntry ends no stream that wasn't begun. The
    // pointer stays valid because the records don't change after the constructor.
    record_ = &*record;
    remaining_ = record->packedSize;
    return true;
}

long Zip64File::ReadEntry(char* buffer, unsigned long length) {
    if (!record_) {
        return 0;
    }
    if (record_->compressed) {
        return Unpack(buffer, length);
    }
    // The limit keeps a stored entry from running into what follows it in the file.
    file_.read(buffer, static_cast<std::streamsize>(std::min<uint64_t>(length, remaining_)));
    remaining_ -= static_cast<uint64_t>(file_.gcount());
    return static_cast<long>(file_.gcount());
}

long Zip64File::Unpack(char* buffer, unsigned long length) {
    constexpr size_t BLOCK = 1 << 16;
    length = std::min<unsigned long>(length, std::numeric_limits<int>::max());
    stream_.next_out = reinterpret_cast<Bytef*>(buffer);
    stream_.avail_out = static_cast<uInt>(length);
    int result = Z_OK;
    while (stream_.avail_out > 0 && result == Z_OK) {
        // Input left from the previous call is used up first. At the end of the packed data
        // nothing more is read, and inflate, unable to go on, returns an error that ends the loop.
        if (stream_.avail_in == 0) {
            input_.resize(BLOCK);
            file_.read(input_.data(),
                       static_cast<std::streamsize>(std::min<uint64_t>(BLOCK, remaining_)));
            remaining_ -= static_cast<uint64_t>(file_.gcount());
            stream_.next_in = reinterpret_cast<Bytef*>(input_.data());
            stream_.avail_in = static_cast<uInt>(file_.gcount());
        }
        result = inflate(&stream_, Z_NO_FLUSH);
    }
    const auto count = static_cast<long>(length - stream_.avail_out);
    // An entry that is cut off gives what there is.
    const bool failed = result != Z_OK && result != Z_STREAM_END;
    // If bytes came out before the failure, they are returned now, and the next call, which gets
    // none, gives -1. After a proper end the calls give 0.
    return failed && count == 0 ? -1 : count;
}

bool Zip64File::CloseEntry() {
    if (!record_) {
        return false;
    }
    if (record_->compressed) {
        inflateEnd(&stream_);
    }
    record_ = nullptr;
    return true;
}

} // namespace qro_base

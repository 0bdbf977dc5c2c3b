/*
 * Reads and writes compound files that hold an encrypted package next to its description. For
 * reading, the calls build on each other: IsEncrypted opens the file and keeps it, Verify chooses
 * the verifier for the description and keeps it if the password fits, and Decrypt uses both.
 * Encrypt stands apart from this state; it works with local objects and writes the kind that
 * StandardVerifier describes.
 */
#include "openxml/EncryptedOpenXMLManager.h"

#include <algorithm>
#include <limits>

#include "base/io/FileInputStream.h"
#include "olefs/FileOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "openxml/AgileVerifier.h"
#include "openxml/StandardVerifier.h"

namespace qro_filter_import_openxml {

namespace {

constexpr const char* DESCRIPTION = "EncryptionInfo";
constexpr const char* PACKAGE = "EncryptedPackage";
// In front of the encrypted bytes.
constexpr size_t SIZE_FIELD = 8;
// What a reader can hold in one piece.
constexpr size_t MAXIMUM_PACKAGE_SIZE = std::numeric_limits<int>::max();

// The root is touched only in a valid file. Null when the file is invalid or has no such stream.
const qro_olefs::StreamEntry* FindStream(const qro_olefs::OleFileSystem& file, const char* name) {
    return file.isValid ? file.root->FindStream(name) : nullptr;
}

// A missing stream looks the same as an empty one; callers check the size.
Bytes ReadStream(qro_olefs::OleFileSystem& file, const char* name) {
    const qro_olefs::StreamEntry* entry = FindStream(file, name);
    return entry ? entry->ReadAll(file) : Bytes();
}

bool WriteBytes(qro_base::OutputStream& out, ByteView bytes) {
    return out.Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
}

template <class Writer>
bool WriteStream(qro_olefs::OleFileSystem& file, qro_olefs::StorageEntry& parent, const char* name,
                 Writer write) {
    const std::unique_ptr<qro_olefs::OleOutputStream> out(
        file.CreateStreamEntry(parent, name)->CreateOutputStream(file));
    const bool written = write(*out);
    // Close comes first so that the stream is closed even after a failed write.
    return out->Close() && written;
}

// Writes the size of the package, then its encrypted bytes.
bool EncryptPackage(const StandardVerifier& encryption, qro_base::FileInputStream& in,
                    qro_base::OutputStream& out) {
    // Only the last buffer can be shorter than this, so an incomplete block can come only at the
    // end of the package.
    constexpr size_t STEP = 1 << 20;  // a whole number of blocks
    const size_t size = in.Available();
    if (size > MAXIMUM_PACKAGE_SIZE)
        return false;
    Bytes sizeField(SIZE_FIELD);
    // Lowest byte first: 300 is stored as 0x2C, 0x01 and six zeros. Decrypt reads it back the same
    // way.
    for (size_t i = 0; i < SIZE_FIELD; ++i)
        sizeField[i] = static_cast<uint8_t>(uint64_t{size} >> 8 * i);
    if (!WriteBytes(out, sizeField))
        return false;
    Bytes buffer(std::min(STEP, size));
    for (size_t start = 0; start < size; start += STEP) {
        buffer.resize(std::min(STEP, size - start));
        // A short read counts as a failure, as the size field already promises the full length.
        if (in.Read(reinterpret_cast<char*>(buffer.data()), buffer.size()) != buffer.size() ||
            !WriteBytes(out, encryption.Encrypt(buffer)))
            return false;
    }
    return true;
}

}  // namespace

// Constructor and destructor stand here because the header only declares the types behind the
// unique_ptrs, and deleting them needs the full types.
EncryptedOpenXMLManager::EncryptedOpenXMLManager() = default;
EncryptedOpenXMLManager::~EncryptedOpenXMLManager() = default;

bool EncryptedOpenXMLManager::IsEncrypted(const char* path) {
    source_ = std::make_unique<qro_olefs::FileOleSource>(path);
    compoundFile_ = std::make_unique<qro_olefs::OleFileSystem>(source_.get());
    // Both streams are needed; a compound file with just one of them is something else.
    return FindStream(*compoundFile_, DESCRIPTION) && FindStream(*compoundFile_, PACKAGE);
}

bool EncryptedOpenXMLManager::Verify(const std::string& password,
                                     const std::function<bool()>& isStopped) {
    constexpr uint8_t AGILE_VERSION[] = {4, 0, 4, 0};
    // The newer kind has four more bytes before its description.
    constexpr size_t AGILE_START = 8;
    // Makes sure that the version can be compared and that both subspans below stay inside the
    // description.
    constexpr size_t MINIMUM_SIZE = 64;
    // Forgets an earlier success first, so that after a failed check Decrypt answers null.
    verifier_.reset();
    const Bytes description = compoundFile_ ? ReadStream(*compoundFile_, DESCRIPTION) : Bytes();
    if (description.size() < MINIMUM_SIZE)
        return false;
    std::unique_ptr<Verifier> verifier;
    if (std::equal(std::begin(AGILE_VERSION), std::end(AGILE_VERSION), description.begin()))
        verifier = std::make_unique<AgileVerifier>(ByteView(description).subspan(AGILE_START));
    else
        verifier = std::make_unique<StandardVerifier>(
            ByteView(description).subspan(std::size(AGILE_VERSION)));
    if (!verifier->Verify(password, isStopped))
        return false;
    // Kept only now that the password fits; Decrypt takes a set verifier as proof of that.
    verifier_ = std::move(verifier);
    return true;
}

qro_base::Binary* EncryptedOpenXMLManager::Decrypt() {
    // A verifier also implies an open compound file, since Verify can't succeed without one.
    if (!verifier_)
        return nullptr;
    const Bytes encrypted = ReadStream(*compoundFile_, PACKAGE);
    if (encrypted.size() <= SIZE_FIELD)
        return nullptr;
    const Bytes package = verifier_->Decrypt(ByteView(encrypted).subspan(SIZE_FIELD));
    // The last block is filled up; the field tells where the package ends.
    uint64_t size = 0;
    // Goes from the highest byte, which is stored last, down to the lowest.
    for (size_t i = SIZE_FIELD; i-- > 0;)
        size = size << 8 | encrypted[i];
    // The field comes from the file and may claim too much, so the decrypted bytes limit the copy.
    // With 304 bytes decrypted, a field of 300 drops the last 4, and a field of 5000 gives 304. A
    // failed decryption without any bytes ends in null below.
    size = std::min<uint64_t>(size, package.size());
    if (size == 0 || size > MAXIMUM_PACKAGE_SIZE)
        return nullptr;
    auto binary = std::make_unique<qro_base::Binary>(static_cast<int>(size));
    std::copy_n(package.begin(), size, binary->bytes);
    return binary.release();
}

bool EncryptedOpenXMLManager::Encrypt(const std::string& target, const std::string& package,
                                      const std::string& password) {
    if (target.empty() || package.empty() || password.empty())
        return false;
    StandardVerifier encryption;
    qro_base::FileInputStream in(package, false);
    // Checked before anything is done with the target. The key material has to be made before the
    // description is written and the package encrypted.
    if (!in.IsOpen() || !encryption.MakeEncryptInfo(password))
        return false;
    qro_olefs::FileOleSource source(target);
    qro_olefs::OleFileSystem file(&source);
    qro_olefs::StorageEntry* root = file.CreateRootStorage();
    const Bytes description = encryption.WriteEncrytionInfo();
    // The package is written only if the description was. The file is saved either way, but
    // success needs both.
    const bool written =
        WriteStream(file, *root, DESCRIPTION,
                    [&](qro_base::OutputStream& out) { return WriteBytes(out, description); }) &&
        WriteStream(file, *root, PACKAGE, [&](qro_base::OutputStream& out) {
            return EncryptPackage(encryption, in, out);
        });
    return file.Save() && written;
}

}  // namespace qro_filter_import_openxml

#include "openxml/EncryptedOpenXMLManager.h"

#include <algorithm>
#include <limits>

#include "olefs/FileOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "openxml/AgileVerifier.h"
#include "openxml/StandardVerifier.h"

namespace qro_filter_import_openxml {

namespace {

constexpr const char* DESCRIPTION = "EncryptionInfo";
constexpr const char* PACKAGE = "EncryptedPackage";

const qro_olefs::StreamEntry* FindStream(const qro_olefs::OleFileSystem& file, const char* name) {
    const qro_olefs::Entry* entry = file.isValid ? file.root->GetEntry(name) : nullptr;
    return entry && entry->IsStream() ? static_cast<const qro_olefs::StreamEntry*>(entry) : nullptr;
}

Bytes ReadStream(qro_olefs::OleFileSystem& file, const char* name) {
    const qro_olefs::StreamEntry* entry = FindStream(file, name);
    if (!entry)
        return {};
    const std::unique_ptr<qro_olefs::OleInputStream> in(entry->CreateInputStream(file));
    Bytes bytes(in->Available());
    bytes.resize(in->Read(reinterpret_cast<char*>(bytes.data()), bytes.size()));
    return bytes;
}

}  // namespace

EncryptedOpenXMLManager::EncryptedOpenXMLManager() = default;
EncryptedOpenXMLManager::~EncryptedOpenXMLManager() = default;

bool EncryptedOpenXMLManager::IsEncrypted(const char* path) {
    source_ = std::make_unique<qro_olefs::FileOleSource>(path);
    compoundFile_ = std::make_unique<qro_olefs::OleFileSystem>(source_.get());
    return FindStream(*compoundFile_, DESCRIPTION) && FindStream(*compoundFile_, PACKAGE);
}

bool EncryptedOpenXMLManager::Verify(const std::string& password) {
    constexpr uint8_t AGILE_VERSION[] = {4, 0, 4, 0};
    // The newer kind has four more bytes before its description.
    constexpr size_t AGILE_START = 8;
    constexpr size_t MINIMUM_SIZE = 64;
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
    if (!verifier->Verify(password))
        return false;
    verifier_ = std::move(verifier);
    return true;
}

qro_base::Binary* EncryptedOpenXMLManager::Decrypt() {
    constexpr size_t SIZE_FIELD = 8;
    if (!verifier_)
        return nullptr;
    const Bytes encrypted = ReadStream(*compoundFile_, PACKAGE);
    if (encrypted.size() <= SIZE_FIELD)
        return nullptr;
    const Bytes package = verifier_->Decrypt(ByteView(encrypted).subspan(SIZE_FIELD));
    // The last block is filled up; the field tells where the package ends.
    uint64_t size = 0;
    for (size_t i = SIZE_FIELD; i-- > 0;)
        size = size << 8 | encrypted[i];
    size = std::min<uint64_t>(size, package.size());
    if (size == 0 || size > static_cast<uint64_t>(std::numeric_limits<int>::max()))
        return nullptr;
    auto binary = std::make_unique<qro_base::Binary>(static_cast<int>(size));
    std::copy_n(package.begin(), size, binary->bytes);
    return binary.release();
}

}  // namespace qro_filter_import_openxml

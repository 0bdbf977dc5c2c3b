#include "openxml/StandardVerifier.h"

#include <algorithm>

namespace qro_filter_import_openxml {

namespace {

constexpr size_t SALT_SIZE = 16;
constexpr size_t HASH_SIZE = 20;
constexpr size_t ENCRYPTED_HASH_SIZE = 32;

enum FLAG : uint32_t { CRYPTO_API = 0x04, EXTERNAL = 0x10, AES = 0x20 };

size_t GetKeySize(uint32_t algorithm) {
    switch (algorithm) {
        case 0:
        case 0x660E:
            return 16;
        case 0x660F:
            return 24;
        case 0x6610:
            return 32;
        default:
            return 0;
    }
}

// Takes the description apart from its start to its end.
class Fields {
public:
    explicit Fields(ByteView bytes) : bytes_(bytes) {}

    ByteView Take(size_t size) {
        complete_ = complete_ && size <= bytes_.size();
        const ByteView taken = bytes_.first(std::min(size, bytes_.size()));
        bytes_ = bytes_.subspan(taken.size());
        return taken;
    }
    uint32_t TakeNumber() {
        uint32_t number = 0;
        int shift = 0;
        for (const uint8_t byte : Take(4)) {
            number |= uint32_t{byte} << shift;
            shift += 8;
        }
        return number;
    }
    // Whether all that was taken was there.
    bool IsComplete() const { return complete_; }

private:
    ByteView bytes_;
    bool complete_ = true;
};

}  // namespace

StandardVerifier::StandardVerifier(ByteView description) {
    Fields fields(description);
    const uint32_t flags = fields.TakeNumber();
    Fields header(fields.Take(fields.TakeNumber()));
    header.Take(8);
    const uint32_t algorithm = header.TakeNumber();

    const uint32_t saltSize = fields.TakeNumber();
    const ByteView salt = fields.Take(SALT_SIZE);
    const ByteView verifier = fields.Take(SALT_SIZE);
    fields.TakeNumber();
    const ByteView verifierHash = fields.Take(ENCRYPTED_HASH_SIZE);
    if (!fields.IsComplete() || !header.IsComplete() || saltSize != SALT_SIZE ||
        (flags & (CRYPTO_API | EXTERNAL | AES)) != (CRYPTO_API | AES))
        return;
    keySize_ = GetKeySize(algorithm);
    salt_.assign(salt.begin(), salt.end());
    encryptedVerifier_.assign(verifier.begin(), verifier.end());
    encryptedVerifierHash_.assign(verifierHash.begin(), verifierHash.end());
}

bool StandardVerifier::Verify(const std::string& password) {
    constexpr int SPINS = 50000;
    constexpr size_t PAD_SIZE = 64;
    constexpr uint8_t BLOCK_NUMBER[4] = {};
    if (keySize_ == 0)
        return false;
    const Bytes hash =
        Hash(HashAlgorithm::SHA1,
             {HashPassword(HashAlgorithm::SHA1, salt_, password, SPINS), BLOCK_NUMBER});
    Bytes key;
    for (const uint8_t filler : {0x36, 0x5C}) {
        Bytes pad(PAD_SIZE, filler);
        for (size_t i = 0; i < hash.size(); ++i)
            pad[i] ^= hash[i];
        const Bytes half = Hash(HashAlgorithm::SHA1, {pad});
        key.insert(key.end(), half.begin(), half.end());
    }
    key.resize(keySize_);

    const Bytes expected = Hash(HashAlgorithm::SHA1, {DecryptAes(key, {}, encryptedVerifier_)});
    const Bytes found = DecryptAes(key, {}, encryptedVerifierHash_);
    if (!std::equal(expected.begin(), expected.end(), found.begin(), found.begin() + HASH_SIZE))
        return false;
    key_ = key;
    return true;
}

}  // namespace qro_filter_import_openxml

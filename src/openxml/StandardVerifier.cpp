/*
 * Checks passwords and makes keys for packages encrypted with AES and SHA-1. For an existing
 * package the constructor parses the description, Verify derives a key and tests it, and Decrypt
 * then uses the key that Verify kept. For a new one MakeEncryptInfo creates salt, key and
 * encrypted verifier, after which WriteEncrytionInfo and Encrypt can be called. Both ways derive
 * the key in MakeKey, which depends on salt_ and keySize_ being set before.
 */
#include "openxml/StandardVerifier.h"

#include <algorithm>
#include <string_view>

#include "base/characters/Utf8.h"

namespace qro_filter_import_openxml {

namespace {

constexpr size_t SALT_SIZE = 16;
constexpr size_t HASH_SIZE = 20;
// The hash of 20 bytes fills two AES blocks of 16 once it is encrypted.
constexpr size_t ENCRYPTED_HASH_SIZE = 32;

enum FLAG : uint32_t { CRYPTO_API = 0x04, EXTERNAL = 0x10, AES = 0x20 };

enum ALGORITHM : uint32_t {
    AES_128 = 0x660E,
    AES_192 = 0x660F,
    AES_256 = 0x6610,
    SHA_1 = 0x8004,
};

// In bytes. An algorithm of 0 counts as AES with 128 bits; an unknown one gives 0, which makes
// Verify refuse every password.
size_t GetKeySize(uint32_t algorithm) {
    switch (algorithm) {
        case 0:
        case AES_128:
            return 16;
        case AES_192:
            return 24;
        case AES_256:
            return 32;
        default:
            return 0;
    }
}

// Takes the description apart from its start to its end.
class Fields {
public:
    explicit Fields(ByteView bytes) : bytes_(bytes) {}

    // When too little is left, it hands out the rest and marks the fields as incomplete for good.
    // Callers can therefore take everything first and check once at the end.
    ByteView Take(size_t size) {
        complete_ = complete_ && size <= bytes_.size();
        const ByteView taken = bytes_.first(std::min(size, bytes_.size()));
        bytes_ = bytes_.subspan(taken.size());
        return taken;
    }
    // Little-endian: the bytes 0E 66 00 00 give 0x660E.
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
    // The header states its own length and gets its own Fields, so whatever follows the algorithm
    // in it, such as the provider's name, is skipped without being parsed.
    Fields header(fields.Take(fields.TakeNumber()));
    header.Take(8);
    const uint32_t algorithm = header.TakeNumber();

    const uint32_t saltSize = fields.TakeNumber();
    const ByteView salt = fields.Take(SALT_SIZE);
    const ByteView verifier = fields.Take(SALT_SIZE);
    // The size of the plain hash, which is not used: HASH_SIZE is taken for it.
    fields.TakeNumber();
    const ByteView verifierHash = fields.Take(ENCRYPTED_HASH_SIZE);
    // Leaving here keeps keySize_ at 0. Of the flags only three bits count: 0x24 is accepted, 0x34
    // is not because EXTERNAL is set.
    if (!fields.IsComplete() || !header.IsComplete() || saltSize != SALT_SIZE ||
        (flags & (CRYPTO_API | EXTERNAL | AES)) != (CRYPTO_API | AES))
        return;
    keySize_ = GetKeySize(algorithm);
    salt_.assign(salt.begin(), salt.end());
    encryptedVerifier_.assign(verifier.begin(), verifier.end());
    encryptedVerifierHash_.assign(verifierHash.begin(), verifierHash.end());
}

Bytes StandardVerifier::MakeKey(const std::string& password) const {
    constexpr int SPINS = 50000;
    constexpr size_t PAD_SIZE = 64;
    constexpr uint8_t BLOCK_NUMBER[4] = {};
    const Bytes hash =
        Hash(HashAlgorithm::SHA1,
             {HashPassword(HashAlgorithm::SHA1, salt_, qro_base::ToUtf16(password), SPINS),
              BLOCK_NUMBER});
    Bytes key;
    // Each half is a SHA-1 hash of 20 bytes, so both together make 40, enough for the longest key
    // of 32. A key of 16 bytes comes from the first half alone.
    for (const uint8_t filler : {0x36, 0x5C}) {
        Bytes pad(PAD_SIZE, filler);
        for (size_t i = 0; i < hash.size(); ++i)
            pad[i] ^= hash[i];
        const Bytes half = Hash(HashAlgorithm::SHA1, {pad});
        key.insert(key.end(), half.begin(), half.end());
    }
    key.resize(keySize_);
    return key;
}

bool StandardVerifier::Verify(const std::string& password, const StopCheck&) {
    if (keySize_ == 0)
        return false;
    const Bytes key = MakeKey(password);
    // The package holds a random verifier and its hash, both encrypted with the key. The key is
    // right when the decrypted verifier hashes to the decrypted hash; only the first 20 bytes of
    // the latter are compared, as the rest is padding.
    const Bytes expected = Hash(HashAlgorithm::SHA1, {DecryptAes(key, {}, encryptedVerifier_)});
    const Bytes found = DecryptAes(key, {}, encryptedVerifierHash_);
    if (!std::equal(expected.begin(), expected.end(), found.begin(), found.begin() + HASH_SIZE))
        return false;
    key_ = key;
    return true;
}

bool StandardVerifier::MakeEncryptInfo(const std::string& password) {
    salt_ = MakeRandomBytes(SALT_SIZE);
    const Bytes verifier = MakeRandomBytes(SALT_SIZE);
    if (salt_.empty() || verifier.empty())
        return false;
    // MakeKey cuts the key to keySize_ and hashes with salt_, so both must be set before it runs.
    keySize_ = GetKeySize(AES_128);
    key_ = MakeKey(password);
    encryptedVerifier_ = EncryptAes(key_, verifier);
    encryptedVerifierHash_ = EncryptAes(key_, Hash(HashAlgorithm::SHA1, {verifier}));
    return true;
}

Bytes StandardVerifier::WriteEncrytionInfo() const {
    constexpr uint32_t VERSION = 0x00020004;  // 4.2
    constexpr uint32_t RSA_AND_AES = 0x18;
    constexpr std::u16string_view PROVIDER =
        u"Microsoft Enhanced RSA and AES Cryptographic Provider";
    // Eight numbers of 4 bytes, then the provider's 53 UTF-16 units and a closing zero: 32 + 2 *
    // 54 = 140.
    constexpr auto HEADER_SIZE = static_cast<uint32_t>(32 + 2 * (PROVIDER.size() + 1));

    Bytes info;
    const auto addNumber = [&](uint32_t number, int size = 4) {
        for (int i = 0; i < size; ++i)
            info.push_back(static_cast<uint8_t>(number >> 8 * i));
    };
    const auto add = [&](const Bytes& bytes) {
        info.insert(info.end(), bytes.begin(), bytes.end());
    };
    for (const uint32_t number : {VERSION, CRYPTO_API | AES, HEADER_SIZE})
        addNumber(number);
    // The third number is the algorithm that the constructor reads after skipping 8 bytes. The key
    // size is given in bits here, unlike keySize_.
    for (const uint32_t number : {uint32_t{CRYPTO_API | AES}, 0u, uint32_t{AES_128},
                                  uint32_t{SHA_1}, 128u, RSA_AND_AES, 0u, 0u})
        addNumber(number);
    for (const char16_t unit : PROVIDER)
        addNumber(unit, 2);
    addNumber(0, 2);

    addNumber(SALT_SIZE);
    add(salt_);
    add(encryptedVerifier_);
    // States the 20 bytes of the plain hash, though 32 encrypted bytes follow. The order from the
    // salt size on is the one in which the constructor takes the fields.
    addNumber(HASH_SIZE);
    add(encryptedVerifierHash_);
    return info;
}

}  // namespace qro_filter_import_openxml

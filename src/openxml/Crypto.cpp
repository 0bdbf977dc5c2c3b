/*
 * Wraps the digests, AES, random numbers and Base64 of OpenSSL. Both hash functions go through
 * Hasher, which reuses one context, and both AES functions go through RunAes, which works on whole
 * blocks without padding. The true length of decrypted data is therefore for the caller to know.
 */
#include "openxml/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <algorithm>
#include <memory>

namespace qro_filter_import_openxml {

namespace {

constexpr size_t BLOCK_SIZE = 16;

// The key size is in bytes. Null for any other size, which RunAes turns into an empty result.
const EVP_CIPHER* GetCipher(size_t keySize, bool chained) {
    switch (keySize) {
        case 16:
            return chained ? EVP_aes_128_cbc() : EVP_aes_128_ecb();
        case 24:
            return chained ? EVP_aes_192_cbc() : EVP_aes_192_ecb();
        case 32:
            return chained ? EVP_aes_256_cbc() : EVP_aes_256_ecb();
        default:
            return nullptr;
    }
}

const EVP_MD* GetDigest(HashAlgorithm algorithm) {
    switch (algorithm) {
        case HashAlgorithm::MD5:
            return EVP_md5();
        case HashAlgorithm::SHA1:
            return EVP_sha1();
        case HashAlgorithm::SHA512:
            return EVP_sha512();
    }
    return nullptr;
}

// Makes one digest after the other.
class Hasher {
public:
    explicit Hasher(HashAlgorithm algorithm) : digest_(GetDigest(algorithm)) {}

    Bytes Hash(std::initializer_list<ByteView> pieces) {
        Bytes hash(static_cast<size_t>(EVP_MD_get_size(digest_)));
        Hash(pieces, hash);
        return hash;
    }
    // Writes it over `hash`, which has its size and may be one of the pieces.
    void Hash(std::initializer_list<ByteView> pieces, Bytes& hash) {
        // Starting anew on the same context drops the state of the digest before.
        EVP_DigestInit_ex(context_.get(), digest_, nullptr);
        for (const ByteView piece : pieces)
            EVP_DigestUpdate(context_.get(), piece.data(), piece.size());
        // The output is written only after all pieces have been read, which is why it may overlap
        // one of them.
        EVP_DigestFinal_ex(context_.get(), hash.data(), nullptr);
    }

private:
    const EVP_MD* digest_;
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(),
                                                                     EVP_MD_CTX_free};
};

// The values are those that EVP_CipherInit_ex expects for its last parameter.
enum class Direction : int { DECRYPT = 0, ENCRYPT = 1 };

Bytes RunAes(Direction direction, ByteView key, ByteView vector, ByteView data) {
    // The length of the vector chooses the mode: 16 bytes or more mean CBC, fewer mean ECB, which
    // makes no use of a vector.
    const EVP_CIPHER* cipher = GetCipher(key.size(), vector.size() >= BLOCK_SIZE);
    if (!cipher)
        return {};
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    EVP_CipherInit_ex(context.get(), cipher, nullptr, key.data(), vector.data(),
                      static_cast<int>(direction));
    // With padding on, decryption would hold back the last block and expect padding in it. With it
    // off, whole blocks come out at once, so no final call is needed.
    EVP_CIPHER_CTX_set_padding(context.get(), 0);

    // The library counts in int.
    constexpr size_t STEP = size_t{1} << 30;
    // 40 bytes of data give 32. As STEP is a multiple of the block size too, each update writes as
    // much as it reads, and `start` fits both buffers. The context carries the chaining from one
    // step to the next.
    const size_t size = data.size() / BLOCK_SIZE * BLOCK_SIZE;
    Bytes result(size);
    for (size_t start = 0; start < size; start += STEP) {
        int written = 0;
        if (EVP_CipherUpdate(context.get(), result.data() + start, &written, data.data() + start,
                             static_cast<int>(std::min(STEP, size - start))) != 1)
            return {};
    }
    return result;
}

}  // namespace

Bytes Hash(HashAlgorithm algorithm, std::initializer_list<ByteView> pieces) {
    return Hasher(algorithm).Hash(pieces);
}

Bytes HashPassword(HashAlgorithm algorithm, ByteView salt, std::u16string_view password, int spins,
                   SpinOrder order, const StopCheck& isStopped) {
    constexpr int SPINS_PER_CHECK = 4096;
    Bytes units;
    // The password is hashed as UTF-16 with the low byte first, without a terminating zero: "A"
    // gives 0x41, 0x00.
    for (const char16_t unit : password) {
        units.push_back(static_cast<uint8_t>(unit));
        units.push_back(static_cast<uint8_t>(unit >> 8));
    }
    Hasher hasher(algorithm);
    Bytes hash = hasher.Hash({salt, units});
    for (int spin = 0; spin < spins; ++spin) {
        // Also asked before the first round, but not at all when there are no spins.
        if (spin % SPINS_PER_CHECK == 0 && isStopped && isStopped())
            return {};
        // The round number as four bytes, lowest first: 258 gives 2, 1, 0, 0. The order must not
        // depend on the machine, or the hash would not match.
        const uint8_t number[] = {static_cast<uint8_t>(spin), static_cast<uint8_t>(spin >> 8),
                                  static_cast<uint8_t>(spin >> 16),
                                  static_cast<uint8_t>(spin >> 24)};
        // The last hash is both a piece and the target, so a round needs no new memory.
        if (order == SpinOrder::NUMBER_FIRST)
            hasher.Hash({number, hash}, hash);
        else
            hasher.Hash({hash, number}, hash);
    }
    return hash;
}

Bytes DecryptAes(ByteView key, ByteView vector, ByteView data) {
    return RunAes(Direction::DECRYPT, key, vector, data);
}

Bytes EncryptAes(ByteView key, ByteView data) {
    const size_t whole = data.size() / BLOCK_SIZE * BLOCK_SIZE;
    Bytes encrypted = RunAes(Direction::ENCRYPT, key, {}, data.first(whole));
    // Encrypting the rest on its own gives the same as one run, since the blocks don't depend on
    // each other. 20 bytes become 32: one whole block, then 4 bytes with 12 zeros.
    if (whole < data.size()) {
        Bytes last(data.begin() + static_cast<ptrdiff_t>(whole), data.end());
        last.resize(BLOCK_SIZE);
        const Bytes block = RunAes(Direction::ENCRYPT, key, {}, last);
        encrypted.insert(encrypted.end(), block.begin(), block.end());
    }
    return encrypted;
}

Bytes MakeRandomBytes(size_t size) {
    Bytes bytes(size);
    if (RAND_bytes(bytes.data(), static_cast<int>(size)) != 1)
        return {};
    return bytes;
}

std::string EncodeBase64(ByteView bytes) {
    // EVP_EncodeBlock also writes a terminating zero, hence the extra byte, which the resize cuts
    // off again. 5 bytes need 8 characters, so 9 are reserved.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    const int size = EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(),
                                     static_cast<int>(bytes.size()));
    text.resize(static_cast<size_t>(size));
    return text;
}

Bytes DecodeBase64(std::string_view text) {
    constexpr size_t GROUP = 4;
    Bytes bytes(text.size() / GROUP * 3);
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()),
                                     static_cast<int>(text.size()));
    if (size <= 0)
        return {};
    // EVP_DecodeBlock counts the padding as decoded zeros. "QUI=" is reported as 3 bytes, of which
    // 2 remain.
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    bytes.resize(static_cast<size_t>(size) - padding);
    return bytes;
}

}  // namespace qro_filter_import_openxml

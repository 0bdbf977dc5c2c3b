#include "openxml/Crypto.h"

#include <openssl/evp.h>
#include <algorithm>
#include <memory>

#include "base/characters/Utf8.h"

namespace qro_filter_import_openxml {

namespace {

constexpr size_t BLOCK_SIZE = 16;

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

}  // namespace

Bytes Hash(HashAlgorithm algorithm, std::initializer_list<ByteView> pieces) {
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                          EVP_MD_CTX_free);
    Bytes digest(EVP_MAX_MD_SIZE);
    unsigned int size = 0;
    EVP_DigestInit_ex(context.get(), algorithm == HashAlgorithm::SHA1 ? EVP_sha1() : EVP_sha512(),
                      nullptr);
    for (const ByteView piece : pieces)
        EVP_DigestUpdate(context.get(), piece.data(), piece.size());
    EVP_DigestFinal_ex(context.get(), digest.data(), &size);
    digest.resize(size);
    return digest;
}

Bytes HashPassword(HashAlgorithm algorithm, ByteView salt, const std::string& password, int spins) {
    Bytes units;
    for (const char16_t unit : qro_base::ToUtf16(password)) {
        units.push_back(static_cast<uint8_t>(unit));
        units.push_back(static_cast<uint8_t>(unit >> 8));
    }
    Bytes hash = Hash(algorithm, {salt, units});
    for (int spin = 0; spin < spins; ++spin) {
        const uint8_t number[] = {static_cast<uint8_t>(spin), static_cast<uint8_t>(spin >> 8),
                                  static_cast<uint8_t>(spin >> 16),
                                  static_cast<uint8_t>(spin >> 24)};
        hash = Hash(algorithm, {number, hash});
    }
    return hash;
}

Bytes DecryptAes(ByteView key, ByteView vector, ByteView data) {
    const EVP_CIPHER* cipher = GetCipher(key.size(), vector.size() >= BLOCK_SIZE);
    if (!cipher)
        return {};
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    EVP_DecryptInit_ex(context.get(), cipher, nullptr, key.data(), vector.data());
    EVP_CIPHER_CTX_set_padding(context.get(), 0);

    // The library counts in int.
    constexpr size_t STEP = size_t{1} << 30;
    const size_t size = data.size() / BLOCK_SIZE * BLOCK_SIZE;
    Bytes plain(size);
    for (size_t start = 0; start < size; start += STEP) {
        int written = 0;
        if (EVP_DecryptUpdate(context.get(), plain.data() + start, &written, data.data() + start,
                              static_cast<int>(std::min(STEP, size - start))) != 1)
            return {};
    }
    return plain;
}

Bytes DecodeBase64(std::string_view text) {
    constexpr size_t GROUP = 4;
    Bytes bytes(text.size() / GROUP * 3);
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()),
                                     static_cast<int>(text.size()));
    if (size <= 0)
        return {};
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    bytes.resize(static_cast<size_t>(size) - padding);
    return bytes;
}

}  // namespace qro_filter_import_openxml

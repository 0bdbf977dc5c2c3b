#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace qro_filter_import_openxml {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

enum class HashAlgorithm { SHA1, SHA512 };

// The digest of the pieces, one behind the other.
Bytes Hash(HashAlgorithm algorithm, std::initializer_list<ByteView> pieces);
// The digest of a salted password in UTF-8, hashed again as often as it says to make guessing slow.
Bytes HashPassword(HashAlgorithm algorithm, ByteView salt, const std::string& password, int spins);

// Decrypts whole blocks of AES, and drops the rest. The key has 16, 24 or 32 bytes; the answer is
// empty for any other. Without an initialisation vector of 16 bytes, each block stands for itself.
Bytes DecryptAes(ByteView key, ByteView vector, ByteView data);

Bytes DecodeBase64(std::string_view text);

}  // namespace qro_filter_import_openxml

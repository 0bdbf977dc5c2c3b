#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace qro_filter_import_openxml {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

enum class HashAlgorithm { MD5, SHA1, SHA512 };

// The digest of the pieces, one behind the other.
Bytes Hash(HashAlgorithm algorithm, std::initializer_list<ByteView> pieces);

// More would keep the processor busy for minutes.
constexpr int MAXIMUM_SPINS = 10000000;
// What is hashed in each round: its number and the last hash, in one order or the other.
enum class SpinOrder { NUMBER_FIRST, HASH_FIRST };
// Asked now and then by what a file can make long.
using StopCheck = std::function<bool()>;
// The digest of a salted password, hashed again as often as it says to make guessing slow. Empty
// when it was stopped.
Bytes HashPassword(HashAlgorithm algorithm, ByteView salt, std::u16string_view password, int spins,
                   SpinOrder order = SpinOrder::NUMBER_FIRST, const StopCheck& isStopped = {});

// Decrypts whole blocks of AES, and drops the rest. The key has 16, 24 or 32 bytes; the answer is
// empty for any other. Without an initialisation vector of 16 bytes, each block stands for itself.
Bytes DecryptAes(ByteView key, ByteView vector, ByteView data);
// The same, the other way. Each block stands for itself, and the last one is filled up with zeros.
Bytes EncryptAes(ByteView key, ByteView data);

// Bytes that nobody can guess; empty when the system has none.
Bytes MakeRandomBytes(size_t size);

std::string EncodeBase64(ByteView bytes);
Bytes DecodeBase64(std::string_view text);

}  // namespace qro_filter_import_openxml

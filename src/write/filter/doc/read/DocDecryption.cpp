/*
 * Finds out how a DOC file is encrypted, checks the password and returns an object that decrypts
 * its streams, or null if the password or the method doesn't fit. Open chooses by the file's
 * header and by two version numbers at the start of the table stream. The XOR method compares a
 * key and a verifier made of the password; both RC4 methods derive a secret and test it on an
 * encrypted verifier and its hash. Keys depend on the position in a stream, so a stream has to be
 * passed whole, from its first byte.
 */
#include "write/filter/doc/read/DocDecryption.h"

#include <algorithm>
#include <array>
#include <bit>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/io/ByteReader.h"
#include "openxml/Crypto.h"
#include "openxml/Rc4.h"
#include "write/filter/doc/FIB.h"

namespace qro_write_filter {

namespace {

using qro_filter_import_openxml::Bytes;
using qro_filter_import_openxml::ByteView;
using qro_filter_import_openxml::Hash;
using qro_filter_import_openxml::HashAlgorithm;
using qro_filter_import_openxml::Rc4;

// Obfuscation: the bytes of the password, mixed with a key made of it, are laid over the stream.
class XorDecryption final : public DocDecryption {
public:
    // The password ends at its first zero byte or after 16 bytes, whichever comes first. password_
    // is set before the body runs, as MakeKey reads it.
    explicit XorDecryption(std::string_view password)
        : password_(password.substr(0, std::min(password.find('\0'), KEY_SIZE))) {
        constexpr std::array<uint8_t, 15> PADDING = {0xBB, 0xFF, 0xFF, 0xBA, 0xFF, 0xFF, 0xB9, 0x80,
                                                     0x00, 0xBE, 0x0F, 0x00, 0xBF, 0x0F, 0x00};
        const size_t length = password_.size();
        std::copy(password_.begin(), password_.end(), bytes_.begin());
        // The padding fills what the password leaves: 13 bytes behind a password of 3. After an
        // empty one all 15 are used, and the last byte stays zero until the key is mixed in.
        std::copy_n(PADDING.begin(), std::min(PADDING.size(), KEY_SIZE - length),
                    bytes_.begin() + static_cast<ptrdiff_t>(length));
        const uint16_t key = MakeKey();
        for (size_t i = 0; i < KEY_SIZE; ++i) {
            // Even places take the low byte of the key, odd ones the high byte. Turning left by 7
            // is the same as turning right by 1.
            const auto half = static_cast<uint8_t>(i % 2 == 0 ? key : key >> 8);
            bytes_[i] = std::rotl(static_cast<uint8_t>(bytes_[i] ^ half), 7);
        }
    }

    // The key is in the upper 16 bits, the verifier in the lower.
    bool IsPassword(uint32_t keyOfFile) const {
        return keyOfFile == (uint32_t{MakeKey()} << 16 | MakeVerifier());
    }

    void Decrypt(std::span<uint8_t> stream) const override {
        for (size_t i = 0; i < stream.size(); ++i) {
            const uint8_t key = bytes_[i % KEY_SIZE];
            // Zeros were left as they are, and so was what would have become one.
            if (stream[i] != 0 && stream[i] != key)
                stream[i] ^= key;
        }
    }

private:
    static constexpr size_t KEY_SIZE = 16;

    uint16_t MakeKey() const {
        if (password_.empty())
            return 0;
        constexpr uint16_t MIX = 0x1020;
        // Turns left by one bit and mixes if the bit that came round was set: 0x8000 becomes
        // 0x0001 and then 0x1021, 0xFFFF becomes 0xEFDF.
        const auto advance = [](uint16_t number) {
            const uint16_t turned = std::rotl(number, 1);
            return static_cast<uint16_t>(turned & 1 ? turned ^ MIX : turned);
        };
        uint16_t key = 0;
        uint16_t base = 0x8000;
        uint16_t end = 0xFFFF;
        // Goes from the last letter to the first. Each takes eight steps though only seven bits
        // count, since both numbers must also advance for the eighth. What end becomes depends on
        // the length alone.
        for (auto letter = password_.rbegin(); letter != password_.rend(); ++letter) {
            auto bits = static_cast<uint8_t>(*letter & 0x7F);
            for (int i = 0; i < 8; ++i, bits >>= 1) {
                base = advance(base);
                if (bits & 1)
                    key ^= base;
                end = advance(end);
            }
        }
        return key ^ end;
    }

    uint16_t MakeVerifier() const {
        if (password_.empty())
            return 0;
        constexpr int BITS = 15;
        uint32_t verifier = static_cast<uint32_t>(password_.size()) ^ 0xCE4B;
        // Turns each letter within 15 bits by its place, counted from 1. For "A", 0x41 becomes
        // 0x82, and with the start value 0xCE4A the verifier is 0xCEC8.
        for (size_t i = 0; i < password_.size(); ++i) {
            const uint32_t letter = static_cast<uint8_t>(password_[i]);
            const size_t shift = (i + 1) % BITS;
            verifier ^= (letter << shift | letter >> (BITS - shift)) & 0x7FFF;
        }
        return static_cast<uint16_t>(verifier);
    }

    std::string password_;
    std::array<uint8_t, KEY_SIZE> bytes_ = {};
};

// RC4 with a new key for each block of a stream, which is hashed from a secret and the block's
// number. What the secret is, and how much of the hash is used, depends on the file's age.
class Rc4Decryption final : public DocDecryption {
public:
    Rc4Decryption(HashAlgorithm algorithm, Bytes secret, size_t hashedKeySize, size_t keySize)
        : algorithm_(algorithm),
          secret_(std::move(secret)),
          hashedKeySize_(hashedKeySize),
          keySize_(keySize) {}

    // The file has some random bytes and their hash, both encrypted as one.
    bool IsPassword(ByteView encryptedVerifier, ByteView encryptedHash) const {
        Bytes verifier(encryptedVerifier.begin(), encryptedVerifier.end());
        Bytes hash(encryptedHash.begin(), encryptedHash.end());
        // One cipher for both, in this order, as the hash continues the key stream where the
        // verifier ended.
        Rc4 cipher = MakeCipher(0);
        cipher.Apply(verifier);
        cipher.Apply(hash);
        return hash == Hash(algorithm_, {verifier});
    }

    void Decrypt(std::span<uint8_t> stream) const override {
        constexpr size_t BLOCK_SIZE = 512;
        // The number of the block is part of its key, so it counts from the start of the stream.
        // The last block may be shorter than 512 bytes.
        for (uint32_t block = 0; !stream.empty(); ++block) {
            const size_t size = std::min(BLOCK_SIZE, stream.size());
            MakeCipher(block).Apply(stream.first(size));
            stream = stream.subspan(size);
        }
    }

private:
    Rc4 MakeCipher(uint32_t block) const {
        const uint8_t number[] = {static_cast<uint8_t>(block), static_cast<uint8_t>(block >> 8),
                                  static_cast<uint8_t>(block >> 16),
                                  static_cast<uint8_t>(block >> 24)};
        // The secret comes first, then the number with its lowest byte in front. The hash is cut
        // before it is extended: with sizes 5 and 16, five bytes of it are followed by eleven
        // zeros. A single resize to 16 would keep bytes of the hash there.
        Bytes key = Hash(algorithm_, {secret_, number});
        key.resize(hashedKeySize_);
        key.resize(keySize_);
        return Rc4(key);
    }

    HashAlgorithm algorithm_;
    Bytes secret_;
    size_t hashedKeySize_;  // the rest of the key is zero
    size_t keySize_;
};

constexpr size_t SALT_SIZE = 16;
constexpr size_t VERIFIER_SIZE = 16;
constexpr size_t MD5_SIZE = 16;
constexpr size_t SHA1_SIZE = 20;
constexpr size_t LONGEST_KEY = 16;
// Exports of strong cryptography were forbidden once.
constexpr size_t SHORT_KEY = 5;

// The reader stands behind the version numbers. Five bytes of the password's hash and the salt,
// repeated 16 times, make 336 bytes, whose hash is cut to five bytes for the secret.
std::unique_ptr<DocDecryption> OpenRc4(qro_base::ByteReader in, ByteView password) {
    const ByteView salt = in.ReadBytes(SALT_SIZE);
    const ByteView verifier = in.ReadBytes(VERIFIER_SIZE);
    const ByteView verifierHash = in.ReadBytes(MD5_SIZE);
    if (!in.IsIntact())
        return nullptr;

    constexpr int REPETITIONS = 16;
    const Bytes passwordHash = Hash(HashAlgorithm::MD5, {password});
    Bytes pieces;
    for (int i = 0; i < REPETITIONS; ++i) {
        pieces.insert(pieces.end(), passwordHash.begin(), passwordHash.begin() + SHORT_KEY);
        pieces.insert(pieces.end(), salt.begin(), salt.end());
    }
    Bytes secret = Hash(HashAlgorithm::MD5, {pieces});
    secret.resize(SHORT_KEY);
    auto decryption =
        std::make_unique<Rc4Decryption>(HashAlgorithm::MD5, std::move(secret), MD5_SIZE, MD5_SIZE);
    return decryption->IsPassword(verifier, verifierHash) ? std::move(decryption) : nullptr;
}

std::unique_ptr<DocDecryption> OpenCryptoApi(qro_base::ByteReader in, ByteView password) {
    constexpr size_t KEY_SIZE = 16;  // where it stands in the header
    in.ReadUInt32();                 // flags, which the header repeats
    const uint32_t headerSize = in.ReadUInt32();
    // The header is read as a part of its own, so fields that aren't needed here can be left
    // unread and the salt is still found behind it.
    qro_base::ByteReader header = in.ReadPart(headerSize);
    header.Skip(KEY_SIZE);
    const uint32_t keyBits = header.ReadUInt32();
    // A size of 0 stands for 40 bits, which are 5 bytes; 128 bits are 16.
    const size_t keySize = keyBits == 0 ? SHORT_KEY : keyBits / 8;
    const uint32_t saltSize = in.ReadUInt32();
    const ByteView salt = in.ReadBytes(saltSize);
    const ByteView verifier = in.ReadBytes(VERIFIER_SIZE);
    const uint32_t hashSize = in.ReadUInt32();
    const ByteView verifierHash = in.ReadBytes(SHA1_SIZE);
    // Checked after all reads and before anything is used: key sizes outside 5 to 16 bytes and
    // other lengths of salt or hash are refused.
    if (!header.IsIntact() || !in.IsIntact() || saltSize != SALT_SIZE || hashSize != SHA1_SIZE ||
        keySize < SHORT_KEY || keySize > LONGEST_KEY)
        return nullptr;

    // A key of 5 bytes is filled up with zeros to 16, while longer ones keep their size.
    auto decryption = std::make_unique<Rc4Decryption>(
        HashAlgorithm::SHA1, Hash(HashAlgorithm::SHA1, {salt, password}), keySize,
        keySize == SHORT_KEY ? LONGEST_KEY : keySize);
    return decryption->IsPassword(verifier, verifierHash) ? std::move(decryption) : nullptr;
}

// RC4 hashes the password as UTF-16 with the low byte first, so "A" gives 0x41, 0x00.
Bytes ToUnits(const std::string& password) {
    Bytes units;
    for (const char16_t unit : qro_base::ToUtf16(password)) {
        units.push_back(static_cast<uint8_t>(unit));
        units.push_back(static_cast<uint8_t>(unit >> 8));
    }
    return units;
}

}  // namespace

std::unique_ptr<DocDecryption> DocDecryption::Open(const FIB& fib,
                                                   std::span<const uint8_t> tableStream,
                                                   const std::string& password) {
    if (fib.IsObfuscated()) {
        auto decryption = std::make_unique<XorDecryption>(password);
        return decryption->IsPassword(fib.GetKey()) ? std::move(decryption) : nullptr;
    }
    // Both functions get a copy of this reader, already past the two version numbers.
    qro_base::ByteReader in(tableStream);
    const int major = in.ReadUInt16();
    const int minor = in.ReadUInt16();
    if (major == 1 && minor == 1)
        return OpenRc4(in, ToUnits(password));
    if (major >= 2 && minor == 2)
        return OpenCryptoApi(in, ToUnits(password));
    return nullptr;
}

// The first bytes aren't encrypted, yet they count for the position of the key. So the whole
// stream is decrypted and its start put back afterwards. A stream shorter than that comes out
// unchanged.
void DocDecryption::DecryptMainStream(std::span<uint8_t> stream) const {
    std::array<uint8_t, FIB::CLEAR_SIZE> start;
    const size_t size = std::min(start.size(), stream.size());
    std::copy_n(stream.begin(), size, start.begin());
    Decrypt(stream);
    std::copy_n(start.begin(), size, stream.begin());
}

}  // namespace qro_write_filter

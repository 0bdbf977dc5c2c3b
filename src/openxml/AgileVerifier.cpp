#include "openxml/AgileVerifier.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLAttribute.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLSourceHandler.h"

namespace qro_filter_import_openxml {

namespace {

constexpr size_t BLOCK_SIZE = 16;
constexpr size_t SEGMENT_SIZE = 4096;

// The format's numbers for what a key is made for.
constexpr uint8_t VERIFIER_PURPOSE[] = {0xFE, 0xA7, 0xD2, 0x76, 0x3B, 0x4B, 0x9E, 0x79};
constexpr uint8_t VERIFIER_HASH_PURPOSE[] = {0xD7, 0xAA, 0x0F, 0x6D, 0x30, 0x61, 0x34, 0x4E};
constexpr uint8_t KEY_PURPOSE[] = {0x14, 0x6E, 0x0B, 0xE7, 0xAB, 0xAC, 0xD0, 0xD6};

// Cuts the bytes to a size, or fills them up to it.
Bytes FitTo(size_t size, Bytes bytes) {
    bytes.resize(size, 0x36);
    return bytes;
}

}  // namespace

class AgileVerifier::Description final : public qro_xml::XMLSourceHandler {
public:
    Description(qro_xml::XMLSource& source, AgileVerifier& verifier)
        : XMLSourceHandler(source), verifier_(verifier) {}

    void StartTag(std::u16string&, std::u16string& localName,
                  qro_xml::XMLAttributes& attributes) override {
        if (localName == u"keyData") {
            verifier_.packageSalt_ = GetBytes(attributes, u"saltValue");
        } else if (localName == u"encryptedKey" && !hasPassword_) {
            // A key for the owner of a certificate may follow; it has no such number.
            const std::u16string spins = GetText(attributes, u"spinCount");
            hasPassword_ = !spins.empty();
            const std::u16string hash = GetText(attributes, u"hashAlgorithm");
            const bool isSha512 = hash == u"SHA512";
            const int keyBits = qro_base::atoi_utf16(GetText(attributes, u"keyBits").c_str());
            const bool isUnderstood = (isSha512 || hash == u"SHA1" || hash == u"SHA-1") &&
                                      GetText(attributes, u"cipherAlgorithm") == u"AES" &&
                                      (keyBits == 128 || keyBits == 192 || keyBits == 256);
            verifier_.hashAlgorithm_ = isSha512 ? HashAlgorithm::SHA512 : HashAlgorithm::SHA1;
            verifier_.keySize_ = isUnderstood ? static_cast<size_t>(keyBits) / 8 : 0;
            verifier_.spins_ = qro_base::atoi_utf16(spins.c_str());
            verifier_.passwordSalt_ = GetBytes(attributes, u"saltValue");
            verifier_.encryptedVerifier_ = GetBytes(attributes, u"encryptedVerifierHashInput");
            verifier_.encryptedVerifierHash_ = GetBytes(attributes, u"encryptedVerifierHashValue");
            verifier_.encryptedKey_ = GetBytes(attributes, u"encryptedKeyValue");
        }
    }
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}

private:
    static std::u16string GetText(const qro_xml::XMLAttributes& attributes,
                                  std::u16string_view name) {
        for (const qro_xml::XMLAttribute* attribute : attributes) {
            if (attribute->localName == name)
                return attribute->value;
        }
        return {};
    }
    static Bytes GetBytes(const qro_xml::XMLAttributes& attributes, std::u16string_view name) {
        return DecodeBase64(qro_base::ToUtf8(GetText(attributes, name)));
    }

    AgileVerifier& verifier_;
    bool hasPassword_ = false;
};

AgileVerifier::AgileVerifier(ByteView description) {
    qro_xml::XMLSource source(new qro_base::MemoryInputStream(
        reinterpret_cast<const char*>(description.data()), description.size()));
    Description(source, *this).Handle();
}

Bytes AgileVerifier::DecryptValue(ByteView passwordHash, ByteView purpose, ByteView value) const {
    const Bytes key = FitTo(keySize_, Hash(hashAlgorithm_, {passwordHash, purpose}));
    return DecryptAes(key, FitTo(BLOCK_SIZE, passwordSalt_), value);
}

bool AgileVerifier::Verify(const std::string& password, const StopCheck& isStopped) {
    if (keySize_ == 0 || spins_ > MAXIMUM_SPINS)
        return false;
    const Bytes hash = HashPassword(hashAlgorithm_, passwordSalt_, qro_base::ToUtf16(password),
                                    spins_, SpinOrder::NUMBER_FIRST, isStopped);
    if (hash.empty())
        return false;
    const Bytes verifier =
        FitTo(BLOCK_SIZE, DecryptValue(hash, VERIFIER_PURPOSE, encryptedVerifier_));
    const Bytes expected = Hash(hashAlgorithm_, {verifier});
    const Bytes found = DecryptValue(hash, VERIFIER_HASH_PURPOSE, encryptedVerifierHash_);
    if (found.size() < expected.size() ||
        !std::equal(expected.begin(), expected.end(), found.begin()))
        return false;
    key_ = FitTo(keySize_, DecryptValue(hash, KEY_PURPOSE, encryptedKey_));
    return true;
}

Bytes AgileVerifier::Decrypt(ByteView package) {
    Bytes plain;
    plain.reserve(package.size());
    for (size_t start = 0; start < package.size(); start += SEGMENT_SIZE) {
        const size_t number = start / SEGMENT_SIZE;
        const uint8_t numberBytes[] = {
            static_cast<uint8_t>(number), static_cast<uint8_t>(number >> 8),
            static_cast<uint8_t>(number >> 16), static_cast<uint8_t>(number >> 24)};
        const Bytes vector = FitTo(BLOCK_SIZE, Hash(hashAlgorithm_, {packageSalt_, numberBytes}));
        const Bytes segment = DecryptAes(
            key_, vector, package.subspan(start, std::min(SEGMENT_SIZE, package.size() - start)));
        plain.insert(plain.end(), segment.begin(), segment.end());
    }
    return plain;
}

}  // namespace qro_filter_import_openxml

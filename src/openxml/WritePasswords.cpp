/*
 * Hashes and checks the password that guards a document against changes. CreatePasswordHash makes
 * a fresh salt and gives salt and hash as Base64 text; CompareWritePassword decodes such text and
 * hashes the entered password in the same way. Both have to use the same spin order, or no stored
 * hash would match.
 */
#include "openxml/EncryptedOpenXMLManager.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "openxml/Crypto.h"

namespace qro_filter_import_openxml {

namespace {

enum ALGORITHM : int { SHA_1 = 4, SHA_512 = 14 };

// Takes a long, so that a count is checked before it is narrowed to int.
bool IsValidSpinCount(long spinCount) {
    return spinCount >= 0 && spinCount <= MAXIMUM_SPINS;
}

// Some programs leave out the padding.
Bytes DecodeText(const std::u16string& text) {
    std::string padded = qro_base::ToUtf8(text);
    // Rounds the length up to a multiple of 4: 22 characters get two "=", while 24 stay as they
    // are.
    padded.resize((padded.size() + 3) / 4 * 4, '=');
    return DecodeBase64(padded);
}

}  // namespace

// Returns 0 on success, 4 for an algorithm other than SHA_1 and 5 for a spin count out of range.
// Salt and hash are appended to what the strings hold, and errors leave them untouched.
int EncryptedOpenXMLManager::CreatePasswordHash(const std::u16string& password, int algorithm,
                                                int spinCount, std::u16string& salt,
                                                std::u16string& hash) {
    constexpr size_t SALT_SIZE = 16;
    if (algorithm != SHA_1)
        return 4;
    if (!IsValidSpinCount(spinCount))
        return 5;
    const Bytes newSalt = MakeRandomBytes(SALT_SIZE);
    salt += qro_base::ToUtf16(EncodeBase64(newSalt));
    hash += qro_base::ToUtf16(EncodeBase64(
        HashPassword(HashAlgorithm::SHA1, newSalt, password, spinCount, SpinOrder::HASH_FIRST)));
    return 0;
}

bool EncryptedOpenXMLManager::CompareWritePassword(const std::u16string& password, int algorithm,
                                                   long spinCount, const std::u16string& salt,
                                                   const std::u16string& hash) {
    if ((algorithm != SHA_1 && algorithm != SHA_512) || !IsValidSpinCount(spinCount))
        return false;
    const Bytes expected = DecodeText(hash);
    const auto matches = [&](ByteView usedSalt) {
        const Bytes digest =
            HashPassword(algorithm == SHA_1 ? HashAlgorithm::SHA1 : HashAlgorithm::SHA512, usedSalt,
                         password, static_cast<int>(spinCount), SpinOrder::HASH_FIRST);
        // The length is checked first, so that a stored hash that is too short fails instead of
        // being read past its end. Bytes beyond the digest are ignored.
        return expected.size() >= digest.size() &&
               std::equal(digest.begin(), digest.end(), expected.begin());
    };
    const Bytes storedSalt = DecodeText(salt);
    // Older files were hashed without a salt that begins with a zero.
    return matches(storedSalt) || (!storedSalt.empty() && storedSalt[0] == 0 && matches({}));
}

}  // namespace qro_filter_import_openxml

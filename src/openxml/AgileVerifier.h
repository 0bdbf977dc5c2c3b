#pragma once

#include "openxml/Verifier.h"

namespace qro_filter_import_openxml {

// The newer way: AES in chained blocks, with a description in XML.
class AgileVerifier final : public Verifier {
public:
    // The description behind its version numbers.
    explicit AgileVerifier(ByteView description);

    bool Verify(const std::string& password, const StopCheck& isStopped) override;
    Bytes Decrypt(ByteView package) override;

private:
    class Description;

    // A piece of the description, decrypted with a key for its purpose.
    Bytes DecryptValue(ByteView passwordHash, ByteView purpose, ByteView value) const;

    HashAlgorithm hashAlgorithm_ = HashAlgorithm::SHA1;
    size_t keySize_ = 0;  // in bytes; 0 for a description that isn't understood
    int spins_ = 0;
    Bytes packageSalt_;
    Bytes passwordSalt_;
    Bytes encryptedVerifier_;
    Bytes encryptedVerifierHash_;
    Bytes encryptedKey_;
    Bytes key_;  // of the package
};

}  // namespace qro_filter_import_openxml

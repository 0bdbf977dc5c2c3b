#pragma once

#include "openxml/Verifier.h"

namespace qro_filter_import_openxml {

// The older way: AES in single blocks, with a description of fixed layout. New packages are
// encrypted with it.
class StandardVerifier final : public Verifier {
public:
    // The description behind its version numbers.
    explicit StandardVerifier(ByteView description);

    bool Verify(const std::string& password, const StopCheck& isStopped) override;
    Bytes Decrypt(ByteView package) override { return DecryptAes(key_, {}, package); }

    // For a new package.
    StandardVerifier() = default;
    // Makes a key from the password, in UTF-8. False when the system has no random numbers.
    bool MakeEncryptInfo(const std::string& password);
    // The description, with its version numbers.
    Bytes WriteEncrytionInfo() const;
    // Encrypts whole blocks, and fills up the last one.
    Bytes Encrypt(ByteView package) const { return EncryptAes(key_, package); }

private:
    Bytes MakeKey(const std::string& password) const;

    size_t keySize_ = 0;  // in bytes; 0 for a description that isn't understood
    Bytes salt_;
    Bytes encryptedVerifier_;
    Bytes encryptedVerifierHash_;
    Bytes key_;
};

}  // namespace qro_filter_import_openxml

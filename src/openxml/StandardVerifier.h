#pragma once

#include "openxml/Verifier.h"

namespace qro_filter_import_openxml {

// The older way: AES in single blocks, with a description of fixed layout.
class StandardVerifier final : public Verifier {
public:
    // The description behind its version numbers.
    explicit StandardVerifier(ByteView description);

    bool Verify(const std::string& password) override;
    Bytes Decrypt(ByteView package) override { return DecryptAes(key_, {}, package); }

private:
    size_t keySize_ = 0;  // in bytes; 0 for a description that isn't understood
    Bytes salt_;
    Bytes encryptedVerifier_;
    Bytes encryptedVerifierHash_;
    Bytes key_;
};

}  // namespace qro_filter_import_openxml

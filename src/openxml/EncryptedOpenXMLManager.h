#pragma once

#include <memory>
#include <string>

#include "base/NonCopyable.h"
#include "base/io/Binary.h"

namespace qro_olefs {
class OleFileSystem;
class OleSource;
}  // namespace qro_olefs

namespace qro_filter_import_openxml {

class Verifier;

// Opens a package that is encrypted with a password: a compound file with the encrypted package and
// a description of how it is encrypted.
class EncryptedOpenXMLManager : public qro_base::NonCopyable {
public:
    EncryptedOpenXMLManager();
    ~EncryptedOpenXMLManager() override;

    // Opens the file; false when it is anything else.
    bool IsEncrypted(const char* path);
    // Whether this is the password, in UTF-8. Only then the package can be decrypted.
    bool Verify(const std::string& password);
    // The package; the caller owns it. Null when it can't be decrypted.
    qro_base::Binary* Decrypt();

private:
    std::unique_ptr<qro_olefs::OleSource> source_;
    std::unique_ptr<qro_olefs::OleFileSystem> compoundFile_;
    std::unique_ptr<Verifier> verifier_;  // once a password has been verified
};

}  // namespace qro_filter_import_openxml

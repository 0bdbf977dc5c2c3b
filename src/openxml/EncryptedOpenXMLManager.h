#pragma once

#include <functional>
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

// Opens and makes packages that are encrypted with a password: a compound file with the encrypted
// package and a description of how it is encrypted. Also knows the passwords that only keep a
// document from being changed.
class EncryptedOpenXMLManager : public qro_base::NonCopyable {
public:
    EncryptedOpenXMLManager();
    ~EncryptedOpenXMLManager() override;

    // Opens the file; false when it is anything else.
    bool IsEncrypted(const char* path);
    // Whether this is the password, in UTF-8. Only then the package can be decrypted. The
    // check may take long, and asks whether to stop; then the answer is no.
    bool Verify(const std::string& password, const std::function<bool()>& isStopped = {});
    // The package; the caller owns it. Null when it can't be decrypted.
    qro_base::Binary* Decrypt();

    // Writes the package into a new file at the target path, encrypted with the password in UTF-8.
    // False when that fails, or when a path or the password is empty; what is left at the target
    // is of no use then.
    bool Encrypt(const std::string& target, const std::string& package,
                 const std::string& password);

    // A write-protection password is kept as a salted hash. The algorithms are 4 for SHA-1 and 14
    // for SHA-512; salt and hash are in Base64.

    // Makes a new salt and appends both. Answers 0, or 4 for an algorithm other than SHA-1 and 5
    // for a spin count out of range.
    static int CreatePasswordHash(const std::u16string& password, int algorithm, int spinCount,
                                  std::u16string& salt, std::u16string& hash);
    static bool CompareWritePassword(const std::u16string& password, int algorithm, long spinCount,
                                     const std::u16string& salt, const std::u16string& hash);

private:
    std::unique_ptr<qro_olefs::OleSource> source_;
    std::unique_ptr<qro_olefs::OleFileSystem> compoundFile_;
    std::unique_ptr<Verifier> verifier_;  // once a password has been verified
};

}  // namespace qro_filter_import_openxml

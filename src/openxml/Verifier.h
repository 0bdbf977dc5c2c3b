#pragma once

#include <string>

#include "base/NonCopyable.h"
#include "openxml/Crypto.h"

namespace qro_filter_import_openxml {

// One way to encrypt a package, as the package describes it.
class Verifier : public qro_base::NonCopyable {
public:
    // Whether this is the password, in UTF-8. Keeps the key then. It isn't when the
    // check was stopped.
    virtual bool Verify(const std::string& password, const StopCheck& isStopped) = 0;
    // Decrypts the whole package, padding included.
    virtual Bytes Decrypt(ByteView package) = 0;
};

}  // namespace qro_filter_import_openxml

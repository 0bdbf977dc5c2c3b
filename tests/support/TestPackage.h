/*
 * Writes the given parts into a zip file in a temporary folder and then opens that file for
 * reading, so a test gets a real package and not a mock.
 */
#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/zip/ZipEntryOutputStream.h"
#include "base/zip/ZipFile.h"
#include "support/TemporaryFolder.h"

namespace test_support {

// A package with these parts, by name, in a folder that goes away with it.
class TestPackage {
public:
    using Parts = std::map<std::string, std::string>;

    explicit TestPackage(const Parts& parts) : path_(folder_.GetPath("package.docx")) {
        qro_base::ZipEntryOutputStream out(path_.c_str());
        for (const auto& [name, content] : parts) {
            qro_base::ZipEntry entry(name.c_str());
            out.PutNextEntry(entry);
            out.Write(content.data(), content.size());
            out.CloseEntry();
        }
        // The archive must be complete on disk before ZipFile opens it.
        out.Close();
        package_ = std::make_unique<qro_base::ZipFile>(path_.c_str(), true);
    }

    qro_base::ZipFile& Get() const { return *package_; }
    const std::string& GetPath() const { return path_; }

private:
    // Declared first: path_ is made from it, and package_ is destroyed before the folder.
    TemporaryFolder folder_;
    std::string path_;
    std::unique_ptr<qro_base::ZipFile> package_;
};

}  // namespace test_support

/*
 * Ties a compound file to a path on disk; each call makes a new stream for that path, which the
 * caller has to delete.
 */
#pragma once

#include <string>
#include <utility>

#include "base/io/FileInputStream.h"
#include "base/io/FileOutputStream.h"
#include "olefs/OleSource.h"

namespace qro_olefs {

class FileOleSource final : public OleSource {
public:
    explicit FileOleSource(std::string path) : path_(std::move(path)) {}

    qro_base::FileInputStream* CreateInputStream() override {
        return new qro_base::FileInputStream(path_, false);
    }
    qro_base::FileOutputStream* CreateOutputStream() override {
        return new qro_base::FileOutputStream(path_, "w");
    }

private:
    std::string path_;
};

}  // namespace qro_olefs

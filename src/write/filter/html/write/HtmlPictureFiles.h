#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/io/FileReplacement.h"
#include "ctrl/IBitmapBuilder.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Image;
}

namespace qro_write_filter {

class HtmlWriter;

// Writes the pictures of a page into files beside it. Those of an older page have the same names,
// so the new ones wait beside them until the page is complete.
class HtmlPictureFiles {
public:
    // The path is that of the page. All belong to the caller; the builder may be null.
    HtmlPictureFiles(qro_filter::DocumentSession& session, qro_filter::IBitmapBuilder* builder,
                     const std::string& path);
    HtmlPictureFiles(const HtmlPictureFiles&) = delete;
    HtmlPictureFiles& operator=(const HtmlPictureFiles&) = delete;
    // Nothing is written for a shape that can't be seen. False when a file can't be written.
    bool Write(const qro_write::ShapeNode& anchor, HtmlWriter& html);
    // Gives the pictures their names, just before the page gets its own. False when one can't have
    // it; all are as they were then.
    bool Publish();
    // The page couldn't follow.
    void TakeBack();
    // The page is there: removes the pictures that an older one had besides.
    void RemoveOthers() const;

private:
    // The picture as it is stored, if it shows as it is; else null.
    static const qro_drawing::Image* FindPlainPicture(qro_drawing::Shape& shape,
                                                      const qro_write::Document& document);
    std::string MakePath(int number) const;
    bool WriteFile(const std::string& path, const qro_drawing::Image& picture);

    qro_filter::DocumentSession& session_;
    qro_filter::IBitmapBuilder* const builder_;
    const bool isCopy_;
    std::string folder_;  // with its slash
    std::string prefix_;  // of the names in it
    int count_ = 0;
    std::vector<std::unique_ptr<qro_base::FileReplacement>> waiting_;
};

}  // namespace qro_write_filter

#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/io/FileReplacement.h"
#include "ctrl/IBitmapBuilder.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Image;
}

namespace qro_write_filter {

class HtmlWriter;

// Writes the pictures of a page into files beside it. An older page keeps its own until the new one
// has taken its place, so a picture gets the name of another one only when it is the same.
class HtmlPictureFiles {
public:
    // The path is that of the page. All belong to the caller; the builder may be null. A page
    // without a folder holds its pictures itself.
    HtmlPictureFiles(qro_filter::DocumentSession& session, qro_filter::IBitmapBuilder* builder,
                     const std::string& path, bool areInPage);
    HtmlPictureFiles(const HtmlPictureFiles&) = delete;
    HtmlPictureFiles& operator=(const HtmlPictureFiles&) = delete;
    // Removes the new pictures again, unless the page has followed.
    ~HtmlPictureFiles();
    // Nothing is written for a shape that can't be seen. A picture that couldn't be read keeps the
    // address that a page gave it. False when a file can't be written.
    bool Write(const qro_write::ShapeNode& anchor, HtmlWriter& html);
    // Gives the pictures their names, just before the page gets its own. False when one can't have
    // it.
    bool Publish();
    // The page is there: the pictures stay, and those that only the older page showed go.
    void Settle();

private:
    // The picture as it is stored, if it shows as it is; else null.
    static const qro_drawing::Image* FindPlainPicture(qro_drawing::Shape& shape,
                                                      const qro_write::Document& document);
    std::string MakePath(int number) const;
    // Its address for the page; empty when it can't be written.
    std::string WritePicture(const qro_drawing::Image& picture);
    // Answers the number of the file; 0 when it can't be written.
    int WriteFile(const qro_drawing::Image& picture);
    // Whether the file is there and holds this picture.
    bool IsSame(int number, const qro_drawing::Image& picture) const;
    // Pictures that couldn't be read keep their files, and no new one takes their names.
    void KeepNamedFiles();
    // Of a picture of this page, by its address; 0 for any other address.
    int ReadNumber(std::string_view address) const;
    // The numbers of the pictures that the page shows which is there.
    std::set<int> ReadOldNumbers() const;

    qro_filter::DocumentSession& session_;
    qro_filter::IBitmapBuilder* const builder_;
    const bool isCopy_;
    const bool areInPage_;
    const std::string page_;
    std::string folder_;  // with its slash
    std::string prefix_;  // of the names in it
    int count_ = 0;
    int lastFree_ = 0;       // the last number that no file had
    std::set<int> numbers_;  // of the files that the page names
    std::set<int> oldNumbers_;
    struct NewFile {
        std::string path;
        std::unique_ptr<qro_base::FileReplacement> file;
        bool isPublished = false;
    };
    std::vector<NewFile> files_;
};

}  // namespace qro_write_filter

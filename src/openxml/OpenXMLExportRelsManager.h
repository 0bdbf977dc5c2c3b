#pragma once

#include <map>
#include <string>
#include <utility>

#include "base/NonCopyable.h"
#include "common/OleProgId.h"
#include "openxml/OpenXMLExportFiles.h"

namespace qro_filter_import_openxml {

// The relationships that one part takes while it is written. A relationship is known by a number,
// from 1; in the part it stands as "rId" and the number.
class OpenXMLExportRelsManager : public qro_base::NonCopyable {
public:
    // The files outlive the manager.
    explicit OpenXMLExportRelsManager(OpenXMLExportFiles& files) : files_(files) {}

    // Numbers from their keys, as the relationships part lists them.
    using Table = std::map<int, int>;
    // Targets from their numbers.
    using Targets = std::map<int, std::string>;

    int GetLastNumber() const { return lastNumber_; }
    int TakeNumber() { return ++lastNumber_; }

    // The number of a picture, by the index of its ImageFormat in the drawing's pool. Shown twice,
    // it keeps its number.
    int AddImage(int imageFormat) { return Add(images_, imageFormat); }
    // The same for the drawing that a picture was made from, by its index in the image manager.
    int AddDrawing(int image) { return Add(drawings_, image); }
    // The same for what the crop of an ImageFormat leaves of its picture, as a picture of its own.
    int AddCroppedImage(int imageFormat) { return Add(croppedImages_, imageFormat); }
    // The same for a chart, by the id of its shape. 0 when the chart can't be saved: something else
    // has to stand in its place.
    int AddChart(int shapeId);

    // The number of an address outside of the package.
    enum class AddressKind { HYPERLINK, PICTURE, TEMPLATE, SUB_DOCUMENT, INSERTED_FILE };
    using Address = std::pair<AddressKind, std::u16string>;
    int AddAddress(AddressKind kind, const std::u16string& address) {
        return Add(addresses_, Address(kind, address));
    }

    // Names the file of an embedded object for the number taken last. Answers the target, which
    // begins with "embeddings/".
    std::string AddOleRelation(qro_common::OLE_PROG_ID::Enum kind);

    // The number of a file that stands in the text.
    int AddInsertedFile(const std::string& target) {
        insertedFiles_.emplace(TakeNumber(), target);
        return lastNumber_;
    }

    const Table& GetImages() const { return images_; }
    const Table& GetDrawings() const { return drawings_; }
    const Table& GetCroppedImages() const { return croppedImages_; }
    const Table& GetCharts() const { return charts_; }
    const std::map<Address, int>& GetAddresses() const { return addresses_; }
    const Targets& GetPackages() const { return packages_; }
    const Targets& GetOleObjects() const { return oleObjects_; }
    const Targets& GetInsertedFiles() const { return insertedFiles_; }

private:
    template <typename Key>
    int Add(std::map<Key, int>& table, const Key& key) {
        const auto [entry, added] = table.try_emplace(key, 0);
        if (added)
            entry->second = TakeNumber();
        return entry->second;
    }

    OpenXMLExportFiles& files_;
    int lastNumber_ = 0;
    Table images_;
    Table drawings_;
    Table croppedImages_;
    Table charts_;
    std::map<Address, int> addresses_;
    Targets packages_;
    Targets oleObjects_;
    Targets insertedFiles_;
};

}  // namespace qro_filter_import_openxml

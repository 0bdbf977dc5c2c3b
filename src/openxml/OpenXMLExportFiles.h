#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace qro_filter_import_openxml {

// The files of a new package that its parts have in common.
struct OpenXMLExportFiles {
    struct Chart {
        int number;        // in the name of its part
        std::string path;  // of a file with the part; empty when the chart can't be saved
    };

    // The last numbers in the names of files, so that each gets a name of its own.
    int lastImage = 0;
    int lastChart = 0;
    int lastPackage = 0;         // embedded packages, and the workbooks of charts
    int lastLegacyDocument = 0;  // embedded files of the 97-2003 formats
    int lastOleObject = 0;

    // Below "media/", by the indices of the pictures in the image manager.
    std::map<int, std::string> imageNames;
    // The same indices in the order of first use.
    std::vector<int> images;
    // Pictures that were cut for a file, below "media/", by the indices of their ImageFormats.
    std::map<int, std::string> croppedImageNames;
    // By the ids of their shapes.
    std::map<int, Chart> charts;
    // Writes the part of a chart and answers the path; null where no charts are kept.
    std::function<std::string(int shapeId, int chartNumber)> writeChart;
};

}  // namespace qro_filter_import_openxml

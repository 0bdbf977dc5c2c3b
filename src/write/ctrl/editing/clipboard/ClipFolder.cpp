#include "write/ctrl/editing/clipboard/ClipFolder.h"

#include <zlib.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string_view>
#include <vector>

#include "base/environment/Environment.h"

namespace qro_write_ctrl {

namespace {

constexpr std::string_view DOCUMENT_PREFIX = "clip_";
constexpr std::string_view DOCUMENT_SUFFIX = ".docx";
constexpr std::string_view CELLS_SUFFIX = "_cells.docx";
constexpr std::string_view WAITING_SUFFIX = ".last";

bool isDocumentName(std::string_view name) {
    if (!name.starts_with(DOCUMENT_PREFIX) || !name.ends_with(DOCUMENT_SUFFIX))
        return false;
    name.remove_prefix(DOCUMENT_PREFIX.size());
    name.remove_suffix(name.ends_with(CELLS_SUFFIX) ? CELLS_SUFFIX.size() : DOCUMENT_SUFFIX.size());
    return std::ranges::all_of(name, [](char c) { return c >= '0' && c <= '9'; });
}

bool isWaitingName(std::string_view name) {
    return name.starts_with(DOCUMENT_PREFIX) && name.ends_with(WAITING_SUFFIX);
}

std::vector<std::string> findFiles(bool (*isWanted)(std::string_view name)) {
    std::vector<std::string> paths;
    std::error_code error;
    std::filesystem::directory_iterator file(getClipFolderPath(), error);
    for (; !error && file != std::filesystem::directory_iterator(); file.increment(error)) {
        if (isWanted(file->path().filename().string()))
            paths.push_back(file->path().string());
    }
    return paths;
}

std::vector<std::string> findClipFiles() {
    std::vector<std::string> paths = findFiles(isDocumentName);
    for (const std::string& path : {getClipPagePath(), getClipTextPath(), getClipPicturePath()}) {
        if (std::error_code error; std::filesystem::exists(path, error))
            paths.push_back(path);
    }
    // The HTML filter numbers the pictures that it writes beside its text.
    for (int number = 1;; ++number) {
        std::string path =
            getClipFolderPath() + "clip_html_html_image" + std::to_string(number) + ".png";
        if (std::error_code error; !std::filesystem::exists(path, error))
            return paths;
        paths.push_back(std::move(path));
    }
}

void removeFiles(const std::vector<std::string>& paths) {
    for (const std::string& path : paths)
        std::remove(path.c_str());
}

}  // namespace

std::string getClipFolderPath() {
    const std::string* clipboard = qro_base::Environment::GetInstance()->GetClipboardPath();
    return clipboard ? *clipboard + "clipData/" : "";
}

std::string getClipPagePath() {
    return getClipFolderPath() + "clip_html.html";
}

std::string getClipTextPath() {
    return getClipFolderPath() + "clip_text.txt";
}

std::string getClipPicturePath() {
    return getClipFolderPath() + "clip_image.png";
}

std::string findClipDocumentPath(bool hasCells) {
    std::ifstream file(getClipPagePath(), std::ios::binary);
    const std::string page{std::istreambuf_iterator<char>(file), {}};
    const auto sum = crc32_z(0, reinterpret_cast<const Bytef*>(page.data()), page.size());
    return getClipFolderPath()
        .append(DOCUMENT_PREFIX)
        .append(std::to_string(sum))
        .append(hasCells ? CELLS_SUFFIX : DOCUMENT_SUFFIX);
}

void setClipFilesAside() {
    // A copy that was killed has left them.
    removeFiles(findFiles(isWaitingName));
    for (const std::string& path : findClipFiles())
        std::rename(path.c_str(), std::string(path).append(WAITING_SUFFIX).c_str());
}

void settleClipFiles(bool isComplete) {
    const std::vector<std::string> waiting = findFiles(isWaitingName);
    if (isComplete) {
        removeFiles(waiting);
        return;
    }
    removeFiles(findClipFiles());
    for (const std::string& path : waiting)
        std::rename(path.c_str(), path.substr(0, path.size() - WAITING_SUFFIX.size()).c_str());
}

}  // namespace qro_write_ctrl

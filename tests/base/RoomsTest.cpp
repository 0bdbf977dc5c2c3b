#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <utility>

namespace {

namespace fs = std::filesystem;

// The folders of src/, lowest first. A file includes what stands above its own room in this table;
// the longest matching name is its room.
constexpr std::string_view ROOMS[] = {
    "base/",
    "common/",
    "olefs/",
    "fonts/",
    "text/",
    "drawing/",
    "math/model/",
    "write/model/",
    "ctrl/",
    "math/",
    "drawing/ctrl/",
    "write/ctrl/readers/",
    "write/ctrl/story/",
    "write/ctrl/numbering/",
    "write/ctrl/styles/",
    "write/ctrl/layout/",
    "write/ctrl/render/",
    "write/ctrl/",
    "openxml/",
    "drawing/filter/",
    "write/filter/",
    "write/",
    "platform/standin/",
    "platform/",
    "host/",
};

// Codes of languages are numbers only, which locales need.
constexpr std::string_view FOR_ALL = "common/LangCode.h";

// The place in the table; -1 for a file outside all rooms.
int findRoom(std::string_view path) {
    int room = -1;
    for (int index = 0; index < std::ssize(ROOMS); ++index) {
        if (path.starts_with(ROOMS[index]) &&
            (room < 0 || ROOMS[index].size() > ROOMS[room].size()))
            room = index;
    }
    return room;
}

// Rooms that know nothing of each other, although one stands above the other.
constexpr std::pair<std::string_view, std::string_view> STRANGERS[] = {
    {"write/filter/", "write/ctrl/"},
    {"drawing/filter/", "drawing/ctrl/"},
};

// The file format whose folder holds the path; empty for what formats share.
std::string_view getFormat(std::string_view path) {
    constexpr std::string_view FORMATS = "write/filter/";
    constexpr std::string_view SHARED = "story";
    if (!path.starts_with(FORMATS))
        return {};
    path.remove_prefix(FORMATS.size());
    const std::string_view folder = path.substr(0, path.find('/'));
    return folder.size() < path.size() && folder != SHARED ? folder : std::string_view();
}

// Whether what both files share has to lie elsewhere.
bool areStrangers(std::string_view path, std::string_view included) {
    const std::string_view format = getFormat(path);
    const std::string_view other = getFormat(included);
    return (!format.empty() && !other.empty() && format != other) ||
           std::ranges::any_of(STRANGERS, [&](const auto& rooms) {
               return path.starts_with(rooms.first) && included.starts_with(rooms.second);
           });
}

// The name between the quotation marks of an include; empty for any other line.
std::string_view getIncluded(std::string_view line) {
    constexpr std::string_view INCLUDE = "#include \"";
    return line.starts_with(INCLUDE) ? line.substr(INCLUDE.size(), line.rfind('"') - INCLUDE.size())
                                     : std::string_view();
}

TEST(RoomsTest, IncludeOnlyWhatStandsAboveThem) {
    int fileCount = 0;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator("src")) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp")
            continue;
        ++fileCount;
        const std::string path = entry.path().lexically_relative("src").string();
        const int room = findRoom(path);
        EXPECT_GE(room, 0) << path << " lies in no room";
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            const std::string_view included = getIncluded(line);
            if (included.empty() || included == FOR_ALL)
                continue;
            EXPECT_LE(findRoom(included), room) << path << " includes " << included;
            EXPECT_FALSE(areStrangers(path, included)) << path << " includes " << included;
        }
    }
    EXPECT_GT(fileCount, 0);
}

}  // namespace

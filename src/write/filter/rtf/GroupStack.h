#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/rtf/Destination.h"
#include "write/filter/rtf/formats/TextState.h"

namespace qro_write_filter {

// All that a closing brace takes back.
struct Group {
    // That gets the words and the text of the group.
    Destination* destination = nullptr;
    // The same, when the group has named it itself.
    std::unique_ptr<Destination> opened;
    TextState state;
    // The number of \uc: how many characters behind a \u stand in for it.
    int fallbackLength = 1;
    // Text or an inner group has come, so that the group can't become another destination.
    bool hasContent = false;
    // The next inner group repeats in plain letters what follows it in Unicode.
    bool skipsNextGroup = false;
};

// The open groups. Those nested too deep share the state of the last one that isn't, and can't name
// a destination.
class GroupStack : public qro_base::NonCopyable {
public:
    static constexpr size_t MAX_NESTING = 1000;

    GroupStack() : groups_(1) {}

    void Begin();
    // False at the end of the outermost group, which stays.
    bool End();

    // The destination takes the words and the text of the innermost group from now on.
    void Open(std::unique_ptr<Destination> destination);

    Group& GetTop() { return groups_.back(); }
    // The group around the innermost one.
    Group& GetOuter() { return groups_[groups_.size() - (IsSharing() ? 1 : 2)]; }
    // How many groups are open.
    size_t GetDepth() const { return groups_.size() - 1 + sharedGroups_; }
    bool IsSharing() const { return sharedGroups_ > 0; }

    // From the innermost one on, the destinations that open groups have named.
    template <typename Visitor>
    Destination* FindDestination(Visitor&& fits) const {
        for (auto group = groups_.rbegin(); group != groups_.rend(); ++group) {
            if (group->opened && fits(*group->opened))
                return group->opened.get();
        }
        return nullptr;
    }

private:
    std::vector<Group> groups_;  // the first one stands for the file
    size_t sharedGroups_ = 0;
};

}  // namespace qro_write_filter

#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <vector>

#include "drawing/filter/officeart/OfficeArtAnchor.h"

namespace qro_drawing_filter {

// The ids of shapes in one file. A drawing takes them from clusters of its own.
class ShapeNumbers {
public:
    static constexpr int32_t CLUSTER_SIZE = 1024;

    struct Cluster {
        OfficeArtAnchor::Drawing drawing;
        int32_t count = 0;  // of the ids that are taken
    };

    // Each drawing has a top group, which has the first id.
    ShapeNumbers() {
        for (const auto drawing : {OfficeArtAnchor::MAIN, OfficeArtAnchor::HEADERS})
            topGroups_[drawing] = Take(drawing);
    }

    int32_t Take(OfficeArtAnchor::Drawing drawing) {
        size_t& current = current_[drawing];
        if (current == 0 || clusters_[current - 1].count == CLUSTER_SIZE) {
            clusters_.push_back({drawing});
            current = clusters_.size();
        }
        // The first cluster would begin at 0, which is no id.
        return static_cast<int32_t>(current) * CLUSTER_SIZE + clusters_[current - 1].count++;
    }
    void Add(OfficeArtAnchor::Drawing drawing, const qro_drawing::Shape& shape) {
        ids_.try_emplace(&shape, 0).first->second = Take(drawing);
    }

    int32_t GetTopGroup(OfficeArtAnchor::Drawing drawing) const { return topGroups_[drawing]; }
    // 0 for a shape without one.
    int32_t Get(const qro_drawing::Shape& shape) const {
        const auto found = ids_.find(&shape);
        return found == ids_.end() ? 0 : found->second;
    }
    // The id that the drawing took last.
    int32_t GetLast(OfficeArtAnchor::Drawing drawing) const {
        const size_t current = current_[drawing];
        return static_cast<int32_t>(current) * CLUSTER_SIZE + clusters_[current - 1].count - 1;
    }
    int32_t GetCount(OfficeArtAnchor::Drawing drawing) const {
        int32_t count = 0;
        for (const Cluster& cluster : clusters_)
            count += cluster.drawing == drawing ? cluster.count : 0;
        return count;
    }
    std::span<const Cluster> GetClusters() const { return clusters_; }

private:
    std::vector<Cluster> clusters_;
    std::array<size_t, 2> current_{};  // counted from 1
    std::array<int32_t, 2> topGroups_{};
    std::map<const qro_drawing::Shape*, int32_t> ids_;
};

}  // namespace qro_drawing_filter

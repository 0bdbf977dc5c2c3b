#pragma once

#include <map>
#include <shared_mutex>
#include <vector>

namespace qro_drawing {

class IDrawingContainer;

// Gives the shapes of a document their ids. Cluster k has the ids from k * 1024 on, belongs to one
// drawing, and uses its ids in turn; the first one is never a shape's. While one thread gives ids,
// others may ask for the drawing of a cluster.
class ShapeIdManager {
public:
    static constexpr int CLUSTER_SIZE = 1024;

    // At least 1.
    int GetClusterNumber(int shapeId) const;

    // Gives the cluster to the drawing, or a new one if it is another drawing's. Answers the
    // cluster given, -1 for a null drawing.
    int SetDrawingContainer(int clusterNumber, IDrawingContainer* container);
    // Null when the cluster is nobody's.
    IDrawingContainer* GetDrawingContainer(int clusterNumber) const;
    // The drawing's clusters become nobody's, and their ids are not used again.
    void Remove(IDrawingContainer* container);

    // The id for a new shape. The first call for a drawing that has a cluster with no id in use
    // only puts the cluster's first id aside, and answers 0.
    int IncreaseLastShapeId(IDrawingContainer* container);
    // -1 when no id is in use.
    int GetLastShapeId(const IDrawingContainer* container) const;

    // For readers of drawings that have ids already: so many ids of the cluster are in use,
    // counted from its first one.
    void SetShapeIdCount(int clusterNumber, int count);
    int GetShapeIdCount(int clusterNumber) const;

    // In ascending order; just -1 for a null drawing.
    std::vector<int> GetClusterNumbers(const IDrawingContainer* container) const;
    // -1 when the drawing has none.
    int GetLastClusterNumber(const IDrawingContainer* container) const;
    // The highest number given to any drawing, 0 when there is none.
    int GetLastClusterNumber() const { return lastClusterNumber_; }

    // For the drawing records of a file: one for each cluster in use and one for each shape of its
    // drawing.
    int GetSavedShapeCount() const;
    // Which drawing of the document the cluster begins, counted from 1; 0 for no cluster.
    int CalculateDrawingContainerIndex(int clusterNumber) const;

private:
    int lastClusterNumber_ = 0;
    mutable std::shared_mutex ownersMutex_;  // guards the table below
    std::map<int, IDrawingContainer*> clusterOwners_;
    std::map<int, int> usedCounts_;
};

}  // namespace qro_drawing

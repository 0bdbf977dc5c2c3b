#pragma once

namespace qro_text {
class CompositeNode;
}

namespace qro_math_ctrl {

// Keeps equations whole while single characters in them come and go. Positions count from the start
// of a story's root.
class MathUtils {
public:
    // To be called before characters inside an equation are removed: shrinks the containers that
    // hold them, and answers how many these are.
    static int UpdateMathContainerForDeletion(qro_text::CompositeNode& root, int position,
                                              int length);
    // To be called once the characters stand there again. Others may end where they begin, so that
    // the number of containers tells which have held them.
    static void UpdateMathContainerForInsertion(qro_text::CompositeNode& root, int position,
                                                int length, int containerCount);
    // How many containers have the position inside them.
    static int CountContainers(const qro_text::CompositeNode& root, int position);
    // Whether a range takes a part of a container and something outside of it.
    static bool CutsContainer(const qro_text::CompositeNode& root, int start, int end);
};

}  // namespace qro_math_ctrl

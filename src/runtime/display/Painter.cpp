/*
 * Walks the display list for the painters: child() extends the matrix and alpha by a node's own,
 * content() adds its mask, and the node's draw() may call child() again for its children.
 */
#include "runtime/display/Painter.h"

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

#include "runtime/display/Shape.h"

void Painter::child(Node& node) {
    if (!node.visible || node.alpha <= 0 || node.isMask()) return;
    const glm::dmat3 matrix = _matrix;
    const double alpha = _alpha;
    _matrix = matrix * node.matrix();
    _alpha = alpha * std::min(node.alpha, 1.0);
    if (glm::determinant(_matrix) != 0) content(node);
    // Siblings are drawn next and need the parent's values.
    _matrix = matrix;
    _alpha = alpha;
}

void Painter::content(Node& node) {
    if (!node.mask()) return node.draw(*this);
    const glm::dmat3 matrix = _matrix * node.matrixFrom(*node.mask());
    if (glm::determinant(matrix) == 0) return;  // a mask scaled to 0 hides everything
    pushMask(*node.mask(), matrix);
    node.draw(*this);
    popMask();
}

double Painter::scale() const { return std::sqrt(std::abs(glm::determinant(_matrix))); }

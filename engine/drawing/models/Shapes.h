#pragma once
#include <deque>

#include "engine/drawing/models/Fields.h"
#include "engine/drawing/models/Pen.h"

namespace Engine {
// The named pieces of a model while it is built, in the order in which they appeared.
class Pieces {
public:
    using Piece = std::pair<string, Solid>;
    Solid& operator[](string_view name); // stays where it is
    auto begin() { return list.begin(); }
    auto end() { return list.end(); }
    bool IsEmpty() const { return list.empty(); }

private:
    std::deque<Piece> list;
};

// Builds the shapes that designers write into pieces.
class Shapes {
public:
    Shapes(Pieces& pieces, string_view file, float fineness = 1) : pieces(pieces), file(file), fineness(fineness) {}
    void Add(const Node& shape, const Pen& base, string_view piece);
    void AddAll(const vector<Node>& shapes, const Pen& base, string_view piece) {
        for (const Node& shape : shapes) Add(shape, base, piece);
    }

private:
    using Draw = void (Shapes::*)(const Fields&, Pen&);
    static Draw Named(string_view shape);
    void AddCopies(const Fields& shape, const Pen& base, const Pen& own);
    int Sides(const Fields& shape, int otherwise) const;

    void Box(const Fields& shape, Pen& pen);
    void Cylinder(const Fields& shape, Pen& pen);
    void Ball(const Fields& shape, Pen& pen);
    void Turned(const Fields& shape, Pen& pen);
    void Tube(const Fields& shape, Pen& pen);
    void Plate(const Fields& shape, Pen& pen);
    void Ring(const Fields& shape, Pen& pen);
    void Spiral(const Fields& shape, Pen& pen);
    void Segments(const Fields& shape, Pen& pen);
    void Leaf(const Fields& shape, Pen& pen);
    void Fronds(const Fields& shape, Pen& pen);
    void Cloth(const Fields& shape, Pen& pen);
    void Group(const Fields& shape, Pen& pen);
    void Model(const Fields& shape, Pen& pen);

    Pieces& pieces;
    string_view file;
    float fineness; // below 1: fewer sides, for crowds
    string_view piece;
    int depth = 0;
};
} // namespace Engine

#pragma once
#include "game/equipment/IClothesManager.h"
#include "programs/person/Finger.h"

// Looks after the clothes whenever there are new ones: builds what a blueprint shows, puts on the best, and uses up the
// rest to make that better.
class Wardrobe {
public:
    explicit Wardrobe(Finger& finger) : finger(finger) {}
    bool Tidy(); // false: nothing is new

private:
    using Cloth = Tovan::Kz::Cloth;
    using Position = Tovan::Kz::ClothPosition;
    bool PressTile(const Cloth& piece); // that shows it
    void Build(const Cloth& blueprint);
    void PutOnBest(Position position);
    void Improve(Position position, const std::string& slot);
    std::vector<Cloth> Spare(Position position) const;
    bool IsForBlueprint(const Cloth& piece) const;

    Finger& finger;
    std::size_t known = 0; // pieces in the bag, when it was closed
};

#pragma once
#include <span>
#include <string_view>
#include <utility>

namespace Engine {
template <class T> class TypeBuilder;
}
namespace Tovan::Kz {
// What can stand in a gallery. Saves hold the numbers, analytics the names.
enum class DisplayItem {
    NONE = -1,
    TRICERATOPS = 0,
    TREX = 1,
    PTERANODON = 2,
    SHONISAURUS = 3,
    STEGOSAURUS = 4,
    BRACHIOSAURUS = 5,
    PARASAUROLOPHUS = 6,
    ANKYLOSAURUS = 7,
    SPINOSAURUS = 8,
    MAMMUTHUS = 9,
    SMILODON = 10,
    MEGALOCEROS = 11,
    COELODONTA = 12,
    MEGATHERIUM = 13,
    GLYPTODON = 14,
    ARCTODUS = 15,
    PINGUINUS_IMPENNIS = 16,
    HYDRODAMALIS = 17,
    SARCOSUCHUS = 18,
    Titanoboa = 19,
    Basilosaurus = 20,
    Archelon = 21,
    Pterodaustro = 22,
    Mosasaurus = 23,
    Elasmosaurus = 24,
    Dunkleosteus = 25,
    Megalodon = 26,
    Styracosaurus = 27,
    Chasmosaurus = 28,
    Pachycephalosaurus = 29,
    Psittacosaurus = 30,
    Quetzalcoatlus = 31,
    Dimorphodon = 32,
    Thalassodromeus = 33,
    Therizinosaurus = 34,
    Amargasaurus = 35,
    TRILOBITE = 101,
    DINO_EGG = 102,
    CONCH = 103,
    FERN = 104,
    FOOTPRINT = 105,
    ARCHAEOPTERYX = 106,
    SHELL = 107,
    STONE_1 = 201,
    OLD_TOOL = 204,
    WALL_ROCK = 205,
    BEAR_STATUE = 206,
    DEAD_BIRD = 207,
    SCUPLT_ROCK = 208,
    WOMAN_STATUE = 209,
    HOMO_FOOTPRINT = 210,
    MAMMOTH_STATUE = 211,
    EURYPTERID = 301,
    NAUTILUS_POMPILIUS = 302,
    DAIHUA_SANQIONG = 303,
    CNIDARIA_CLYPEUS = 304,
    TULLIMONSTRUM = 305,
    Meganeuropsis = 401,
    Calamites = 402,
    Arthropleura = 403,
    Pulmonoscorpius = 404,
    MaiocercusCelticus = 405,
    KENTROSAURUS = 1001,
    TOROSAURUS = 1002,
};
std::span<const std::pair<std::string_view, DisplayItem>> Names(DisplayItem);

enum class DisplayItemCategory {
    ARTHROPOD = 0,
    ARTIFICIAL = 1,
    BIRD = 2,
    BOINAE = 3,
    CNIDARIA = 4,
    MAMMALIA = 5,
    MARGINOCEPHALIA = 6,
    MARINE = 7,
    MOLLUSCA = 8,
    ORNOTHOPODA = 9,
    PLANT = 10,
    PTEROSAURIA = 11,
    REPTILIA = 12,
    SAUROPODOMORPHA = 13,
    THEROPODA = 14,
    THYREOPHORA = 15,
    OTHER = 99,
};
std::span<const std::pair<std::string_view, DisplayItemCategory>> Names(DisplayItemCategory);

// One piece of an exhibit.
struct Piece {
    DisplayItem Type = DisplayItem::NONE;
    int Index = 0;
    bool operator==(const Piece&) const = default;
    static void Describe(Engine::TypeBuilder<Piece>& type);
};
} // namespace Tovan::Kz

#pragma once

namespace Tovan::Kz::UI {
// Offers the starter pack to a player who has just seen a find of his own, but only once in a life.
void OfferStarterPack(float delay); // seconds; then it waits for a free screen
} // namespace Tovan::Kz::UI

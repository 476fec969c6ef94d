#pragma once
#include "game/museum/IDisplayItems.h"
#include "tests/support/TestGame.h"

inline void Exhibit(TestGame& game, Tovan::Kz::DisplayItem type) { // all of it, for nothing
    auto& items = game.Get<Tovan::Kz::IDisplayItems>();
    items.OpenFreeSlot(type);
    for (int piece = 0; piece < items.GetConfig(type)->PieceCount(); ++piece) items.CollectPiece(type, piece);
    items.PlacePiece(type, nullptr);
}

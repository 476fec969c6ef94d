#pragma once
#include "game/equipment/Cloth.h"
#include "game/offers/BoxEnum.h"

namespace Tovan::Kz::UI {
// What a box is opened with: copies of its pieces, never the player's own.
struct OpenBoxPopupData {
    BoxEnum box{};
    vector<Cloth> clothes;
    int diamond = 0;
    bool openQueue = false;
};
struct IOpensNextBox { // an open box popup goes on with the next one
    virtual ~IOpensNextBox() = default;
    virtual void ShowOpenNext(const OpenBoxPopupData& data) = 0;
};
} // namespace Tovan::Kz::UI

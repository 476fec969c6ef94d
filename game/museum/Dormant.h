#pragma once
#include "game/hud/PopupService.h"
#include "game/museum/DisplayItem.h"

namespace Tovan::UI {
class ButtonWithCost;
}
namespace Tovan::Kz {
struct IDisplayItems;

// Parts of the museum that take no part in play: no scene holds them, and nobody asks for them.
class TicketSeller : public KzMono {
public:
    static void Describe(Engine::TypeBuilder<TicketSeller>& type);

private:
    Ref<Engine::Slider> taskSlider;
    float SERVE_TICKET_TIME = 2, serveTime = 0;
};

class PopupOpenSlot : public Popup {
public:
    int SlotIndex = 0;
    void InitData(const PopupData& data) override { SlotIndex = data.As<int>(); }
    void OnPlayerGoldChange(int64_t old, int64_t newV); // its button stays off
    void ClickOpenSlot() { ClosePopup(); }
    static void Describe(Engine::TypeBuilder<PopupOpenSlot>& type);

private:
    Ref<Engine::Text> textOpened;
    Ref<Tovan::UI::ButtonWithCost> btnOpen;
};

struct ICollectionManager : virtual IManager {};
class CollectionManager : public KzMono, public ICollectionManager {
public:
    void Init(IApp& app) override;
    void StartUp() override {}
    void Cleanup() override {}
    void Setup(); // exhibits with a reward, by their kind
    static void Describe(Engine::TypeBuilder<CollectionManager>& type);

private:
    Engine::OrderedMap<DisplayItemCategory, vector<DisplayItem>> displayitemStatus;
    IDisplayItems* displayItems = nullptr;
    IActionService* actionService = nullptr;
    bool isSetup = false;
};
} // namespace Tovan::Kz

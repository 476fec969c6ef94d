#include "game/museum/Dormant.h"

#include "engine/ui/Graphics.h"
#include "game/museum/IDisplayItems.h"
#include "ui/widgets/Controls.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void TicketSeller::Describe(TypeBuilder<TicketSeller>& type) {
    type.Base<KzMono>()
        .Field("taskSlider", &TicketSeller::taskSlider)
        .Field("SERVE_TICKET_TIME", &TicketSeller::SERVE_TICKET_TIME)
        .Field("serveTime", &TicketSeller::serveTime);
}
REGISTER_TYPE(TicketSeller);

void PopupOpenSlot::OnPlayerGoldChange(int64_t, int64_t) {
    btnOpen->Check(-1);
}
void PopupOpenSlot::Describe(TypeBuilder<PopupOpenSlot>& type) {
    type.Base<Popup>()
        .Field("SlotIndex", &PopupOpenSlot::SlotIndex)
        .Field("textOpened", &PopupOpenSlot::textOpened)
        .Field("btnOpen", &PopupOpenSlot::btnOpen)
        .Method("ClickOpenSlot", &PopupOpenSlot::ClickOpenSlot);
}
REGISTER_TYPE(PopupOpenSlot);

void CollectionManager::Init(IApp& app) {
    displayItems = app.Get<IDisplayItems>();
    actionService = app.Get<IActionService>();
}
void CollectionManager::Setup() {
    isSetup = true;
    for (auto [name, item] : Names(DisplayItem{})) {
        const DisplayItemConfig* config = displayItems->GetConfig(item);
        if (config && config->CompleteReward() > 0) displayitemStatus[config->Category()].push_back(item);
    }
}
void CollectionManager::Describe(TypeBuilder<CollectionManager>& type) {
    type.Base<KzMono>().Base<ICollectionManager>();
}
REGISTER_TYPE(CollectionManager);
} // namespace Tovan::Kz

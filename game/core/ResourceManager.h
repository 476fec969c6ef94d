#pragma once
#include "app/BaseApp.h"

namespace Engine {
struct Atlas;
}
namespace Tovan::Kz {
class TicketValueIncPopup;

// Pictures and templates that several screens share.
class ResourceManager : public KzMono, public virtual IManager {
public:
    Ref<Kz::TicketValueIncPopup> TicketValueIncPopup() const { return ticketValueIncPopup; } // a template
    Ref<Engine::Atlas> RewardIcons();                                                        // by reward word
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    static void Describe(Engine::TypeBuilder<ResourceManager>& type);

private:
    Ref<Kz::TicketValueIncPopup> ticketValueIncPopup;
    Ref<Engine::Atlas> rewardIcons;
};
} // namespace Tovan::Kz

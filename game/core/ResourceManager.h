#pragma once
#include "app/BaseApp.h"

namespace Engine {
struct Atlas;
}
namespace Tovan::Kz {
// Pictures and templates that several screens share.
class ResourceManager : public KzMono, public virtual IManager {
public:
    Engine::SceneObject* TicketValueIncPopup() const { return ticketValueIncPopup.Get(); } // a template
    Ref<Engine::Atlas> RewardIcons();                                                      // by reward word
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    static void Describe(Engine::TypeBuilder<ResourceManager>& type);

private:
    Ref<Engine::SceneObject> ticketValueIncPopup;
    Ref<Engine::Atlas> _rewardIcons;
};
} // namespace Tovan::Kz

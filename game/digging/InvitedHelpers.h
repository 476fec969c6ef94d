#pragma once
#include "app/KzMono.h"

namespace Engine {
class Animator;
class NavAgent;
class Text;
} // namespace Engine
namespace Tovan::Kz {
class FixedClothesController;
class SiteGate;
class WorkerClimbLader;

// The helper whom the player has invited, at the pit: comes, digs along, and leaves when the time is over.
class InvitedPlayerDig : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<InvitedPlayerDig>& type);

private:
    void Listen(bool on);
    void OnSiteBuilt();
    void StartInvite();
    void EndInvite();
    void Appear(Engine::Vec3 place);
    void AppearInPit(Engine::Vec3 ground);
    void Dress();
    WorkerClimbLader& Climber() const;

    Ref<FixedClothesController> character;
    Ref<Engine::NavAgent> agent;
    Ref<Engine::Text> textName;
};

// The same one in the museum, on the way to the open site.
class InvitedCharacterGallery : public KzMono {
public:
    void SetDestination(SiteGate& gate);
    void ListenOpenGate(vector<Ref<SiteGate>> gates); // goes where one opens next
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<InvitedCharacterGallery>& type);

private:
    void OnGateOpened();
    void EndInvite();
    void Arrive();
    Ref<Engine::Text> textName;
    Ref<Engine::NavAgent> agent;
    Ref<Engine::Animator> animator;
    vector<Ref<SiteGate>> gates;
    Engine::Vec3 lastPos{0};
    bool trackMove = false;
};
} // namespace Tovan::Kz

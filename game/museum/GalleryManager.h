#pragma once
#include "game/museum/IGalleryManager.h"

namespace Tovan::Kz {
// A museum without visitors.
class GalleryManager : public KzMono, public IGalleryManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    SecuredDouble GoldOnTable() const override { return 0; }
    const GalleryConfig* Config() const override { return _config.Get(); }
    void Sell1Ticket(Engine::Transform*) override {}
    SecuredDouble CollectSellTicketGold() override { return 0; }
    int GetSyncVisitorThenClear() override { return 0; }
    void AddSyncVisitor(Region, int) override {}
    void BackToGallery() override;
    static void Describe(Engine::TypeBuilder<GalleryManager>& type);

private:
    Ref<GalleryConfig> _config;
};
} // namespace Tovan::Kz

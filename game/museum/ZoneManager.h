#pragma once
#include "game/museum/IZoneManager.h"

namespace Tovan::Kz {
// Every zone is still closed.
class ZoneManager : public KzMono, public IZoneManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    const ZoneConfig* Config() const override { return _config.Get(); }
    bool HasOpened(ZoneIdentifier) const override { return false; }
    bool IsAvaiabled(ZoneIdentifier) const override { return false; }
    void PayUnlock(ZoneIdentifier, SecuredDouble) override {}
    SecuredDouble GetSlotPaid(ZoneIdentifier) const override { return 0; }
    static void Describe(Engine::TypeBuilder<ZoneManager>& type);

private:
    Ref<ZoneConfig> _config;
};
} // namespace Tovan::Kz

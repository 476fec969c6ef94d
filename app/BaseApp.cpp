#include "app/BaseApp.h"

#include "app/ActionService.h"

using namespace Engine;

namespace Tovan::Kz {
void BaseApp::OnCreate() {
    if (Instance) return Destroy(object);
    Instance = this;
    KeepAcrossLoads(object);
    ConfigApp();
}
void BaseApp::InitApp() {
    SetAllServices();
    auto forEach = [this](auto step) {
        for (Entry& entry : _services) {
            try {
                step(Manager(entry));
            } catch (const std::exception& error) { // later nobody could tell whose it was
                throw std::runtime_error(entry.type->fullName + ": " + error.what());
            }
        }
    };
    forEach([this](IManager& manager) { manager.Init(*this); });
    forEach([](IManager& manager) { manager.StartUp(); });
    StartApp();
    isInitialized = true;
}
void BaseApp::SetAllServices() {
    Set<IActionService, ActionService>();
}

IManager& BaseApp::Manager(const Entry& entry) {
    if (entry.service.manager) return *entry.service.manager;
    throw std::logic_error("no service was given for " + entry.type->fullName);
}
IApp::Service BaseApp::Find(const TypeRecord& type) const {
    for (const Entry& entry : _services)
        if (entry.type == &type) return entry.service;
    return {};
}
void BaseApp::Register(const TypeRecord& type, Service service) {
    for (Entry& entry : _services)
        if (entry.type == &type) {
            Release(entry);
            entry.service = service;
            return;
        }
    _services.push_back({&type, service});
}
void BaseApp::Unregister(const TypeRecord& type) {
    auto entry = std::find_if(_services.begin(), _services.end(), [&](auto& each) { return each.type == &type; });
    if (entry == _services.end()) return;
    Release(*entry);
    _services.erase(entry);
}
void BaseApp::Release(Entry& entry) {
    Log(LogLevel::Info, "Cleanup T");
    if (entry.service.manager) entry.service.manager->Cleanup();
}

void BaseApp::Describe(TypeBuilder<BaseApp>& type) {
    type.Base<KzMono>();
}
REGISTER_TYPE(BaseApp);
} // namespace Tovan::Kz

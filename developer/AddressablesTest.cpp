#include "app/AssetManager.h"
#include "foundation/Logger.h"

namespace Tovan::AssetManager {
// Loads what designers name in it, and tells when each thing has come.
class AddressablesTest : public Engine::Component {
public:
    void OnStart() override { StartRoutine(Run()); }
    static void Describe(TypeBuilder<AddressablesTest>& type);

private:
    Engine::Routine Run();
    void LoadGroups();
    static void LoadReference(const char* what, AssetEntry& entry);
    template <class... Parts> static void Say(string_view format, const Parts&... parts) {
        Logger::Log<AddressablesTest>("TESTTTTT " + string(format), parts...);
    }
    Ref<AssetGroup> group;
    vector<AssetEntry> references;
    AssetEntry referenceAtlased;
    vector<string> loadGroups;
};
Engine::Routine AddressablesTest::Run() {
    for (float left = 3; left > 0;) { // the game has started by then
        co_await Engine::NextFrame();
        left -= Engine::Time::Delta();
        Say("{0}", left);
    }
    LoadGroups();
    for (AssetEntry& entry : references) LoadReference("reference", entry);
    if (!referenceAtlased.reference.empty()) LoadReference("reference atlased", referenceAtlased);
}
void AddressablesTest::LoadGroups() {
    for (const string& tag : loadGroups) {
        Say("loading groups {0}", tag);
        if (AssetManager::Instance)
            AssetManager::Instance->Load(tag, [tag] { Say("loading groups {0} completed", tag); });
        else
            Logger::Error<AddressablesTest>(this, "there is no asset manager");
    }
    if (!group) return;
    Say("loading group {0}", group->name);
    group->Load([](AssetGroup& loaded) { Say("loading group {0} completed", loaded.name); });
}
void AddressablesTest::LoadReference(const char* what, AssetEntry& entry) {
    Say("loading {0} {1}", what, entry.reference);
    entry.addressable = true;
    entry.OnLoaded = [what](AssetEntry& loaded, bool) { Say("loading {0} {1} completed", what, loaded.reference); };
    entry.Load();
}
void AddressablesTest::Describe(TypeBuilder<AddressablesTest>& type) {
    type.Base<Engine::Component>()
        .Field("group", &AddressablesTest::group)
        .Field("references", &AddressablesTest::references)
        .Field("referenceAtlased", &AddressablesTest::referenceAtlased)
        .Field("loadGroups", &AddressablesTest::loadGroups);
}
REGISTER_TYPE(AddressablesTest);
} // namespace Tovan::AssetManager

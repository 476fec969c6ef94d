#pragma once
#include "app/KzMono.h"
#include "app/Worlds.h"

namespace Tovan {
enum class LoadingFlag {
    None = 0,
    Bootstrapped = 1,
    TimeSynced = 2,
    SplitTestsReady = 4,
    StoreReady = 8,
    TimeSyncedGrace = 16,
    Gdpr = 32,
    ClientReady = 128,
    VersionCheck = 256,
    DefaultAssetsLoaded = 512,
    All = 671,
    NoServerTime = All & ~TimeSynced
};
constexpr LoadingFlag operator|(LoadingFlag a, LoadingFlag b) {
    return LoadingFlag(int(a) | int(b));
}
constexpr LoadingFlag operator&(LoadingFlag a, LoadingFlag b) {
    return LoadingFlag(int(a) & int(b));
}

class Launcher : public Engine::Component {
public:
    // What a start waits for, and what has come of it.
    struct LoadingState {
        explicit LoadingState(LoadingFlag required) : Required(required) {}
        const LoadingFlag Required;
        LoadingFlag Current = LoadingFlag::None;
        bool Allow() const { return (Current & Required) == Required; }
        bool Require(LoadingFlag flag) const { return (flag & Required) != LoadingFlag::None; }
        bool Loaded(LoadingFlag flag) const { return (flag & Current) != LoadingFlag::None; }
        bool Update(LoadingFlag flag) {
            Current = Current | flag;
            return Allow();
        }
    };
    static void Describe(Engine::TypeBuilder<Launcher>& type);
};

// The scene with which designers want to begin. The game itself always begins with its first one.
class ForceStartScene : public Engine::Component {
public:
    static inline bool haveForced = false;
    string startSceneName;
    static void Describe(Engine::TypeBuilder<ForceStartScene>& type);
};

// Where a universe of several worlds would save itself. This game has one world, and its managers do that.
struct LifecycleHelper {
    static bool IsSavingBlocked() { return IWorlds::Instance && IWorlds::Instance->IsSavingBlocked(); }
    static void OnPaused() {}
    static void OnResumed() {}
    static void PrepareForProviderChange() {}
    static void SaveAllData() {}
    static void PostProgress(const function<void(bool)>&) {}
    static void ForceSave() {}
};

// Keeps its object across all scenes.
class DontDestroyOnLoadComponent : public Engine::Component {
public:
    void OnCreate() override { Engine::KeepAcrossLoads(object); }
    static void Describe(Engine::TypeBuilder<DontDestroyOnLoadComponent>& type);
};
} // namespace Tovan

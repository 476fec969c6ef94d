#pragma once
#include "app/KzMono.h"

namespace Tovan::Kz {
struct IApp;

// The life of every service: Init takes references and loads, in the order of registration; StartUp does what needs
// all others initialised; Cleanup runs when a service is replaced or removed.
struct IManager {
    virtual ~IManager() = default;
    virtual void Init(IApp& app) = 0;
    virtual void StartUp() = 0;
    virtual void Cleanup() = 0;
};

struct IApp {
    virtual ~IApp() = default;
    template <class T> T* Get() const { return static_cast<T*>(Find(Engine::RecordOf<T>()).service); }
    IManager* Get(const Engine::TypeRecord& type) const { return Find(type).manager; }
    void* FindService(const Engine::TypeRecord& type) const { return Find(type).service; } // seen as that type

protected:
    struct Service {
        IManager* manager = nullptr;
        void* service = nullptr; // the same one, as a pointer to the type it was registered under
    };
    virtual Service Find(const Engine::TypeRecord& type) const = 0; // nothing for what was never registered
};

// The one app object of the process: it survives every scene and holds every service under its interface.
class BaseApp : public KzMono, public IApp {
public:
    static inline Engine::Ref<BaseApp> Instance;
    bool IsInitialized() const { return isInitialized; }
    using IApp::Get;

    // A service that replaces another takes over its place in the order.
    template <class T> void Set(T* service) { Register(Engine::RecordOf<T>(), {service, service}); }
    template <class TInterface, class TConcrete> void Set() {
        auto made = std::make_unique<TConcrete>();
        TInterface* service = made.get();
        _owned.push_back(std::move(made));
        Set<TInterface>(service);
    }
    template <class T> void Remove() { Unregister(Engine::RecordOf<T>()); }

    void InitApp(); // an exception of a service reaches the caller: the app stays uninitialised
    void Retry() { StartApp(); }
    virtual void ShowLoading(bool isShow) = 0;

    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<BaseApp>& type);

protected:
    virtual void ConfigApp() = 0;
    virtual void SetAllServices(); // the action bus; subclasses call this first and then add their own
    virtual void StartApp() = 0;
    virtual Engine::Routine FetchFBRemoteConfig() = 0; // ends when the fetch has been handled
    Service Find(const Engine::TypeRecord& type) const override;

private:
    struct Entry {
        const Engine::TypeRecord* type;
        Service service;
    };
    void Register(const Engine::TypeRecord& type, Service service);
    void Unregister(const Engine::TypeRecord& type);
    static IManager& Manager(const Entry& entry);
    static void Release(Entry& entry);
    vector<Entry> _services; // in order of registration
    vector<std::unique_ptr<IManager>> _owned;
    bool isInitialized = false;
};
} // namespace Tovan::Kz

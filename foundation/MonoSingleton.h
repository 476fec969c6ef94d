#pragma once
#include "engine/Engine.h"

namespace Tovan::Utilities {
// The base of a component of which one serves the whole program:
//     class Weather : public MonoSingleton<Weather> { ... };   Weather::Instance()->Rain();
// It is found when asked for, never made. More than one is an error, and the first counts.
template <class T> class MonoSingleton : public Engine::Component {
public:
    static Engine::Ref<T> Instance() {
        if (!_instance) {
            if (T* living = Engine::FindFirst<T>()) Register(*living);
        }
        return _instance;
    }
    virtual void OnNewSingletonInstance() { instanced = true; }
    void OnCreate() override {
        if (_instance && _instance.Get() != this)
            Engine::Log(Engine::LogLevel::Error, "Multiple MonoSingleton instances of " + ToText() + " detected.",
                        this);
        else
            Register(static_cast<T&>(*this));
    }

protected:
    static inline bool instanced = false;

private:
    static void Register(T& found) {
        _instance = &found;
        found.OnNewSingletonInstance();
    }
    static inline Engine::Ref<T> _instance;
};
} // namespace Tovan::Utilities

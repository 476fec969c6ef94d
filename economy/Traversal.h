#pragma once
#include "foundation/Logger.h"
#include "foundation/ReflectionUtils.h"
#include "foundation/formula/ParameterSet.h"

namespace Tovan::Core {
// All assets of a kind that can be reached from one through its described fields, each once.
template <class TData> class ScriptableTraversal {
public:
    explicit ScriptableTraversal(Engine::Object& target) {
        std::vector<Engine::Object*> found{&target};
        for (std::size_t next = 0; next < found.size(); ++next)
            for (Engine::Asset* asset : ReflectionUtils::GetSerializedFields<Engine::Asset>(*found[next])) {
                if (std::find(found.begin(), found.end(), asset) != found.end()) continue;
                found.push_back(asset);
                if (auto* fitting = dynamic_cast<TData*>(asset)) Objects.push_back(fitting);
            }
    }
    std::vector<TData*> Objects;
    template <class Action> void Traverse(Action action) const {
        Logger::Log<ScriptableTraversal>("Traversing {0} {1}", Objects.size(), Engine::RecordOf<TData>().shortName);
        for (TData* object : Objects) action(*object);
    }
};

// For the eyes of designers: the sets of numbers within an object's reach.
struct SerializedTraversal : Engine::Component {
    Engine::Ref<Engine::Object> target;
    std::vector<Engine::Ref<Formula::Parameters>> descendants;
    void Find();
    static void Describe(Engine::TypeBuilder<SerializedTraversal>& type);
};
} // namespace Tovan::Core

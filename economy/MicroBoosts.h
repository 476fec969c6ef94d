#pragma once
#include "economy/ParameterSets.h"
#include "engine/types/EnumNames.h"

namespace Tovan::Core {
using Engine::Event, Engine::Ref, Engine::TypeBuilder;
using std::string, std::string_view, std::vector;

// A level that multiplies the value of its upgrade line from there on.
struct MicroBoost {
    enum class Type { Speed, Value };
    int level = 0;
    Type type = Type::Speed;
    double multiplier = 2;
    bool evolved = false; // a new generation begins

    bool Activated = false;
    int EvolvedIndex = 0; // generations up to this one
    Formula::ParameterPtr Parameter = std::make_shared<Formula::Parameter>();
    void Setup();
    static void Describe(TypeBuilder<MicroBoost>& type);
};
constexpr auto& Names(MicroBoost::Type) {
    return Engine::namesBetween<MicroBoost::Type::Speed, MicroBoost::Type::Value>;
}

class MicroBoosts : public Formula::IParameterUser {
public:
    vector<MicroBoost> boosts;
    std::shared_ptr<Formula::AbstractEvaluator> Total = std::make_shared<Formula::ProductEvaluator>();
    int EvolvedIndex = 0, CurrentLevel = -1;
    Event<MicroBoost&> BoostActivated;

    void Setup();
    void UpdateLevel(int level, bool silent);
    void Prestige(int startLevel);

    const MicroBoost* GetBoost(int level) const; // the first one of exactly that level
    const MicroBoost* NextBoost() const;         // the first one above the current level
    const MicroBoost* LastBoost() const;
    const MicroBoost* FinalBoost() const { return boosts.empty() ? nullptr : &boosts.back(); }
    vector<const MicroBoost*> ActiveBoosts() const;
    int MaxEvolvedIndex() const;
    void Link(Formula::ParameterLinks& links) override { links.Bind("MicroBoosts", Total); }
    static void Describe(TypeBuilder<MicroBoosts>& type);

private:
    void Activate(MicroBoost& boost, bool silent);
    vector<MicroBoost*> sorted; // by level
};
} // namespace Tovan::Core

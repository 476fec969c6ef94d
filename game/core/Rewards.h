#pragma once
#include <optional>

#include "app/BaseApp.h"
#include "game/equipment/Cloth.h"

namespace Tovan::Kz {
enum class BoxEnum;

// Turns reward texts into goods: a word, then how many, as "diamond:50"; "skill_card:1:3" are three cards of skill 1.
class Rewards {
public:
    explicit Rewards(const IApp& app) : app(app) {}
    void Receive(const string& reward) const;
    static string MistakeIn(const string& reward); // none: empty
    static std::optional<BoxEnum> BoxOf(string_view reward);
    void ReceiveItems(int number, bool isBlueprint, const function<ClothRarity()>& rarity) const;
    static ClothRarity AnyRarity(); // drawn anew

private:
    template <class T> T& Use() const { return *app.Get<T>(); }
    const IApp& app;
};
} // namespace Tovan::Kz

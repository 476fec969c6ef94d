#pragma once
#include <optional>

#include "engine/ui/Alignment.h"
#include "engine/ui/RectTransform.h"
#include "ui/Names.h"

namespace Tovan {
struct IResolutionChangedHandler {
    virtual ~IResolutionChangedHandler() = default;
    virtual void ApplyNewResolution() = 0;
};
} // namespace Tovan
namespace Tovan::UI {
// Moves or shrinks a rectangle by the screen's safe area, and by what designers add for some devices.
class Padinator : public Component, public IResolutionChangedHandler {
public:
    struct ConditionInfo { // by name: see Padinator.cpp
        bool negate = false;
        string propertyName;
        bool Holds() const; // an unknown one does
        string ToText() const;
        static void Describe(TypeBuilder<ConditionInfo>& type);
    };
    struct Pad {
        Sides offsets;
        vector<ConditionInfo> conditions;
        bool Applies() const;
        string ToText() const;
        static void Describe(TypeBuilder<Pad>& type);
    };
    bool applySafeArea = false, reposition = false; // reposition: moves it instead of its corners
    vector<Pad> pads{{{0, 85, 0, 60}, {{false, "iPhoneX"}}}};

    void Apply();
    void Restore();
    void ResetAndApply();
    void LogInfo();
    void ApplyNewResolution() override { Apply(); }
    void OnEnable() override { Apply(); }
    static void Describe(TypeBuilder<Padinator>& type);

private:
    struct Place { // before any change
        Vec2 position, offsetMin, offsetMax, size;
    };
    const Place& Original();
    Sides SafeAreaOffsets();
    Sides TotalOffsets();
    void Move(const Sides& by);
    std::optional<Place> original;
};

// An overlay for notched phones, which this game's screens don't need: it hides itself.
class iPhoneX : public Component, public IResolutionChangedHandler {
public:
    void ApplyNewResolution() override { object->SetActive(false); }
    void OnEnable() override { ApplyNewResolution(); }
    static void Describe(TypeBuilder<iPhoneX>& type) { type.Base<Component>(); }
};
} // namespace Tovan::UI

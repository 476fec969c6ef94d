#pragma once
#include "engine/drawing/Quality.h"
#include "engine/ui/Widgets.h"

// The settings of the picture's quality, found by their names, on a card above the game.
class QualityControl : public Engine::Component {
public:
    using Members = std::vector<const Engine::Member*>;
    const Engine::TypeRecord* settings = &Engine::RecordOf<Engine::Quality>();
    Members Properties() const, EnumProperties() const;
    const Engine::Member* GetProperty(std::string_view name) const; // none if there is no such setting

    void ShowCurrentQualityLevel();
    void IncreaseQualityLevel() { ChangeQualityLevel(1); }
    void DecreaseQualityLevel() { ChangeQualityLevel(-1); }
    void OnSliderChanged(float value); // how much of the game its card hides
    void OnEnable() override;
    static void Describe(Engine::TypeBuilder<QualityControl>& type);

private:
    void ChangeQualityLevel(int steps);
    void LogSettings() const;
    Engine::Ref<Engine::Text> currentLevel;
    Engine::Ref<Engine::Slider> alphaSlider;
};

// One of them, with the control that suits its type.
class QualitySettingProperty : public Engine::Component {
public:
    void Refresh(); // shows what is set now
    void OnDropdownChanged(int index);
    void OnInputFieldEndEdit(const std::string& text);
    void OnToggleChanged(bool value);
    void OnEnable() override { Refresh(); }
    static void Describe(Engine::TypeBuilder<QualitySettingProperty>& type);

    Engine::Ref<Engine::Component> Control; // the one in use

private:
    const Engine::Member* Property();   // none if there is no such setting
    std::vector<std::string> Choices(); // none: any value
    void Write(const Engine::Node& value);
    std::string propertyName;
    Engine::Ref<Engine::Dropdown> dropdown;
    Engine::Ref<Engine::InputField> inputfield;
    Engine::Ref<Engine::Toggle> toggle;
    bool options = false; // a number has only these values
    std::vector<int> optionValues;
    const Engine::Member* property = nullptr;
    bool isSought = false;
};

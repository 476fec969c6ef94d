#pragma once
#include <optional>

#include "ui/binding/DataProvider.h"
#include "ui/binding/StateSwitcher.h"

namespace Tovan::Kz {
struct CurrencyChangeAction;
}
// For designers: widgets that follow whether a video can be watched, or what takes its place.
namespace Tovan::Ads {
class VideoButton : public StateSwitcher { // state 0: no, 1: yes
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<VideoButton>& type);

private:
    void OnCurrencyChange(const Kz::CurrencyChangeAction& change);
    void Refresh();
};

class VideoListener : public Engine::Component, public IDataProvider {
public:
    Engine::SceneEvent<bool> listener;
    bool Available() const { return available.value_or(false); }
    void OnEnable() override;
    void OnDisable() override;
    bool Ready() const override { return true; }
    const Engine::TypeRecord* GetDataType() const override { return &Engine::RecordOf<bool>(); }
    Engine::Value GetData() override { return Available(); }
    const vector<string>& BindingFilters() const override;
    static void Describe(Engine::TypeBuilder<VideoListener>& type);

private:
    void Refresh();
    std::optional<bool> available; // none: not asked yet
};
} // namespace Tovan::Ads

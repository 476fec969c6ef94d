#pragma once
#include "game/hud/PopupBase.h"
#include "game/museum/DisplayItem.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz::View {
using Tovan::UI::DummyData;

class PopupPackItem : public Engine::Component { // pieces of one kind
public:
    void SetData(DisplayItem type, int index, int quantity);
    static void Describe(Engine::TypeBuilder<PopupPackItem>& type);

private:
    Ref<Engine::Text> nameText, quantityText;
};
// The pieces that the player carries. No screen opens it.
class PopupPack : public UI::PopupBase<DummyData> {
public:
    static void Describe(Engine::TypeBuilder<PopupPack>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void ShowAllItems();
    Ref<PopupPackItem> itemPrefab;
    Ref<Engine::Transform> content;
    vector<Ref<PopupPackItem>> listItemGO; // used again
};
} // namespace Tovan::Kz::View

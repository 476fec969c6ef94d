#pragma once
#include "engine/drawing/Pictures.h"

namespace Tovan::Kz::UI {
// What the collection tells of an exhibit.
struct PopupCollectionItemData {
    std::string Name, Height, Time, Age, Info, Category;
    Engine::Ref<Engine::Sprite> DisplayImage;
    static void Describe(Engine::TypeBuilder<PopupCollectionItemData>& type) {
        using Data = PopupCollectionItemData;
        type.Field("Name", &Data::Name)
            .Field("Height", &Data::Height)
            .Field("Time", &Data::Time)
            .Field("Age", &Data::Age)
            .Field("Info", &Data::Info)
            .Field("Category", &Data::Category)
            .Field("DisplayImage", &Data::DisplayImage);
    }
};
} // namespace Tovan::Kz::UI

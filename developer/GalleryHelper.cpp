/*
 * Makes one empty child object for each group that the provider's items name, either after
 * destroying the present children or beside them. Without a provider component it returns before
 * anything is destroyed.
 */
#include "developer/GalleryHelper.h"

using namespace Engine;
using Tovan::Helper::MasterTool;

void GalleryHelper::Lay(bool clears) {
    auto* source = provider ? provider->Get<IGalleryItemProvider>() : nullptr;
    if (!source) return;
    while (clears && !object->children.empty()) DestroyNow(object->children.back().get());
    for (const Item& item : source->Items()) {
        // Looked up anew for each item, since an earlier item may just have made the group: A, A,
        // B gives two children.
        bool isThere = std::ranges::any_of(object->children, [&](auto& child) { return child->name == item.Group; });
        if (!item.Group.empty() && !isThere) Engine::Create(item.Group, transform);
    }
}
void GalleryHelper::Describe(TypeBuilder<GalleryHelper>& type) {
    type.Base<Component>()
        .Base<MasterTool::IToolProvider>()
        .Field("provider", &GalleryHelper::provider)
        .Method("Create", &GalleryHelper::Create)
        .Mark(MasterTool::MethodAttribute{"", "Create", 1})
        .Method("Add", &GalleryHelper::Add)
        .Mark(MasterTool::MethodAttribute{"", "Add", 2});
}
REGISTER_TYPE(GalleryHelper);

#include "ui/binding/DataBinder.h"

#include "engine/objects/World.h"
#include "engine/types/Format.h"
#include "foundation/Logger.h"

namespace Tovan {
void DataBinder::BindingTarget::Init(const TypeRecord* type, const Component& context) {
    target.Setup(&context);
    isValid = _chain.Init(type, paths, &context);
    for (auto& path : others) isValid &= _others.emplace_back().Init(type, path, &context);
}
bool DataBinder::BindingTarget::Equals(const Value& value) const {
    if (Engine::ToText(value) == equals) return true;
    const TypeRecord* type = value.Type();
    return type && type->shape == TypeRecord::Enum && std::to_string(NumberOf(value)) == equals;
}
void DataBinder::BindingTarget::Bind(const Value& data, const Component& context) {
    if (!isValid) return;
    try {
        Value value = _chain.GetValue(data);
        if (!equals.empty()) value = Equals(value);
        if (_others.empty()) return target.SetValue(converter.Convert(value));
        vector<Value> values{value};
        for (auto& other : _others) values.push_back(other.GetValue(data));
        target.SetValue(converter.ConvertAll(values));
    } catch (const std::exception& error) {
        if (std::exchange(reported, true)) return;
        Logger::Error<DataBinder>(&context, "{0}: {1}: {2}", context.object->name, paths.empty() ? "" : paths.back(),
                                  error.what());
    }
}
void DataBinder::BindingTarget::Describe(TypeBuilder<BindingTarget>& type) {
    type.Field("paths", &BindingTarget::paths)
        .Field("others", &BindingTarget::others)
        .Field("equals", &BindingTarget::equals)
        .Field("target", &BindingTarget::target)
        .Field("converter", &BindingTarget::converter);
}

void DataBinder::OnCreate() {
    InitLateBind();
}
void DataBinder::InitLateBind() {
    isLateBind = false;
    for (SceneObject* above = object; above; above = above->parent)
        for (auto* group : above->GetAll<DataBinderLateBindGroup>())
            if (group->IsEnabled()) {
                isLateBind = group->lateBind;
                return;
            }
}
void DataBinder::OnEnable() {
    if (!provider) return;
    if (isLateBind) isLateBind = DataBinderManager::Register(*this);
    OptionalInit();
    if (subscribed->Ready()) Bind();
}
void DataBinder::OptionalInit() {
    if (!std::exchange(_targetInitialized, true)) {
        if (!on.empty()) flag = DataProviderExtension::GetFilters(*provider, on);
        for (BindingTarget& target : targets) target.Init(provider->GetDataType(), *this);
    }
    if (subscribed) subscribed->DataChanged.Remove(this, &DataBinder::OnDataChanged);
    subscribed = provider;
    subscribed->DataChanged.Add(this, &DataBinder::OnDataChanged);
}
void DataBinder::OnDisable() {
    if (isLateBind) DataBinderManager::Unregister(*this);
    if (subscribed) subscribed->DataChanged.Remove(this, &DataBinder::OnDataChanged);
    subscribed = nullptr;
}

void DataBinder::Bind() {
    if (subscribed) Bind(flag, subscribed->GetData());
}
void DataBinder::Bind(int flags, const Value& data) {
    if (!(flags & flag)) return;
    isDataDirty = false;
    for (BindingTarget& target : targets) target.Bind(data, *this);
}
void DataBinder::OnDataChanged(IDataProvider* changed, int flags) {
    if (!changed || !(flags & flag)) return;
    isDataDirty = true;
    if (!isLateBind) Bind(flags, changed->GetData());
}
void DataBinder::DoLateBind() {
    if (isLateBind && isDataDirty) Bind();
}
void DataBinder::Describe(TypeBuilder<DataBinder>& type) {
    type.Base<Component>()
        .Field("flag", &DataBinder::flag)
        .Field("on", &DataBinder::on)
        .Field("provider", &DataBinder::provider)
        .Field("targets", &DataBinder::targets);
}
REGISTER_TYPE(DataBinder);

void DataBinderLateBindGroup::Describe(TypeBuilder<DataBinderLateBindGroup>& type) {
    type.Base<Component>().Field("lateBind", &DataBinderLateBindGroup::lateBind);
}
REGISTER_TYPE(DataBinderLateBindGroup);
REGISTER_TYPE(DataBinderManager);

struct BinderManagerPlace : Subsystem {
    Ref<DataBinderManager> instance;
    bool everCreated = false;
};
DataBinderManager* DataBinderManager::Instance() {
    auto& place = World::now->Part<BinderManagerPlace>();
    if (!std::exchange(place.everCreated, true)) {
        SceneObject* object = Create("DataBinderManager");
        place.instance = object->Add<DataBinderManager>();
        KeepAcrossLoads(object);
    }
    return place.instance.Get();
}
bool DataBinderManager::Register(DataBinder& binder) {
    DataBinderManager* manager = Instance();
    if (manager) manager->binders.push_back(&binder);
    return manager;
}
void DataBinderManager::Unregister(DataBinder& binder) {
    if (DataBinderManager* manager = Instance())
        std::replace(manager->binders.begin(), manager->binders.end(), &binder, (DataBinder*)nullptr);
}
void DataBinderManager::OnLateUpdate() {
    for (std::size_t i = 0, count = binders.size(); i < count; ++i) // those that come now have just written
        if (binders[i]) binders[i]->DoLateBind();
    std::erase(binders, nullptr);
}
} // namespace Tovan

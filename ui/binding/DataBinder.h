#pragma once
#include "ui/binding/DataConverter.h"
#include "ui/binding/DataProvider.h"
#include "ui/binding/Members.h"

namespace Tovan {
// Shows data: it reads members of its provider, converts them and writes them into widgets, again at every change whose
// mask meets its flag.
class DataBinder : public Component {
public:
    static constexpr int FlagAll = 65535, FlagNone = 0;
    struct BindingTarget {
        vector<string> paths;          // member by member; none: the data itself
        vector<vector<string>> others; // that the same text shows: {1}, {2} ...
        string equals;                 // compared before the converter, where it isn't empty: a number or a name
        MemberSelector target;
        DataConverter converter;

        void Init(const TypeRecord* type, const Component& context);
        void Bind(const Value& data, const Component& context);
        static void Describe(TypeBuilder<BindingTarget>& type);

    private:
        bool Equals(const Value& value) const;
        MemberInfoChain _chain;
        vector<MemberInfoChain> _others;
        bool isValid = false, reported = false;
    };
    int flag = 1;
    vector<string> on; // names of filters: they make the flag when it is first enabled
    Ref<IDataProvider> provider;
    vector<BindingTarget> targets;

    void Bind();
    void Bind(int flags, const Value& data);
    void OnDataChanged(IDataProvider* changed, int flags);
    bool IsLateBind() const { return isLateBind; }
    bool IsDataDirty() const { return isDataDirty; }
    void MarkDataDirty(bool dirty) { isDataDirty = dirty; }
    void DoLateBind();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<DataBinder>& type);

private:
    void InitLateBind();
    void OptionalInit();
    Ref<IDataProvider> subscribed;
    bool isLateBind = false, isDataDirty = false, _targetInitialized = false;
};

// Binders below it write once a frame, however often their data changes.
class DataBinderLateBindGroup : public Component {
public:
    bool lateBind = true;
    static void Describe(TypeBuilder<DataBinderLateBindGroup>& type);
};

// Writes the late binders that are dirty, after all updates of the frame.
class DataBinderManager : public Component {
public:
    static DataBinderManager* Instance(); // made at the first question; none once it was destroyed
    static bool Register(DataBinder& binder);
    static void Unregister(DataBinder& binder);
    void OnLateUpdate() override;
    static void Describe(TypeBuilder<DataBinderManager>& type) { type.Base<Component>(); }

private:
    vector<DataBinder*> binders; // the late ones; a gap where one left
};
} // namespace Tovan

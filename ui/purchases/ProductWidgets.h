#pragma once
#include "foundation/EventDispatcher.h"
#include "monetisation/Inventory.h"
#include "ui/binding/Providers.h"
#include "ui/views/CanvasView.h"
#include "ui/widgets/RippleButton.h"

namespace Tovan::Purchasing {
using Engine::SceneObject, Engine::SceneEvent, Engine::TypeBuilder, Engine::Value;

// The product that a widget shows: found when it is first asked for, and followed until it is dropped.
template <class Widget> class ShownProduct {
public:
    ShownProduct(Widget* widget, void (Widget::*onChanged)()) : widget(widget), onChanged(onChanged) {}
    Ref<Inventory::Product> Find(string_view id) {
        if (!product && (product = Inventory::Instance().Find(id))) product->Changed.Add(widget, onChanged);
        return product;
    }
    void Drop() {
        if (product) product->Changed.Remove(widget, onChanged);
        product = nullptr;
    }

private:
    Ref<Inventory::Product> product;
    Widget* const widget;
    void (Widget::*const onChanged)();
};
void Buy(const Inventory::Product* product, const string& id); // without such a product: an error line

// Buys a product, and offers its members to the texts below it.
class ProductButton : public UI::RippleBase, public virtual IDataProvider {
public:
    SceneEvent<> onChanged;
    const string& ProductId() const { return productId; }
    void SetProductId(const string& id);
    Ref<Inventory::Product> Product() { return product.Find(productId); }
    void OnClicked() override { Buy(Product().Get(), productId); }
    void OnProductChanged();
    void OnEnable() override;
    void OnDisable() override;

    bool Ready() const override { return true; }
    const Engine::TypeRecord* GetDataType() const override { return &Type(); }
    Value GetData() override { return this; }
    const vector<string>& BindingFilters() const override;
    static void Describe(TypeBuilder<ProductButton>& type);

private:
    void OnPurchase(EventType key, const Value& id);
    string productId;
    ShownProduct<ProductButton> product{this, &ProductButton::OnProductChanged};
};
// Of an economy with several worlds: only there can it be bought.
class WorldProductButton : public ProductButton {
public:
    static inline std::function<int()> CurrentWorld = [] { return 0; }; // 0: the main one
    bool Available();
    static void Describe(TypeBuilder<WorldProductButton>& type);
};

// Shows one thing that a product brings.
class ProductBonusView : public UI::CanvasView<Inventory::Bonus> {
public:
    BonusType bonusType = BonusType::Gold;
    static void Describe(TypeBuilder<ProductBonusView>& type);
};
// Shows a product, and hands its bonuses to the views below that are made for them.
class ProductView : public ProviderComponent {
public:
    const string& ProductId() const { return productId; }
    void SetProductId(const string& id);
    Ref<Inventory::Product> Product() { return product.Find(productId); }
    void DoPurchase() { Buy(Product().Get(), productId); }
    void OnEnable() override;
    void OnDisable() override;
    const Engine::TypeRecord* GetDataType() const override { return &Engine::RecordOf<Inventory::Product>(); }
    Value GetData() override { return Product(); }
    static void Describe(TypeBuilder<ProductView>& type);

private:
    void OnProductChanged() { TriggerChangedAll(); }
    void SetupBonuses();
    void CleanupBonuses();
    string productId;
    ShownProduct<ProductView> product{this, &ProductView::OnProductChanged};
};

// Tells designers' calls what was bought.
class PurchaseListener : public Engine::Component {
public:
    SceneEvent<Ref<Inventory::Product>> onPurchased;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<PurchaseListener>& type);

private:
    void OnPurchase(EventType key, const Value& id);
};
// The busy sign while the store is asked. A store that says nothing doesn't bar the game.
class PurchaseIndicator : public Engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(TypeBuilder<PurchaseIndicator>& type);

private:
    void Show();
    void Hide();
    Ref<SceneObject> target;
    float patience = 0; // seconds of real time
};
class RestorePurchaseButton : public ProviderComponent {
public:
    bool Available() const;
    void Restore();
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<RestorePurchaseButton>& type);
};
} // namespace Tovan::Purchasing

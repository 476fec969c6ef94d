#pragma once
#include "engine/drawing/Drawing.h"
#include "foundation/BindingData.h"

namespace Tovan {
// Gives one renderer values of its own, over the material that it shares.
class PropertyBlockSetter : public Engine::Component {
public:
    struct BlockValue {
        string name;
        BindingData value;
        static void Describe(TypeBuilder<BlockValue>& type);
    };
    Ref<Engine::Renderer> renderer;
    bool setOnEnable = true, clearOnDisable = false;
    vector<BlockValue> values;

    void Set();
    void Clear();
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { Clear(); } // the values go with this component
    static void Describe(TypeBuilder<PropertyBlockSetter>& type);

private:
    Engine::Properties block;
};
} // namespace Tovan

#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/TypeRecord.h"

// Marks for the fields of designers' data: type.Field(...).Mark(BoxAttribute{}). They tell an editor how to offer a
// field; the game itself doesn't look at them.
namespace Tovan {
using Engine::TypeRecord;
using std::string, std::vector;

struct AssetSelectorAttribute { // assets of a type, below these folders
    const TypeRecord* type = nullptr;
    vector<string> paths;
};
struct AutoPopulateAttribute { // a list of the object's own components
    bool includeChildren = false;
};
struct BitMaskAttribute { // flags
    const TypeRecord* enumType = nullptr;
    string label;
    bool showValue = false, showControl = false;
    std::int64_t mask = 0;
    vector<string> Names;
    vector<int> Values;
};
struct BoxAttribute { // a frame, with its distances
    float top = 3, right = -3, bottom = 3, left = -15;
};
struct DropdownAttribute {
    vector<string> options;
};
struct FlexibleTextAreaAttribute {
    int maxLines = 0;
};
struct FolderSelectorAttribute {
    bool relative = true;
    float labelWith = -1;
    bool fileSelect = false, showLabel = true, coloring = true;
};
struct GroupAttribute {
    string name;
    vector<string> siblings;
};
struct GuidAttribute {
    int length = 0;
};
struct IndentAttribute {
    int indent = 0;
};
struct InlineAttribute {};
struct IntDropdownAttribute {
    int min = 0, max = 0;
};
struct ReadOnlyAttribute {};
struct SceneSelectorAttribute {};
struct SecuredTypeAttribute {
    bool showLabel = false, showExtraControl = false;
};
struct SortingLayerAttribute {};
struct TypeConstraintAttribute {
    vector<const TypeRecord*> types;
    float labelWidth = -1;
    bool showAsError = false;
};
struct CreateInnerAssetAttribute {
    const TypeRecord* baseType = nullptr;
};
} // namespace Tovan
namespace Tovan::EditorSupport::Inspector {
struct InspectorGUIAttribute { // a section of the inspector
    string group, name;
    int order = 0;
    bool gui = false, runtimeOnly = false;
    int expand = 1;
    bool box = true;
};
} // namespace Tovan::EditorSupport::Inspector

#pragma once
#include "engine/Engine.h"
#include "foundation/formula/Parameter.h"

// How an editor would show formulas and numbers. The game looks at none of it.
namespace Tovan::Formula {
struct FormulaDrawerAttribute {
    const Engine::TypeRecord* parentType = nullptr; // whose fields the formula names
    bool lineBreak = false;
    string label;
    float fixedWidth = -1;
    int indent = 0;
    vector<string> tokens;

    // "[F]a + [F]b * n" is "[F]a", " + ", "[F]b", " * n". Another mark than "[F]" is an exception.
    static vector<string> Tokenize(string_view text);
};
struct ParameterViewer : Engine::Component {
    Ref<IParameterContainer> container;
    static void Describe(TypeBuilder<ParameterViewer>& type);
};
struct DocAttribute {};
struct NoDoc {};
struct InnerParameterAttribute {};
struct ResolvableAttribute {};
} // namespace Tovan::Formula

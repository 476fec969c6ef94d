#include "foundation/formula/EditorSupport.h"

#include <cctype>

namespace Tovan::Formula {
vector<string> FormulaDrawerAttribute::Tokenize(string_view text) {
    constexpr string_view mark = "[F]";
    auto isOfName = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
    vector<string> tokens;
    while (true) {
        auto begin = text.find('[');
        if (begin != 0 || text.empty()) tokens.emplace_back(text.substr(0, begin));
        if (begin == text.npos) return tokens;
        text.remove_prefix(begin);
        if (!text.starts_with(mark)) throw std::invalid_argument("Invalid char in " + string(text));
        std::size_t end = mark.size();
        while (end < text.size() && isOfName(text[end])) ++end;
        tokens.emplace_back(text.substr(0, end));
        text.remove_prefix(end);
        if (text.empty()) return tokens;
    }
}
void ParameterViewer::Describe(TypeBuilder<ParameterViewer>& type) {
    type.Base<Component>().Field("container", &ParameterViewer::container);
}
REGISTER_TYPE(ParameterViewer);
} // namespace Tovan::Formula

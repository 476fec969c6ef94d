#include "ui/phone/Resolution.h"

#include "engine/types/Format.h"

namespace Tovan::Helper {
std::string Resolution::ToText() const {
    return Engine::Format("[{0} ({1}x{2}) ({3}dp x {4}dp)]", name, width, height, widthDp, heightDp);
}
void Resolution::Describe(Engine::TypeBuilder<Resolution>& type) {
    type.Field("name", &Resolution::name)
        .Field("width", &Resolution::width)
        .Field("height", &Resolution::height)
        .Field("widthDp", &Resolution::widthDp)
        .Field("heightDp", &Resolution::heightDp);
}
} // namespace Tovan::Helper

#include "game/museum/DecorConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
const Decor& DecorConfig::GetConfig(DecorEnum type) const {
    static const Decor unlisted;
    for (const Decor& decor : decors)
        if (decor.type == type) return decor;
    return unlisted;
}
void Decor::Describe(TypeBuilder<Decor>& type) {
    type.Field("type", &Decor::type).Field("cost", &Decor::cost).Field("currency", &Decor::currency);
}
void DecorConfig::Describe(TypeBuilder<DecorConfig>& type) {
    type.Base<Asset>().Field("decors", &DecorConfig::decors);
}
REGISTER_TYPE(DecorConfig);
} // namespace Tovan::Kz

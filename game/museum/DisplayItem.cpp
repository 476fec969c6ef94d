#include "game/museum/DisplayItem.h"

#include "engine/types/EnumNames.h"
#include "engine/types/TypeRecord.h"

namespace Tovan::Kz {
std::span<const std::pair<std::string_view, DisplayItem>> Names(DisplayItem) {
    return Engine::namesBetween<DisplayItem::NONE, DisplayItem::TOROSAURUS>;
}
std::span<const std::pair<std::string_view, DisplayItemCategory>> Names(DisplayItemCategory) {
    return Engine::namesBetween<DisplayItemCategory::ARTHROPOD, DisplayItemCategory::OTHER>;
}
void Piece::Describe(Engine::TypeBuilder<Piece>& type) {
    type.Field("Type", &Piece::Type).Field("Index", &Piece::Index);
}
} // namespace Tovan::Kz

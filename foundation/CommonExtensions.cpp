#include "foundation/CommonExtensions.h"

#include "engine/types/Letters.h"
#include "engine/ui/RectTransform.h"
#include "platform/Device.h"
#include "platform/Services.h"

namespace Tovan::Helper::CommonExtensions {
void CopyToClipboard(string_view text) {
    Platform::Services::now->device->Copy(text);
}

static int LetterLimit(int max) {
    if (max < 0) throw std::out_of_range("a text of less than no letters");
    return max;
}
string_view MaxLength(string_view text, int max) {
    return Engine::FirstLetters(text, LetterLimit(max));
}
string_view MaxLengthInversed(string_view text, int max) {
    return Engine::LastLetters(text, LetterLimit(max));
}
bool ContainsIgnoreCase(string_view text, string_view pattern) {
    return Engine::ContainsIgnoringCase(text, pattern);
}

std::unique_ptr<Engine::Object> DeepClone(const Engine::Object& src) {
    const Engine::TypeRecord& exact = src.Type();
    if (!exact.make) throw std::invalid_argument(exact.fullName + " cannot be made");
    std::unique_ptr<Engine::Object> clone(exact.make());
    clone->name = src.name;
    for (const Engine::TypeRecord* type = &exact; type; type = type->base)
        for (const Engine::Member& member : type->members)
            if (member.kind == Engine::Member::Field && member.type->copy)
                member.type->copy(member.Place(clone.get()), member.Place(const_cast<Engine::Object*>(&src)));
    return clone;
}

Rect Indented(Rect rect, int indent) {
    return Extended(rect, 0, 0, 0, -15 * float(indent));
}
Rect Extended(Rect rect, float top, float right, float bottom, float left) {
    return {rect.x - left, rect.y - top, rect.width + left + right, rect.height + top + bottom};
}
Rect Extended(Rect rect, float extends) {
    return Extended(rect, extends, extends, extends, extends);
}
std::pair<Rect, Rect> HFixedSplit(Rect rect, float width) {
    return {{rect.x, rect.y, width, rect.height}, {rect.x + width, rect.y, rect.width - width, rect.height}};
}
std::pair<Rect, Rect> HSplit(Rect rect, float ratio) {
    return HFixedSplit(rect, rect.width * ratio);
}
std::pair<Rect, Rect> VSplit(Rect rect, float ratio) {
    float height = rect.height * ratio;
    return {{rect.x, rect.y, rect.width, height}, {rect.x, rect.y + height, rect.width, rect.height - height}};
}
static std::vector<Rect> RepeatedRect(Rect first, int count, float dx, float dy) {
    if (count < 0) throw std::out_of_range("fewer than no parts");
    std::vector<Rect> parts;
    for (int i = 0; i < count; ++i)
        parts.push_back({first.x + dx * float(i), first.y + dy * float(i), first.width, first.height});
    return parts;
}
std::vector<Rect> HSplit(Rect rect, int count) {
    rect.width /= float(count);
    return RepeatedRect(rect, count, rect.width, 0);
}
std::vector<Rect> VSplit(Rect rect, int count) {
    rect.height /= float(count);
    return RepeatedRect(rect, count, 0, rect.height);
}

Vec3 MiddleTop(Rect rect) {
    return {rect.Center().x, rect.y + rect.height, 0};
}
Vec3 MiddleBottom(Rect rect) {
    return {rect.Center().x, rect.y, 0};
}
Vec3 Center(const RectTransform& rect) {
    return rect.ToWorld(Vec3(rect.OwnRect().Center(), 0));
}
Vec3 MiddleTop(const RectTransform& rect) {
    return rect.ToWorld(MiddleTop(rect.OwnRect()));
}
Vec3 MiddleBottom(const RectTransform& rect) {
    return rect.ToWorld(MiddleBottom(rect.OwnRect()));
}
} // namespace Tovan::Helper::CommonExtensions

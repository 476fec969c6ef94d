#include "economy/OfferTokens.h"

#include "app/NativeBridge.h"
#include "foundation/Logger.h"
#include "foundation/RandomPicks.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

namespace Tovan::Offer {
static string TokenKey(const string& key) {
    return "offer_token_" + key;
}
string OfferTokenProvider::TokenValue::Value() const {
    return constant ? "non_repetitive_token" : Platform::Services::now->preferences->GetText(TokenKey(key), "");
}
void OfferTokenProvider::TokenValue::Generate() {
    if (!constant) Platform::Services::now->preferences->SetText(TokenKey(key), Utils::NewGuid(8));
}
void OfferTokenProvider::TokenValue::EnsureNonEmpty() {
    if (Value().empty()) Generate();
}
void OfferTokenProvider::TokenValue::Describe(TypeBuilder<TokenValue>& type) {
    type.Field("key", &TokenValue::key).Field("constant", &TokenValue::constant);
}
void OfferTokenProvider::Generate() {
    Logger::Log<OfferTokenProvider>("Generate");
    for (TokenValue& token : tokens) token.Generate();
}
ITokenValue* OfferTokenProvider::Get(string_view key) {
    for (TokenValue& token : tokens)
        if (token.Key() == key) return &token;
    return nullptr;
}
vector<string> OfferTokenProvider::Keys() const {
    vector<string> keys;
    for (const TokenValue& token : tokens) keys.push_back(token.Key());
    return keys;
}
void OfferTokenProvider::Wakeup(Core::World&) {
    if (!ensureNonEmpty) return;
    Logger::Log<OfferTokenProvider>("Ensure No Empty");
    for (TokenValue& token : tokens) token.EnsureNonEmpty();
}
void OfferTokenProvider::Describe(TypeBuilder<OfferTokenProvider>& type) {
    type.Base<Asset>()
        .Field("ensureNonEmpty", &OfferTokenProvider::ensureNonEmpty)
        .Field("tokens", &OfferTokenProvider::tokens);
}
REGISTER_TYPE(OfferTokenProvider);
void OfferTokenSelector::Describe(TypeBuilder<OfferTokenSelector>& type) {
    type.Field("provider", &OfferTokenSelector::provider).Field("key", &OfferTokenSelector::key);
}

Engine::Value MaterialOfferProvider::Get(string_view) const {
    string chosen = Platform::Services::now->preferences->GetText(PrefKey, "");
    return chosen.empty() && !values.empty() ? values.front().StringValue() : chosen;
}
void MaterialOfferProvider::Randomize() {
    if (values.empty()) return Logger::Error<MaterialOfferProvider>(this, "{0}: values: none to choose from", ToText());
    string chosen = GetRandom(values).StringValue();
    Platform::Services::now->preferences->SetText(PrefKey, chosen);
    Logger::Log<MaterialOfferProvider>("New Offer: {0}", chosen);
}
void MaterialOfferProvider::Describe(TypeBuilder<MaterialOfferProvider>& type) {
    type.Base<Asset>().Field("values", &MaterialOfferProvider::values);
}
REGISTER_TYPE(MaterialOfferProvider);
} // namespace Tovan::Offer

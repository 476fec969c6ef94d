/*
 * Fills a menu with one button for each language that the Localizer supports, by copying a
 * template once when the component is created. The list isn't watched afterwards, so later changes
 * to the languages don't reach the menu.
 */
#include "foundation/MasterTool.h"
#include "ui/binding/LocalizedComponents.h"
#include "ui/views/Copies.h"

namespace Tovan::Localization {
// A button for each language that the game speaks.
class LanguageMenu : public Component, public Helper::MasterTool::IToolProvider {
public:
    void OnCreate() override;
    void ShowInspectorMenu() {} // the buttons are there already
    int Order() const override { return -1; }
    string Label() const override { return "Language"; }
    static void Describe(TypeBuilder<LanguageMenu>& type);

private:
    Ref<LanguageButton> tmpl;
    UI::Copies buttons;
};
void LanguageMenu::OnCreate() {
    auto* catalogue = Localizer::Instance();
    // Without a template or a Localizer the menu stays empty, and the template is left as it was.
    if (!tmpl || !catalogue) return;
    // The template is only a pattern and would otherwise stand among the buttons without a
    // language of its own.
    tmpl->object->SetActive(false);
    auto languages = catalogue->SupportedLanguages();
    auto shown = buttons.Show<LanguageButton>(languages.size(), *tmpl->object, *transform);
    for (std::size_t i = 0; i < languages.size(); ++i) shown[i]->SetLanguage(languages[i]);
}
void LanguageMenu::Describe(TypeBuilder<LanguageMenu>& type) {
    type.Base<Component>()
        .Base<Helper::MasterTool::IToolProvider>()
        .Field("tmpl", &LanguageMenu::tmpl)
        .Method("ShowInspectorMenu", &LanguageMenu::ShowInspectorMenu)
        .Mark(Helper::MasterTool::MethodAttribute{.gui = true});
}
REGISTER_TYPE(LanguageMenu);
} // namespace Tovan::Localization

/*
 * Builds a list of buttons that switch the quality profile by hand. Without a template, a manager
 * or a matched rule it stays empty.
 */
#include "client/common/quality/QualityDebugControls.h"

#include "client/common/quality/QualitySettingsManager.h"
#include "engine/assets/Instantiate.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(QualitySettingsButtonListCreator);

void QualitySettingsButtonListCreator::OnStart()
{
    const Ref<QualitySettingsManager> manager = QualitySettingsManager::Instance();
    if (!ButtonTemplate || !manager)
        return;
    for (int index = 0; index < manager->GetNumQualityProfiles(); ++index) {
        const Ref<SceneObject> button = Instantiate(ButtonTemplate, Owner());
        // The template's text may be inactive, so inactive children are searched too.
        const Ref<Text> caption = button->GetComponentInChildren<Text>(Inactive::Include);
        caption->SetText(manager->GetQualityProfileByIndex(index)->Name());
        // The index is captured by value, so each button keeps the number it was made with after
        // the loop moves on.
        button->GetComponent<Button>()->onClick.Add(manager.Get(),
                                                    [manager, index] { manager->ApplyQualityProfileByIndex(index); });
    }
}

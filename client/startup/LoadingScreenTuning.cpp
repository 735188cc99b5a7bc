#include "client/startup/LoadingScreenTuning.h"

#include "client/common/Localization.h"
#include "engine/assets/FileIndex.h"
#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/SceneObject.h"

REGISTER_CLASS(LoadingScreenTuning);

void LoadingScreenTuning::OnLoaded()
{
    m_randomPool.clear();
    m_screenIndexByTemplateName.Clear();
    for (int index = 0; index < GetLoadingScreenCount(); ++index) {
        if (std::ranges::count(excludeFromRandomPool, index) == 0)
            m_randomPool.push_back(index);
        m_screenIndexByTemplateName.Add(FileIndex::NameOf(loadingscreens[index].uiTemplate), index);
    }
}

int LoadingScreenTuning::GetLoadingScreenIndexByName(std::string_view templateName) const
{
    return m_screenIndexByTemplateName.ValueOr(templateName, -1);
}

int LoadingScreenTuning::GetLoadingScreenForMatchIndex(int matchIndex) const
{
    if (matchIndex < std::ssize(displayOrder))
        return displayOrder.at(matchIndex);
    return m_randomPool.at(Random().Integer(0, std::ssize(m_randomPool)));
}

AssetRequest LoadingScreenTuning::Load(int tipIndex) const
{
    return Resources::LoadAsync<SceneObject>(FileIndex::WithoutExtension(Tip(tipIndex).uiTemplate));
}

std::string LoadingScreenTuning::GetTipDescriptionText(int tipIndex) const
{
    return Localization::Get(Tip(tipIndex).description);
}

const LoadingScreenTuning::Entry& LoadingScreenTuning::Tip(int tipIndex) const
{
    if (tipIndex < 0 || tipIndex >= GetLoadingScreenCount())
        throw LookupError(Format("There is no loading tip {0}", tipIndex));
    return loadingscreens[tipIndex];
}

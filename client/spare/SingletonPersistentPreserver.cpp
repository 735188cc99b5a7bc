/*
 * Gives each name to the first preserver that wakes with it, and that one makes the copy of the
 * template. While it lives, others with the same name destroy their own objects. The table is the
 * only state they share.
 */
#include "client/spare/SingletonPersistentPreserver.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

#include <map>

REGISTER_CLASS(SingletonPersistentPreserver);

namespace {

// An entry empties itself when its preserver ends.
std::map<std::string, Ref<SingletonPersistentPreserver>> s_preserveTable;

const StartupHook kReload{StartupHook::Reset, &SingletonPersistentPreserver::Reload};

} // namespace

void SingletonPersistentPreserver::OnWake()
{
    if (!m_Template)
        return Owner()->Destroy();
    if (m_TemplateName.empty())
        m_TemplateName = m_Template->Name();
    // Looking up a new name adds an empty entry, which counts as free.
    if (s_preserveTable[m_TemplateName])
        return Owner()->Destroy();

    s_preserveTable[m_TemplateName] = this;
    m_currentReference = Instantiate(m_Template);
    m_currentReference->SetName(m_TemplateName);
    if (dontDestroyOnLoad) {
        Owner()->KeepAcrossScenes();
        // Or the name would stay taken after the next scene has swept the copy away.
        m_currentReference->KeepAcrossScenes();
    }
}

void SingletonPersistentPreserver::OnDestroy()
{
    // A preserver that gave up in OnWake has no copy to end.
    if (m_currentReference)
        m_currentReference->Destroy();
}

void SingletonPersistentPreserver::Destroy(const std::string& name)
{
    // The entry is emptied at once, so another preserver can claim the name without waiting for
    // the old object to end.
    if (const Ref<SingletonPersistentPreserver> preserver = std::exchange(s_preserveTable[name], nullptr))
        preserver->Owner()->Destroy();
}

void SingletonPersistentPreserver::Reload()
{
    s_preserveTable.clear();
}

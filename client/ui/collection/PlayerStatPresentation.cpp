#include "client/ui/collection/PlayerStatPresentation.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PlayerStatPresentation);

void PlayerStatPresentation::OnLoaded()
{
    m_textbible.Clear();
    for (const Entry& entry : stats)
        if (!m_textbible.Contains(entry.id))
            m_textbible.Add(entry.id, entry);
}

PlayerStatPresentation::Entry PlayerStatPresentation::Get(const std::string& id)
{
    if (!m_textbible.Contains(id))
        m_textbible.Add(id, {.id = id, .text = Format("<{0}>", id), .format = ""});
    return m_textbible.At(id);
}

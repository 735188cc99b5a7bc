#include "engine/display/MessagePanel.h"

#include "engine/assets/Templates.h"
#include "engine/base/Strings.h"
#include "engine/text/Text.h"

namespace engine {

namespace {

constexpr std::string_view kTemplate = R"({
  "name": "Messages", "Canvas": {"sortOrder": 1000000}, "CanvasScaler": {}, "Graphic": "#000000E0", "children": [
    {"at": "Fill", "inset": 64, "Text": {"color": "#FFFFFF", "style": {"size": 44, "overflow": "Shrink", "markup": false}}}]})";

} // namespace

void MessagePanel::Add(const std::string& message)
{
    if (!m_root) {
        m_root = Instantiate(Templates::Parse(kTemplate));
        m_root->KeepAcrossScenes();
        m_messages.clear();
    }
    if (ContainsText(m_messages, message))
        return;
    m_messages += message + "\n\n";
    m_root->GetComponentInChildren<Text>()->SetText(m_messages + "Click to go on.");
}

bool MessagePanel::Close()
{
    if (!m_root)
        return false;
    std::exchange(m_root, {})->Destroy();
    return true;
}

} // namespace engine

#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

namespace engine {
class Image;
template<class T>
class Marks;
class Text;
} // namespace engine

// The ring that fills and empties while something loads. Its template has the same name.
class LoadingAnimation : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Enable(bool enable) { Owner()->SetActive(enable); }
    void SetMessage(const std::string&);

    static void MarkFields(Marks<LoadingAnimation>&);

private:
    void OnEnable() override;
    void OnDisable() override;
    void Sweep(bool fills);

    Ref<Image> m_progressCircle;
    float m_progressCircleTime = 2;
    // Switched off in the template.
    Ref<Text> m_loadingText;

    BOOST_DESCRIBE_CLASS(LoadingAnimation, (Component), (), (), (m_progressCircle, m_progressCircleTime, m_loadingText))
};

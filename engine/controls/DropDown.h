#pragma once

#include "engine/controls/Control.h"
#include "engine/core/ControlEvent.h"

#include <string>
#include <vector>

namespace engine {

class Image;
class Sprite;
class Text;

struct DropDownOption {
    std::string text;
    Ref<Sprite> image;
};

BOOST_DESCRIBE_STRUCT(DropDownOption, (), (text, image))

// A tap opens the list of options above everything else, in the style of the caption; a tap beside the list closes it.
// While it is open, option n is the object "List/View/Options/n" below the drop-down. One without a text and a picture
// is not listed: only code chooses it.
class DropDown : public Control {
public:
    const std::vector<DropDownOption>& Options() const { return m_options; }
    // Both close the list and raise no event. The value stays as far as it still names an option.
    void SetOptions(std::vector<DropDownOption>);
    void ClearOptions() { SetOptions({}); }

    // The place of the chosen option.
    int Value() const { return m_value; }
    // Clamps. A change raises the event.
    void SetValue(int);
    void SetValueQuietly(int);

    bool IsOpen() const { return static_cast<bool>(m_list); }
    void Open();
    void Close();

    void OnPointerClick(const PointerEvent&) override;

    ControlEvent<int> onValueChanged;
    // A tap has opened the list, or picked an entry.
    ControlEvent<> onTap;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void AddRow(Ref<SceneObject> rows, int index);

    std::vector<DropDownOption> m_options;
    int m_value = 0;
    Ref<Text> m_captionText;
    Ref<Image> m_captionImage;
    float m_rowHeight = 90;
    // A longer list scrolls.
    int m_mostRows = 8;
    Color m_listColor{0.15f, 0.17f, 0.22f, 1};

    Ref<SceneObject> m_list;

    BOOST_DESCRIBE_CLASS(DropDown, (Control), (onValueChanged, onTap), (),
                         (m_options, m_value, m_captionText, m_captionImage, m_rowHeight, m_mostRows, m_listColor))
};

} // namespace engine

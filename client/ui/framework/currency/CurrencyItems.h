/*
 * Declares one base that fills a picture, an amount and a name, and three widgets on top of it
 * that differ in the data they are given. Show and ShowTunedName are protected, so outside code
 * goes through the public entry of a widget.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyType.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Image;
class Text;
} // namespace engine

// One currency with its picture, which is its icon or the larger one for cards, its amount and its name.
class CurrencyItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    static void MarkFields(Marks<CurrencyItem>&);

    Ref<Image> currencyImage;
    Ref<Text> amountText;
    Ref<Text> nameText;

protected:
    // The amount arrives as finished text, so a caller that holds a number has to format it first.
    void Show(const std::string& currencyKey, std::string_view amount, bool card);
    void ShowTunedName(const std::string& currencyKey);

private:
    BOOST_DESCRIBE_CLASS(CurrencyItem, (Component), (currencyImage, amountText, nameText), (), ())
};

class CurrencyDisplayWidget : public CurrencyItem {
public:
    void SetData(const std::string& currencyKey, int64_t currencyValue, bool isCard);

    BOOST_DESCRIBE_CLASS(CurrencyDisplayWidget, (CurrencyItem), (), (), ())
};

// A gain: "+20".
class CurrencyItemWidget : public CurrencyItem {
public:
    void Setup(GameServer::CurrencyType, int64_t amount);

    BOOST_DESCRIBE_CLASS(CurrencyItemWidget, (CurrencyItem), (), (), ())
};

class GenericCurrencyItem : public CurrencyItem {
public:
    // Value first, key second: both accept a string, so swapped arguments would still compile.
    void Setup(std::string_view currencyValue, const std::string& currencyKey, bool card);

    BOOST_DESCRIBE_CLASS(GenericCurrencyItem, (CurrencyItem), (), (), ())
};

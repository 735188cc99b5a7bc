/*
 * Has a default template made for a component class from its described fields alone, and checks
 * the tree that results. Shop refers to components, an interface, an asset, lists, an array and
 * nested records, and ShopRow and Shelf refer back to their own kind. OpenShop makes the template
 * and instantiates it, and the tests read the fields of that copy.
 */
#include "engine/assets/DefaultTemplate.h"
#include "engine/assets/Templates.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "tests/engine/assets/Samples.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

struct Shop;

struct Priced {
    virtual int Price() const = 0;
    virtual ~Priced() = default;
};

// Implements the plain interface Priced, which makes it the class that can fill Shop's offer. Its
// field next would nest rows without end if it were filled.
struct ShopRow : Component, Priced {
    int Price() const override { return 3; }

    Ref<Shop> shop;
    Ref<ShopRow> next;
    Ref<Panel> frame;
};

// A record rather than a component, so it has no object of its own and can still contain itself
// through below.
struct Shelf {
    Ref<SceneObject> sign;
    std::vector<Shelf> below;
};

struct Shop : Component {
    Ref<Transform> anchor;
    Ref<ShopRow> rowTemplate;
    Ref<Priced> offer;
    Ref<Prices> prices;
    std::vector<Ref<ShopRow>> rows;
    std::array<Ref<SceneObject>, 3> stars;
    std::vector<Shelf> shelves;
    std::vector<int> amounts{1, 2};
    ControlEvent<> onClose;
};

BOOST_DESCRIBE_STRUCT(ShopRow, (Component), (shop, next, frame))
BOOST_DESCRIBE_STRUCT(Shelf, (), (sign, below))
BOOST_DESCRIBE_STRUCT(Shop, (Component), (anchor, rowTemplate, offer, prices, rows, stars, shelves, amounts, onClose))
REGISTER_CLASS(ShopRow);
REGISTER_CLASS(Shop);

Ref<Shop> OpenShop()
{
    return Instantiate(MakeDefaultTemplate(Class::Named("Shop")))->GetComponent<Shop>();
}

TEST(DefaultTemplate, HasAFittingChildForEachReferenceAndARowForEachList)
{
    Stage stage;
    const Ref<Shop> shop = OpenShop();

    EXPECT_EQ(shop->anchor->Owner()->Path(), "Shop/anchor");
    EXPECT_EQ(shop->offer->Price(), 3);
    EXPECT_FALSE(shop->rowTemplate->Owner()->IsActiveSelf());
    ASSERT_EQ(shop->rows.size(), 1u);
    EXPECT_EQ(shop->rows[0]->frame->Owner()->Path(), "Shop/rows/Row/frame");
    // An array has a fixed length, so its three places are filled, where a list gets one sample
    // row.
    EXPECT_EQ(shop->stars[2]->SiblingIndex(), 2);
    EXPECT_TRUE(shop->shelves.at(0).sign);

    // An asset is no child object, so the reference stays empty; lists of plain values keep their
    // defaults.
    EXPECT_FALSE(shop->prices);
    EXPECT_THAT(shop->amounts, ElementsAre(1, 2));
    EXPECT_THAT(shop->onClose.bindings, IsEmpty());
}

TEST(DefaultTemplate, EndsRecursiveClassesAndRecords)
{
    Stage stage;
    const Ref<Shop> shop = OpenShop();

    // A reference to an enclosing class leads back to that object instead of making another.
    EXPECT_EQ(shop->rowTemplate->shop, shop);
    EXPECT_FALSE(shop->rowTemplate->next);
    EXPECT_TRUE(shop->shelves.at(0).below.empty());
}

TEST(DefaultTemplate, GivesOnlyInterfaceClassesRectanglesAndTheseDoNotOverlap)
{
    Stage stage;
    const Ref<Shop> shop = OpenShop();

    EXPECT_EQ(shop->GetRectTransform()->AnchorMax() - shop->GetRectTransform()->AnchorMin(), (Vector2{1, 1}));
    // The lower edge of the first star is the upper edge of the second: they are stacked downwards
    // and touch.
    EXPECT_EQ(shop->stars[0]->GetRectTransform()->AnchorMin().y, shop->stars[1]->GetRectTransform()->AnchorMax().y);
    EXPECT_FALSE(MakeDefaultTemplate(Class::Named("Probe"))->GetRectTransform());
    // Prices is an asset and no component, so no object can carry it.
    EXPECT_THROW(MakeDefaultTemplate(Class::Named("Prices")), ArgumentError);
}

} // namespace
} // namespace engine

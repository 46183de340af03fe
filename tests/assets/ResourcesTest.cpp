#include "TestEngine.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"

using namespace Ferrunkit::Asset;

TEST_CASE("resources are found by path and kind, in whatever case") {
    TestEngine engine;
    auto& resources = ResourcesManager::Instance();
    auto text = resources.LoadResource<TextAsset>("Configs\\CommonConfig/GAME");
    REQUIRE(text);
    CHECK(text->Text.starts_with('{'));
    CHECK(resources.LoadResource<TextAsset>("configs/commonconfig/game") == text);
    CHECK_FALSE(resources.LoadResource<Template>("configs/commonconfig/game"));
    CHECK(resources.LoadResource<Template>("UI/TarvikUI/Setting/Language"));

    SpritePtr sprite = resources.GetSprite("TarvikCommonAtlas/TarvikCommon", "icon_currency_coins");
    REQUIRE(sprite);
    CHECK(sprite->Name == "icon_currency_coins");
    CHECK_FALSE(resources.GetSprite("TarvikCommonAtlas/TarvikCommon", "nothing"));
    CHECK_FALSE(resources.GetSprite("NoAtlas/NoAtlas", "icon_currency_coins"));
}

/*
 * Builds three pages of game icons: rewards, cards and standing pictures. Each builder takes icons
 * from a manager and passes them to Rows, which hangs them on the widget panel and gives each the
 * next cell of a grid. The order of the calls therefore decides where an icon stands.
 */
#include "data/cards/HeroFigure.h"
#include "foundation/text/Locale.h"
#include "gallery/WidgetKit.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"

using namespace engine;
using Game::Element;

namespace {

// Puts icons into rows, from the top left.
class Rows {
 public:
  // _kit has to stay declared before _panel: its constructor makes the objects "Widgets" and
  // "Panel" that Find looks up here.
  Rows(const Ref<SceneObject>& root, int columns, float height)
      : _kit(root), _panel(root->Find("Widgets/Panel")), _columns(columns), _height(height) {}

  template <class Icon>
  Ref<Icon> Add(Ref<Icon> icon) {
    icon->Object()->SetParent(_panel, SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(Next());
    return icon;
  }
  Vector3 Next() {
    int column = _count % _columns, row = _count / _columns;
    ++_count;
    // The cells share a width of 624 around x = 0 and go down from y = 556. With 8 columns and a
    // height of 128, the first centre is 0.5 * 78 - 312 = -273 across and 556 - 64 = 492 up.
    return {(static_cast<float>(column) + 0.5f) * 624 / static_cast<float>(_columns) - 312,
            556 - (static_cast<float>(row) + 0.5f) * _height, 0};
  }
  WidgetKit& Kit() { return _kit; }

 private:
  WidgetKit _kit;
  Ref<SceneObject> _panel;
  int _columns, _count = 0;
  float _height;
};

// Every picture of the common atlas, with its small form below it.
void BuildRewards(Ref<SceneObject> root) {
  Rows rows(root, 8, 128);
  auto manager = RewardIconManager::GetInstance();
  std::vector<std::string> ids;
  // Takes a sprite only if the atlas also has its name with "S" added, so a small form isn't
  // listed as a picture unless it has such a partner itself.
  for (const Sprite& sprite : manager->GetCommonAtlas()->Sprites())
    if (manager->GetCommonAtlas()->Find(sprite.name + "S")) ids.push_back(sprite.name);
  std::ranges::sort(ids);
  for (const std::string& id : ids) {
    Ref<RewardIcon> icon = rows.Add(manager->Get());
    icon->ShowFakeIcon(id, 1);
    icon->ShowEffect(false);
    icon->SetScale(0.7f);
    Vector3 place = icon->Object()->LocalPosition();
    // The small form is 40 units square, with its centre 60 below that of the icon: it reaches
    // from y - 80 to y - 40.
    rows.Kit()
        .Add<SpriteWidget>(id, {place.x - 20, place.y - 80, 40, 40})
        ->Show(manager->GetCommonAtlas(), id + "S");
  }
}

// Every frame, badge and mark of a card icon.
void BuildCards(Ref<SceneObject> root) {
  Common::Locale::Setup("JA");
  Rows rows(root, 5, 126);
  auto next = [&rows] { return rows.Add(CardIconManager::GetInstance()->Get()); };
  auto tutor = [&next](int element, int rare) {
    Ref<CardIcon> icon = next();
    // Four numbers in a row belong to each element: element 3 with rare 2 gives 1000 + 8 + 2 =
    // 1010. An element from 1 to 5 and a rare from 1 to 4 cover 1001 to 1020.
    icon->SetupFakeTutorSkin(1000 + 4 * (element - 1) + rare, static_cast<Element>(element));
    icon->SetRank(static_cast<Game::Rare>(10 * rare));
    icon->ShowRank(true);
    icon->SetLabel("Lv.8/30");
    return icon;
  };
  // The rares run 2, 3, 4, 1, 2, and the odd elements are marked as new. The next row starts one
  // rare higher, at 3.
  for (int element = 1; element <= 5; ++element) tutor(element, element % 4 + 1)->ShowNew(element % 2);
  for (int mark = 1; mark <= 5; ++mark)
    tutor(mark, (mark + 1) % 4 + 1)->ShowFavouriteIcon(static_cast<Game::FavouriteIcon>(mark));

  tutor(1, 4)->ShowFavourite(true);
  Ref<CardIcon> icon = tutor(2, 1);
  icon->SetLabel("[00ff00]Lv.55[-][ffff00]/60[-]");
  icon->SetEventBonus(12.5f);
  for (auto label : {CardIcon::LabelType::InUse, CardIcon::LabelType::NotBuyable})
    tutor(3, 2)->ShowLabel(label);
  tutor(4, 3)->SetColor({0.5f, 0.5f, 0.5f});

  tutor(5, 4)->ShowStatus(CardIcon::ShowType::Grey);
  next()->ShowStatus(CardIcon::ShowType::None);
  next()->SetupFakeTutorSkin(9876, Element::Heart);
  next()->SetupFakeLittleHero(9876, Element::Heart);
  for (int tier = 1; tier <= 11; ++tier) {
    icon = next();
    // Tiers 1 to 6 show the boy, 7 to 11 the girl. The element goes round with the tier: tier 1
    // has (1 + 3) % 5 + 1 = 5, tier 2 has 1.
    icon->SetupFakeLittleHero(tier <= 6 ? HeroFigure::Boy : HeroFigure::Girl,
                              static_cast<Element>((tier + 3) % 5 + 1));
    icon->SetTier(static_cast<Game::Tier>(tier));
    icon->ShowTier(true);
  }
}

// A standing picture with each face and each badge.
void BuildStanding(Ref<SceneObject> root) {
  Rows rows(root, 3, 290);
  for (int i = 0; i < 9; ++i) {
    Ref<CardIconDiamond> icon = rows.Add(CardIconDiamondManager::GetInstance()->Get());
    // Numbered as on the cards page, so that number, element and rare agree: i = 6 gives 1007,
    // element 2 and rare 30.
    icon->ShowCharacter(1001 + 4 * (i % 5) + i % 4);
    // Runs from -1 to 7.
    icon->ChangeFace(i - 1);
    icon->ShowElement(static_cast<Element>(i % 5 + 1));
    icon->ShowRare(true, static_cast<Game::Rare>(10 * (i % 4 + 1)));
    icon->SetIconSize(216);
    // Moves the icon within its cell; the next cells don't shift, as Rows works them out from its
    // count.
    icon->Object()->SetLocalPosition(icon->Object()->LocalPosition() - Vector3(0, 60, 0));
  }
}

const Gallery::Page rewards("RewardIcons", &BuildRewards);
const Gallery::Page cards("CardIcons", &BuildCards);
const Gallery::Page standing("StandingIcons", &BuildStanding);

}  // namespace

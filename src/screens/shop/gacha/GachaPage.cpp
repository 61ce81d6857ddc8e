/*
 * Dresses one page of the book for one card and changes it during the reveal. The constructor
 * finds the page's parts by number, prints the picture for the card's rarity with its element's
 * tint, and hangs a borrowed icon there, still transparent. A disguised page shows the R picture
 * on its front while the cut-in keeps the real one, to be copied back when the disguise drops.
 * ReturnIcon hands the icon back to its manager.
 */
#include "screens/shop/gacha/GachaPage.h"

#include "app/resource/ResourceManager.h"
#include "data/cards/TutorInfo.h"
#include "engine/objects/EnumNames.h"
#include "engine/scene/Template.h"
#include "foundation/numbers/NumberText.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"

using engine::Ref;
using engine::SceneObject;
using engine::SpriteRenderer;
using engine::Vector3;
using Game::Rare;

namespace {

constexpr float IconScale = 0.75f;
constexpr int FrameDepth = -3;

// From water on.
constexpr struct {
  const char *tintMap, *opening;
} Elements[] = {{"Particle/Water_TintMap", "01_Water"},
                {"Particle/Fire_TintMap", "02_Fire"},
                {"Particle/Wood_TintMap", "03_Wood"},
                {"Particle/Light_TintMap", "04_Light"},
                {"Particle/Dark_TintMap", "05_Dark"}};

template <class T>
std::shared_ptr<T> Load(const std::string& path) {
  return CV::ResourceManager::GetInstance()->Load<T>("Gacha_Source/" + path);
}

std::shared_ptr<engine::Texture> PictureOf(Rare rarity) {
  return Load<engine::Texture>("Texture/Page_" + EnumName(rarity));
}

}  // namespace

GachaPage::GachaPage(const Thing& book, int index, std::shared_ptr<TutorInfo> card) : _card(std::move(card)) {
  // Index 0 gives "Page_01" and "icon_001", index 9 gives "Page_10" and "icon_010".
  std::string number = ZeroPadded(index + 1, 2);
  Thing page = book->Find("Page_" + number);
  _hook = page->Find("icon_0" + number);
  _hookColor = _hook->GetComponent<SpriteRenderer>();
  _hookColor->SetEnabled(false);
  _mask = page->Find("Book_Page_Origin/MaskObject");
  _gold = page->Find("page_particle_gold");
  _rainbow = page->Find("page_particle_rainbow");
  _Print(page);
  _PlaceIcon(index);
}

void GachaPage::_Print(const Thing& page) {
  _front = page->Find("Book_Page_Origin")->GetComponent<SpriteRenderer>();
  _cutIn = page->Find("CutIn_Book_Page")->GetComponent<SpriteRenderer>();
  for (const auto& renderer : {_front, _cutIn, page->Find("Book_Page")->GetComponent<SpriteRenderer>()})
    renderer->Show(PictureOf(_card->rare()));

  // Element values count from 1, the table from 0: 1 picks water, 5 dark. The clamp sends 0 to
  // water and 6 to dark instead of outside the table.
  const auto& element =
      Elements[std::clamp<int>(static_cast<int>(_card->mainElement()) - 1, 0, std::size(Elements) - 1)];
  _front->OwnMaterial()->SetTexture("_ToneTex", Load<engine::Texture>(element.tintMap));
  _cutIn->SetSharedMaterial(_front->SharedMaterial());
  _openingEffect = Load<engine::Template>(element.opening)->Make(_hook);
  _openingEffect->SetActive(false);
}

void GachaPage::_PlaceIcon(int index) {
  _icon = CardIconDiamondManager::GetInstance()->Get();
  Thing icon = _icon->Object();
  icon->SetParent(_hook, SceneObject::Keep::Local);
  icon->SetLocalScale({IconScale, IconScale, 1});
  icon->SetLocalPosition({0, -0.2f, 1});
  _icon->ShowCharacter(_card->monsterId);
  _icon->ShowElement(_card->mainElement());
  _icon->ShowRare(true, _card->rare());
  _icon->SetDepth(index);
  _icon->ChangeFace(CardIconDiamondFace::IDLE);

  if (_card->rare() >= Rare::SR) {
    _diamondBg = CV::ShortcutExtensions::CreateSprite(
        icon, CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_I"),
        "ICON_" + EnumName(_card->rare()), {_card->rare() == Rare::SR ? 2.f : 4.f, 0, 0});
    _diamondBg->Object()->SetName("Diamond BG");
    // Cancels the parent icon's scale: 0.75 × 1/0.75 = 1, so the frame keeps its own size.
    _diamondBg->Object()->SetLocalScale({1 / IconScale, 1 / IconScale, 1});
    _diamondBg->SetDepth(FrameDepth);
  }
  SetCardColor({1, 1, 1, 0});
}

// Undoes what the page did to the icon, since the manager may lend it again. The colour is reset
// while the icon is still held; the exchange then empties the reference, so a second call does
// nothing.
void GachaPage::ReturnIcon() {
  if (!_icon) return;
  SetCardColor(engine::Color::White);
  if (_diamondBg) engine::Destroy(_diamondBg->Object());
  _icon->ShowElement({});
  _icon->ShowTierRare(false);
  _icon->Object()->SetLocalScale({1, 1, 1});
  CardIconDiamondManager::GetInstance()->Return(std::exchange(_icon, {}));
}

void GachaPage::SetCardColor(engine::Color color) const {
  _icon->SetAllColor(color);
  if (_diamondBg) _diamondBg->SetColor(color);
}

void GachaPage::SetGlow(Glow glow) const {
  _gold->SetActive(glow == Glow::Gold);
  _rainbow->SetActive(glow == Glow::Rainbow);
}

void GachaPage::Disguise() {
  _isDisguised = true;
  _front->Show(PictureOf(Rare::R));
}

void GachaPage::RankUp(bool showsCutIn) const {
  SetGlow(_card->rare() == Rare::UR ? Glow::Rainbow : Glow::Gold);
  if (showsCutIn) _cutIn->Object()->SetActive(true);
}

// Sinks and flattens the mask by a fixed step per frame, not per second: a height scale of 1 goes
// to about 0.42, then stops at 0, two steps that lower it by about 3.67. The mask is taken by
// value, so the routine keeps its own reference between frames.
engine::Routine GachaPage::CardRankUp(Thing mask) {
  Vector3 place = mask->LocalPosition(), scale = mask->LocalScale();
  while (scale.y > 0) {
    place.y -= 11.f / 6;
    scale.y = std::max(scale.y - 7.f / 12, 0.f);
    mask->SetLocalPosition(place);
    mask->SetLocalScale(scale);
    co_await engine::NextFrame();
  }
}

void GachaPage::DropDisguise() const {
  _mask->SetActive(false);
  _front->mask = {};
  _cutIn->Object()->SetActive(false);
  // The cut-in still has the real rarity's picture, as Disguise changes only the front.
  _front->Show(_cutIn->GetAtlas(), _cutIn->sprite);
}

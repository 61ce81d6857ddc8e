/*
 * Fills the layout of a profile with texts, change buttons and card icons. OwnData gathers the
 * player's values from the profile and the portfolio into an InfoData, and Show writes such a
 * record into the labels, whoever's it is. Build has to come first, because the other methods look
 * up their layers in the layout it makes. The icons are borrowed from CardIconManager, so
 * ProfileIcons remembers them until they are given back.
 */
#include "screens/menu/profile/ProfileRows.h"

#include "data/player/UserPortfolio.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "ui/SharedComponents.h"
#include "ui/icon/CardIconManager.h"
#include "ui/layout/PsdUIInfo.h"

using engine::Ref;
using LocalPlayer::Profile;

Ref<CardIcon> ProfileIcons::Add(ScreenLayout::Object parent, const PsdUIRectInfo& layer,
                                engine::Vector3 place, const std::shared_ptr<Card>& card) {
  constexpr int AboveLayout = 200;
  Ref<CardIcon> icon = _icons.emplace_back(CardIconManager::GetInstance()->Get());
  icon->Object()->SetParent(parent, engine::SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition(place);
  // A layer at depth 12 puts its icon at 212.
  icon->SetDepth(layer.depth + AboveLayout);
  icon->SetIconSize(layer.width());
  // A null card fails both casts, so the icon is set up with neither and ends as ShowType::None.
  if (auto hero = std::dynamic_pointer_cast<Hero>(card))
    icon->SetupHero(hero, true);
  else if (auto tutor = std::dynamic_pointer_cast<Tutor>(card))
    icon->SetupTutor(tutor);
  icon->ShowStatus(card ? CardIcon::ShowType::Colored : CardIcon::ShowType::None);
  icon->SetEventBonus(0);
  return icon;
}

void ProfileIcons::GiveBack() {
  // The exchange empties the list before the first icon is returned, so a second call finds
  // nothing and no icon goes back twice.
  for (const Ref<CardIcon>& icon : std::exchange(_icons, {})) CardIconManager::GetInstance()->Return(icon);
}

// The substitute is new on each call and stored nowhere, so what is written into it is lost.
std::shared_ptr<UserPortfolio> ProfileRows::OwnPortfolio() {
  std::shared_ptr<UserPortfolio> portfolio = UserPortfolioLogic::GetInstance()->GetLocalPortfolio();
  return portfolio ? portfolio : std::make_shared<UserPortfolio>();
}

// Any type other than HERO is looked up among the tutors.
std::shared_ptr<Card> ProfileRows::OwnCard(uint32_t uid, int32_t type) {
  if (type == ChosenCard::HERO) return Profile().inventory.GetHero(uid);
  return Profile().inventory.GetTutor(uid);
}

// Cards, name and level come from the profile, the rest from the portfolio. The result is a
// snapshot: after a change it must be made again and passed to Show.
ProfileRows::InfoData ProfileRows::OwnData() {
  const UserProfile& profile = Profile();
  std::shared_ptr<UserPortfolio> portfolio = OwnPortfolio();
  // Designated initialisers must follow the order in which InfoData declares its fields.
  return {.favourite = OwnCard(profile.FavoriteCardID(), profile.FavoriteCardTYPE()),
          .helper = OwnCard(profile.HelperCardID(), ChosenCard::TUTOR),
          .name = profile.username(),
          .level = std::to_string(profile.level()),
          .message = portfolio->selfIntroduction,
          .uid = UserPortfolio::PaddedUid(portfolio->uid),
          .combo_num = std::to_string(portfolio->maxCombo),
          .damage_num = std::to_string(portfolio->maxDamage),
          .ball_num = std::to_string(portfolio->bubbleCollect),
          .tutor_num = std::to_string(portfolio->tutorAlbumCount)};
}

// Call it once: each call appends four more buttons to the list that ShowButtons switches.
void ProfileRows::Build(ScreenLayout::Object screen) {
  _layout = ScreenLayout("player_info");
  _layout.Build(screen, {"LIST", "ACCOUNT", "ACCOUNT_NAME", "ACCOUNT_UID", "ACCOUNT_LEVEL", "ACCOUNT_MESSAGE",
                         "ACCOUNT_FAVORITE", "ACCOUNT_HELPER", "ACCOUNT_RECORD"});
  // The row is a std::string so that the suffix can be added: "ACCOUNT_NAME" finds its button's
  // place at "ACCOUNT_NAME_REF_CHANGE".
  for (const auto& [row, name] : {std::pair<std::string, const char*>("ACCOUNT_NAME", "BTN_CHANGENAME"),
                                  {"ACCOUNT_MESSAGE", "BTN_MESSAGE"},
                                  {"ACCOUNT_FAVORITE", "BTN_FAVORITE"},
                                  {"ACCOUNT_HELPER", "BTN_HELPER"}})
    _buttons.push_back(
        CV::SharedComponents::ShareGameObject(_layout.Layer(row), _layout.Rect(row + "_REF_CHANGE"), name,
                                              DialogButton::ButtonType::smallBlue, "UI_J05_45", false));
  // Unlike the other values, these two hold whatever a player typed.
  for (const char* written : {"ACCOUNT_NAME_VALUE", "ACCOUNT_MESSAGE_VALUE"})
    _layout.Label(written)->SetMarks(false);
  _layout.Label("ACCOUNT_NAME_VALUE")->SetMaxLines(1);
}

void ProfileRows::Show(const InfoData& data) {
  for (const auto& [layer, text] : {std::pair("ACCOUNT_NAME_VALUE", data.name),
                                    {"ACCOUNT_UID_VALUE", data.uid},
                                    {"ACCOUNT_LEVEL_VALUE", data.level},
                                    {"ACCOUNT_RECORDE_COMBO_VALUE", data.combo_num},
                                    {"ACCOUNT_RECORDE_DAMAGE_VALUE", data.damage_num},
                                    {"ACCOUNT_RECORDE_BALL_VALUE", data.ball_num},
                                    {"ACCOUNT_RECORDE_TUTOR_VALUE", data.tutor_num}})
    _layout.Label(layer)->SetText(text);
  ShowMessage(data.message);
  // Show may run again on the same screen. Without this, each refresh would lay two more icons
  // over the old ones, which would stay borrowed.
  _icons.GiveBack();
  for (const auto& [frame, card] :
       {std::pair("ACCOUNT_FAVORITE_ICON_FRAME", data.favourite), {"ACCOUNT_HELPER_ICON_FRAME", data.helper}})
    _icons.Add(_layout.Layer(frame), _layout.Rect(frame), {}, card);
}

void ProfileRows::ShowMessage(const std::string& text) const {
  // The placeholder goes into the label alone. The stored introduction stays empty, so
  // AskForIntroduction does not offer the placeholder for editing.
  _layout.Label("ACCOUNT_MESSAGE_VALUE")->SetText(text.empty() ? "未設定" : text);
}

void ProfileRows::ShowButtons(bool visible) const {
  for (const ScreenLayout::Object& button : _buttons) button->SetActive(visible);
}

#pragma once

#include "app/view/BaseView.h"
#include "screens/adventure/AdventureLayout.h"
#include "ui/list/SimpleOptionItem.h"

class Content;
class RewardIcon;

// A row of a `RankingScreen`, a copy of one of its layout's folders.
class RankingRow : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  float GetItemHeight() override { return height; }
  void ReturnIcons();

  float height = 0;
  engine::Vector3 origin;  // where the folder's frame lay in the layout

 protected:
  using Thing = engine::Ref<engine::SceneObject>;

  Thing _Part(const char* path) const { return Object()->Find(path); }
  engine::Ref<engine::Label> _Label(const char* path) const {
    return _Part(path)->GetComponent<engine::Label>();
  }
  engine::Ref<engine::SpriteWidget> _Sprite(const char* path) const {
    return _Part(path)->GetComponent<engine::SpriteWidget>();
  }
  engine::Vector3 _PlaceOf(const char* layer) const;  // in the row
  // One at each place, as far as both go. The icons are borrowed until the screen has left.
  void _ShowRewards(const std::vector<std::shared_ptr<Content>>& rewards,
                    const std::vector<engine::Vector3>& places);

 private:
  std::vector<engine::Ref<RewardIcon>> _icons;
};

// The base of the screens that the map opens for rankings and their rewards: a list in the middle, which
// slides out and in again when a tab changes the page.
class RankingScreen : public BaseView {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  static const engine::ClassInfo& Class();

  bool OnBackButtonEvent() override;
  engine::Routine OnTransitionOut() override;

  const AdventureLayout& layout() const { return _layout; }
  bool isEvent() const { return _isEvent; }

 protected:
  static constexpr float Seconds = 0.3f, Aside = 100;

  void _Build(const char* titleKey, const std::string& layoutName, const std::vector<std::string>& folders);
  // In the place of the layer `area`, with copies of the pattern's folder, which is used up. `frame` is the
  // row's background, and `secondRow` lies where that of the next row would.
  engine::Ref<SimpleListPrefab> _MakeList(const Thing& parent, const char* area,
                                          engine::Ref<RankingRow> pattern, const char* frame,
                                          const char* secondRow);
  void _MarkTab(const char* tab, bool isChosen) const;

  void _SlideIn(const Thing& group, float seconds = Seconds);
  // The middle leaves, `change` runs, and it comes back. Until then no button counts.
  void _TurnPage(engine::Action<> change);
  void _ShowMissing();  // says that there is nothing to show, and leads back

  AdventureLayout _layout;
  Thing _groupMid, _groupFadein;  // the latter may be none
  bool _isEvent = false, _isAnimating = false;

 private:
  void _ReturnCardIcon() const;

  engine::Ref<engine::Sequence> _turn;
};

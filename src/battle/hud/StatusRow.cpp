/*
 * Shows a character's first statuses as a row of icons. Each call of Show matches the icons to the
 * list: it adds those that are lacking, pops in those that were off and switches off the rest.
 * Icons belong to places, not to statuses: if the first of three ends, the third place goes dark
 * and the others change their pictures.
 */
#include "battle/hud/StatusRow.h"

#include "battle/hud/GPStatusIcon.h"
#include "battle/skills/statuses/Statuses.h"
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/TexManager.h"

using engine::Tween;

namespace GP {

namespace {

void PopIn(const std::shared_ptr<GPStatusIcon>& icon) {
  icon->myT->SetActive(true);
  icon->myT->SetLocalScale({2, 2, 1});
  icon->SetFlashValue(2);
  Tween::Scale(icon->myT, {1, 1, 1}, 0.3);
  // The lambda holds the icon by shared pointer, so it lives as long as the tween needs it.
  Tween::Between(2, 0, 0.3,
                 {icon->myT, [icon](double flash) { icon->SetFlashValue(static_cast<float>(flash)); }})
      ->SetEase(engine::Ease::OutCubic);
}

}  // namespace

void StatusRow::Show(const Statuses& statuses) {
  size_t shown = std::min(static_cast<size_t>(statuses.Count()), _layout.most);
  for (size_t i = 0; i < shown; ++i) {
    StatusIconInfo info = statuses.Item(static_cast<int32_t>(i))->shownIcon();
    // A new icon starts inactive, which makes the next line pop it in.
    if (i == _icons.size()) _AddIcon(info.texID);
    if (!_icons[i]->myT->Active()) PopIn(_icons[i]);
    _icons[i]->Set(info);
  }
  for (size_t i = shown; i < _icons.size(); ++i) _icons[i]->myT->SetActive(false);
}

void StatusRow::_AddIcon(int32_t texID) {
  auto icon = std::make_shared<GPStatusIcon>();
  icon->Init(TexManager::GetSharedMat(texID, this, *ShaderLib::flashShader), IconSize);
  icon->myT->SetParent(_parentT);
  // The count is taken before the icon is added: with a step of 0.5, the third stands 1.0 from the
  // start.
  icon->myT->SetPosition(_layout.startPos +
                         engine::Vector3(static_cast<float>(_icons.size()) * _layout.step, 0));
  icon->myT->SetActive(false);
  icon->AddButtonDownEvent(_onTouch);
  _icons.push_back(std::move(icon));
}

void StatusRow::SetAlpha(float alpha) {
  for (const auto& icon : _icons) icon->SetAlpha(alpha);
}

}  // namespace GP

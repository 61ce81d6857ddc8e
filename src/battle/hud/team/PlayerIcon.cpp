#include "battle/hud/team/PlayerIcon.h"

#include "app/resource/ResourceManager.h"
#include "battle/field/bubbles/TexIDHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/hud/team/ButtonHandler.h"
#include "battle/hud/team/PlayerSlot.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/presentation/cameras/PlayerIconRenderTexHander.h"
#include "battle/presentation/input/GUI_Button.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/CustomTexObj.h"
#include "render2d/sprites/Tex.h"

using engine::Action;
using engine::Color;
using engine::Color32;
using engine::Ref;
using engine::SceneObject;
using engine::Texture;

namespace GP {

namespace {

// Stores a value, and tells whether it is another one.
template <class T>
bool Changes(T& stored, const T& value) {
  return std::exchange(stored, value) != value;
}

// Both show the same picture. The black one is in the shade, so that the card whose turn it is stands out.
void BlendBorders(TexObjParent& gold, TexObjParent& black, Color color, float goldShare) {
  constexpr Color Shade{0.7f, 0.64f, 0.8f};
  gold.SetColor32(Color32(color.WithAlpha(color.a * goldShare)));
  black.SetColor32(Color32((color * Shade).WithAlpha(color.a * (1 - goldShare))));
}

std::shared_ptr<Texture> LoadTexture(const std::string& name) {
  return CV::ResourceManager::GetInstance()->Load<Texture>("GPTextures/" + name);
}

// A light that can cross a quad, cut to the shape of a mask.
Ref<CustomTexObj> MakeLight(const TexObj& over, std::shared_ptr<Texture> mask,
                            std::span<const engine::Vector2> maskUV) {
  auto material = engine::Material::Make(*ShaderLib::additiveWithMask, LoadTexture("playerIconLight"));
  material->SetTextureScale("_MainTex", {0.5f, 0.5f});
  material->SetTexture("_MaskTex", std::move(mask));
  Ref<CustomTexObj> light = CustomTexObj::Create(over.width(), over.height(), material);
  light->myMesh->uv[3].assign(maskUV.begin(), maskUV.end());
  light->myT()->SetPosition({over.myT()->Position().xy(), -65.4f});
  light->myT()->SetParent(over.myT()->Parent());
  return light;
}

// Each light has a material, and so a draw call, of its own. At rest it lies beside its quad and needs none.
void MoveLight(const CustomTexObj& light, float place) {
  light.myR()->SetEnabled(place < PlayerIconPose().iconLightPos);
  light.myR()->SharedMaterial()->SetTextureOffset("_MainTex", {place, place});
}

}  // namespace

PlayerIcon::PlayerIcon(GPMainLogic* gp, Player* player, Action<> buttonDragAction, Action<> buttonDownAction,
                       Action<> mouseUpAction, Action<> startLongPressAction, Action<> endLongPressAction,
                       Action<> buttonClickedAction)
    : _player(player),
      _buttonHandler(std::make_shared<ButtonHandler>(
          gp->cam2D, ButtonHandler::Actions{std::move(buttonDragAction), std::move(buttonDownAction),
                                            std::move(mouseUpAction), std::move(startLongPressAction),
                                            std::move(endLongPressAction), std::move(buttonClickedAction)})) {
}

void PlayerIcon::Init(Ref<SceneObject> parentT) {
  GPUIBuilder::Info layer = GpUiHandler::uiBuilderBattle().GetInfo("_1P_BG_UPPER");
  width = layer->width(), height = layer->height();
  PlayerSlot slot(_player->index(), parentT);
  myT = SceneObject::Create("PlayerIcon", parentT);
  myT->SetPosition(slot.PlaceOf("_1P_BG_UPPER", ZLayer2D::playerFace));

  _BuildQuads();
  _BuildLights();
  faceTO->AddButton();
  _buttonHandler->Init(*faceTO->myButton());

  targetPos = elementIconTO->myT()->Position();
  targetPos.y = GpUiHandler::uiBuilder().GetInfo("LOWERUI_PLAYER1_YELLOWCHAIN")->y - 0.1f;

  _dieTitleTO = slot.Quad("RETIRE_00", Tex::main::RETIRE_00, ZLayer2D::dmgText, *ShaderLib::normalShader);
  _dieTitleTO->Disable();

  dummyPlayerIcon =
      std::make_shared<DummyPlayerIcon>(*goldBorderTO, *blackBorderTO, *elementIconTO, *faceTO, -61, myT);
  oriLocalPos = myT->LocalPosition();
  oriDummyLocalPos = dummyPlayerIcon->myT->LocalPosition();
  SetCurrentBorderValue(0);
}

void PlayerIcon::_BuildQuads() {
  using Portraits = PlayerIconRenderTexHander;
  PlayerSlot slot(_player->index(), myT);
  blackBorderTO = slot.Border(ZLayer2D::playerBar);
  goldBorderTO = slot.Border(ZLayer2D::playerBar, *ShaderLib::playerIconShader);
  playerNumTO = slot.Number(-65.1f);

  float faceWidth = GpUiHandler::uiBuilderBattle().GetInfo("_1P_FACE")->width();
  faceTO = CustomTexObj::Create(faceWidth, Portraits::GetIconHeight(faceWidth), Portraits::GetMat(),
                                Portraits::GetUV(_player->index()));
  faceTO->myT()->SetName("Face");
  faceTO->myT()->SetPosition(slot.PlaceOf("_1P_FACE", ZLayer2D::playerFace));
  faceTO->myT()->SetParent(myT);

  elementIconBgTO = slot.Quad(Tex::main::_1P_ELEMENT_ICON_BG, -65.2f);
  elementIconTO = slot.Quad("_1P_ELEMENT_ICON", TexIDHandler::GetElementIconID(_player->element()), -65.3f,
                            *ShaderLib::playerIconShader);
}

void PlayerIcon::_BuildLights() {
  _iconEffectTO = MakeLight(*goldBorderTO, LoadTexture("playerIconMask"), ModifyMesh::standardUV);
  _elementIconEffectTO = MakeLight(*elementIconTO, TexManager::GetAlphaTexture(elementIconTO->texID(), this),
                                   elementIconTO->myMesh->uv[0]);
  SetIconLightPos(PlayerIconPose().iconLightPos);
  SetElementIconLightPos(PlayerIconPose().elementIconLightPos);
}

void PlayerIcon::Destroy() {
  if (faceTO) engine::Destroy(faceTO->myT());
  _buttonHandler.reset();
}

void PlayerIcon::ToCurrent(bool /*isInstant*/) {
  isCurrent = true;
  _player->playerIconAnim->PlayToCurrent();
}

void PlayerIcon::ToNonCurrent(bool /*isInstant*/) {
  isCurrent = false;
  _player->playerIconAnim->PlayToNonCurrent();
}

void PlayerIcon::DisplayDead(bool isDead, int32_t /*timeLeft*/) {
  _dieTitleTO->myT()->SetActive(isDead);
}

engine::Vector3 PlayerIcon::pos() const {
  return myT->Position();
}

// --- What the clips set ---

std::array<Ref<TexObj>, 5> PlayerIcon::_BorderQuads() const {
  return {goldBorderTO, blackBorderTO, elementIconTO, playerNumTO, elementIconBgTO};
}

void PlayerIcon::SetFaceColor(Color color) {
  if (faceTO->color32() != Color32(color)) faceTO->SetColor32(Color32(color));
}

void PlayerIcon::SetBorderColor(Color color) {
  if (!Changes(_borderColor, color)) return;
  for (const auto& quad : _BorderQuads()) quad->SetColor32(Color32(color));
  _BlendBorders();
}

void PlayerIcon::SetFaceFlash(float value) {
  if (faceTO->flashValue() != value) faceTO->SetFlashValue(value);
}

void PlayerIcon::SetBorderFlash(float value) {
  if (!Changes(_borderFlash, value)) return;
  for (const auto& quad : _BorderQuads()) quad->SetFlashValue(value);
}

void PlayerIcon::SetCurrentBorderValue(float value) {
  if (!Changes(_currentBorderValue, value)) return;
  _BlendBorders();
  dummyPlayerIcon->SetCurrentBorderValue(value);
}

void PlayerIcon::_BlendBorders() {
  BlendBorders(*goldBorderTO, *blackBorderTO, _borderColor, _currentBorderValue);
}

void PlayerIcon::SetGeryValue(float value) {
  if (!Changes(_geryValue, value)) return;
  for (const auto& quad : {goldBorderTO, blackBorderTO, elementIconTO}) quad->SetCustomShaderVal(value);
  faceTO->SetCustomShaderVal(value);
}

void PlayerIcon::SetIconLightPos(float value) {
  MoveLight(*_iconEffectTO, value);
}

void PlayerIcon::SetElementIconLightPos(float value) {
  MoveLight(*_elementIconEffectTO, value);
}

// --- The echo ---

DummyPlayerIcon::DummyPlayerIcon(TexObj& goldBorderTO, TexObj& blackBorderTO, TexObj& elementIconTO,
                                 CustomTexObj& faceTO, float zPos, Ref<SceneObject> parentT)
    : myT(SceneObject::Create("DummyPlayerIcon", parentT)) {
  myT->SetPosition({goldBorderTO.myT()->Position().xy(), zPos - 0.1f});
  auto copy = [&](const TexObjParent& original, float inFront) {
    Ref<TexObjParent> quad = original.Clone();
    quad->myT()->SetPosition({original.myT()->Position().xy(), zPos - inFront});
    quad->myT()->SetParent(myT);
    return quad;
  };
  _copies = {copy(goldBorderTO, 0.1f), copy(blackBorderTO, 0.2f), copy(elementIconTO, 0.3f), copy(faceTO, 0)};
  // Of the borders only an arch stays.
  for (const auto& border : {_copies[0], _copies[1]})
    ModifyMesh::TrimBottom(*border->myMesh, 0.12f, 0.142f, 0.03f);
  SetGrey(0);
  SetActive(false);
}

void DummyPlayerIcon::SetActive(bool isActive) {
  myT->SetActive(isActive);
}

void DummyPlayerIcon::SetGrey(float value) {
  if (!Changes(_grey, value)) return;
  for (const auto& quad : _copies) quad->SetCustomShaderVal(value);
}

void DummyPlayerIcon::SetFlash(float value) {
  if (!Changes(_flash, value)) return;
  for (const auto& quad : _copies) quad->SetFlashValue(value);
}

void DummyPlayerIcon::SetColor(Color color) {
  if (!Changes(_borderColor, color)) return;
  for (const auto& quad : _copies) quad->SetColor32(Color32(color));
  _BlendBorders();
}

void DummyPlayerIcon::SetCurrentBorderValue(float value) {
  _currentBorderValue = value;
  _BlendBorders();
}

void DummyPlayerIcon::_BlendBorders() {
  BlendBorders(*_copies[0], *_copies[1], _borderColor, _currentBorderValue);
}

}  // namespace GP

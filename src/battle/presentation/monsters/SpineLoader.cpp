/*
 * Turns monster ids into resource paths and loads figures in requests, one after another. Update
 * starts the next request when none is running: copies in the cache are taken first, and the rest
 * is loaded image by image, with _LoadNext and _OnLoaded calling for each other until nothing is
 * wanted. _Finish then gives the gathered copies to the cache and answers. The request in progress
 * lives in _currentRequest, which also keeps Update from starting another.
 */
#include "battle/presentation/monsters/SpineLoader.h"

#include "app/LoadingController.h"
#include "app/resource/ResourceManager.h"
#include "data/cards/CardInfoController.h"
#include "engine/drawing/Renderer.h"
#include "foundation/text/MParser.h"
#include "render2d/shading/ShaderLib.h"

namespace SpineLoader {

int Helper::GetMonsterImageId(int monsterId) {
  auto info = CardInfoController::GetInstance()->GetCardInfoWithId(monsterId);
  return info ? info->imageId() : monsterId;
}

std::string Helper::GetMonsterResourcesPath(int imageId) {
  return "Monsters/" + std::to_string(imageId > 0 ? imageId : DefaultMonsterImageId);
}

ResourceInfo Helper::GetMonsterResourceInfo(int imageId) {
  return ResourceInfo::CreateOptional(GetMonsterResourcesPath(imageId));
}

int Helper::GetMonsterIdFromPath(const std::string& path) {
  // "Monsters/12" gives 12, which SetupMonster sets as the name; a path without a slash gives 0.
  size_t slash = path.find('/');
  return slash == path.npos ? 0 : MParser::ToInt(path.substr(slash + 1), 0);
}

void Helper::ChangeHierarchy(Monster source, Monster destination) {
  source->SetParent(destination, engine::SceneObject::Keep::Local);
  source->SetLocalPosition({});
  source->SetLocalRotation({});
  source->SetLocalScale({1, 1, 1});
}

void Helper::ApplyShader(Monster monster) {
  auto renderer = monster->GetComponent<engine::MeshRenderer>();
  // The shader is set on the shared material, so other figures that use the same material change
  // with it.
  if (renderer && renderer->SharedMaterial() && *ShaderLib::monsterShader)
    renderer->SharedMaterial()->SetShader(*ShaderLib::monsterShader);
}

void Helper::SetupMonster(Monster monster, const std::string& path, Monster location, bool applyShader) {
  if (!path.empty()) monster->SetName(std::to_string(GetMonsterIdFromPath(path)));
  if (applyShader) ApplyShader(monster);
  if (location) ChangeHierarchy(monster, location);
  if (!monster->Active()) return;
  monster->SetLocalScale({ParkScale, ParkScale, 1});
  monster->SetActive(false);
}

void SpineMonsterLoader::AddRequest(const std::vector<int>& imageIds, engine::Action<> onLoadComplete) {
  std::vector<Wanted> wanted;
  for (int imageId : imageIds) {
    // Repeated ids are merged so that one load can serve several copies: 5, 7, 5 becomes two of 5
    // and one of 7.
    auto listed = std::ranges::find(wanted, imageId, &Wanted::imageId);
    if (listed == wanted.end())
      wanted.push_back({imageId, 1});
    else
      ++listed->count;
  }
  _requests.push_back({std::move(wanted), std::move(onLoadComplete)});
}

void SpineMonsterLoader::Update() {
  if (_currentRequest || _requests.empty()) return;
  _currentRequest = std::move(_requests.front());
  _requests.pop_front();
  _TakeCached();
  if (_currentRequest->wanted.empty()) return _Finish();
  _isOpenedLoadingDialog = true;
  LoadingController::GetInstance()->AddLoadingTask(this, {this, &SpineMonsterLoader::_LoadNext});
}

void SpineMonsterLoader::_TakeCached() {
  for (Wanted& wanted : _currentRequest->wanted)
    for (; wanted.count > 0; --wanted.count) {
      Monster monster = _monsterCache.GetMonsterWithImageId(wanted.imageId);
      if (!monster) break;
      _currentRequest->gathered.push_back(monster);
    }
  std::erase_if(_currentRequest->wanted, [](const Wanted& wanted) { return wanted.count == 0; });
}

void SpineMonsterLoader::_LoadNext() {
  // The cache may have gained copies while the last image was loading. After a switch to the
  // default id, this also finds default copies that are already there.
  _TakeCached();
  if (_currentRequest->wanted.empty()) return _Finish();
  CV::ResourceManager::GetInstance()->AsyncLoad(
      Helper::GetMonsterResourceInfo(_currentRequest->wanted.front().imageId),
      {this, &SpineMonsterLoader::_OnLoaded}, true);
}

void SpineMonsterLoader::_OnLoaded(const ResourceInfo&, std::shared_ptr<void> resource) {
  auto figure = std::static_pointer_cast<engine::Template>(resource);
  std::vector<Wanted>& wanted = _currentRequest->wanted;
  auto [imageId, count] = wanted.front();
  if (!figure && imageId != Helper::DefaultMonsterImageId) {
    wanted.front().imageId = Helper::DefaultMonsterImageId;
    return _LoadNext();
  }
  // If even the default figure is missing, nothing is made, but the entry is still removed below,
  // so the request ends with fewer copies instead of trying forever.
  for (int i = 0; figure && i < count; ++i) {
    Monster monster = figure->Make();
    Helper::SetupMonster(monster, Helper::GetMonsterResourcesPath(imageId),
                         _monsterCache.GetLoadCacheTransform(), true);
    _currentRequest->gathered.push_back(monster);
  }
  wanted.erase(wanted.begin());
  _LoadNext();
}

void SpineMonsterLoader::_Finish() {
  if (std::exchange(_isOpenedLoadingDialog, false)) LoadingController::GetInstance()->RemoveLoadingTask(this);
  // The request is moved out and cleared first, so _currentRequest is free again before any
  // callback runs. The cache gets the copies before the answer, because whoever asked looks for
  // them there.
  Request done = std::move(*_currentRequest);
  _currentRequest.reset();
  _monsterCache.OnLoadCompleted(done.gathered);
  done.onLoadComplete();
}

}  // namespace SpineLoader

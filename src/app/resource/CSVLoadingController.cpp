/*
 * Reads a table through `ResourceManager` as an encrypted text asset and parses it; a missing
 * table gives a log line and an empty result.
 */
#include "app/resource/CSVLoadingController.h"

#include "app/resource/ResourceManager.h"
#include "engine/platform/Log.h"
#include "engine/resources/TextAsset.h"

std::optional<CV::MCSVFile> CSVLoadingController::LoadFile(const std::string& fileName) {
  if (auto text = CV::ResourceManager::GetInstance()->TryLoad<engine::TextAsset>(fileName, true))
    return CV::MCSVFile::LoadEncryptedStream(text->text, fileName);
  engine::Log::Info(fileName + " not exists");
  return std::nullopt;
}

#pragma once

#include <nlohmann/json.hpp>

#include "core/Fields.h"

namespace services {

using Json = nlohmann::ordered_json;

// Fields and their values go into replies as texts: `data["coin"] = Field(500)`.
inline void to_json(Json& json, const Field& field) {
  json = field.text;
}
inline void to_json(Json& json, const Fields& fields) {
  json = Json::object();
  for (const auto& [name, text] : fields) json[name] = text;
}

}  // namespace services

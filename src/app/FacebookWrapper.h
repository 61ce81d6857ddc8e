#pragma once

#include <string>
#include <vector>

#include "engine/objects/ClassInfo.h"

// What the social network tells of friends and requests. There is no client that would ask it.
struct FacebookWrapper {
  struct From {
    static const engine::ClassInfo& Class();
    std::string name, id;
  };
  struct AppRequest {
    static const engine::ClassInfo& Class();
    std::string created_time, data, message, id;
    From from;
  };
  struct AppRequestList {
    static const engine::ClassInfo& Class();
    std::vector<AppRequest> data;
  };
  struct FbFriend {
    struct Picture {
      struct PictureData {
        static const engine::ClassInfo& Class();
        bool is_silhouette = false;
        std::string url;
      };
      static const engine::ClassInfo& Class();
      PictureData data;
    };
    static const engine::ClassInfo& Class();
    std::string id, name;
    Picture picture;
  };
  struct FbFriendList {
    static const engine::ClassInfo& Class();
    std::vector<FbFriend> data;
  };
};

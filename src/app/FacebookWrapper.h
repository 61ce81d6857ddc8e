#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/ClassInfo.h"
#include "engine/objects/Global.h"

// What the social network tells of friends and requests.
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

  // Stands in for the network, which can't be reached from here: it knows no friends.
  struct Client {
    std::function<FbFriendList()> installedFriends = [] { return FbFriendList(); };
  };
  static engine::Global<Client> client;
};

/*
 * Names the fields of the social network's friend and request types, so that they can be reached
 * by key, and defines the shared client.
 */
#include "app/FacebookWrapper.h"

using From = FacebookWrapper::From;
using AppRequest = FacebookWrapper::AppRequest;
using AppRequestList = FacebookWrapper::AppRequestList;
using FbFriend = FacebookWrapper::FbFriend;
using Picture = FbFriend::Picture;
using PictureData = Picture::PictureData;
using FbFriendList = FacebookWrapper::FbFriendList;

engine::Global<FacebookWrapper::Client> FacebookWrapper::client;

// The strings are keys of their own, apart from the members they point to. The nesting follows the
// types: a friend's picture address is found under "picture", then "data", then "url".
DESCRIBE(From, engine::NoBase, {"name", &From::name}, {"id", &From::id})
DESCRIBE(AppRequest, engine::NoBase, {"created_time", &AppRequest::created_time}, {"data", &AppRequest::data},
         {"from", &AppRequest::from}, {"message", &AppRequest::message}, {"id", &AppRequest::id})
DESCRIBE(AppRequestList, engine::NoBase, {"data", &AppRequestList::data})
DESCRIBE(PictureData, engine::NoBase, {"is_silhouette", &PictureData::is_silhouette},
         {"url", &PictureData::url})
DESCRIBE(Picture, engine::NoBase, {"data", &Picture::data})
DESCRIBE(FbFriend, engine::NoBase, {"id", &FbFriend::id}, {"name", &FbFriend::name},
         {"picture", &FbFriend::picture})
DESCRIBE(FbFriendList, engine::NoBase, {"data", &FbFriendList::data})

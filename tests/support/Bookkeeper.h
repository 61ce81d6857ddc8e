#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/math/Math.h"
#include "support/TestServer.h"

// Keeps the books of the player who is logged in: what the server says that he owns, and what he himself has
// touched. Nothing of his may go or change without a touch that confirms it, and one touch pays once. The
// game isn't asked: it might have forgotten the same things.
class Bookkeeper {
 public:
  using Teams = std::multiset<std::set<std::string>>;  // their members

  explicit Bookkeeper(TestServer& server);
  ~Bookkeeper();
  Bookkeeper(const Bookkeeper&) = delete;

  // Before each of his deeds, with the place of a touch.
  void WillDo(const std::string& deed, std::optional<engine::Vector2> place);
  // What has changed until now is as it should be: somebody else has played.
  void TakeAsGiven();

  // What the server's word lacks or has otherwise, and he didn't want it; empty if all is right. `isCalm`:
  // nothing is under way, so the server also knows all that he wanted.
  std::string FindsAmiss(bool isCalm);

 private:
  struct Record;
  struct Touch {
    std::string screen, object, dialog;  // the object with its texts, the dialog by its texts
  };

  template <class Visit>
  void _EachChange(Visit visit);
  bool _HasConfirmed(const std::string& request);
  void _WillTouchLock();
  void _LookAtLock();
  void _FollowLock(const std::string& oldName, const std::string& newName, bool isShared);
  bool _WasSomebody(const std::string& name);
  std::string _Judge(const std::string& request, const Record& before, const Record& after);
  std::string _JudgeEdit(const std::string& editor, const char* waysThatSave, const Teams& before,
                         const Teams& after) const;
  std::string _FindLostLock() const;

  TestServer& _server;
  std::map<std::string, std::unique_ptr<Record>> _records;  // by uid
  const std::unique_ptr<Record>* _current = nullptr;
  std::deque<Touch> _touches;
  std::map<std::string, std::optional<bool>> _locks;  // as he left them, by the card's name
  std::string _touchedCard;
};

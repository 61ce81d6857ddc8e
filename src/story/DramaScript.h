#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/objects/EnumNames.h"

namespace CV {
class MCSVFile;
}

// Where on the stage a command applies. `S` is no character's place; tables leave `None` empty, or write
// "NULL".
NAMED_ENUM(DramaPosition, L, M, R, ALL, S, None, COUNT);
// From where a character comes, or where to it goes. `O` is in place.
NAMED_ENUM(DramaDirection, U, D, L, R, O, COUNT);
// The commands. The last two are no rows: they only stand for work that holds the story.
NAMED_ENUM(DramaAction, SETBG, SETCHAR, CHARIN, CHAROUT, OPTION, ENDOPTION, GOTO, LABEL, MSG, MSGEX, MSGS,
           MSGADD, CHARFACE, EMOJI, BGFADEIN, BGFADEOUT, BLACKMASKIN, BLACKMASKOUT, WHITEMASKIN, WHITEMASKOUT,
           SFX, VO, CHARVOICE, BGM, BGMFADEOUT, BGSHAKE, CHARSHAKE, DIALOGUESHAKE, RAND, ISWIN, SETCHARNAME,
           CLEARCHARNAME, CGIN, CGMSG, CGOUT, END, GAINABILITY, RESTORETOEND);

// One row of a script.
struct DramaItem {
  DramaPosition pos = DramaPosition::None;
  DramaAction action = DramaAction::END;
  std::string content;
};

// The rows of a story, counted from 1, and its labels.
class DramaScript {
 public:
  DramaScript() = default;
  // Of position, command and content, below a header. Throws std::invalid_argument for an unknown position or
  // command, and for a label that stands twice.
  explicit DramaScript(const CV::MCSVFile& table);
  // What is played in place of a script that can't be read: "END 1".
  static DramaScript OfNothing();

  const DramaItem* Row(int32_t number) const;  // null outside the script
  // These throw where the label, or the end of the options, is missing.
  int32_t RowBefore(const std::string& label) const;
  std::vector<std::string> OptionsFrom(int32_t number) const;

 private:
  std::vector<DramaItem> _dramaItems;
  std::map<std::string, int32_t> _labelList;
};

// Scripts may write commands, faces and emotions in small letters.
std::string InCapitals(std::string name);

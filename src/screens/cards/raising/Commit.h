#pragma once

#include "server/API.h"

class BaseView;

// Sends the request by which a screen really raises a card. Touches are off while it is under way, and so may
// be the header; they are back when it has ended, also in a dialog that offers to send it again. A refusal
// shows its error and changes nothing. Otherwise the player's belongings are those of the reply when `onDone`
// runs.
using OnRaised = API::OnSuccess<API::GrowthCardJson>;
void Commit(BaseView& view, const engine::Func<API::Request, OnRaised>& send, OnRaised onDone,
            bool hidesHeader = false);

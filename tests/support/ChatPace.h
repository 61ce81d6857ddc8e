#pragma once

// A test's frames wait for the guild chat, and each time that costs a way to the server and back. For a long
// play that doesn't mind a message that comes some frames later: only one frame in so many asks, until the
// drive ends.
void SetChatPace(int frames);

#pragma once

namespace engine {

// Seconds of real time that go on within a frame too, for what measures its work. From any start.
double StopwatchSeconds();

}  // namespace engine

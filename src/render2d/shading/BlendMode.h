#pragma once

// How a layer of a drawing meets those below it.
enum class BlendMode { Normal, Additive, Lighten, Screen, Darken, LinearBurn, Multiply, LinearDodge };

/*
 * Draws the painter's batches with OpenGL ES 3 and owns the textures, framebuffers and programs
 * for it. Cameras without a target draw into a texture of the device's own, and `ShowScreen`
 * copies that to the window. `Draw` binds and clears the target, uploads all vertices and indices
 * at once, then sets program, values, blending and depth for each batch. Programs are built when a
 * combination of shader, blend mode and clip count is first needed. GL state stays from one call
 * to the next, so several methods reset what an earlier one may have left.
 */
#include "engine/drawing/GlDevice.h"

#include <GLES3/gl3.h>

#include <cmath>
#include <cstddef>
#include <string>

#include "engine/platform/Log.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

// `Draw` sizes its arrays by this and takes clips from the innermost out, so a fifth one has no
// effect.
constexpr int MaxClips = 4;

// Colours arrive as 0 to 1 and are scaled back to the range of `Painter::Pack`: a stored 4096
// becomes 4096 / 65535 * 65535 / 4096 = 1. Without clips, the arrays are left out altogether,
// because GLSL allows none of length zero.
constexpr const char* VertexSource = R"(
layout(location = 0) in vec3 inPlace;
layout(location = 1) in vec4 inColor;
layout(location = 2) in vec2 inUv0;
layout(location = 3) in vec2 inUv1;
layout(location = 4) in vec2 inUv2;
layout(location = 5) in vec2 inUv3;
uniform mat4 worldToScreen;
out vec4 color;
out vec2 uv0, uv1, uv2, uv3;
out vec3 place;
#if CLIPS > 0
uniform mat4 toArea[CLIPS];
out vec2 inArea[CLIPS];
#endif
void main() {
  gl_Position = worldToScreen * vec4(inPlace, 1.0);
  color = inColor * (65535.0 / 4096.0);
  uv0 = inUv0;
  uv1 = inUv1;
  uv2 = inUv2;
  uv3 = inUv3;
  place = inPlace;
#if CLIPS > 0
  for (int i = 0; i < CLIPS; ++i) inArea[i] = (toArea[i] * vec4(inPlace, 1.0)).xy;
#endif
}
)";

// The `#line` at the end makes the compiler count lines from the start of the shader's own source,
// so its messages point there.
constexpr const char* PixelStart = R"(
in vec4 color;
in vec2 uv0, uv1, uv2, uv3;
in vec3 place;
uniform float time;
out vec4 result;
#if CLIPS > 0
uniform vec2 softness[CLIPS];
in vec2 inArea[CLIPS];
#endif
#line 1
)";

// The last step is what makes the blend modes respect the alpha.
constexpr const char* PixelEnd = R"(
void main() {
  vec4 shade = Shade();
#if CLIPS > 0
  for (int i = 0; i < CLIPS; ++i) {
    vec2 inside = 1.0 - abs(inArea[i]);
    if (inside.x <= 0.0 || inside.y <= 0.0) discard;
    vec2 fade = clamp(inside / softness[i], 0.0, 1.0);
    FADED *= fade.x * fade.y;
  }
#endif
  FINISH
  result = shade;
}
)";

// Some blend modes take no account of alpha, so the colour is moved towards one that changes
// nothing: white for multiplying and for the minimum, black for screen and the maximum. Linear
// burn gives what is to be subtracted: a shade of 0.75 with alpha 1 takes 0.25 from the target.
// This runs after the clips have faded the alpha, so soft edges work in these modes too.
const char* FinishOf(Blend blend) {
  switch (blend) {
    case Blend::Multiply:
    case Blend::Darken:
      return "#define FINISH shade.rgb = mix(vec3(1.0), shade.rgb, shade.a);\n";
    case Blend::Screen:
    case Blend::Lighten:
      return "#define FINISH shade.rgb *= shade.a;\n";
    case Blend::LinearBurn:
      return "#define FINISH shade.rgb = (1.0 - shade.rgb) * shade.a;\n";
    default:
      return "#define FINISH\n";
  }
}

// A failed shader is logged but its id is still returned. Linking then fails as well, which is
// where `_ProgramOf` notices it.
uint32_t Compile(GLenum kind, const std::string& text, const std::string& shaderName) {
  uint32_t id = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(id, 1, &source, nullptr);
  glCompileShader(id);
  GLint good = 0;
  glGetShaderiv(id, GL_COMPILE_STATUS, &good);
  if (!good) {
    char message[1000] = "";
    glGetShaderInfoLog(id, sizeof message, nullptr, message);
    Log::Error("Shader " + shaderName + ": " + message);
  }
  return id;
}

}  // namespace

// Needs a current GL context, as does the destructor. The one vertex array stays bound from here
// on, and `Draw` changes its attributes for each batch.
GlDevice::GlDevice(int width, int height) {
  glGenVertexArrays(1, &_arrays);
  glBindVertexArray(_arrays);
  glGenBuffers(1, &_vertices);
  glGenBuffers(1, &_moreUv);
  glGenBuffers(1, &_indices);
  // Rows are packed without padding. With GL's usual alignment of 4, a one-byte texture 5 wide
  // would be read as 8 bytes a row.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  // Equal depths pass, so of two things at the same depth the later one shows.
  glDepthFunc(GL_LEQUAL);
  ResizeScreen(width, height);
}

GlDevice::~GlDevice() {
  _DropScreen();
  for (auto& [key, program] : _programs) glDeleteProgram(program.id);
  glDeleteBuffers(1, &_vertices);
  glDeleteBuffers(1, &_moreUv);
  glDeleteBuffers(1, &_indices);
  glDeleteVertexArrays(1, &_arrays);
}

// Null for `pixels` only reserves the memory, as for the screen. The texture stays bound to the
// active unit.
uint32_t GlDevice::MakeTexture(int width, int height, Texture::Format format, const void* pixels) {
  uint32_t id = 0;
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  if (format == Texture::Format::Color) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, pixels);
    // A texture with one channel reads as white with that channel as its alpha, so shaders can
    // tint it like a coloured one.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
  }
  return id;
}

void GlDevice::UpdateTexture(uint32_t id, int x, int y, int width, int height, Texture::Format format,
                             const void* pixels) {
  glBindTexture(GL_TEXTURE_2D, id);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format == Texture::Format::Color ? GL_RGBA : GL_RED,
                  GL_UNSIGNED_BYTE, pixels);
}

// GL's own setting for shrinking wants mipmaps, which `MakeTexture` doesn't make. A texture has to
// get its sampling here before a shader can read it.
void GlDevice::SetSampling(uint32_t id, bool smooth, bool repeat) {
  glBindTexture(GL_TEXTURE_2D, id);
  for (GLenum name : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, name, smooth ? GL_LINEAR : GL_NEAREST);
  for (GLenum name : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, name, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void GlDevice::DropTexture(uint32_t id) {
  glDeleteTextures(1, &id);
}

// Gives the id of a framebuffer that draws into `texture`. The texture stays the caller's:
// `DropTarget` frees the framebuffer and its depth buffer, but not the texture.
uint32_t GlDevice::MakeTarget(uint32_t texture, int width, int height, bool depth) {
  uint32_t id = 0;
  Target target{0, width, height};
  glGenFramebuffers(1, &id);
  glBindFramebuffer(GL_FRAMEBUFFER, id);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  if (depth) {
    glGenRenderbuffers(1, &target.depth);
    glBindRenderbuffer(GL_RENDERBUFFER, target.depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, target.depth);
  }
  // Until something is drawn, it is clear.
  glDisable(GL_SCISSOR_TEST);
  // Clearing respects this mask and the scissor, and an earlier batch may have left either one
  // set.
  glColorMask(true, true, true, true);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  _targets[id] = target;
  return id;
}

void GlDevice::DropTarget(uint32_t id) {
  auto found = _targets.find(id);
  if (found == _targets.end()) return;
  glDeleteFramebuffers(1, &id);
  if (found->second.depth) glDeleteRenderbuffers(1, &found->second.depth);
  _targets.erase(found);
}

void GlDevice::_DropScreen() {
  if (_screen) DropTarget(_screen);
  if (_screenColor) DropTexture(_screenColor);
  // Zeros make a second call harmless, and `ResizeScreen` starts from them.
  _screen = _screenColor = 0;
}

// Makes the screen anew even at the same size, so what was drawn before is lost.
void GlDevice::ResizeScreen(int width, int height) {
  _width = width;
  _height = height;
  _DropScreen();
  _screenColor = MakeTexture(width, height, Texture::Format::Color, nullptr);
  _screen = MakeTarget(_screenColor, width, height, true);
}

// The scissor would cut the copy as well, so it goes off first. Both sides have the same size, so
// each pixel is copied as it is.
void GlDevice::ShowScreen() {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, _screen);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// A target of 0 means the screen. `into` must already have its size and four bytes for each pixel;
// GL fills it from the bottom row up.
void GlDevice::Read(uint32_t target, Image& into) {
  glBindFramebuffer(GL_FRAMEBUFFER, target ? target : _screen);
  glReadPixels(0, 0, into.width, into.height, GL_RGBA, GL_UNSIGNED_BYTE, into.pixels.data());
}

// Blend mode and clip count are part of the key because both are compiled into the text. A program
// that fails stays in the map with id 0, so it is built and logged once, not in every frame.
const GlDevice::Program& GlDevice::_ProgramOf(const Shader& shader, Blend blend, int clips) {
  auto [found, isNew] = _programs.try_emplace({shader._id, blend, clips});
  Program& program = found->second;
  if (!isNew) return program;

  // GLSL wants `#version` before everything else, so the head comes first in both texts.
  std::string head = "#version 300 es\nprecision highp float;\n#define CLIPS " + std::to_string(clips) + "\n";
  // Premultiplied colours have to fade together with their alpha; in the other modes, fading the
  // alpha is enough.
  head += blend == Blend::Premultiplied ? "#define FADED shade\n" : "#define FADED shade.a\n";
  uint32_t vertex = Compile(GL_VERTEX_SHADER, head + VertexSource, shader.Name());
  uint32_t pixel = Compile(GL_FRAGMENT_SHADER,
                           head + FinishOf(blend) + PixelStart + shader.Source() + PixelEnd, shader.Name());
  program.id = glCreateProgram();
  glAttachShader(program.id, vertex);
  glAttachShader(program.id, pixel);
  glLinkProgram(program.id);
  // The linked program keeps what it needs, so the shaders can go at once, whether or not linking
  // worked.
  glDeleteShader(vertex);
  glDeleteShader(pixel);
  GLint good = 0;
  glGetProgramiv(program.id, GL_LINK_STATUS, &good);
  if (!good) {
    glDeleteProgram(program.id);
    program.id = 0;
    return program;
  }

  // `glUniform1i` below writes to the program in use, so this one has to be current.
  glUseProgram(program.id);
  program.worldToScreen = glGetUniformLocation(program.id, "worldToScreen");
  program.time = glGetUniformLocation(program.id, "time");
  program.toArea = glGetUniformLocation(program.id, "toArea");
  program.softness = glGetUniformLocation(program.id, "softness");
  GLint count = 0;
  glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
  int unit = 0;
  for (GLint i = 0; i < count; ++i) {
    char text[200] = "";
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(program.id, static_cast<GLuint>(i), sizeof text, nullptr, &size, &type, text);
    int location = glGetUniformLocation(program.id, text);
    std::string_view name = text;
    // GL reports an array under the name of its first element, while materials know it without the
    // brackets.
    if (name.ends_with("[0]")) name.remove_suffix(3);
    // Skips what `Draw` sets itself, and GLSL's built-in values, which have no location.
    if (location < 0 || location == program.worldToScreen || location == program.time ||
        location == program.toArea || location == program.softness)
      continue;
    // A uniform such as `picture_ST` belongs to the texture `picture`: `placement` holds that
    // texture's number, under which `_SetValues` looks for it. For other uniforms it is -1.
    int placement = name.ends_with("_ST") ? MaterialValues::NumberOf(name.substr(0, name.size() - 3)) : -1;
    program.uniforms.push_back({location, type, MaterialValues::NumberOf(name), placement});
    // Samplers get the units 0, 1, 2 and so on in the order of this list. `_SetValues` counts the
    // same way, so the order must not change.
    if (type == GL_SAMPLER_2D) glUniform1i(location, unit++);
  }
  return program;
}

// Runs before drawing, over the textures that the batches may use. It leaves out textures of
// another device, and those of a material that the look's own values replace.
void GlDevice::Unpack(const Painter& painter) {
  auto unpack = [present = Get().serial](const MaterialValues& values, const MaterialValues* inFront) {
    for (const MaterialValues::Entry& entry : values._entries)
      if (entry.texture && entry.texture->_device == present && !(inFront && inFront->_Find(entry.name)))
        entry.texture->_Unpack();
  };
  for (const Painter::Batch& batch : painter.batches) {
    if (batch.look.values) unpack(*batch.look.values, nullptr);
    unpack(*batch.look.material, batch.look.values);
  }
}

void GlDevice::_SetValues(const Program& program, const Painter::Look& look) {
  // The look's own values go before those of the material.
  auto find = [&look](int name) -> const MaterialValues::Entry* {
    if (look.values)
      if (const auto* own = look.values->_Find(name)) return own;
    return look.material->_Find(name);
  };
  GLenum unit = GL_TEXTURE0;
  for (const Uniform& uniform : program.uniforms) {
    // The placement of a texture is kept in the texture's own entry, so that is the one to look
    // for.
    const MaterialValues::Entry* entry = find(uniform.placement >= 0 ? uniform.placement : uniform.name);
    if (uniform.type == GL_SAMPLER_2D) {
      const Texture* texture = entry ? entry->texture.get() : nullptr;
      glActiveTexture(unit++);  // first, because the white one is bound when it is made
      // An id from another device means nothing in this one, so such a texture is drawn as white,
      // like one that isn't set.
      if (!texture || texture->_device != serial) texture = Texture::White().get();
      glBindTexture(GL_TEXTURE_2D, texture->_id);
      continue;
    }
    // What isn't set: scale 1 and offset 0 for a placement, 0 for a single number, and ones for
    // the rest.
    Vector4 value = uniform.placement >= 0 ? Vector4{1, 1, 0, 0} : Vector4{1, 1, 1, 1};
    if (uniform.type == GL_FLOAT) value.x = 0;
    // The kind has to fit: a placement takes its value from a texture's entry, and a plain uniform
    // from an entry that isn't a texture. Otherwise the default stays.
    if (entry && entry->isTexture == (uniform.placement >= 0)) value = entry->value;
    switch (uniform.type) {
      case GL_FLOAT:
        glUniform1f(uniform.location, value.x);
        break;
      case GL_FLOAT_VEC2:
        glUniform2f(uniform.location, value.x, value.y);
        break;
      case GL_FLOAT_VEC3:
        glUniform3f(uniform.location, value.x, value.y, value.z);
        break;
      case GL_FLOAT_VEC4:
        glUniform4f(uniform.location, value.x, value.y, value.z, value.w);
        break;
      default:
        break;
    }
  }
  // The other methods bind textures to whichever unit is active, so the first one is made active
  // again.
  glActiveTexture(GL_TEXTURE0);
}

void GlDevice::_SetBlend(Blend blend) {
  if (blend == Blend::None) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  // For the minimum and maximum, GL ignores the factors below. Reverse subtraction takes the shade
  // from the target, which fits the inverted colour that `FinishOf` makes for linear burn.
  GLenum equation = blend == Blend::Lighten      ? GL_MAX
                    : blend == Blend::Darken     ? GL_MIN
                    : blend == Blend::LinearBurn ? GL_FUNC_REVERSE_SUBTRACT
                                                 : GL_FUNC_ADD;
  glBlendEquationSeparate(equation, GL_FUNC_ADD);
  GLenum from = GL_ONE, to = GL_ONE;
  switch (blend) {
    case Blend::Alpha:
      from = GL_SRC_ALPHA, to = GL_ONE_MINUS_SRC_ALPHA;
      break;
    case Blend::Premultiplied:
      to = GL_ONE_MINUS_SRC_ALPHA;
      break;
    case Blend::Additive:
      from = GL_SRC_ALPHA;
      break;
    case Blend::Multiply:
      // Target times shade, and nothing of the old target besides.
      from = GL_DST_COLOR, to = GL_ZERO;
      break;
    case Blend::Screen:
      // Adds the shade to what it leaves of the target: 0.5 on 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
      to = GL_ONE_MINUS_SRC_COLOR;
      break;
    default:
      break;
  }
  // The two covering modes build up the target's alpha: 0.5 over 0.5 gives 0.75. The other blended
  // modes leave it as it was, which matters for a render texture that is itself drawn later.
  bool covers = blend == Blend::Alpha || blend == Blend::Premultiplied;
  glBlendFuncSeparate(from, to, covers ? GL_ONE : GL_ZERO, covers ? GL_ONE_MINUS_SRC_ALPHA : GL_ONE);
}

void GlDevice::_BindTarget(const View& view) {
  glBindFramebuffer(GL_FRAMEBUFFER, view.target ? view.target->_target : _screen);
  auto width = static_cast<float>(view.target ? view.target->Width() : _width);
  auto height = static_cast<float>(view.target ? view.target->Height() : _height);
  // Rounds edges instead of sizes, so that neighbouring viewports meet without a gap or overlap.
  // On a width of 101, two halves become 0 to 51 and 51 to 101.
  int left = static_cast<int>(std::lround(view.viewport.Left() * width));
  int bottom = static_cast<int>(std::lround(view.viewport.Bottom() * height));
  int right = static_cast<int>(std::lround(view.viewport.Right() * width));
  int top = static_cast<int>(std::lround(view.viewport.Top() * height));
  glViewport(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
  // Clearing respects the scissor but not the viewport.
  glEnable(GL_SCISSOR_TEST);
  glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
  // The masks of the last batch would otherwise keep the clear from writing colour or depth.
  glColorMask(true, true, true, true);
  glDepthMask(true);
  GLbitfield what = view.clearDepth ? GL_DEPTH_BUFFER_BIT : 0;
  if (view.clearColor) {
    what |= GL_COLOR_BUFFER_BIT;
    glClearColor(view.clearColor->r, view.clearColor->g, view.clearColor->b, view.clearColor->a);
  }
  if (what) glClear(what);
}

void GlDevice::Draw(const Painter& painter) {
  // Comes before the check for batches, because a view without shapes still has to be cleared.
  _BindTarget(painter.view);
  if (painter.batches.empty()) return;
  drawCalls += static_cast<int>(painter.batches.size());

  // Replaces the whole content of a buffer, so nothing of the last picture has to be kept. For the
  // painter's sheets, `size` counts what is in use, not the room behind it.
  auto fill = [](GLenum kind, uint32_t buffer, const auto& values) {
    glBindBuffer(kind, buffer);
    glBufferData(kind, static_cast<GLsizeiptr>(values.size() * sizeof *values.data()), values.data(),
                 GL_STREAM_DRAW);
  };
  fill(GL_ELEMENT_ARRAY_BUFFER, _indices, painter.indices);
  fill(GL_ARRAY_BUFFER, _moreUv, painter.moreUv);
  fill(GL_ARRAY_BUFFER, _vertices, painter.vertices);

  for (const Painter::Batch& batch : painter.batches) {
    const Shader& shader = *batch.look.material->GetShader();
    Blend blend = batch.look.material->blend.value_or(shader.blend);
    const Clip* clips[MaxClips];
    int clipCount = 0;
    for (const Clip* clip = batch.look.clip; clip && clipCount < MaxClips; clip = clip->outer)
      clips[clipCount++] = clip;
    const Program& program = _ProgramOf(shader, blend, clipCount);
    // The program couldn't be built; `Compile` has logged its errors, and the other batches are
    // still drawn.
    if (!program.id) continue;

    glUseProgram(program.id);
    glUniformMatrix4fv(program.worldToScreen, 1, false, painter.view.toScreen.m.data());
    if (program.time >= 0) glUniform1f(program.time, static_cast<float>(Time::Now()));
    if (clipCount > 0) {
      Matrix4 toArea[MaxClips];
      Vector2 softness[MaxClips];
      for (int i = 0; i < clipCount; ++i) {
        toArea[i] = clips[i]->toArea;
        // The shader divides by the softness. For one of 0, the tiny value gives a hard edge:
        // 0.001 inside, 0.001 / 0.000001 is clamped to 1.
        softness[i] = {std::max(clips[i]->softness.x, 1e-6f), std::max(clips[i]->softness.y, 1e-6f)};
      }
      // Passes all clips by the address of the first, which needs `Matrix4` to be just its 16
      // floats and `Vector2` just its two.
      glUniformMatrix4fv(program.toArea, clipCount, false, toArea[0].m.data());
      glUniform2fv(program.softness, clipCount, &softness[0].x);
    }
    _SetValues(program, batch.look);
    _SetBlend(blend);
    // GL writes no depth while the test is off, so a shader that writes it needs the test switched
    // on too.
    if (shader.testsDepth || shader.writesDepth)
      glEnable(GL_DEPTH_TEST);
    else
      glDisable(GL_DEPTH_TEST);
    glDepthMask(shader.writesDepth);
    glColorMask(shader.writesColor, shader.writesColor, shader.writesColor, shader.writesColor);

    using Vertex = Painter::Vertex;
    // Whatever isn't a float is normalised: the 16-bit colours reach the shader as 0 to 1, where
    // the vertex source scales them back.
    auto attribute = [](GLuint index, int size, GLenum type, size_t stride, size_t offset) {
      glEnableVertexAttribArray(index);
      glVertexAttribPointer(index, size, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                            reinterpret_cast<const void*>(offset));  // NOLINT(performance-no-int-to-ptr)
    };
    // The indices count from the batch's first vertex, so the attributes have to start there as
    // well. With vertices of 28 bytes, a batch that starts at vertex 4 begins at byte 112.
    size_t start = batch.firstVertex * sizeof(Vertex);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    attribute(0, 3, GL_FLOAT, sizeof(Vertex), start + offsetof(Vertex, position));
    attribute(1, 4, GL_UNSIGNED_SHORT, sizeof(Vertex), start + offsetof(Vertex, color));
    attribute(2, 2, GL_FLOAT, sizeof(Vertex), start + offsetof(Vertex, uv));
    if (shader.usesMoreUv) {
      // The further coordinates lie in a buffer of their own with their own start, because batches
      // whose shaders don't use them add nothing to it.
      constexpr size_t Stride = sizeof painter.moreUv[0];
      glBindBuffer(GL_ARRAY_BUFFER, _moreUv);
      for (GLuint set = 0; set < 3; ++set)
        attribute(3 + set, 2, GL_FLOAT, Stride, batch.firstMoreUv * Stride + set * sizeof(Vector2));
    } else {
      // An earlier batch may have left these on, and they would then read from places that have
      // nothing to do with this one.
      for (GLuint set = 0; set < 3; ++set) glDisableVertexAttribArray(3 + set);
    }
    // With an index buffer bound, the last argument is an offset in bytes, hence the four bytes
    // for each index.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));  // NOLINT
  }
}

}  // namespace engine

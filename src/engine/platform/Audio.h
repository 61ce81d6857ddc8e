#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

struct Mix_Chunk;

namespace engine {

// A sound or a piece of music: WAV or Ogg Vorbis.
class AudioClip {
 public:
  static constexpr const char* Extension = ".sound";
  static std::shared_ptr<AudioClip> ReadResource(std::string bytes, const std::string& path);

  // In silence, clips that are read have a length but no sound, and no device is opened: tests start sooner.
  static void SetSilence(bool silence);

  AudioClip(Mix_Chunk* chunk, size_t bytes, std::string samples = {});
  ~AudioClip();
  AudioClip(const AudioClip&) = delete;
  AudioClip& operator=(const AudioClip&) = delete;

  double Length() const { return _length; }  // in seconds
  size_t MemorySize() const { return _size; }

  std::string name;

 private:
  friend class AudioSource;
  std::string _samples;  // where the chunk lies in them
  Mix_Chunk* _chunk;
  size_t _size;
  double _length;
};

// Plays one clip at a time. Without a sound device nothing is heard, but time passes all the same.
class AudioSource : public Component {
 public:
  static const ClassInfo& Class();

  std::shared_ptr<AudioClip> Clip() const { return _clip; }
  void SetClip(std::shared_ptr<AudioClip> clip);  // stops what is playing
  float Volume() const { return _volume; }        // 0 to 1
  void SetVolume(float volume);
  bool Muted() const { return _muted; }
  void SetMuted(bool muted);
  bool Loop() const { return _loop; }
  void SetLoop(bool loop);

  void Play();  // from the start
  void Stop();
  void Pause();
  void Resume();
  bool IsPlaying() const;
  double Position() const;  // seconds from the clip's start

  void OnDisabled() override { Stop(); }

 private:
  bool _HasChannel() const;
  void _ApplyVolume() const;

  std::shared_ptr<AudioClip> _clip;
  float _volume = 1;
  bool _muted = false, _loop = false, _playing = false, _paused = false;
  double _startedAt = 0, _pausedAt = 0;  // real time
  int _channel = -1;
};

}  // namespace engine

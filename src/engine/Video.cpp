/*
 * Plays a film with FFmpeg, turning its pictures into RGBA pixels and its sound into a clip.
 * Opening reads the whole file into packets, decodes the first picture and leaves the sound to a
 * background task. Each Advance moves the film's time, which stands still until the sound is
 * ready, and paints the latest picture that is due. While the voice plays, the time is corrected
 * to it whenever the two part too far. Video itself just forwards to Film.
 */
#include "engine/Video.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <cmath>
#include <deque>

#include "engine/Background.h"
#include "engine/Sound.h"

namespace {
constexpr int kRate = 44100;
constexpr double kDrift = 0.1;  // how far picture and sound may part before the picture follows

// Adapts FFmpeg's freeing functions, which take the address of a pointer, to unique_ptr.
template <auto Free>
struct Freed {
  template <class T>
  void operator()(T* p) const {
    Free(&p);
  }
};
using Packet = std::unique_ptr<AVPacket, Freed<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Freed<av_frame_free>>;
using Decoder = std::unique_ptr<AVCodecContext, Freed<avcodec_free_context>>;

// A film's sound, which is decoded at once: films are short.
struct SoundTrack {
  Decoder decoder;
  std::deque<Packet> packets;
  std::vector<short> samples;
  SwrContext* mixer = nullptr;

  std::vector<short> Decode() {
    for (const Packet& packet : packets) Decode(packet.get());
    // A null packet tells the decoder that no more will come, so it releases the frames it still
    // holds. Without a decoder there are no packets either.
    if (decoder) Decode(nullptr);
    swr_free(&mixer);
    // The samples are moved out and the mixer is freed, so a track is decoded once.
    return std::move(samples);
  }

  void Decode(const AVPacket* packet) {
    avcodec_send_packet(decoder.get(), packet);
    for (Frame frame(av_frame_alloc()); avcodec_receive_frame(decoder.get(), frame.get()) >= 0;) {
      AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
      // Made at the first frame, which tells the layout, format and rate to convert from.
      if (!mixer) {
        swr_alloc_set_opts2(&mixer, &stereo, AV_SAMPLE_FMT_S16, kRate, &frame->ch_layout,
                            static_cast<AVSampleFormat>(frame->format), frame->sample_rate, 0, nullptr);
        if (swr_init(mixer) < 0) return;
      }
      int room = swr_get_out_samples(mixer, frame->nb_samples);
      size_t before = samples.size();
      // `room` is an upper bound per channel, hence times 2 for stereo; the list is cut below to
      // what was really written.
      samples.resize(before + static_cast<size_t>(std::max(room, 0)) * 2);
      auto* into = reinterpret_cast<uint8_t*>(samples.data() + before);
      int got = swr_convert(mixer, &into, room, const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
      samples.resize(before + static_cast<size_t>(std::max(got, 0)) * 2);
    }
  }
};
}  // namespace

struct Film {
  std::unique_ptr<AVFormatContext, Freed<avformat_close_input>> file;
  Decoder picture;
  int pictureStream = -1, soundStream = -1;
  std::deque<Packet> packets;  // of the pictures still to come
  Frame next{av_frame_alloc()};
  bool hasNext = false, ended = false;
  std::unique_ptr<SwsContext, decltype(&sws_freeContext)> colours{nullptr, sws_freeContext};
  std::vector<uint8_t> pixels;
  double time = -1, length = 0;  // the time is before the start until the first step
  Rec<SoundVoice> voice = New<SoundVoice>();
  // Also marks the state: while it is set, the film has not begun.
  std::optional<Background<std::vector<short>>> sound;  // until the film begins

  bool Open(const std::string& path) {
    AVFormatContext* opened = nullptr;
    if (avformat_open_input(&opened, path.c_str(), nullptr, nullptr) < 0) return false;
    // Owned from here on, so the later failing returns close the file as well.
    file.reset(opened);
    if (avformat_find_stream_info(opened, nullptr) < 0) return false;
    picture = OpenDecoder(AVMEDIA_TYPE_VIDEO, pictureStream);
    auto track = std::make_shared<SoundTrack>();
    track->decoder = OpenDecoder(AVMEDIA_TYPE_AUDIO, soundStream);
    if (!picture || picture->width <= 0 || picture->height <= 0) return false;
    // Needs both stream numbers, which OpenDecoder has set.
    ReadAll(*track);
    // The task shares ownership of the track, which therefore outlives this method.
    sound.emplace([track] { return track->Decode(); });
    return Decode();
  }

  Decoder OpenDecoder(AVMediaType type, int& stream) {
    const AVCodec* codec = nullptr;
    stream = av_find_best_stream(file.get(), type, -1, -1, &codec, 0);
    // No decoder is an answer, not a failure: a film without sound still opens, one without a
    // picture does not.
    if (stream < 0 || !codec) return {};
    Decoder decoder(avcodec_alloc_context3(codec));
    avcodec_parameters_to_context(decoder.get(), file->streams[stream]->codecpar);
    if (avcodec_open2(decoder.get(), codec, nullptr) < 0) return {};
    return decoder;
  }

  void ReadAll(SoundTrack& track) {
    // A queued packet leaves the pointer null, so each round gets a new one; packets of other
    // streams are freed by the reset.
    for (Packet packet(av_packet_alloc()); av_read_frame(file.get(), packet.get()) >= 0;
         packet.reset(av_packet_alloc()))
      if (packet->stream_index == pictureStream) packets.push_back(std::move(packet));
      else if (track.decoder && packet->stream_index == soundStream) track.packets.push_back(std::move(packet));
  }

  // Seconds since the stream's own start: 9000 units of 1/90000 are 0.1.
  double TimeOf(const AVFrame* frame) const {
    const AVStream* stream = file->streams[pictureStream];
    int64_t start = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
    return static_cast<double>(frame->best_effort_timestamp - start) * av_q2d(stream->time_base);
  }

  // The next picture into `next`; false after the last one. What cannot be decoded is left out.
  bool Decode() {
    for (;;) {
      int result = avcodec_receive_frame(picture.get(), next.get());
      if (result >= 0) {
        // Each picture moves the end to its own time plus one frame, so the last one settles it:
        // 9.96 at 25 pictures a second gives 10. An unknown rate makes `each` infinite and adds
        // nothing.
        double each = av_q2d(av_inv_q(file->streams[pictureStream]->avg_frame_rate));
        length = TimeOf(next.get()) + (std::isfinite(each) ? each : 0);
        return hasNext = true;
      }
      // EAGAIN asks for another packet; anything else, such as the end of the stream, finishes the
      // pictures.
      if (result != AVERROR(EAGAIN)) return hasNext = false;
      // Once the queue is empty, null makes the decoder give out the pictures it holds back. A
      // packet it refuses is simply dropped.
      avcodec_send_packet(picture.get(), packets.empty() ? nullptr : packets.front().get());
      if (!packets.empty()) packets.pop_front();
    }
  }

  void Paint() {
    int width = picture->width, height = picture->height, stride = width * 4;
    // The call reuses or frees the old context itself, so ownership must be released first. The
    // output keeps the decoder's size even if a frame has another.
    colours.reset(sws_getCachedContext(colours.release(), next->width, next->height,
                                       static_cast<AVPixelFormat>(next->format), width, height, AV_PIX_FMT_RGBA,
                                       SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!colours) return;
    pixels.resize(static_cast<size_t>(stride) * height);
    uint8_t* into = pixels.data();
    sws_scale(colours.get(), next->data, next->linesize, 0, next->height, &into, &stride);
  }

  void Move(double seconds) {
    if (sound) {
      // Until the sound is decoded the time stays at -1, before the first picture, and nothing is
      // painted.
      if (!sound->Done()) return;
      const std::vector<short> samples = sound->Take();
      sound.reset();
      voice->SetClip(SoundClip::Make(samples.data(), samples.size(), 2, kRate));
      time = 0, voice->Play();
    } else time += seconds;
    // Small differences are left alone. At time 2.0 with the voice at 2.15 the time jumps to 2.15.
    if (voice->IsPlaying() && std::abs(voice->Seconds() - time) > kDrift) time = voice->Seconds();
  }

  bool Advance(double seconds) {
    Move(seconds);
    bool painted = false;
    while (hasNext && TimeOf(next.get()) <= time) {
      // Decode overwrites `next`, so the due picture is set aside to learn whether its successor
      // is due as well. With 0.92, 0.96 and 1.0 waiting at time 1.0, only the last is painted.
      Frame due = std::move(next);
      next.reset(av_frame_alloc());
      bool late = Decode() && TimeOf(next.get()) <= time;  // another one is due already: do not paint this one
      if (late) continue;
      // Paint reads from `next`, so the due picture takes that place for the call.
      std::swap(due, next);
      Paint();
      std::swap(due, next);
      painted = true;
    }
    // The last picture stays for its own duration before the film counts as ended.
    ended = !hasNext && time >= length;
    return painted;
  }
};

Video::Video() : film_(std::make_unique<Film>()) {}
Video::~Video() = default;

Rec<Video> Video::Open(const std::string& path) {
  Rec<Video> video(new Video);
  return video->film_->Open(path) ? video : nullptr;
}

int Video::Width() const { return film_->picture->width; }
int Video::Height() const { return film_->picture->height; }
bool Video::Advance(double seconds) { return film_->Advance(seconds); }
// Empty until the first picture is painted; later paints overwrite the same buffer.
const std::vector<uint8_t>& Video::Pixels() const { return film_->pixels; }
bool Video::Ended() const { return film_->ended; }

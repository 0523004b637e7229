// film SCRIPT CONTENT OUT: films painted scenes with a moving camera and the film's sound into an MP4 file.
// How a script reads stands in content/films/pv; pictures and sounds come from CONTENT (build/content).
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#include <stb_image.h>

namespace {
constexpr double kMelt = 0.7;           // seconds in which a scene turns into the next
constexpr double kPictureWidth = 1200;  // the units of a script

void Check(bool good, const std::string& what) {
  if (!good) throw std::runtime_error(what);
}

struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> points;

  explicit Picture(const std::string& file) {
    int channels;
    // Whatever the file holds is turned into four bytes a point, red, green, blue and alpha, in
    // rows without gaps; Lay counts on that.
    uint8_t* read = stbi_load(file.c_str(), &width, &height, &channels, 4);
    Check(read, "no picture " + file);
    points.assign(read, read + static_cast<size_t>(width) * height * 4);
    stbi_image_free(read);
  }

  // Lays the colour at a place between its points over `under`. Places and `seen` count 256ths.
  void Lay(int x, int y, int seen, uint8_t* under) const {
    // 640 is 2.5 points: left 2, fx 128, halfway between points 2 and 3. The shift rounds down for
    // negative places too, so they fall out in the next line.
    int left = x >> 8, top = y >> 8, fx = x & 255, fy = y & 255;
    // Blending needs the point to the right and the one below, so the last column and row are left
    // out.
    if (left < 0 || top < 0 || left + 1 >= width || top + 1 >= height) return;
    const uint8_t *a = &points[(static_cast<size_t>(top) * width + left) * 4], *b = a + static_cast<size_t>(width) * 4;
    int colour[4];
    for (int i = 0; i < 4; ++i)
      colour[i] = ((a[i] * (256 - fx) + a[i + 4] * fx) * (256 - fy) + (b[i] * (256 - fx) + b[i + 4] * fx) * fy) >> 16;
    // Full alpha and seen = 256 give 256 * 256 >> 8 = 256, so the colour replaces what is under it
    // exactly.
    int part = (colour[3] + 1) * seen >> 8;
    for (int i = 0; i < 3; ++i) under[i] = static_cast<uint8_t>(under[i] + ((colour[i] - under[i]) * part >> 8));
  }
};

// x and y are the middle; for a scene the height follows from the film's own shape, for a title
// from its picture's.
struct View {
  double x, y, width;
};

View Between(const View& a, const View& b, double part) {
  // Starts and ends gently: a quarter of the time makes 0.156 of the way, half makes half.
  double soft = part * part * (3 - 2 * part);
  return {a.x + (b.x - a.x) * soft, a.y + (b.y - a.y) * soft, a.width + (b.width - a.width) * soft};
}

struct Scene {
  double start, seconds;
  Picture picture;
  View from, to;
};

struct Script {
  int width = 0, height = 0, rate = 0;
  std::string sound;
  std::vector<Scene> scenes, titles;  // the titles lie over the last scene
  double length = 0;

  Script(const std::string& file, const std::string& content) {
    std::ifstream in(file);
    for (std::string line, word; std::getline(in, line);) {
      std::istringstream words(line.substr(0, line.find('#')));
      if (!(words >> word)) continue;
      if (word == "film") words >> width >> height >> rate;
      else if (word == "sound") words >> word, sound = content + "/sounds/" + word + ".wav";
      else {
        double seconds;
        std::string picture, at, to;
        // The second `at` overwrites the filler word read before it, and so does the second `to`.
        // If the line ends before them, `to` stays empty and the camera stands still.
        words >> seconds >> picture >> at >> at >> to >> to;
        View from = ReadView(at);
        Scene scene{length, seconds, Picture(content + "/pictures/" + picture + ".png"), from,
                    to.empty() ? from : ReadView(to)};
        // A title's seconds are its delay after the start of the scene before it, so a scene must
        // come first; it adds nothing to the length.
        if (word == "title") scene.start = scenes.back().start + seconds, titles.push_back(std::move(scene));
        else length += seconds, scenes.push_back(std::move(scene));
      }
    }
    Check(width > 0 && height > 0 && rate > 0 && !scenes.empty(), file + " is no film");
  }

  static View ReadView(const std::string& text) {
    View view{};
    Check(std::sscanf(text.c_str(), "%lf,%lf,%lf", &view.x, &view.y, &view.width) == 3, "no view: " + text);
    return view;
  }
};

// Draws what one moment of the film shows.
class Canvas {
 public:
  explicit Canvas(const Script& script)
      : script_(script), points(static_cast<size_t>(script.width) * script.height * 4) {}

  void Paint(double time) {
    std::fill(points.begin(), points.end(), 0);
    for (const Scene& scene : script_.scenes) {
      // A scene is shown 0.35 s longer at either end: start 4 and 3 seconds give 3.65 to 7.35.
      // Where two overlap, the later one is painted over the earlier, ever more solid.
      double t = time - scene.start + kMelt / 2, whole = scene.seconds + kMelt;
      if (t < 0 || t > whole) continue;
      double seen = scene.start == 0 ? 1 : std::min(t / kMelt, 1.0);
      Film(scene.picture, Between(scene.from, scene.to, t / whole), seen);
    }
    for (const Scene& title : script_.titles)
      if (double t = (time - title.start) / 0.5; t > 0) {  // grows a little too large and settles
        // From 0.6 up to 1.1, then 1.073 at t = 1, where the second formula takes over without a
        // jump and sinks towards 1.
        double size = t < 1 ? 0.6 + 0.5 * std::sin(t * 1.9) : 1 + 0.073 * std::exp(-(t - 1) * 4);
        Lay(title.picture, title.from, size, std::min(t * 2, 1.0));
      }
    double fade = std::min({1.0, time / 0.6, (script_.length - time) / 0.5});
    if (fade < 1)
      for (uint8_t& point : points) point = static_cast<uint8_t>(point * std::max(fade, 0.0));
  }

 private:
  void Film(const Picture& picture, const View& view, double seen) {
    // `unit` is picture points per script unit, `step` picture points per film pixel: a picture
    // 2400 wide, a view of 600 and a film 1200 wide give 2 and 1.
    double unit = picture.width / kPictureWidth, step = view.width / script_.width * unit;
    double left = view.x * unit - step * script_.width / 2, top = view.y * unit - step * script_.height / 2;
    // Keeps the camera inside the picture; the 2 leaves room for the neighbours that Picture::Lay
    // reads. The view must be at least that much smaller than the picture, as std::clamp needs its
    // bounds in order.
    top = std::clamp(top, 0.0, picture.height - step * script_.height - 2);
    left = std::clamp(left, 0.0, picture.width - step * script_.width - 2);
    Draw(picture, 0, 0, script_.width, script_.height, left, top, step, seen);
  }

  void Lay(const Picture& picture, const View& view, double size, double seen) {
    double scale = script_.width / (kPictureWidth * 0.8);  // titles stand on the part that is always seen: 960 wide
    double width = view.width * scale * size, step = picture.width / width, height = picture.height / step;
    // 120 is half of 1200 - 960, so a title at x = 600 lands in the middle of the film.
    double left = (view.x - 120) * scale - width / 2, top = (view.y - 90) * scale - height / 2;
    int x = static_cast<int>(left), y = static_cast<int>(top);
    Draw(picture, x, y, x + static_cast<int>(width), y + static_cast<int>(height), 0, 0, step, seen);
  }

  void Draw(const Picture& picture, int x0, int y0, int x1, int y1, double left, double top, double step, double seen) {
    // The bounds are cut to the film, but places count from x0 and y0, so a title that hangs over
    // an edge is cropped and not shifted.
    for (int y = std::max(y0, 0); y < std::min(y1, script_.height); ++y)
      for (int x = std::max(x0, 0); x < std::min(x1, script_.width); ++x)
        picture.Lay(static_cast<int>((left + (x - x0) * step) * 256), static_cast<int>((top + (y - y0) * step) * 256),
                    static_cast<int>(seen * 256), &points[(static_cast<size_t>(y) * script_.width + x) * 4]);
  }

  const Script& script_;

 public:
  std::vector<uint8_t> points;
};

// One stream of the file: frames go in, packets come out into the file.
struct Track {
  // Used in order: make it, set the codec's fields, Open, write the file's header, then Write; a
  // final Write(nullptr) drains the encoder. The stream belongs to the file, the codec to the
  // track.
  AVFormatContext* file;
  AVStream* stream;
  AVCodecContext* codec;

  Track(AVFormatContext* into, AVCodecID wanted, AVCodecID otherwise)
      : file(into), stream(avformat_new_stream(into, nullptr)) {
    const AVCodec* found = avcodec_find_encoder(wanted);
    if (!found) found = avcodec_find_encoder(otherwise);
    Check(found, "no encoder");
    codec = avcodec_alloc_context3(found);
    if (file->oformat->flags & AVFMT_GLOBALHEADER) codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    codec->thread_count = 2;
  }
  ~Track() { avcodec_free_context(&codec); }

  void Open(AVRational timeBase) {
    av_opt_set(codec->priv_data, "preset", "veryfast", 0);  // where the encoder knows it
    // A wish for the stream: writing the header may change its time base, which is why Write
    // rescales.
    codec->time_base = stream->time_base = timeBase;
    Check(avcodec_open2(codec, nullptr, nullptr) >= 0, "the encoder does not open");
    avcodec_parameters_from_context(stream->codecpar, codec);
  }

  void Write(const AVFrame* frame) {
    Check(avcodec_send_frame(codec, frame) >= 0, "cannot encode");
    // A frame may yield no packet or several, so it takes them until the encoder has none ready.
    for (AVPacket* packet = av_packet_alloc();; av_packet_unref(packet))
      if (avcodec_receive_packet(codec, packet) < 0) return av_packet_free(&packet);
      else {
        av_packet_rescale_ts(packet, codec->time_base, stream->time_base);
        packet->stream_index = stream->index;
        Check(av_interleaved_write_frame(file, packet) >= 0, "cannot write");
      }
  }
};

void WritePictures(Track& track, const Script& script) {
  AVFrame* frame = av_frame_alloc();
  frame->width = script.width, frame->height = script.height, frame->format = AV_PIX_FMT_YUV420P;
  Check(av_frame_get_buffer(frame, 0) >= 0, "no memory");
  SwsContext* colours = sws_getContext(script.width, script.height, AV_PIX_FMT_RGBA, script.width, script.height,
                                       AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr);
  Canvas canvas(script);
  for (int i = 0; i < script.length * script.rate; ++i) {
    canvas.Paint(static_cast<double>(i) / script.rate);
    // The encoder may still hold the last frame's buffer; this gives the frame one of its own
    // before it is overwritten.
    av_frame_make_writable(frame);
    const uint8_t* from = canvas.points.data();
    int stride = script.width * 4;
    sws_scale(colours, &from, &stride, 0, script.height, frame->data, frame->linesize);
    frame->pts = i;
    track.Write(frame);
  }
  track.Write(nullptr);
  sws_freeContext(colours);
  av_frame_free(&frame);
}

// The sounds' own files: one channel of 16 bits behind a header of 44 bytes.
void WriteSound(Track& track, const std::string& bytes, double seconds) {
  // Sound beyond the film's end is cut; a shorter one just ends early.
  size_t count = std::min((bytes.size() - 44) / 2, static_cast<size_t>(seconds * track.codec->sample_rate));
  double fade = 1.0 / track.codec->sample_rate;  // over the last second
  AVFrame* frame = av_frame_alloc();
  for (size_t at = 0; at < count; at += static_cast<size_t>(track.codec->frame_size)) {
    frame->nb_samples = static_cast<int>(std::min<size_t>(track.codec->frame_size, count - at));
    // Set anew for each frame, since av_frame_unref clears them and av_frame_get_buffer needs
    // them.
    frame->format = track.codec->sample_fmt, frame->sample_rate = track.codec->sample_rate;
    av_channel_layout_copy(&frame->ch_layout, &track.codec->ch_layout);
    Check(av_frame_get_buffer(frame, 0) >= 0, "no memory");
    auto* into = reinterpret_cast<float*>(frame->data[0]);
    for (int i = 0; i < frame->nb_samples; ++i) {
      int16_t sample;
      std::memcpy(&sample, &bytes[44 + (at + i) * 2], 2);
      double left = static_cast<double>(count - at - i) * fade;
      into[i] = static_cast<float>(sample / 32768. * std::min(left, 1.0));
    }
    frame->pts = static_cast<int64_t>(at);
    track.Write(frame);
    av_frame_unref(frame);
  }
  track.Write(nullptr);
  av_frame_free(&frame);
}

void Make(const Script& script, const std::string& out) {
  std::ifstream in(script.sound, std::ios::binary);
  std::string sound((std::istreambuf_iterator<char>(in)), {});
  // Keeps the subtraction of 44 in WriteSound from wrapping round.
  Check(sound.size() > 44, "no sound " + script.sound);
  int rate;
  // The sample rate stands at byte 24 of a WAV header.
  std::memcpy(&rate, &sound[24], 4);

  AVFormatContext* file = nullptr;
  // Names the format, because the ending .part would not reveal it.
  Check(avformat_alloc_output_context2(&file, nullptr, "mp4", out.c_str()) >= 0, "no MP4");
  {
    // The block ends the tracks, and with them their codecs, before the file context is freed.
    Track pictures(file, AV_CODEC_ID_H264, AV_CODEC_ID_MPEG4), sounds(file, AV_CODEC_ID_AAC, AV_CODEC_ID_MP3);
    pictures.codec->width = script.width, pictures.codec->height = script.height;
    pictures.codec->pix_fmt = AV_PIX_FMT_YUV420P, pictures.codec->bit_rate = 1'500'000;
    pictures.codec->gop_size = script.rate * 2;
    pictures.stream->avg_frame_rate = {script.rate, 1};
    pictures.Open({1, script.rate});
    sounds.codec->sample_rate = rate, sounds.codec->sample_fmt = AV_SAMPLE_FMT_FLTP, sounds.codec->bit_rate = 96'000;
    sounds.codec->ch_layout = AV_CHANNEL_LAYOUT_MONO;
    sounds.Open({1, rate});
    // The header describes both streams, so both encoders must be open by now.
    Check(avio_open(&file->pb, out.c_str(), AVIO_FLAG_WRITE) >= 0 && avformat_write_header(file, nullptr) >= 0,
          "cannot write " + out);
    WriteSound(sounds, sound, script.length);
    WritePictures(pictures, script);
    Check(av_write_trailer(file) >= 0, "cannot finish " + out);
  }
  avio_closep(&file->pb);
  avformat_free_context(file);
}
}  // namespace

int main(int argc, char** argv) {
  if (argc != 4) return std::fputs("usage: film SCRIPT CONTENT OUT\n", stderr), 2;
  av_log_set_level(AV_LOG_ERROR);
  std::string out = argv[3], unfinished = out + ".part";
  try {
    // Built under another name and renamed when complete, so a failed run leaves an earlier film
    // as it was.
    Make(Script(argv[1], argv[2]), unfinished);
    Check(std::rename(unfinished.c_str(), out.c_str()) == 0, "cannot write " + out);
  } catch (const std::exception& e) { return std::fprintf(stderr, "film: %s\n", e.what()), 1; }
}

// sounds IN OUT: plays the scores in IN (content/sounds) into WAV files below OUT, and lists them in OUT/sounds.txt.
//
//   instrument bell  partials 1:1 2.76:0.4  attack 0.002 fade 0.5     what follows a word are its settings
//   sound uiCommon/Click  tempo 120  room 0.1                        ends when its last note has died away
//     bell 0.6 /2: C5 E5+G5 . C5>C6:3                                 instrument, volume, notes a beat: the notes
//   music Main_background  tempo 100  beats 64                        a loop; shorter lines are repeated
//   music Other  of Main_background  key -3                           the same notes, lower
//   standin Audio/Skill/J_  Skill/J_ 1 6                              these stand for names that begin so
//
// A note is a pitch, several (C4+E4), a glide (C4>G4) or a rest (.), with its length (:3) if it is not 1; | is ignored.
// A line that begins with / belongs to the line before it.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {
// Samples a second. The delays in AddRoom are counted in samples, so another rate would also
// change how long its echoes take.
constexpr int kRate = 32000;
constexpr double kTurn = 6.283185307179586;

using Samples = std::vector<float>;

// stod stops quietly at the first odd character, so the length check is what rejects "3x".
double Number(const std::string& text) {
  size_t used = 0;
  double value = std::stod(text, &used);
  if (used != text.size()) throw std::runtime_error("no number: " + text);
  return value;
}

double Pitch(const std::string& name) {  // "C4", "F#5", "Bb3"
  // The index of a letter is its distance from C in semitones, C 0, E 4, F 5, A 9; the blanks are
  // the black keys.
  static const std::string steps = "C D EF G A B";
  size_t step = steps.find(name.at(0)), at = 1;
  if (step == std::string::npos || name[0] == ' ') throw std::runtime_error("no note: " + name);
  double number = static_cast<double>(step);
  if (name.at(at) == '#') ++number, ++at;
  else if (name[at] == 'b') --number, ++at;
  // A4 gives exponent 0 and so 440 Hz; C5 gives -9/12 + 5 - 4 = 0.25 and so about 523 Hz.
  return 440 * std::exp2((number - 9) / 12 + Number(name.substr(at)) - 4);
}

// Takes whole turns, not radians, and they must not be negative. The mask wraps them: 1.25 turns
// is entry 10240, which becomes 2048, a quarter of the table, where the sine is 1.
double Sine(double turns) {
  static const std::vector<float> table = [] {
    std::vector<float> made(8192);
    for (size_t i = 0; i < made.size(); ++i) made[i] = static_cast<float>(std::sin(kTurn * i / made.size()));
    return made;
  }();
  return table[static_cast<size_t>(turns * 8192) & 8191];
}

// A band of noise around a pitch.
struct Noise {
  double low = 0, band = 0;
  uint32_t random = 12345;

  // One step of a filter whose low and band carry over to the next sample. The pitch is capped
  // near 4923 Hz because such a filter grows unstable towards a sixth of the rate. A fixed first
  // value of random makes every run give the same noise.
  double Next(double pitch, double width) {
    random = random * 1664525 + 1013904223;
    double speed = 2 * Sine(std::min(pitch, kRate / 6.5) / kRate / 2);
    // The upper 24 bits divided by 2^23 lie between 0 and 2, and taking off 1 centres them on
    // zero.
    double high = static_cast<double>(random >> 8) / (1 << 23) - 1 - low - width * band;
    band += speed * high, low += speed * band;
    // A narrow band resonates more strongly; multiplying by its width evens that out.
    return band * width;
  }
};

struct Instrument {
  std::vector<std::pair<double, double>> partials{{1, 1}};  // multiple of the pitch, loudness
  double attack = 0.005, fade = 0.4, release = 0.05;        // seconds; a fade of 0 holds the note
  double vibrato = 0, noise = 0;                            // noise: how wide its band is, 0 is a tone

  // Six time constants leave about a quarter of a percent of the loudness. With the default
  // settings a note of 0.5 seconds lasts min(2.405, 0.8) = 0.8.
  double Lasts(double length) const {
    double faded = fade > 0 ? attack + fade * 6 : 1e9;
    return std::min(faded, length + release * 6);
  }

  // What falls by a fixed part in each sample is multiplied on, which is much faster than asking for its power.
  static double Falling(double seconds) { return std::exp(-1 / (seconds * kRate)); }

  // Adds one note to what is already there. Without wrap the buffer grows to fit; with wrap its
  // length is fixed, and a tail beyond the end sounds at the beginning, so the loop closes without
  // a gap.
  void Play(Samples& into, double start, double length, double from, double to, double volume, bool wrap) const {
    size_t first = static_cast<size_t>(start * kRate), count = static_cast<size_t>(Lasts(length) * kRate);
    if (!wrap && into.size() < first + count) into.resize(first + count);
    // The 1 added to rising keeps the division below valid for an attack of 0.
    auto held = static_cast<size_t>(length * kRate), rising = static_cast<size_t>(attack * kRate) + 1;
    // A glide multiplies the pitch by the same factor in each held sample: an octave over 16000
    // samples uses 2^(1/16000), so it moves evenly to the ear.
    double fading = fade > 0 ? Falling(fade) : 1, ending = Falling(release), glide = std::pow(to / from, 1.0 / held);
    // A copy, because the partials die away separately within each note.
    auto tones = partials;
    double pitch = from, phase = 0, loudness = volume;
    Noise hiss;
    for (size_t i = 0; i < count; ++i) {
      double now = pitch * (vibrato > 0 ? 1 + vibrato * Sine(5.0 * i / kRate) : 1), value = 0;
      if (noise > 0) value = hiss.Next(now, noise);
      else
        for (auto& [multiple, part] : tones) {
          // Tones above about 14545 Hz are left out, as those beyond half the rate would fold back
          // as false low ones.
          if (now * multiple < kRate / 2.2) value += part * Sine(phase * multiple);
          if (fade > 0) part *= 1 - (multiple - 1) * 0.8 / kRate;  // high partials die first
        }
      // Summing the phase, instead of multiplying pitch by time, keeps the wave unbroken while the
      // pitch moves.
      phase += now / kRate;
      double rise = i < rising ? static_cast<double>(i) / rising : 1;
      into[wrap ? (first + i) % into.size() : first + i] += static_cast<float>(value * rise * loudness);
      loudness *= i < held ? fading : fading * ending;
      if (i < held) pitch *= glide;
    }
  }
};

struct Line {
  std::string instrument;
  double volume = 1, perBeat = 1;
  std::vector<std::string> notes;
};

struct Piece {
  std::string name, like;
  bool loops = false;
  double tempo = 120, beats = 0, room = 0.15, key = 0, volume = 0.6;
  std::vector<Line> lines;
};

// What a room gives back: a few echoes that blur into each other. A loop is heard in a room that already rings.
void AddRoom(Samples& sound, double room, bool loops) {
  // Between 37 and 49 milliseconds, and unequal so that the echoes do not fall together.
  static constexpr int delays[] = {1187, 1301, 1423, 1559};
  if (room <= 0) return;
  if (!loops) sound.resize(sound.size() + static_cast<size_t>(room * 3 * kRate));
  Samples wet(sound.size());
  for (int delay : delays) {
    Samples ring(static_cast<size_t>(delay));
    double dull = 0;
    size_t at = 0;
    // A loop goes round twice: the first time just fills the ring, and the second is heard with
    // those echoes in it. Other sounds start from silence.
    for (int round = loops ? 0 : 1; round < 2; ++round)
      for (size_t i = 0; i < sound.size(); ++i, at = (at + 1) % ring.size()) {
        // Moving halfway to the delayed sample softens the high tones a little more with each
        // echo. The entry is read before it is overwritten, so it is one full delay old.
        dull += 0.5 * (ring[at] - dull);
        if (round == 1) wet[i] += ring[at];
        // The factor must stay below 1, or the echoes would never die away.
        ring[at] = static_cast<float>(sound[i] + 0.78 * dull);
      }
  }
  for (size_t i = 0; i < sound.size(); ++i) sound[i] += static_cast<float>(room * 0.5) * wet[i];
}

class Score {
 public:
  void Read(const std::filesystem::path& file) {
    std::ifstream in(file);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
      ++number;
      try {
        // A remark needs the blank after its sign, so that F#5 remains a note.
        ReadLine(line.substr(0, line.find("# ")));
      } catch (const std::exception& e) {
        throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + e.what());
      }
    }
  }

  void Write(const std::filesystem::path& out) const {
    std::filesystem::create_directories(out);
    for (const Piece& piece : pieces_) WriteWav(out / (piece.name + ".wav"), Play(piece));
    std::ofstream list(out / "sounds.txt");
    for (const std::string& line : standIns_) list << line << "\n";
  }

 private:
  void ReadLine(const std::string& line) {
    std::istringstream in(line);
    std::string word, name;
    if (!(in >> word)) return;
    if (word == "/") return ReadNotes(in);
    // Starts again from the defaults, so a second definition of a name keeps nothing of the first.
    if (word == "instrument") in >> name, ReadInstrument(in, instruments_[name] = {});
    else if (word == "sound" || word == "music") {
      pieces_.push_back({});
      in >> pieces_.back().name;
      pieces_.back().loops = word == "music";
      ReadPiece(in, pieces_.back());
    } else if (word == "standin") {
      std::string beginning, file, first, count;
      in >> beginning >> file >> first >> count;
      standIns_.push_back(beginning + " sounds/" + file + "*.wav " + first + " " + count);
    } else {
      // The blank after the colon tells the end of the settings from a length such as C6:3.
      std::istringstream how(line.substr(0, line.find(": ")));
      Line played;
      how >> played.instrument;
      if (!instruments_.contains(played.instrument)) throw std::runtime_error("no instrument " + played.instrument);
      while (how >> word) word[0] == '/' ? played.perBeat = Number(word.substr(1)) : played.volume = Number(word);
      in.str(line.substr(std::min(line.find(": ") + 1, line.size()))), in.clear();
      pieces_.back().lines.push_back(played);
      ReadNotes(in);
    }
  }

  // Notes are kept as text, so a wrong pitch or length is reported when the piece is played,
  // without a file and line.
  void ReadNotes(std::istringstream& in) {
    for (std::string note; in >> note;)
      if (note != "|") pieces_.back().lines.back().notes.push_back(note);
  }

  static void ReadInstrument(std::istringstream& in, Instrument& made) {
    std::string last;
    for (std::string word; in >> word; last = word)
      if (size_t colon = word.find(':'); colon != word.npos) {
        // The first pair after the word replaces the default partial; at the next pair, last holds
        // the pair before, so it is added.
        if (last == "partials") made.partials.clear();
        made.partials.emplace_back(Number(word.substr(0, colon)), Number(word.substr(colon + 1)));
      } else if (word != "partials") {
        std::map<std::string, double*> settings{{"attack", &made.attack},
                                                {"fade", &made.fade},
                                                {"release", &made.release},
                                                {"vibrato", &made.vibrato},
                                                {"noise", &made.noise}};
        std::string value;
        if (!settings.contains(word) || !(in >> value)) throw std::runtime_error("no setting " + word);
        *settings[word] = Number(value);
      }
  }

  void ReadPiece(std::istringstream& in, Piece& piece) const {
    std::map<std::string, double*> settings{{"tempo", &piece.tempo},
                                            {"beats", &piece.beats},
                                            {"room", &piece.room},
                                            {"key", &piece.key},
                                            {"volume", &piece.volume}};
    for (std::string word, value; in >> word >> value;)
      if (word == "of") {
        auto original = std::find_if(pieces_.begin(), pieces_.end(), [&](auto& p) { return p.name == value; });
        if (original == pieces_.end()) throw std::runtime_error("no piece " + value);
        std::string name = piece.name;
        // This replaces all but the name, whether it loops included, so settings take effect only
        // if they follow "of".
        piece = Piece(*original), piece.name = name;
      } else if (settings.contains(word)) *settings[word] = Number(value);
      else throw std::runtime_error("no setting " + word);
  }

  Samples Play(const Piece& piece) const {
    double beat = 60 / piece.tempo;
    // 64 beats at tempo 100 take 38.4 seconds, or 1228800 samples.
    Samples sound(piece.loops ? static_cast<size_t>(piece.beats * beat * kRate) : 0);
    for (const Line& line : piece.lines) {
      double at = 0;
      // Repeats the line until the beats are filled. With beats at 0 it plays once, and a line
      // without notes ends at once.
      do
        for (const std::string& note : line.notes) at += PlayNote(sound, piece, line, note, at, beat);
      while (at > 0 && at < piece.beats - 0.01);
      if (piece.loops && std::abs(at - piece.beats) > 0.01)
        throw std::runtime_error(piece.name + ": the line of " + line.instrument +
                                 " does not fill whole rounds: " + std::to_string(at) + " beats");
    }
    AddRoom(sound, piece.room, piece.loops);
    // A floor above zero, so that silence is not divided by zero.
    float loudest = 0.001f;
    for (float sample : sound) loudest = std::max(loudest, std::abs(sample));
    // The loudest sample ends up at the volume of the piece, so the volumes of lines matter only
    // in relation to each other.
    for (float& sample : sound) sample *= static_cast<float>(piece.volume) / loudest;
    return sound;
  }

  double PlayNote(Samples& sound, const Piece& piece, const Line& line, const std::string& note, double at,
                  double beat) const {
    size_t colon = std::min(note.find(':'), note.size());
    // C5:3 in a line with /2 lasts 3 / 2 = 1.5 beats. A rest skips the loop below but still
    // returns its length, which moves the line on.
    double length = (colon < note.size() ? Number(note.substr(colon + 1)) : 1) / line.perBeat;
    std::istringstream pitches(note.substr(0, colon));
    for (std::string pitch; note[0] != '.' && std::getline(pitches, pitch, '+');) {
      size_t glide = std::min(pitch.find('>'), pitch.size());
      // The key counts semitones: -3 multiplies the pitch by 2^(-0.25), about 0.84.
      double from = Pitch(pitch.substr(0, glide)) * std::exp2(piece.key / 12);
      double to = glide < pitch.size() ? Pitch(pitch.substr(glide + 1)) * std::exp2(piece.key / 12) : from;
      instruments_.at(line.instrument).Play(sound, at * beat, length * beat, from, to, line.volume, piece.loops);
    }
    return length;
  }

  static void WriteWav(const std::filesystem::path& file, const Samples& sound) {
    std::filesystem::create_directories(file.parent_path());
    std::vector<int16_t> data;
    for (float sample : sound) data.push_back(static_cast<int16_t>(std::lround(std::clamp(sample, -1.f, 1.f) * 32767)));
    uint32_t size = static_cast<uint32_t>(data.size() * 2);
    // Written just as it lies in memory, 44 bytes without gaps, so order and widths of the fields
    // must stay, and the machine must be little-endian as WAV is. The rest counts what follows the
    // first 8 bytes: 36 of header and the samples.
    struct {
      char riff[4] = {'R', 'I', 'F', 'F'};
      uint32_t rest;
      char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
      uint32_t formatSize = 16;
      uint16_t format = 1, channels = 1;
      uint32_t rate = kRate, bytesPerSecond = kRate * 2;
      uint16_t bytesPerSample = 2, bits = 16;
      char data[4] = {'d', 'a', 't', 'a'};
      uint32_t size;
    } header{.rest = size + 36, .size = size};
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&header), sizeof header);
    out.write(reinterpret_cast<const char*>(data.data()), size);
    // Flushing here brings out a failed opening or a full disk while it can still be reported.
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
  }

  std::map<std::string, Instrument> instruments_;
  std::vector<Piece> pieces_;
  std::vector<std::string> standIns_;
};
}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) return std::fputs("usage: sounds IN OUT\n", stderr), 2;
  try {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(argv[1])) files.push_back(entry.path());
    // The order of a directory is unspecified; sorting by path fixes which definitions are read
    // first.
    std::sort(files.begin(), files.end());
    Score score;
    for (const auto& file : files) score.Read(file);
    score.Write(argv[2]);
  } catch (const std::exception& e) { return std::fprintf(stderr, "%s\n", e.what()), 1; }
}

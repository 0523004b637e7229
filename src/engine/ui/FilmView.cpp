/*
 * Plays a video into a texture. Play opens it, Update copies each new picture, and a tap or the
 * end of the film leads to End. The texture outlives the film there, so Paint goes on drawing the
 * last picture.
 */
#include "engine/ui/FilmView.h"

#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/ui/TapArea.h"

namespace {
COMPONENT(FilmView, Widget::Describe(a); a("film", &FilmView::SetFilm));
}  // namespace

void FilmView::Start() {
  Object().GetOrAdd<TapArea>()->onClick.Add(On(this, &FilmView::End));
  if (!start_.empty()) Play(start_);
}

void FilmView::Play(const std::string& path) {
  film_ = Video::Open(Content::Find(path));
  if (film_) SetMainTexture(Texture::Empty(film_->Width(), film_->Height()));
  else onEnded();
}

void FilmView::End() {
  if (!film_) return;
  // Emptied before the event, so that a handler can start another film and a second End does
  // nothing.
  film_ = nullptr;
  onEnded();
}

void FilmView::Update() {
  if (!film_) return;
  if (film_->Advance(Clock::RealDelta())) {
    MainTexture()->SetPixels(film_->Pixels());
    Object().Touch();
  }
  if (film_->Ended()) End();
}

void FilmView::OnDisable() {
  film_ = nullptr;
  UITexture::OnDisable();
}

void FilmView::Paint(Painter& p) {
  if (!MainTexture()) return;
  const Box box = GetBox();
  const glm::vec2 film(MainTexture()->Width(), MainTexture()->Height()), middle = box.Center();
  // The smaller ratio wins: a film of 200 by 100 in a box of 100 by 100 is scaled by .5 to 100 by
  // 50.
  const glm::vec2 half = film * std::min(box.Width() / film.x, box.Height() / film.y) / 2.f;
  p.Draw(Box{middle.x - half.x, middle.y - half.y, middle.x + half.x, middle.y + half.y}, {0, 0, 1, 1}, Tint());
}

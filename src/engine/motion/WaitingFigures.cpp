// Empty stand-ins until figures and particles are there; this file goes with them.
#include "engine/motion/Figure.h"
#include "engine/motion/Particles.h"

void Particles::Paint(Painter&) {}
void Particles::OnEnable() {}
void Particles::OnAnimate() {}
void Particles::CopyLook(const Component&) {}
void FigurePlayer::SetFigure(FigurePtr) {}
void FigurePlayer::SetSkin(const std::string&) {}
bool FigurePlayer::Play(const std::string&, bool, Completed) { return false; }
void FigureRenderer::Paint(Painter&) {}
void FigureRenderer::OnAnimate() {}
void FigureRenderer::CopyLook(const Component&) {}
void FigureGraphic::Paint(Painter&) {}
void FigureGraphic::OnAnimate() {}
void FigureGraphic::CopyLook(const Component&) {}

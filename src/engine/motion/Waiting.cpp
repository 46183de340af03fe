// Empty stand-ins until clips and figures are there; this file goes with them.
#include "engine/motion/Clip.h"
#include "engine/motion/Figure.h"

std::shared_ptr<const ClipSet> ClipSet::Parse(std::string_view, std::string*) {
    return nullptr;
}
FigurePtr ParseFigure(std::string_view, std::string*) {
    return nullptr;
}

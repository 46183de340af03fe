// An empty stand-in until figures are there; this file goes with them.
#include "engine/motion/Figure.h"

FigurePtr ParseFigure(std::string_view, std::string*) {
    return nullptr;
}

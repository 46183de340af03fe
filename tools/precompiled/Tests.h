// Precompiled for the tests.
#pragma once
#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>

#include "precompiled/Game.h"
#include "save/Save.h"

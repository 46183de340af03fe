#pragma once

class Node;

// Brings the texts and the switch of the template HotelUI/DebugOverlay to life.
void AddOverlays(Node& overlay);

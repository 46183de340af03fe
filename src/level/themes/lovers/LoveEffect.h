#pragma once

class Node;

// Hearts over a lover or their table. They are made when they are first shown, and kept for the next time.
void ShowLoveEffect(Node& over, bool visible);

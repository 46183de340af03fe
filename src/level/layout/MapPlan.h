#pragma once

class Node;

// For whoever lays out a hotel: --plan draws points, links and tap areas over a map, --looks shows it upgraded.
void AddMapPlanIfAsked(Node& map);

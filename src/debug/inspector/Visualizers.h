#pragma once

namespace DataInspector {

class Inspector;

// What each inspector begins with.
void RegisterValueVisualizers(Inspector& inspector);       // numbers, texts, enumerations, times
void RegisterObjectVisualizers(Inspector& inspector);      // what has fields
void RegisterCollectionVisualizers(Inspector& inspector);  // what has entries

}  // namespace DataInspector

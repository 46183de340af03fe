/*
 * Boxes a vector of values as a list whose keys are the indexes from 0.
 */
#include "debug/inspector/Describe.h"

namespace DataInspector {

std::vector<EntryKey> IndexKeys(size_t size) {
    std::vector<EntryKey> keys;
    for (size_t i = 0; i < size; ++i) keys.emplace_back(int64_t(i));
    return keys;
}

Boxed BoxList(std::vector<Boxed> items) {
    using Items = std::vector<Boxed>;
    // One static description serves every such list, and has to outlive them, since each box keeps
    // a pointer to it.
    static const TypeInfo type{
        .Name = "List",
        .Definition = &Types::List,
        .Items = {[](const Boxed& list) { return IndexKeys(list.As<Items>().size()); },
                  [](const Boxed& list, const EntryKey& key) { return list.As<Items>().at(IndexOf(key)); }}};
    return {&type, std::move(items)};
}

}  // namespace DataInspector

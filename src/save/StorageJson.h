#pragma once
#include <string>
#include <vector>

struct ClockSetBack;
class Json;
class StorageBase;

// Records as JSON text and back: fields in the order in which they are declared, numbers exact.
class StorageJson {
public:
    // Fields that are null are left out, or written as null.
    static void Write(std::string& text, const StorageBase& record, bool withNulls);

    // Fills a record in place: what the object doesn't name, or names as null, stays; lists grow. Nothing counts as a
    // change. Members that don't fit are left out, and named in `misfits`.
    static bool Read(const Json& object, StorageBase& record, std::vector<std::string>& misfits);

    // Gives a record back what moments it had before that clock was set back, except where they have changed since.
    static void PutBack(const Json& before, const ClockSetBack& clock, StorageBase& record);

private:
    struct Returner;
    struct Writer;
    struct Reader;
};

/*
 * Keeps file bytes in memory in order of last use, with _size as the sum of their lengths. Reading
 * a file takes it out and puts it back at the end, so room is made from the front.
 */
#include "assets/download/FileMemoryCacheManager.h"

#include "app/core/DebugUtil.h"

namespace Ferrunkit {

void FileMemoryCacheManager::AddDataToMemoryCache(const std::string& key, FileBytes data) {
    if (key.empty() || !data || data->size() >= MaxSingleFileMemoryCacheSize) return;
    auto remove = [this](const std::string& name) {
        FileBytes file = _files.Get(name);
        if (_files.Remove(name)) _size -= file->size();
    };
    // An older file of this key goes first, so that its bytes aren't counted twice.
    remove(key);
    while (_size + data->size() > MaxMemoryCacheSize) remove(std::string(_files.begin()->first));
    _size += data->size();
    _files.Set(key, std::move(data));
    DebugUtil::Log("File data memory cache size : {0}", _size);
}

FileBytes FileMemoryCacheManager::GetDataFromMemoryCache(const std::string& key) {
    FileBytes file = _files.Get(key);
    if (_files.Remove(key)) _files.Set(key, file);
    return file;
}

void FileMemoryCacheManager::ClearMemoryCache() {
    _files.clear();
    _size = 0;
}

}  // namespace Ferrunkit

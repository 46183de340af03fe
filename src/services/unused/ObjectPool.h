#pragma once
#include <memory>
#include <vector>

#include "engine/core/Singleton.h"

namespace Tivlet {

// Keeps records that providers are done with for their next use, in a pool for each type. For providers that send many
// of them.
class ObjectPool : public Singleton<ObjectPool> {
public:
    struct AnyPool {
        virtual ~AnyPool() = default;
        virtual void Shrink() = 0;
    };

    template <class T>
    class Pool : public AnyPool {
    public:
        std::unique_ptr<T> Alloc() {  // the one that was freed last, as it was left
            if (_free.empty()) return std::make_unique<T>();
            std::unique_ptr<T> record = std::move(_free.back());
            _free.pop_back();
            return record;
        }
        void Free(std::unique_ptr<T> record) { _free.push_back(std::move(record)); }
        void Shrink() override { _free.resize(_free.size() / 2); }  // the older half stays

    private:
        std::vector<std::unique_ptr<T>> _free;
    };

    template <class T>
    static Pool<T>& Get() {
        auto& pools = Instance()._pools;
        for (auto& pool : pools) {
            if (auto* own = dynamic_cast<Pool<T>*>(pool.get())) return *own;
        }
        return static_cast<Pool<T>&>(*pools.emplace_back(std::make_unique<Pool<T>>()));
    }

    static void Shrink() {
        for (auto& pool : Instance()._pools) pool->Shrink();
    }

private:
    std::vector<std::unique_ptr<AnyPool>> _pools;
};

}  // namespace Tivlet

#pragma once

// The rows of a menu. They come from their pool, stand below each other in the menu's list, and go back when
// the menu closes:
//
//     auto* row = rows.Add(UpgradePropertyEntry, *Content);
//     ...
//     rows.Clear();  // in onObjectReleased

#include <climits>
#include <utility>
#include <vector>

#include "core/pools/PooledObjectManager.h"

namespace velmora {

/// Takes an object from its pool and makes it the parent's last child, which is drawn above the others. None,
/// with a warning, when the template isn't poolable.
template <class T>
T* PlaceFromPool(const std::shared_ptr<engine::Template>& source, engine::Object& parent) {
    engine::Object* object = PooledObjectManager::Instance().GetObject(source);
    if (!object) return nullptr;
    object->SetParent(&parent);
    object->SetSiblingIndex(INT_MAX);
    return object->Get<T>();
}

template <class Row>
class PooledList {
public:
    /// None, with a warning, when the template isn't poolable.
    Row* Add(const std::shared_ptr<engine::Template>& source, engine::Object& list) {
        Row* row = PlaceFromPool<Row>(source, list);
        if (row) rows.emplace_back(row);
        return row;
    }
    void Clear() {
        for (const auto& row : std::exchange(rows, {}))
            if (row) PooledObjectManager::Instance().ReleaseObject(row->Owner());
    }

    size_t size() const { return rows.size(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    std::vector<engine::Ref<Row>> rows;
};

}  // namespace velmora

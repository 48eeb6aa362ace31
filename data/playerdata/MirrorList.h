#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "data/playerdata/Sync.h"

namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}

namespace game {

// The mirrored records of one kind, by their key. They keep the order in which they were added. A pointer
// keeps its record alive, but a full update makes new records: so don't keep pointers, but ask again.
template <class Record, class Key = int32_t>
class MirrorList {
public:
    using Pointer = std::shared_ptr<Record>;

    MirrorList() = default;
    MirrorList(const MirrorList&) = delete;
    MirrorList& operator=(const MirrorList&) = delete;

    static constexpr SyncType GetSyncType() { return SyncType::ServerTrust; }

    // All of them, deleted ones included.
    const std::vector<Pointer>& AllData() const { return order_; }
    const std::unordered_map<Key, Pointer>& DataList() const { return records_; }
    int32_t Count() const { return static_cast<int32_t>(order_.size()); }

    Pointer GetData(Key key) const {
        const auto found = records_.find(key);
        return found != records_.end() ? found->second : nullptr;
    }
    Pointer GetData(Key key, bool createDataIfNotExist) {
        if (Pointer found = GetData(key); found || !createDataIfNotExist) return found;
        Pointer record = Record::Create();
        record->SetKey(key);
        AddData(record);
        return record;
    }
    // A record whose key is taken is ignored.
    void AddData(Pointer data) {
        if (!data || !records_.try_emplace(static_cast<Key>(data->Key()), data).second) return;
        data->SetDirtyBit(data->AllDirtyBit());
        order_.push_back(std::move(data));
    }

    // Takes every record that came. A forced update begins with an empty list; else those that didn't come
    // stay as they are.
    template <class Data>
    void UpdateDirtyData(const google::protobuf::RepeatedPtrField<Data>& sourceDataList,
                         bool isForceUpdateData) {
        if (isForceUpdateData) {
            Reset();
            records_.reserve(sourceDataList.size());
            order_.reserve(sourceDataList.size());
        }
        for (const Data& data : sourceDataList)
            GetData(static_cast<Key>(Record::KeyOf(data)), true)->CopyFrom(data);
    }
    template <class Data>
    static void CheckAndUpdateDirtyData(MirrorList& targetList,
                                        const google::protobuf::RepeatedPtrField<Data>& sourceList,
                                        SyncType syncType, bool isForceUpdateData) {
        if (SyncTypeChecker::IsMatched(GetSyncType(), syncType))
            targetList.UpdateDirtyData(sourceList, isForceUpdateData);
    }

    // Adds the changed records to the message's list. False when there are none.
    template <class Data>
    bool GetDirtyData(google::protobuf::RepeatedPtrField<Data>& targetItemList, bool isForceGetData) const {
        const auto before = targetItemList.size();
        for (const Pointer& record : order_)
            if (record->ContainsDirtyData(isForceGetData)) record->CopyTo(*targetItemList.Add());
        return targetItemList.size() > before;
    }
    template <class Data>
    static bool CheckAndGetDirtyData(const MirrorList& sourceList,
                                     google::protobuf::RepeatedPtrField<Data>& targetMsgList,
                                     SyncType syncType, bool isForceGetData) {
        return SyncTypeChecker::IsMatched(GetSyncType(), syncType) &&
               sourceList.GetDirtyData(targetMsgList, isForceGetData);
    }

    void ClearDataDirtyFlag(bool removeDeletedData) {
        for (const Pointer& record : order_) record->ClearDataDirtyFlag();
        if (!removeDeletedData) return;
        std::erase_if(records_, [](const auto& entry) { return entry.second->GetDeleted(); });
        std::erase_if(order_, [](const Pointer& record) { return record->GetDeleted(); });
    }
    void Reset() {
        records_.clear();
        order_.clear();
    }

protected:
    void Remove(Key key) {
        const auto found = records_.find(key);
        if (found == records_.end()) return;
        std::erase(order_, found->second);
        records_.erase(found);
    }

private:
    std::unordered_map<Key, Pointer> records_;
    std::vector<Pointer> order_;
};

}  // namespace game

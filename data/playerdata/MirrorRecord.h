#pragma once

#include <any>
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "data/playerdata/Sync.h"
#include "framework/util/DateTime.h"

namespace google::protobuf {
class Message;
}

namespace game {

struct RecordShape;

// Bytes that the server may not have sent yet: absent is not the same as empty.
struct ByteString {
    ByteString() = default;
    ByteString(std::string_view bytes) : text(bytes), isPresent(true) {}
    ByteString(const char* bytes) : ByteString(std::string_view(bytes)) {}
    bool operator==(const ByteString&) const = default;

    std::string text;  // empty while absent
    bool isPresent = false;
};

// What a record mirrors: the names of the message, of the field that is the key in its list, and of the field
// that marks it as deleted (by 0, or by true).
struct MirrorNames {
    const char* message;
    const char* key = nullptr;
    const char* deleted = nullptr;
};

// The client's copy of one record that the server keeps, with what changed in it and when. A class of its own
// for each message declares the fields that the game reads, one a line:
//
//     struct ItemDataShadow : Mirror<ItemDataShadow, Msg::ItemData> {
//         static constexpr MirrorNames Names{.message = "ItemData", .key = "id", .deleted = "num"};
//         const int32_t& Id = Int32("id");
//         const int32_t& Num = Int32("num");
//     };
//
// Fields are read like any member, and changed through Set, which leaves a mark: item.Set(item.Num, 3). All
// else comes from the message's descriptor, so fields that aren't declared are mirrored, too.
class MirrorRecord {
public:
    MirrorRecord(const MirrorRecord&) = delete;
    MirrorRecord& operator=(const MirrorRecord&) = delete;
    virtual ~MirrorRecord();

    // Changes a field of this record. The value that it has already leaves no mark.
    template <class T>
    void Set(const T& field, std::type_identity_t<T> value) {
        Change(&field, value);
    }

    static constexpr SyncType GetSyncType() { return SyncType::ServerTrust; }
    // Bit n - 1 stands for the message's field n.
    int32_t DirtyFlag() const { return dirtyFlag_; }
    bool IsDirty() const { return dirtyFlag_ != 0; }
    int32_t AllDirtyBit() const;
    void SetDirtyBit(int32_t dirtyBit);
    void ClearDataDirtyFlag() { dirtyFlag_ = 0; }
    bool ContainsDirtyData(bool isForceGetData) const { return isForceGetData || IsDirty(); }
    // By the device's local clock; the smallest time while nothing has changed.
    const DateTime& LocalDataLastUpdateTime() const { return localDataLastUpdateTime_; }

    // A deleted record stays in its list until the next full update, so readers must check.
    bool GetDeleted() const;
    void SetDeleted();  // nothing for kinds that are never deleted

    // Empties all fields, and forgets the changes.
    void Reset();

    // For what is derived from the record. Only Reset touches it.
    std::any UserData;

protected:
    explicit MirrorRecord(RecordShape& shape);

    // The field of that name, for the declarations in a record's class.
    const int32_t& Int32(const char* name);
    const int64_t& Int64(const char* name);
    const bool& Bool(const char* name);
    const ByteString& Binary(const char* name);

    // An unset message (one that is the default instance of its type) counts as missing.
    bool Equals(const google::protobuf::Message& data) const;
    void Take(const google::protobuf::Message& data);
    bool TakeIfChanged(const google::protobuf::Message& data, bool isForceUpdateData);
    void Write(google::protobuf::Message& data) const;

    static RecordShape& MakeShape(const MirrorNames& names);
    static bool IsMarkedDeleted(const RecordShape& shape, const google::protobuf::Message& data);
    static void MarkDeleted(const RecordShape& shape, google::protobuf::Message& data);
    static int64_t KeyOf(const RecordShape& shape, const google::protobuf::Message& data);
    int64_t Key() const;
    void SetKey(int64_t key);

private:
    union Value {
        int64_t int64;
        int32_t int32;
        bool boolean;
        ByteString* bytes;
    };
    static constexpr size_t MaxFields = 15;

    Value& Declare(const char* name, int type);
    void Change(const int32_t* field, int32_t value);
    void Change(const int64_t* field, int64_t value);
    void Change(const bool* field, bool value);
    void Change(const ByteString* field, const ByteString& value);
    template <class T>
    void Change(T Value::*member, const T* field, T value);
    void Mark(size_t index);
    void Stamp() { localDataLastUpdateTime_ = MsgShadowHelper::GetLocalDateTimeNow(); }

    RecordShape& shape_;
    std::array<Value, MaxFields> values_;
    std::unique_ptr<ByteString[]> bytes_;
    size_t declared_ = 0;  // how many fields the class has declared so far
    int32_t dirtyFlag_ = 0;
    DateTime localDataLastUpdateTime_;
};

// The record, or null when it is missing or deleted.
template <class Record>
std::shared_ptr<Record> UnlessDeleted(std::shared_ptr<Record> record) {
    return record && !record->GetDeleted() ? record : nullptr;
}

// The part of a mirrored record that depends on its message's type.
template <class Record, class Data>
class Mirror : public MirrorRecord {
public:
    // Makes the records of this kind, perhaps as a class that adds to them.
    using MsgCreatorHandler = std::function<std::shared_ptr<Record>()>;
    static inline MsgCreatorHandler MsgCreator;
    static std::shared_ptr<Record> Create() { return MsgCreator ? MsgCreator() : std::make_shared<Record>(); }

    Mirror() : MirrorRecord(Shape()) {}

    // Field by field, whatever the dirty flags.
    bool IsEqual(const Data& data) const { return Equals(data); }
    // Takes every field, and is wholly dirty afterwards.
    void CopyFrom(const Data& dataFrom) { Take(dataFrom); }
    void CopyTo(Data& dataTo) const { Write(dataTo); }
    Data CloneMsg() const {
        Data data;
        Write(data);
        return data;
    }

    // Takes the data when they are set, marked as changed (or forced), and different. Says whether it did.
    bool UpdateDirtyData(const Data& dataFrom, bool isForceUpdateData) {
        return TakeIfChanged(dataFrom, isForceUpdateData);
    }
    static bool CheckAndUpdateDirtyData(Record& targetMsg, const Data& sourceMsg, SyncType syncType,
                                        bool isForceUpdateData) {
        return SyncTypeChecker::IsMatched(GetSyncType(), syncType) &&
               targetMsg.UpdateDirtyData(sourceMsg, isForceUpdateData);
    }
    static bool CheckAndGetDirtyData(const Record& sourceMsg, const std::function<void(Data)>& setTargetMsg,
                                     SyncType syncType, bool isForceGetData) {
        if (!SyncTypeChecker::IsMatched(GetSyncType(), syncType)) return false;
        if (!sourceMsg.ContainsDirtyData(isForceGetData)) return false;
        setTargetMsg(sourceMsg.CloneMsg());
        return true;
    }

    static bool IsDataDeleted(const Data& data) { return IsMarkedDeleted(Shape(), data); }
    static void SetDataDeleted(Data& data) { MarkDeleted(Shape(), data); }

private:
    template <class, class>
    friend class MirrorList;

    static RecordShape& Shape() {
        static RecordShape& shape = MakeShape(Record::Names);
        return shape;
    }
    static int64_t KeyOf(const Data& data) { return MirrorRecord::KeyOf(Shape(), data); }
};

}  // namespace game

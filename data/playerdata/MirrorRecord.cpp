/*
 * Keeps a record's fields in step with a protobuf message by reflection, so that one
 * implementation serves every kind of record. MakeShape turns a message's descriptor into a
 * RecordShape, which the records of that kind share; each record holds its own values in slots
 * that follow the shape's field order. Data comes in through Take or TakeIfChanged and goes out
 * through Write, while single changes pass through Change, which marks the field's bit and stamps
 * the time. The constructor must run before a class declares its fields, as the references it
 * hands out point into those slots.
 */
#include "data/playerdata/MirrorRecord.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <cassert>
#include <cstring>
#include <vector>

namespace game {

using google::protobuf::Descriptor;
using google::protobuf::DescriptorPool;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageFactory;
using google::protobuf::Reflection;

// What the records of one kind have in common.
struct RecordShape {
    // The position of a Field in the shape is also the position of its value in each record's
    // values_.
    struct Field {
        const FieldDescriptor* proto;
        FieldDescriptor::CppType type;
        int32_t dirtyBit;
        const char* declared;  // the class's own string: mostly it is enough to compare its address
    };
    // The largest size_t, which no index into fields can reach.
    static constexpr size_t None = static_cast<size_t>(-1);

    const Message* unset;  // stands for a message that is missing
    const Reflection* reflection;
    const FieldDescriptor* dirtyFlag;
    std::vector<Field> fields;  // in the message's order, without its dirty flag
    int32_t allDirtyBits = 0;
    // How many ByteStrings a record must allocate for its string and bytes fields.
    size_t bytesCount = 0;
    // Indexes into fields, or None when MirrorNames gives no such name.
    size_t key = None, deleted = None;
};

namespace {

constexpr auto TypeInt32 = FieldDescriptor::CPPTYPE_INT32;
constexpr auto TypeInt64 = FieldDescriptor::CPPTYPE_INT64;
constexpr auto TypeBool = FieldDescriptor::CPPTYPE_BOOL;
constexpr auto TypeBytes = FieldDescriptor::CPPTYPE_STRING;

// Compares the text of the names one by one, so Declare calls it only when its guess by address
// fails.
size_t IndexOf(const RecordShape& shape, std::string_view name) {
    for (size_t i = 0; i < shape.fields.size(); ++i)
        if (shape.fields[i].proto->name() == name) return i;
    return RecordShape::None;
}

}  // namespace

// Mirror::Shape keeps the result in a static, so this runs once for each kind. The message needs
// an int32 dirty_flag, because TakeIfChanged and Write use that field without a check.
RecordShape& MirrorRecord::MakeShape(const MirrorNames& names) {
    const Descriptor* type =
        DescriptorPool::generated_pool()->FindMessageTypeByName(std::string("Msg.") + names.message);
    assert(type && "the schema has no such record");
    // Shapes live as long as the process, like the message types that they describe.
    RecordShape& shape = *new RecordShape;
    // The prototype is the type's default instance. Its address is what later tells a missing
    // message from one that merely holds zeros.
    shape.unset = MessageFactory::generated_factory()->GetPrototype(type);
    shape.reflection = shape.unset->GetReflection();
    shape.dirtyFlag = type->FindFieldByName("dirty_flag");
    for (int i = 0; i < type->field_count(); ++i) {
        const FieldDescriptor* field = type->field(i);
        if (field == shape.dirtyFlag) continue;
        // The bit follows the field's number, not its place in the list: number 3 gives 1 << 2,
        // which is 4. Numbers above 32 would shift too far for an int32_t.
        const int32_t bit = 1 << (field->number() - 1);
        shape.fields.push_back({field, field->cpp_type(), bit, nullptr});
        shape.allDirtyBits |= bit;
        if (field->cpp_type() == TypeBytes) ++shape.bytesCount;
    }
    // Each record has room for just MaxFields values, and the loops over fields index that array
    // without a check.
    assert(shape.fields.size() <= MaxFields);
    // These lookups search fields, so they must come after the loop that fills it.
    if (names.key) shape.key = IndexOf(shape, names.key);
    if (names.deleted) shape.deleted = IndexOf(shape, names.deleted);
    return shape;
}

MirrorRecord::MirrorRecord(RecordShape& shape) : shape_(shape) {
    // One block holds all the ByteStrings, and the slots point into it. It is never reallocated,
    // so references to its elements stay good as long as the record.
    if (shape.bytesCount) bytes_ = std::make_unique<ByteString[]>(shape.bytesCount);
    ByteString* bytes = bytes_.get();
    for (size_t i = 0; i < shape.fields.size(); ++i)
        if (shape.fields[i].type == TypeBytes) values_[i].bytes = bytes++;
    // Must follow the loop above, since Reset writes through the bytes pointers.
    Reset();
}

MirrorRecord::~MirrorRecord() = default;

// Guesses that the next declaration is the next field, and confirms it by the address of the name.
// The first record of a kind looks its names up and stores the addresses in the shared shape;
// later ones mostly match at once. If a class skips a field, the guess misses: with id, num and
// note in the message but only id and note declared, the guess for note is 1, the lookup gives 2,
// and the next guess is 3.
MirrorRecord::Value& MirrorRecord::Declare(const char* name, int type) {
    // Classes declare their fields in the message's order, mostly all of them.
    size_t index = declared_++;
    auto& fields = shape_.fields;
    if (index >= fields.size() || fields[index].declared != name) {
        index = IndexOf(shape_, name);
        assert(index != RecordShape::None && fields[index].type == type &&
               "the message has no such field of this type");
        fields[index].declared = name;
        declared_ = index + 1;
    }
    (void)type;
    return values_[index];
}

const int32_t& MirrorRecord::Int32(const char* name) { return Declare(name, TypeInt32).int32; }
const int64_t& MirrorRecord::Int64(const char* name) { return Declare(name, TypeInt64).int64; }
const bool& MirrorRecord::Bool(const char* name) { return Declare(name, TypeBool).boolean; }
const ByteString& MirrorRecord::Binary(const char* name) { return *Declare(name, TypeBytes).bytes; }

int32_t MirrorRecord::AllDirtyBit() const { return shape_.allDirtyBits; }

// The new bits join those already set. The time is stamped even when they were set before.
void MirrorRecord::SetDirtyBit(int32_t dirtyBit) {
    dirtyFlag_ |= dirtyBit;
    Stamp();
}

void MirrorRecord::Mark(size_t index) { SetDirtyBit(shape_.fields[index].dirtyBit); }

// Finds the slot by address, because the caller passes only a reference to the field, and the
// slot's index is needed to know which bit to mark. The members of a union share one address, so
// comparing it works for slots of other types as well.
template <class T>
void MirrorRecord::Change(T Value::*member, const T* field, T value) {
    if (*field == value) return;
    for (size_t i = 0; i < shape_.fields.size(); ++i) {
        if (&(values_[i].*member) != field) continue;
        values_[i].*member = value;
        return Mark(i);
    }
    assert(false && "a field of another record");
}

void MirrorRecord::Change(const int32_t* field, int32_t value) { Change(&Value::int32, field, value); }
void MirrorRecord::Change(const int64_t* field, int64_t value) { Change(&Value::int64, field, value); }
void MirrorRecord::Change(const bool* field, bool value) { Change(&Value::boolean, field, value); }

void MirrorRecord::Change(const ByteString* field, const ByteString& value) {
    // The comparison includes isPresent, so setting an empty string on an absent field is a
    // change.
    if (*field == value) return;
    for (size_t i = 0; i < shape_.fields.size(); ++i) {
        // The type is checked first, as the slot of a number holds no pointer to compare.
        if (shape_.fields[i].type != TypeBytes || values_[i].bytes != field) continue;
        *values_[i].bytes = value;
        return Mark(i);
    }
    assert(false && "a field of another record");
}

// Stops at the first difference. The dirty flag isn't among the fields, so it plays no part. The
// message must be of the shape's type, since reflection works only on its own type.
bool MirrorRecord::Equals(const Message& data) const {
    const Reflection& read = *shape_.reflection;
    for (size_t i = 0; i < shape_.fields.size(); ++i) {
        const RecordShape::Field& field = shape_.fields[i];
        const Value& value = values_[i];
        bool same = true;
        switch (field.type) {
            case TypeInt32:
                same = value.int32 == read.GetInt32(data, field.proto);
                break;
            case TypeInt64:
                same = value.int64 == read.GetInt64(data, field.proto);
                break;
            case TypeBool:
                same = value.boolean == read.GetBool(data, field.proto);
                break;
            default: {
                // Reflection may put the string here and return a reference to it, so it must
                // outlive the comparison.
                std::string scratch;
                // Absent bytes differ even from an empty string in the message, so such a message
                // is still taken.
                same = value.bytes->isPresent &&
                       value.bytes->text == read.GetStringReference(data, field.proto, &scratch);
            }
        }
        if (!same) return false;
    }
    return true;
}

void MirrorRecord::Take(const Message& data) {
    const Reflection& read = *shape_.reflection;
    for (size_t i = 0; i < shape_.fields.size(); ++i) {
        const RecordShape::Field& field = shape_.fields[i];
        Value& value = values_[i];
        switch (field.type) {
            case TypeInt32:
                value.int32 = read.GetInt32(data, field.proto);
                break;
            case TypeInt64:
                value.int64 = read.GetInt64(data, field.proto);
                break;
            case TypeBool:
                value.boolean = read.GetBool(data, field.proto);
                break;
            default: {
                std::string scratch;
                value.bytes->text = read.GetStringReference(data, field.proto, &scratch);
                // Even an empty string counts as sent from now on.
                value.bytes->isPresent = true;
            }
        }
    }
    // All bits are set, whichever fields really differ and whatever flag the message carries.
    dirtyFlag_ = shape_.allDirtyBits;
    Stamp();
}

// The cheap checks come before the comparison of all fields. Forcing skips only the check of the
// flag: a missing message or equal data still changes nothing, and the record's own flag and time
// stay as they were.
bool MirrorRecord::TakeIfChanged(const Message& data, bool isForceUpdateData) {
    if (&data == shape_.unset) return false;
    // The server marks what it sends as changed; which bits it sets doesn't matter.
    if (!isForceUpdateData && shape_.reflection->GetInt32(data, shape_.dirtyFlag) == 0) return false;
    if (Equals(data)) return false;
    Take(data);
    return true;
}

// Writes every field, changed or not, and so marks them all in the message. Absent bytes are
// written as an empty string, so the message doesn't show the difference.
void MirrorRecord::Write(Message& data) const {
    const Reflection& write = *shape_.reflection;
    for (size_t i = 0; i < shape_.fields.size(); ++i) {
        const RecordShape::Field& field = shape_.fields[i];
        switch (field.type) {
            case TypeInt32:
                write.SetInt32(&data, field.proto, values_[i].int32);
                break;
            case TypeInt64:
                write.SetInt64(&data, field.proto, values_[i].int64);
                break;
            case TypeBool:
                write.SetBool(&data, field.proto, values_[i].boolean);
                break;
            default:
                write.SetString(&data, field.proto, values_[i].bytes->text);
        }
    }
    write.SetInt32(&data, shape_.dirtyFlag, shape_.allDirtyBits);
}

// A number marks deletion by being 0, so a record that was just made or reset counts as deleted
// until that field is filled. With a bool as the marker it doesn't.
bool MirrorRecord::GetDeleted() const {
    if (shape_.deleted == RecordShape::None) return false;
    const Value& value = values_[shape_.deleted];
    switch (shape_.fields[shape_.deleted].type) {
        case TypeInt32:
            return value.int32 == 0;
        case TypeInt64:
            return value.int64 == 0;
        default:
            return value.boolean;
    }
}

// Goes through Change, so the deletion is marked and stamped like any other edit, and deleting
// twice leaves no second mark.
void MirrorRecord::SetDeleted() {
    if (shape_.deleted == RecordShape::None) return;
    Value& value = values_[shape_.deleted];
    switch (shape_.fields[shape_.deleted].type) {
        case TypeInt32:
            return Change(&value.int32, 0);
        case TypeInt64:
            return Change(&value.int64, 0);
        default:
            return Change(&value.boolean, true);
    }
}

// The same test as GetDeleted, on a message instead of a record. A missing message is ruled out
// first, because its number would read as 0 and look deleted.
bool MirrorRecord::IsMarkedDeleted(const RecordShape& shape, const Message& data) {
    if (shape.deleted == RecordShape::None || &data == shape.unset) return false;
    const RecordShape::Field& field = shape.fields[shape.deleted];
    switch (field.type) {
        case TypeInt32:
            return shape.reflection->GetInt32(data, field.proto) == 0;
        case TypeInt64:
            return shape.reflection->GetInt64(data, field.proto) == 0;
        default:
            return shape.reflection->GetBool(data, field.proto);
    }
}

void MirrorRecord::MarkDeleted(const RecordShape& shape, Message& data) {
    if (shape.deleted == RecordShape::None) return;
    const FieldDescriptor* field = shape.fields[shape.deleted].proto;
    if (field->cpp_type() == TypeBool) {
        shape.reflection->SetBool(&data, field, true);
    } else {
        // Clearing returns a number to its default, and needs no separate case for 32 and 64 bits.
        // The message's dirty flag isn't touched.
        shape.reflection->ClearField(&data, field);
    }
}

// Needs a kind whose MirrorNames gives a key, of type int32 or int64; the index isn't checked
// here. The narrower type is widened, and MirrorList casts the result to its own Key.
int64_t MirrorRecord::KeyOf(const RecordShape& shape, const Message& data) {
    const RecordShape::Field& field = shape.fields[shape.key];
    return field.type == TypeInt32 ? shape.reflection->GetInt32(data, field.proto)
                                   : shape.reflection->GetInt64(data, field.proto);
}

int64_t MirrorRecord::Key() const {
    const Value& value = values_[shape_.key];
    return shape_.fields[shape_.key].type == TypeInt32 ? value.int32 : value.int64;
}

// Marks the key as changed like any field. A list files a record under the key it has when added,
// so the key is set before AddData; changing it later would leave the record under the old one.
void MirrorRecord::SetKey(int64_t key) {
    Value& value = values_[shape_.key];
    if (shape_.fields[shape_.key].type == TypeInt32) {
        Change(&value.int32, static_cast<int32_t>(key));
    } else {
        Change(&value.int64, key);
    }
}

// Clears values in place and keeps the slots and the bytes pointers, so the references declared by
// the class remain valid. Bytes become absent, not just empty. The key is zeroed too, but a list
// that holds the record isn't told.
void MirrorRecord::Reset() {
    for (size_t i = 0; i < shape_.fields.size(); ++i) {
        switch (shape_.fields[i].type) {
            case TypeInt32:
                values_[i].int32 = 0;
                break;
            case TypeInt64:
                values_[i].int64 = 0;
                break;
            case TypeBool:
                values_[i].boolean = false;
                break;
            default:
                *values_[i].bytes = ByteString();
        }
    }
    dirtyFlag_ = 0;
    localDataLastUpdateTime_ = DateTime();
    UserData.reset();
}

}  // namespace game

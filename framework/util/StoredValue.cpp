/*
 * Turns a StoredValue into bytes and back. The Writer appends a record for each value and recurses
 * into lists and members; the Reader takes records off the front of its view, recurses the same
 * way and throws at the first one it doesn't expect. Both keep a table of the types met so far, so
 * that a later object of a type refers to the first one's id instead of repeating the member
 * names. Those tables belong to one graph, hence a new Writer or Reader for each call.
 */
#include "framework/util/StoredValue.h"

#include <bit>
#include <cstring>
#include <stdexcept>

// The graph is written in MS-NRBF records, of which few are needed: every value is a record of its own,
// classes are "system" classes whose members are all of type object, and lists are arrays of objects.
namespace game {
namespace {

// Numbers are copied just as they lie in memory, and the format wants the lowest byte first.
static_assert(std::endian::native == std::endian::little);

enum class Record : uint8_t {
    Header = 0,
    ClassWithId = 1,  // of a type that came before
    Class = 4,
    Text = 6,
    Primitive = 8,
    Null = 10,
    End = 11,
    PrimitiveArray = 15,
    ObjectArray = 16,
};
enum class Primitive : uint8_t { Boolean = 1, Byte = 2, Double = 6, Int32 = 8, Int64 = 9, Single = 11 };
constexpr uint8_t ObjectMember = 2;
// Limits the recursion of the Reader; the Writer doesn't check it. The root has depth 0, and depth
// 50 is still read. A vector uses two levels: its object at 0, the Items list at 1, the elements
// at 2.
constexpr int DeepestNesting = 50;

class Writer {
public:
    std::string Write(const StoredValue& value) {
        Add(Record::Header);
        // The type of `field` makes each of these four bytes long. The Reader skips all 16 without
        // looking at them.
        for (const int32_t field : {1, -1, 1, 0}) Add(field);  // root, header, version 1.0
        Add(value);
        Add(Record::End);
        // Moves the buffer out, so a Writer can be used only once.
        return std::move(bytes_);
    }

private:
    // The width of T decides how many bytes are written, so callers cast to what the format has:
    // counts to int32_t, flags to uint8_t.
    template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) void Add(T number) {
        bytes_.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    // The length goes out seven bits at a time, lowest first, and a set top bit means that more
    // follow. 300 becomes 0xAC 0x02: 300 & 0x7f is 44, with the top bit 0xAC, and 300 >> 7 is 2.
    void AddText(std::string_view text) {
        size_t length = text.size();
        for (; length >= 0x80; length >>= 7) Add(static_cast<uint8_t>(length | 0x80));
        Add(static_cast<uint8_t>(length));
        bytes_ += text;
    }
    // Ids count up from 1. After the call `lastId_` is still the id of this record, until the next
    // one starts.
    void AddStart(Record record) {
        Add(record);
        Add(++lastId_);
    }
    template <class T>
    void AddPrimitive(Primitive type, T number) {
        Add(Record::Primitive);
        Add(type);
        Add(number);
    }

    void Add(const StoredValue& value) {
        std::visit([this](const auto& held) { AddHeld(held); }, value);
    }
    void AddHeld(std::monostate) { Add(Record::Null); }
    void AddHeld(bool value) { AddPrimitive(Primitive::Boolean, static_cast<uint8_t>(value)); }
    void AddHeld(int32_t value) { AddPrimitive(Primitive::Int32, value); }
    void AddHeld(int64_t value) { AddPrimitive(Primitive::Int64, value); }
    void AddHeld(float value) { AddPrimitive(Primitive::Single, value); }
    void AddHeld(double value) { AddPrimitive(Primitive::Double, value); }
    void AddHeld(const std::string& text) {
        AddStart(Record::Text);
        AddText(text);
    }
    void AddHeld(const Bytes& bytes) {
        AddStart(Record::PrimitiveArray);
        Add(static_cast<int32_t>(bytes.size()));
        Add(Primitive::Byte);
        bytes_.append(bytes.begin(), bytes.end());
    }
    void AddHeld(const std::shared_ptr<StoredList>& list) {
        AddStart(Record::ObjectArray);
        Add(static_cast<int32_t>(list->size()));
        for (const StoredItem& item : *list) Add(item.value);
    }
    // Only the type's name is looked up, so all objects of one type must have the same members in
    // the same order. An object held by two pointers is written twice and read back as two.
    void AddHeld(const std::shared_ptr<StoredObject>& object) {
        if (const auto known = types_.find(object->type); known != types_.end()) {
            AddStart(Record::ClassWithId);
            Add(known->second);
        } else {
            AddStart(Record::Class);
            // Has to come before the members are written: they raise `lastId_`, and one of them
            // may be an object of this same type, which then refers to this id.
            types_.emplace(object->type, lastId_);
            AddText(object->type);
            Add(static_cast<int32_t>(object->members.size()));
            for (const auto& member : object->members) AddText(member.first);
            bytes_.append(object->members.size(), static_cast<char>(ObjectMember));
        }
        for (const auto& member : object->members) Add(member.second);
    }

    std::string bytes_;
    int32_t lastId_ = 0;
    // From a type's name to the id of the first object that had it.
    std::map<std::string, int32_t> types_;
};

class Reader {
public:
    explicit Reader(std::string_view bytes) : bytes_(bytes) {}

    StoredValue Read() {
        if (Take<Record>() != Record::Header) Fail("no header");
        TakeBytes(4 * sizeof(int32_t));
        StoredValue value = TakeValue(0);
        if (Take<Record>() != Record::End) Fail("no end record");
        return value;
    }

private:
    struct Type {
        std::string name;
        std::vector<std::string> members;
    };

    [[noreturn]] static void Fail(const char* why) {
        throw std::runtime_error(std::string("not a stored value: ") + why);
    }
    // All reading passes through here, so this one check guards the end of the data. The result
    // points into the caller's bytes, which must outlive the Reader; decoded values hold copies.
    std::string_view TakeBytes(size_t count) {
        if (count > bytes_.size()) Fail("it ends too early");
        const std::string_view taken = bytes_.substr(0, count);
        bytes_.remove_prefix(count);
        return taken;
    }
    template <class T>
    T Take() {
        T number;
        // Copied rather than cast, since a number may lie at an unaligned address.
        std::memcpy(&number, TakeBytes(sizeof number).data(), sizeof number);
        return number;
    }
    // Everything counted takes at least a byte, so a false count can't ask for more memory than there is
    // data.
    size_t TakeCount() {
        const auto count = Take<int32_t>();
        if (count < 0 || static_cast<size_t>(count) > bytes_.size()) Fail("a count is too large");
        return static_cast<size_t>(count);
    }
    std::string TakeText() {
        size_t length = 0;
        for (int shift = 0;; shift += 7) {
            const auto part = Take<uint8_t>();
            // The reverse of AddText: 0xAC 0x02 gives 44 + (2 << 7) = 300.
            length |= static_cast<size_t>(part & 0x7f) << shift;
            if (part < 0x80) break;
            // Shift 28 belongs to the fifth byte, which must be the last.
            if (shift == 28) Fail("a length is too long");
        }
        return std::string(TakeBytes(length));
    }

    StoredValue TakeValue(int depth) {
        if (depth > DeepestNesting) Fail("it is nested too deeply");
        const auto record = Take<Record>();
        if (record == Record::Null) return {};
        if (record == Record::Primitive) return TakePrimitive();
        // Null and Primitive records have no id, so they are dealt with above. For texts and
        // arrays the id is only stepped over; classes are filed under it.
        const auto id = Take<int32_t>();
        switch (record) {
            case Record::Text:
                return TakeText();
            case Record::PrimitiveArray: {
                const size_t count = TakeCount();
                if (Take<Primitive>() != Primitive::Byte) Fail("an array of an unknown type");
                const std::string_view bytes = TakeBytes(count);
                return Bytes(bytes.begin(), bytes.end());
            }
            case Record::ObjectArray: {
                auto list = std::make_shared<StoredList>(TakeCount());
                for (StoredItem& item : *list) item.value = TakeValue(depth + 1);
                return list;
            }
            case Record::Class: {
                // The type is filed before its members are read, since they may refer to it.
                // TakeMembers keeps a reference to the entry while nested objects add others,
                // which works because a std::map doesn't move its entries.
                const auto [type, isNew] = types_.emplace(id, TakeType());
                if (!isNew) Fail("two types under one number");
                return TakeMembers(type->second, depth);
            }
            case Record::ClassWithId: {
                const auto known = types_.find(Take<int32_t>());
                if (known == types_.end()) Fail("an object of an unknown type");
                return TakeMembers(known->second, depth);
            }
            default:
                Fail("an unknown record");
        }
    }
    StoredValue TakePrimitive() {
        switch (Take<Primitive>()) {
            case Primitive::Boolean:
                return Take<uint8_t>() != 0;
            case Primitive::Int32:
                return Take<int32_t>();
            case Primitive::Int64:
                return Take<int64_t>();
            case Primitive::Single:
                return Take<float>();
            case Primitive::Double:
                return Take<double>();
            default:
                Fail("a value of an unknown type");
        }
    }
    Type TakeType() {
        // Braces evaluate from left to right, so the name is read before the count. Parentheses
        // would leave that order open.
        Type type{TakeText(), std::vector<std::string>(TakeCount())};
        for (std::string& member : type.members) member = TakeText();
        for (const char kind : TakeBytes(type.members.size()))
            if (kind != static_cast<char>(ObjectMember)) Fail("a member of an unknown type");
        return type;
    }
    StoredValue TakeMembers(const Type& type, int depth) {
        auto object = std::make_shared<StoredObject>();
        object->type = type.name;
        for (const std::string& member : type.members)
            object->members.emplace_back(member, TakeValue(depth + 1));
        return object;
    }

    std::string_view bytes_;
    std::map<int32_t, Type> types_;
};

}  // namespace

// Gives the first match, or null when there is none; FromStored then leaves the field as it was.
// The pointer is good until `members` changes.
const StoredValue* StoredObject::Find(std::string_view name) const {
    for (const auto& member : members)
        if (member.first == name) return &member.second;
    return nullptr;
}

std::string EncodeStored(const StoredValue& value) { return Writer().Write(value); }
StoredValue DecodeStored(std::string_view bytes) { return Reader(bytes).Read(); }

}  // namespace game

#pragma once

#include "engine/base/FromText.h"
#include "engine/objects/Object.h"

// A component declares what it needs of its layout, once:
//
//     class CharaIcon : public Component {
//         Field<Image> _portrait{this, "_portrait"};           // the object of that name below this one
//         Fields<Image> _stars{this, "_star"};                 // _star0, _star1, …
//         Fields<Image> _bars{this, "Card{0}/Hp/Fill"};        // the same within Card0, Card1, …
//         Field<Text> _badge{this, "_badge", Optional};        // may be missing
//         Setting<float> _fadeTime{this, "_fadeTime", 0.2f};   // an attribute, with its default
//     };
//
// Fields are bound when the tree is made, before any Awake. An attribute of the same name binds a field to
// another place: _portrait="Group/Picture", or "." for the object itself. Such a path may also lead to what
// stands beside the object or anything above it; the nearest counts. Objects that carry a component of the
// game are searched last, so that a part's own names don't hide those of the whole. Using a field that is
// none throws: the handler, routine or update that does it ends there, and the log tells which field it was.
namespace engine {

struct OptionalTag {};
inline constexpr OptionalTag Optional;

class FieldBase {
public:
    FieldBase(Component* owner, const char* name, bool required = false);
    virtual ~FieldBase() = default;
    FieldBase(const FieldBase&) = delete;
    FieldBase& operator=(const FieldBase&) = delete;

    const char* Name() const { return name_; }
    bool IsRequired() const { return required_; }
    FieldBase* Next() const { return next_; }

    // From an attribute of the layout. False when the text doesn't fit.
    virtual bool Read(Object& object, std::string_view text) = 0;
    // By name, when no attribute was given. False when there is nothing to bind.
    virtual bool Bind(Object& /*object*/) { return true; }

    static FieldBase* First(const Component& component);

protected:
    // `name` may be a path, of which the first part is looked for.
    static Object* FindField(Object& below, std::string_view name);
    static Object* FindPath(Object& from, std::string_view path);
    [[noreturn]] void ThrowMissing() const;
    std::string Numbered(int number) const;

private:
    Component* owner_;
    const char* name_;
    FieldBase* next_;
    bool required_;
};

namespace detail {

template <class T>
T* As(Object* object) {
    if (!object) return nullptr;
    if constexpr (std::is_same_v<T, Object>) {
        return object;
    } else {
        return object->Get<T>();
    }
}

}  // namespace detail

template <class T>
class Field : public FieldBase {
public:
    Field(Component* owner, const char* name) : FieldBase(owner, name, true) {}
    Field(Component* owner, const char* name, OptionalTag) : FieldBase(owner, name) {}

    T* Get() const { return target_.Get(); }
    T* operator->() const {
        if (T* target = target_.Get()) return target;
        ThrowMissing();
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return static_cast<bool>(target_); }
    operator Ref<T>() const { return target_; }
    Field& operator=(T* target) {
        target_ = target;
        return *this;
    }

    bool Read(Object& object, std::string_view text) override {
        target_ = detail::As<T>(FindPath(object, text));
        return static_cast<bool>(target_);
    }
    bool Bind(Object& object) override {
        target_ = detail::As<T>(FindField(object, Name()));
        return static_cast<bool>(target_);
    }

private:
    Ref<T> target_;
};

// Objects of one name with a running number, from 0 or 1.
template <class T>
class Fields : public FieldBase {
public:
    Fields(Component* owner, const char* name) : FieldBase(owner, name) {}

    int Count() const { return static_cast<int>(targets_.size()); }
    T* operator[](int index) const { return index >= 0 && index < Count() ? targets_[index].Get() : nullptr; }
    auto begin() const { return targets_.begin(); }
    auto end() const { return targets_.end(); }

    // Several paths, one after the other.
    bool Read(Object& object, std::string_view text) override {
        targets_.clear();
        for (std::string_view path = NextWord(text); !path.empty(); path = NextWord(text))
            targets_.push_back(detail::As<T>(FindPath(object, path)));
        for (const auto& target : targets_)
            if (!target) return false;
        return true;
    }
    bool Bind(Object& object) override {
        for (int first : {0, 1}) {
            targets_.clear();
            for (int i = first;; ++i) {
                T* target = detail::As<T>(FindField(object, Numbered(i)));
                if (!target) break;
                targets_.push_back(target);
            }
            if (!targets_.empty()) break;
        }
        return true;
    }

private:
    std::vector<Ref<T>> targets_;
};

template <class T>
class Setting : public FieldBase {
public:
    Setting(Component* owner, const char* name, T value = {})
        : FieldBase(owner, name), value_(std::move(value)) {}

    const T& Get() const { return value_; }
    operator const T&() const { return value_; }
    const T* operator->() const { return &value_; }
    Setting& operator=(T value) {
        value_ = std::move(value);
        return *this;
    }
    bool Read(Object&, std::string_view text) override { return FromText(text, value_); }

private:
    T value_;
};

}  // namespace engine

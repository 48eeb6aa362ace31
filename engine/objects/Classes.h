#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Fields.h"

// The classes that layout files may name, with their attributes, events and the methods that can be called by
// name. Each folder registers its own in one function:
//
//     void AddShopClasses() {
//         Classes::Add<DialogShop>("DialogShop").Method("OnClose", &DialogShop::OnClose);
//     }
namespace engine {

class ClassInfo {
public:
    using Setter = std::function<void(Component&)>;

    std::string name;
    bool ofEngine = false;  // a building block, as against a component of the game
    const ClassInfo* base = nullptr;
    std::function<std::unique_ptr<Component>()> make;

    struct Attribute {
        std::string name;
        std::function<Setter(std::string_view text)> read;  // none when the text doesn't fit
    };
    struct EventEntry {
        std::string name;
        std::function<void(Component&, std::function<void()>)> listen;
    };
    struct MethodEntry {
        std::string name;
        std::function<void(Component&, std::string_view)> call;
    };
    std::vector<Attribute> attributes;
    std::vector<EventEntry> events;
    std::vector<MethodEntry> methods;

    const Attribute* FindAttribute(std::string_view name) const;
    const EventEntry* FindEvent(std::string_view name) const;
    const MethodEntry* FindMethod(std::string_view name) const;
    bool DerivesFrom(const ClassInfo& other) const;
};

template <class T>
class ClassEntry {
public:
    explicit ClassEntry(ClassInfo& info) : info_(info) {}

    // Treats the class like the engine's own when fields are bound: the objects below it are searched
    // together with all others, not last (Fields.h).
    ClassEntry& BuildingBlock() {
        info_.ofEngine = true;
        return *this;
    }

    // An attribute that calls a setter: .Attribute("color", &Image::SetColor).
    template <class Owner, class Result, class Value>
    ClassEntry& Attribute(std::string name, Result (Owner::*set)(Value)) {
        using Plain = std::conditional_t<std::is_same_v<std::remove_cvref_t<Value>, std::string_view>,
                                         std::string, std::remove_cvref_t<Value>>;
        info_.attributes.push_back({std::move(name), [set](std::string_view text) -> ClassInfo::Setter {
                                        Plain value{};
                                        if (!FromText(text, value)) return {};
                                        return [set, value](Component& component) {
                                            (static_cast<T&>(component).*set)(value);
                                        };
                                    }});
        return *this;
    }
    // An event that layouts can bind to a method: onClick="OnClose". What the event carries isn't passed on.
    template <class Owner, class... Args>
    ClassEntry& Listen(std::string name, Event<Args...> Owner::*event) {
        info_.events.push_back({std::move(name), [event](Component& component, std::function<void()> action) {
                                    (static_cast<T&>(component).*event).Add([action](Args...) { action(); });
                                }});
        return *this;
    }
    template <class Owner, class Result>
    ClassEntry& Method(std::string name, Result (Owner::*method)()) {
        info_.methods.push_back({std::move(name), [method](Component& component, std::string_view) {
                                     (void)(static_cast<T&>(component).*method)();
                                 }});
        return *this;
    }
    // The argument is read from the text that the caller gives: onClick="OnTab:2".
    template <class Owner, class Result, class Value>
    ClassEntry& Method(std::string name, Result (Owner::*method)(Value)) {
        info_.methods.push_back({std::move(name), [method](Component& component, std::string_view text) {
                                     std::remove_cvref_t<Value> value{};
                                     FromText(text, value);
                                     (void)(static_cast<T&>(component).*method)(value);
                                 }});
        return *this;
    }

private:
    ClassInfo& info_;
};

class Classes {
public:
    // With a base class that is registered, its attributes, events and methods count here, too.
    template <class T, class Base = void>
    static ClassEntry<T> Add(std::string name) {
        const std::type_info* base = nullptr;
        if constexpr (!std::is_void_v<Base>) base = &typeid(Base);
        return ClassEntry<T>(Insert(std::move(name), typeid(T), base, [] { return std::make_unique<T>(); }));
    }
    static const ClassInfo* Find(std::string_view name);
    static const ClassInfo* Of(const Component& component);  // none for a class that isn't registered

    // The engine's own. Registering a class again changes nothing, so this may be called at every start.
    static void AddEngineClasses();

private:
    static ClassInfo& Insert(std::string name, const std::type_info& type, const std::type_info* base,
                             std::function<std::unique_ptr<Component>()> make);
    static bool addingEngine_;
};

}  // namespace engine

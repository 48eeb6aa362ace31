#include "sdk/standin/ObjectTable.h"

#include <mutex>
#include <stdexcept>

namespace game::standin {
namespace {

template <class Map>
auto& At(const Map& map, const std::string& name, const std::string& owner) {
    const auto found = map.find(name);
    if (found == map.end()) throw std::runtime_error(owner + " has no \"" + name + "\"");
    return found->second;
}

class TablePeer : public AndroidPeer {
public:
    TablePeer(Methods methods, Fields fields) : methods_(std::move(methods)), fields_(std::move(fields)) {}
    AndroidValue Call(const std::string& method, const AndroidArgs& args) override {
        return At(methods_, method, "the object")(args);
    }
    AndroidValue GetField(const std::string& field) override { return At(fields_, field, "the object"); }

private:
    Methods methods_;
    Fields fields_;
};

class ListPeer : public AndroidPeer {
public:
    explicit ListPeer(std::vector<AndroidValue> elements) : elements_(std::move(elements)) {}
    AndroidValue Call(const std::string& method, const AndroidArgs& args) override {
        const std::lock_guard lock(mutex_);
        if (method == "size") return static_cast<int32_t>(elements_.size());
        if (method == "get") return elements_.at(args.at(0).As<int32_t>());
        if (method != "add") throw std::runtime_error("a list has no \"" + method + "\"");
        elements_.push_back(args.at(0));
        return true;
    }
    std::vector<AndroidValue> Elements() {
        const std::lock_guard lock(mutex_);
        return elements_;
    }

private:
    std::mutex mutex_;  // lists go from one thread to the other
    std::vector<AndroidValue> elements_;
};

}  // namespace

AndroidObject MakeObject(Methods methods, Fields fields) {
    return AndroidObject(std::make_shared<TablePeer>(std::move(methods), std::move(fields)));
}

Method Answers(AndroidValue value) {
    return [value = std::move(value)](const AndroidArgs&) { return value; };
}

Method Does(std::function<void(const AndroidArgs&)> action) {
    return [action = std::move(action)](const AndroidArgs& args) {
        action(args);
        return AndroidValue();
    };
}

AndroidObject MakeList(std::vector<AndroidValue> elements) {
    return AndroidObject(std::make_shared<ListPeer>(std::move(elements)));
}

std::vector<AndroidValue> ElementsOf(const AndroidObject& list) {
    const auto peer = std::dynamic_pointer_cast<ListPeer>(list.Peer());
    return peer ? peer->Elements() : std::vector<AndroidValue>();
}

AndroidObject MakeConstant(int32_t ordinal) { return MakeObject({{"ordinal", Answers(ordinal)}}); }

Class Class::Enumeration(const std::vector<std::string>& constants) {
    Class result;
    for (size_t i = 0; i < constants.size(); ++i)
        result.fields[constants[i]] = [constant = MakeConstant(static_cast<int32_t>(i))] { return constant; };
    return result;
}

Class Class::Shared(const AndroidObject& object) {
    return {.constructor = {}, .methods = {{"sharedInstance", Answers(object)}}, .fields = {}};
}

AndroidObject ObjectTable::New(const std::string& className, const AndroidArgs& args) {
    const auto& constructor = At(classes_, className, "Android").constructor;
    if (!constructor) throw std::runtime_error(className + " can't be made");
    return constructor(args);
}

AndroidValue ObjectTable::CallStatic(const std::string& className, const std::string& method,
                                     const AndroidArgs& args) {
    return At(At(classes_, className, "Android").methods, method, className)(args);
}

AndroidValue ObjectTable::GetStatic(const std::string& className, const std::string& field) {
    return At(At(classes_, className, "Android").fields, field, className)();
}

}  // namespace game::standin

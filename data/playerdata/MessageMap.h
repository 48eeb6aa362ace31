#pragma once

#include <cstdint>
#include <map>
#include <memory>

namespace game {

// Messages as the server sent them, by id: what isn't mirrored field by field. They are replaced, never
// changed, so the message behind a pointer stays the same.
template <class Data>
class MessageMap : public std::map<int32_t, std::shared_ptr<const Data>> {
public:
    // None when there is none of that id.
    std::shared_ptr<const Data> Get(int32_t id) const {
        const auto found = this->find(id);
        return found != this->end() ? found->second : nullptr;
    }
    void Put(int32_t id, const Data& data) { (*this)[id] = std::make_shared<const Data>(data); }
};

}  // namespace game

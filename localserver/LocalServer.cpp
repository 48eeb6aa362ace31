#include "localserver/LocalServer.h"

#include <unistd.h>

#include <algorithm>
#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <deque>
#include <future>
#include <random>
#include <set>
#include <thread>

#include "data/masterdata/MstDataManager.h"
#include "data/protocol/AsyncTcpClient.h"
#include "data/protocol/MsgHelper.h"
#include "data/protocol/Packages.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/system/DataLock.h"
#include "localserver/Accounts.h"
#include "localserver/Changes.h"
#include "localserver/Guilds.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Times.h"
#include "localserver/Town.h"

namespace game::localserver {

using asio::ip::tcp;
using google::protobuf::Message;

namespace {

int64_t SystemClock() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::filesystem::path TablesBesideTheProgram() {
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path() /
           "content-server/Production/MasterData";
}

MessagePointer Copy(const Message& message) {
    MessagePointer copy(message.New());
    copy->CopyFrom(message);
    return copy;
}

// Whether the player's data or his guild have changed. Works on copies, since OwnGuild brings the guild up to
// date, which doesn't count as a change.
bool HasChanged(Call before, Call after) {
    return before.player.SerializeAsString() != after.player.SerializeAsString() ||
           OwnGuild(before).SerializeAsString() != OwnGuild(after).SerializeAsString();
}

std::string NewValidationCode() {
    std::random_device random;
    std::string code;
    for (int i = 0; i < 4; ++i) code += engine::Format("{0:X8}", random());
    return code;
}

}  // namespace

// Everything below runs on the server's own thread, so nothing is locked.
class LocalServer::Core {
public:
    explicit Core(Options options);
    ~Core();

    // Runs `job` on the server's thread and waits for it.
    template <class Job>
    auto Run(Job job) {
        using Result = decltype(job());
        std::packaged_task<Result()> task(std::move(job));
        auto result = task.get_future();
        // The handler owns the task: `result` may be ready while the task is still returning.
        asio::post(context_, [task = std::move(task)]() mutable { task(); });
        return result.get();
    }

    class Connection;
    void Handle(const std::shared_ptr<Connection>& connection, const Message& message);
    void Forget(const std::shared_ptr<Connection>& connection);
    void MarkLostAnswer(Connection& connection);
    std::shared_ptr<Connection> Find(int64_t vobId) const;
    bool Sell(int64_t vobId, const StoreOrder& order);
    int64_t Now() const { return clock_(); }

    std::string address;
    bool isRunning = false;
    std::vector<std::shared_ptr<Connection>> connections;
    std::vector<std::pair<int32_t, Fault>> faults;
    std::vector<int32_t> requests;
    std::map<const google::protobuf::Descriptor*, MessagePointer> lastRequests;
    Accounts accounts;

private:
    std::error_code Listen();
    void Accept(tcp::acceptor& acceptor);
    void After(std::chrono::milliseconds time, std::function<void()> action);
    std::optional<Fault> TakeFault(int32_t type);

    MessagePointer Answer(const std::shared_ptr<Connection>& connection, const Message& message,
                          std::vector<MessagePointer>& pushes);
    MessagePointer AnswerPlayer(Connection& connection, const Message& message,
                                std::vector<MessagePointer>& pushes);
    MessagePointer AnswerAgain(Call& call, const Message& message) const;
    MessagePointer AnswerLoginToLS(const Connection& connection, const Msg::PlayerLoginToLSReq& request);
    MessagePointer AnswerLoginToGS(const std::shared_ptr<Connection>& connection, int64_t vobId,
                                   const std::string& validationCode);
    void ThrowOut(const std::shared_ptr<Connection>& connection);
    bool SaveOrUndo(Call& call, const Call& before, bool isAskedFor = true);
    std::vector<MessagePointer> TellOrders(Connection& connection, const Msg::PlayerData& player) const;
    static void ForgetToldOrders(Connection& connection, Msg::PlayerData& player);

    const std::function<int64_t()> clock_;
    const std::function<bool(int64_t vobId, const std::string& key)> isKeyOf_;
    const std::filesystem::path tables_;
    std::optional<engine::DataLock> folderLock_;
    const Handlers handlers_;
    std::map<int64_t, std::string> validationCodes_;
    struct Answered {
        MessagePointer request, answer;
        int64_t time;
        bool isLost = false;  // perhaps: the connection ended before the client had confirmed it
    };
    std::map<int64_t, Answered> answered_;  // the last answer to each account
    std::set<std::string> orders_;  // numbers of the orders that the store has reported, perhaps repeatedly

    asio::io_context context_{1};
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(context_);
    tcp::acceptor loginAcceptor_{context_}, gameAcceptor_{context_};
    std::thread thread_;
};

// One client.
class LocalServer::Core::Connection final : public BaseAsyncTcpClient {
public:
    Connection(Core& core, tcp::socket socket) : BaseAsyncTcpClient(std::move(socket)), core_(core) {}

    void Start() { Receive(); }
    void Write(const Message& message) {
        CutIntoPackages(message, MsgHelper::GetMsgTypeEnumValue(message),
                        [this](std::string package) { Enqueue(std::move(package)); });
        if (std::exchange(isRepeatableNext, false)) repeatableEnd_ = queuedBytes_;
        WriteNext();
    }
    void Write(std::string bytes) {
        Enqueue(std::move(bytes));
        WriteNext();
    }
    // All messages that are written from now on wait so long. They keep their order, since later ones tell of
    // a newer state.
    void Pause(double seconds) {
        isPaused_ = true;
        pause_.expires_after(std::chrono::milliseconds(static_cast<int64_t>(seconds * 1000)));
        pause_.async_wait([self = Self()](std::error_code error) {
            if (error) return;
            self->isPaused_ = false;
            self->WriteNext();
        });
    }
    void Close() {
        core_.Forget(Self());  // while the socket can still tell what is unconfirmed
        Shut();
        pause_.cancel();
    }
    using BaseAsyncTcpClient::OwnAddress;
    std::shared_ptr<Connection> Self() { return std::static_pointer_cast<Connection>(shared_from_this()); }
    bool IsSending() { return isWriting_ || UnconfirmedBytes() > 0; }
    // Whether something that was written may not have reached the client.
    bool HasUndelivered() { return isReset_ || !queue_.empty() || IsSending(); }
    // The same for the last answer alone, whatever was written after it. False if AnswerAgain can't repeat
    // it.
    bool HasUndeliveredAnswer() {
        return repeatableEnd_ > 0 && (isReset_ || sentBytes_ - UnconfirmedBytes() < repeatableEnd_);
    }

    int64_t vobId = 0;  // once it is logged in
    Msg::PlayerData clientCopy;
    bool hasAsked = false;          // has sent a request after its login
    bool isRepeatableNext = false;  // the next message is an answer that AnswerAgain can repeat
    int64_t lastAsked = 0;  // the time of the last request; later than now if the clock was set back since
    // How many orders of the record the client was told of over this connection; -1 before it has the record.
    int toldOrders = -1;

private:
    void Enqueue(std::string bytes) {
        queuedBytes_ += static_cast<int64_t>(bytes.size());
        queue_.push_back(std::move(bytes));
    }
    void WriteNext() {
        if (isWriting_ || isPaused_ || queue_.empty()) return;
        isWriting_ = true;
        std::string next = std::move(queue_.front());
        queue_.pop_front();
        Send(std::move(next));
    }

    void OnConnected() override {}
    void OnDataReceived(std::string_view bytes) override {
        constexpr size_t MostUnread = 5000;  // packages; a client that leaves more unread is cut off
        PackageReader::Result result = reader_.Receive(bytes);
        while (result.error != GameConnectionError::ReceivedDataIsCorrupt) {
            if (queue_.size() > MostUnread) return Close();
            result = reader_.Next();
            if (!result.message && result.error == GameConnectionError::NoError) return;
            if (!result.message) continue;
            repeatableEnd_ = 0;  // a client reads the last answer before it sends the next request
            core_.Handle(Self(), *result.message);
        }
        engine::Log::Warning("A client sent what can't be read: {0}", result.errorText);
        Close();
    }
    void OnDataSent(size_t size, bool isComplete) override {
        sentBytes_ += static_cast<int64_t>(size);
        if (!isComplete) return;
        isWriting_ = false;
        WriteNext();
    }
    void OnErrorOccured(SocketError error, Operation) override {
        // The client's system may have confirmed an answer that the client never read. When such a client
        // closes its socket, the connection is reset.
        isReset_ = error == SocketError::ConnectionReset;
        Close();
    }

    Core& core_;
    PackageReader reader_;
    std::deque<std::string> queue_;
    int64_t queuedBytes_ = 0, sentBytes_ = 0;  // since the connection began
    // The value of queuedBytes_ at the end of the last answer. 0 if AnswerAgain can't repeat that answer, or
    // if the client has read it.
    int64_t repeatableEnd_ = 0;
    bool isWriting_ = false, isPaused_ = false, isReset_ = false;
    asio::steady_timer pause_{core_.context_};
};

LocalServer::Core::Core(Options options)
    : address(std::move(options.address)),
      accounts(options.folder, {std::move(options.onDiskError), std::move(options.onDamage)}),
      clock_(options.clock ? std::move(options.clock) : SystemClock),
      isKeyOf_(std::move(options.isKeyOf)),
      tables_(options.tables.empty() ? TablesBesideTheProgram() : std::move(options.tables)) {
    if (!options.folder.empty() && folderLock_.emplace(options.folder).IsRefused()) {
        engine::Log::Error("Another server keeps its accounts in {0}.", options.folder.string());
        return;
    }
    std::error_code error;
    if (!address.empty()) {
        error = Listen();
    } else {
        // Any address of 127.x.y.z is this machine, so that many servers have the same ports.
        static std::atomic<int> count = 0;
        int tries = 0;
        do {
            const int number = getpid() * 16 + ++count;
            address = engine::Format("127.{0}.{1}.{2}", 1 + (number >> 15 & 127), number >> 7 & 255,
                                     1 + (number & 127));
            error = Listen();
        } while (error && ++tries < 100);
    }
    if (error) {
        engine::Log::Error("No server at {0}, ports {1} and {2}: {3}.", address, LoginPort, GamePort,
                           error.message());
        return;
    }
    isRunning = true;
    Accept(loginAcceptor_);
    Accept(gameAcceptor_);
    thread_ = std::thread([this] {
        MstDataManager::LoadTables(tables_.string() + "/");
        context_.run();
    });
}

LocalServer::Core::~Core() {
    context_.stop();
    if (thread_.joinable()) thread_.join();
    connections.clear();  // sockets end before their context
}

std::error_code LocalServer::Core::Listen() {
    std::error_code error;
    const auto found = tcp::resolver(context_).resolve(tcp::v4(), address, "", error);
    if (error) return error;
    const auto ip = found.begin()->endpoint().address();
    address = ip.to_string();
    for (auto [acceptor, port] : {std::pair{&loginAcceptor_, LoginPort}, {&gameAcceptor_, GamePort}}) {
        std::error_code ignored;
        acceptor->close(ignored);
        const tcp::endpoint endpoint(ip, static_cast<uint16_t>(port));
        if (!error) acceptor->open(endpoint.protocol(), error);
        if (!error) acceptor->set_option(tcp::acceptor::reuse_address(true), error);
        if (!error) acceptor->bind(endpoint, error);
        if (!error) acceptor->listen(asio::socket_base::max_listen_connections, error);
    }
    return error;
}

void LocalServer::Core::Accept(tcp::acceptor& acceptor) {
    acceptor.async_accept([this, &acceptor](std::error_code error, tcp::socket socket) {
        // While there are too many connections, new ones wait until others have ended.
        if (error) return After(std::chrono::milliseconds(100), [this, &acceptor] { Accept(acceptor); });
        connections.push_back(std::make_shared<Connection>(*this, std::move(socket)));
        connections.back()->Start();
        Accept(acceptor);
    });
}

void LocalServer::Core::Forget(const std::shared_ptr<Connection>& connection) {
    if (std::erase(connections, connection) > 0) MarkLostAnswer(*connection);
}

// Lets AnswerAgain repeat the last answer, if the client may not have got it. Call this before the connection
// is closed or loses its account.
void LocalServer::Core::MarkLostAnswer(Connection& connection) {
    const auto last = answered_.find(connection.vobId);
    if (last != answered_.end() && connection.HasUndeliveredAnswer()) last->second.isLost = true;
}

void LocalServer::Core::After(std::chrono::milliseconds time, std::function<void()> action) {
    const auto timer = std::make_shared<asio::steady_timer>(context_, time);
    timer->async_wait([timer, action = std::move(action)](std::error_code error) {
        if (!error) action();
    });
}

std::shared_ptr<LocalServer::Core::Connection> LocalServer::Core::Find(int64_t vobId) const {
    for (const auto& connection : connections)
        if (connection->vobId == vobId) return connection;
    return nullptr;
}

std::optional<Fault> LocalServer::Core::TakeFault(int32_t type) {
    const auto found = std::find_if(faults.begin(), faults.end(), [&](const auto& fault) {
        return fault.first == 0 || fault.first == type;
    });
    if (found == faults.end()) return {};
    Fault fault = std::move(found->second);
    faults.erase(found);
    return fault;
}

void LocalServer::Core::Handle(const std::shared_ptr<Connection>& connection, const Message& message) {
    const int32_t type = MsgHelper::GetMsgTypeEnumValue(message);
    requests.push_back(type);
    // Not kept for a client that isn't logged in, since it could send any amount.
    if (connection->vobId != 0) lastRequests[message.GetDescriptor()] = Copy(message);
    const Fault fault = TakeFault(type).value_or(Fault());
    if (fault.closes) return connection->Close();
    if (!fault.bytes.empty()) return connection->Write(fault.bytes);
    if (fault.isSilent) return;

    std::vector<MessagePointer> messages;
    MessagePointer answer =
        fault.answersWith ? MakeAnswer(message, *fault.answersWith) : Answer(connection, message, messages);
    if (answer) messages.insert(messages.begin(), std::move(answer));
    if (fault.delay > 0 || fault.losesAnswer) connection->Pause(fault.delay);
    for (const MessagePointer& each : messages) connection->Write(*each);
    if (fault.losesAnswer) connection->Close();
}

MessagePointer LocalServer::Core::Answer(const std::shared_ptr<Connection>& connection,
                                         const Message& message, std::vector<MessagePointer>& pushes) {
    switch (MsgHelper::GetMsgTypeEnumValue(message)) {
        case Msg::PlayerLoginToLSReqType:
            return AnswerLoginToLS(*connection, static_cast<const Msg::PlayerLoginToLSReq&>(message));
        case Msg::PlayerLoginToGSReqType: {
            const auto& request = static_cast<const Msg::PlayerLoginToGSReq&>(message);
            MessagePointer entered = AnswerLoginToGS(connection, request.vobid(), request.validation_code());
            if (connection->vobId != 0)
                GiveFirstMails(accounts.Get(connection->vobId, clock_()), request.app_language(), clock_());
            return entered;
        }
        case Msg::PlayerRequireToReconnectReqType: {
            const auto& request = static_cast<const Msg::PlayerRequireToReconnectReq&>(message);
            const MessagePointer entered =
                AnswerLoginToGS(connection, request.vobid(), request.validation_code());
            if (connection->vobId == 0) return MakeAnswer(message, Msg::InvalidVerificationCode);
            break;
        }
        default:
            break;
    }
    if (connection->vobId == 0) return MakeAnswer(message, Msg::RequireToLoginAgain);
    return AnswerPlayer(*connection, message, pushes);
}

// Answers a request of a client that is logged in.
MessagePointer LocalServer::Core::AnswerPlayer(Connection& connection, const Message& message,
                                               std::vector<MessagePointer>& pushes) {
    const int64_t vobId = connection.vobId, now = clock_();
    Msg::PlayerData& player = accounts.Get(vobId, now);
    ForgetToldOrders(connection, player);
    if (now < std::exchange(connection.lastAsked, now)) ForgetWrongClock(player, now);
    Call call{player, now, connection.clientCopy, vobId, accounts.Guild(vobId)};
    handlers_.RunTimedUpdates(call);  // kept even if the request is refused
    Msg::PlayerData playerBefore = player, clientCopyBefore = connection.clientCopy;
    const Call before{playerBefore, now, clientCopyBefore, vobId, call.guild};
    MessagePointer answer = connection.hasAsked ? nullptr : AnswerAgain(call, message);
    if (!answer) answer = handlers_.Answer(call, message);
    accounts.Guild(vobId) = call.guild;
    pushes = std::move(call.pushes);
    if (!answer) return nullptr;
    const auto* fullData = answer->GetDescriptor()->FindFieldByName("player_data");
    if (fullData) {
        accounts.Save(vobId, /*isAskedFor=*/false);  // a login succeeds even if this fails
    } else if (!SaveOrUndo(call, before)) {
        pushes.clear();
        answered_.erase(vobId);
        return MakeAnswer(message, Msg::InternalError);
    }
    // A login gets all data, every other request only what has changed.
    if (fullData) {
        auto& data =
            static_cast<Msg::PlayerData&>(*answer->GetReflection()->MutableMessage(answer.get(), fullData));
        data = player;
        data.set_server_time(now);
        connection.clientCopy = player;
        connection.toldOrders = 0;
        std::ranges::move(TellOrders(connection, player), std::back_inserter(pushes));
    } else {
        connection.hasAsked = connection.isRepeatableNext = true;
        // By the clock as it is now: saving may have taken longer than the client waits.
        answered_[vobId] = {Copy(message), Copy(*answer), clock_()};
    }
    if (MsgHelper::GetMsgTypeEnumValue(message) == Msg::PlayerLogoutReqType) {
        connection.vobId = 0;
        validationCodes_.erase(vobId);
        answered_.erase(vobId);
    }
    return answer;
}

// A client that has lost an answer logs in anew and repeats the request. It gets the same answer, so that
// nothing is paid for, or given, twice. After a longer time the same request is a new one.
MessagePointer LocalServer::Core::AnswerAgain(Call& call, const Message& message) const {
    constexpr int64_t Timeout = 10 * Minute;  // the game may have asked the player whether to try again
    const auto last = answered_.find(call.vobId);
    if (last == answered_.end() || call.now - last->second.time > Timeout) return nullptr;
    const Answered& lost = last->second;
    if (!lost.isLost || lost.request->GetDescriptor() != message.GetDescriptor() ||
        lost.request->SerializeAsString() != message.SerializeAsString())
        return nullptr;
    MessagePointer again = Copy(*lost.answer);
    WriteSyncData(call, *again);
    return again;
}

MessagePointer LocalServer::Core::AnswerLoginToLS(const Connection& connection,
                                                  const Msg::PlayerLoginToLSReq& request) {
    auto answer = std::make_shared<Msg::PlayerLoginToLSAns>();
    if (request.vobid() <= 0) {
        answer->set_result(Msg::InvalidPlayerVobId);
        return answer;
    }
    if (isKeyOf_ && !isKeyOf_(request.vobid(), request.access_token())) {
        answer->set_result(Msg::AccessTokenIsInvalidOrExpired);
        return answer;
    }
    answer->set_vobid(request.vobid());
    answer->set_game_server_ip(connection.OwnAddress());  // `address` may be 0.0.0.0
    answer->set_game_server_port(GamePort);
    answer->set_validation_code(validationCodes_[request.vobid()] = NewValidationCode());
    return answer;
}

MessagePointer LocalServer::Core::AnswerLoginToGS(const std::shared_ptr<Connection>& connection,
                                                  int64_t vobId, const std::string& validationCode) {
    auto answer = std::make_shared<Msg::PlayerLoginToGSAns>();
    const auto code = validationCodes_.find(vobId);
    if (code == validationCodes_.end() || code->second != validationCode) {
        answer->set_result(Msg::InvalidVerificationCode);
        return answer;
    }
    const int64_t now = clock_();
    if (!accounts.Open(vobId, now)) {
        answer->set_result(Msg::InternalError);
        return answer;
    }
    if (const auto other = Find(vobId); other && other != connection) ThrowOut(other);
    connection->vobId = vobId;
    connection->toldOrders = -1;
    Msg::PlayerData& player = accounts.Get(vobId, now);
    ForgetWrongClock(player, now);
    RenumberForDecks(player);
    // What follows from the game's tables. They may have changed since he was last here.
    RaiseExperienceToLevel(player);
    UpdateStores(player);
    player.mutable_login_data()->set_last_login_time(now);
    answer->set_server_utc_offset_seconds(engine::Clock::UtcOffsetSeconds(now));
    return answer;
}

// Logs a client out because another device has logged in to its account.
void LocalServer::Core::ThrowOut(const std::shared_ptr<Connection>& connection) {
    Msg::ForcePlayerLogoutNotify notify;
    notify.set_reason(Msg::PlayerLoginType_KickedBecauseMultpleDevicesLogin);
    MarkLostAnswer(*connection);  // the other device may be the same one, after it lost its connection
    connection->vobId = 0;
    connection->Write(notify);
    After(std::chrono::seconds(1), [connection] { connection->Close(); });
}

// Saves what a request has changed. When that fails it puts everything back as it was before, and returns
// false.
bool LocalServer::Core::SaveOrUndo(Call& call, const Call& before, bool isAskedFor) {
    const bool hasChanged = HasChanged(before, call);
    if (accounts.Save(call.vobId, isAskedFor && hasChanged) || !hasChanged) return true;
    call.player = before.player;
    call.clientCopy = before.clientCopy;
    accounts.Guild(call.vobId) = before.guild;
    return false;
}

// --- The store's orders ----------------------------------------------------------------------------------

bool LocalServer::Core::Sell(int64_t vobId, const StoreOrder& order) {
    const int64_t now = clock_();
    if (!accounts.Open(vobId, now)) return false;
    Msg::PlayerData& player = accounts.Get(vobId, now);
    Msg::PlayerData playerBefore = player, clientCopy;
    Call call{player, now, clientCopy, vobId, accounts.Guild(vobId)};
    if (!DeliverOrder(player, order, now)) return false;
    const bool isNew = orders_.insert(order.number).second;
    if (!SaveOrUndo(call, {playerBefore, now, clientCopy, vobId, call.guild}, isNew)) return false;
    if (const auto connection = Find(vobId))
        for (const MessagePointer& notice : TellOrders(*connection, player)) connection->Write(*notice);
    return true;
}

// One notice for each order that the client hasn't been told of over this connection.
std::vector<MessagePointer> LocalServer::Core::TellOrders(Connection& connection,
                                                          const Msg::PlayerData& player) const {
    std::vector<MessagePointer> notices;
    const auto& orders = player.internal_untold_order_list();
    for (; connection.toldOrders >= 0 && connection.toldOrders < orders.size(); ++connection.toldOrders) {
        const Msg::InternalOrder& order = orders[connection.toldOrders];
        const auto notice = std::make_shared<Msg::MarketPurchaseResultNotify>();
        notice->set_sn(order.sn());
        notice->set_pc_id(order.pc_id());
        notice->set_pack_id(order.pack_id());
        *notice->mutable_obj_list() = order.obj_list();
        WriteChanges(connection.clientCopy, player, *notice->mutable_sync_data());
        notice->mutable_sync_data()->set_server_time(clock_());
        connection.clientCopy = player;
        notices.push_back(notice);
    }
    return notices;
}

// A request shows that the connection has worked until now, so the client knows the orders that were told
// over it.
void LocalServer::Core::ForgetToldOrders(Connection& connection, Msg::PlayerData& player) {
    if (connection.toldOrders <= 0 || connection.HasUndelivered()) return;
    auto& orders = *player.mutable_internal_untold_order_list();
    orders.DeleteSubrange(0, std::min(std::exchange(connection.toldOrders, 0), orders.size()));
}

// --- From other threads ----------------------------------------------------------------------------------

LocalServer::LocalServer(Options options) : core_(std::make_unique<Core>(std::move(options))) {}
LocalServer::~LocalServer() = default;

bool LocalServer::IsRunning() const { return core_->isRunning; }
const std::string& LocalServer::Address() const { return core_->address; }

bool LocalServer::Sell(int64_t vobId, const StoreOrder& order) {
    return IsRunning() && core_->Run([&] { return core_->Sell(vobId, order); });
}

void LocalServer::InjectFault(int32_t msgType, Fault fault) {
    core_->Run([&] { core_->faults.emplace_back(msgType, std::move(fault)); });
}

void LocalServer::ClearFaults() {
    core_->Run([&] { core_->faults.clear(); });
}

bool LocalServer::Push(int64_t vobId, const Message& message) {
    return core_->Run([&] {
        const auto connection = core_->Find(vobId);
        if (connection) connection->Write(message);
        return connection != nullptr;
    });
}

void LocalServer::CloseConnections() {
    using namespace std::chrono;
    // Waits until the clients have confirmed all that was sent, so that no answer counts as lost. A client
    // that doesn't read never confirms.
    const auto timeout = steady_clock::now() + seconds(2);
    const auto closeUnlessSending = [&] {
        if (std::ranges::any_of(core_->connections, &Core::Connection::IsSending) &&
            steady_clock::now() < timeout)
            return false;
        for (const auto& connection : std::vector(core_->connections)) connection->Close();
        return true;
    };
    while (!core_->Run(closeUnlessSending)) std::this_thread::sleep_for(milliseconds(1));
}

void LocalServer::Change(int64_t vobId, const std::function<void(Msg::PlayerData&)>& change) {
    core_->Run([&] {
        change(core_->accounts.Get(vobId, core_->Now()));
        core_->accounts.Save(vobId);
    });
}

std::shared_ptr<const Message> LocalServer::LastRequest(const google::protobuf::Descriptor& type) const {
    return core_->Run([&] {
        const auto last = core_->lastRequests.find(&type);
        return last == core_->lastRequests.end() ? nullptr : last->second;
    });
}

std::vector<int32_t> LocalServer::Requests() const {
    return core_->Run([&] { return core_->requests; });
}

}  // namespace game::localserver

/*
 * Runs requests to ports of this machine over non-blocking TCP sockets, all within the calling
 * thread. An Exchange connects, sends its request and collects the reply until the other side
 * closes. Its constructor already starts the connection, so ExchangeWithPorts builds all exchanges
 * before it waits. RunToEnd then polls the open sockets together with the stop descriptor and
 * moves each exchange on, until none is left open.
 */
#include "game/engine/SocketIo.h"

#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdint>
#include <memory>

namespace {

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

// Checked after a piece is appended, so a reply can exceed this by up to one piece before it is
// dropped as TooLarge.
constexpr std::size_t kMaximumReply = 67'108'864;
constexpr std::size_t kPiece = 65'536;

sockaddr_in GetAddress(int port) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<std::uint16_t>(port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  return address;
}

// One request on its way.
class Exchange {
 public:
  // EINPROGRESS is the usual start of a non-blocking connection; its outcome is read later in
  // CheckConnected. After an immediate failure the socket is already closed, and RunToEnd skips
  // this exchange.
  Exchange(int port, std::string_view request, const ExchangeLimits& limits)
      : m_request(request), m_limits(limits), m_end(Clock::now() + milliseconds(limits.totalMs)) {
    m_socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const sockaddr_in address = GetAddress(port);
    if (m_socket < 0 ||
        (connect(m_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0 &&
         errno != EINPROGRESS))
      Finish(ExchangeStage::Refused);
    WaitFor(limits.connectMs);
  }
  // Passes the stage it already has, so that only a socket still open is closed.
  ~Exchange() { Finish(m_result.stage); }
  Exchange(const Exchange&) = delete;
  Exchange& operator=(const Exchange&) = delete;

  bool IsRunning() const { return m_socket >= 0; }
  // A pending connection also reports its end as writable, so POLLOUT serves both for connecting
  // and for sending.
  pollfd GetPollRequest() const {
    return {m_socket, static_cast<short>(m_sent < m_request.size() ? POLLOUT : POLLIN), 0};
  }
  Clock::time_point GetDeadline() const { return m_deadline; }
  ExchangeResult TakeResult() { return std::move(m_result); }

  void Stop() { Finish(ExchangeStage::Stopped); }
  // The stage tells how far the exchange came: not connected, request not fully sent, or waiting
  // for the reply.
  void GiveUp() {
    Finish(m_connected ? m_sent < m_request.size() ? ExchangeStage::Send : ExchangeStage::Receive
                       : ExchangeStage::ConnectTimeout);
  }

  void Continue() {
    if (!m_connected && !CheckConnected()) return;
    if (m_sent < m_request.size())
      SendPiece();
    else
      ReceivePiece();
  }

 private:
  // Each piece renews the deadline, but not past m_end: with 5 s of silence allowed and 60 s in
  // total, a piece after 58 s leaves 2 s.
  void WaitFor(int limitMs) { m_deadline = std::min(m_end, Clock::now() + milliseconds(limitMs)); }

  // The descriptor -1 marks the exchange as ended and keeps a second call from closing a number
  // that may belong to another file by then.
  void Finish(ExchangeStage stage) {
    m_result.stage = stage;
    if (m_socket >= 0) close(m_socket);
    m_socket = -1;
  }

  // A failed connection wakes poll as well; SO_ERROR tells the two apart.
  bool CheckConnected() {
    int error = 0;
    socklen_t size = sizeof error;
    m_connected = getsockopt(m_socket, SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0;
    if (!m_connected) Finish(ExchangeStage::Refused);
    return m_connected;
  }

  static bool MustWait() { return errno == EAGAIN || errno == EINTR; }

  void SendPiece() {
    const std::size_t size = std::min(kPiece, m_request.size() - m_sent);
    // MSG_NOSIGNAL turns a connection closed by the other side into an error here; otherwise
    // SIGPIPE could end the program.
    const ssize_t sent = send(m_socket, m_request.data() + m_sent, size, MSG_NOSIGNAL);
    if (sent <= 0) {
      if (!MustWait()) Finish(ExchangeStage::Send);
      return;
    }
    m_sent += static_cast<std::size_t>(sent);
    WaitFor(m_limits.silenceMs);
  }

  void ReceivePiece() {
    char piece[kPiece];
    const ssize_t received = recv(m_socket, piece, sizeof piece, 0);
    if (received < 0) {
      if (!MustWait()) Finish(ExchangeStage::Receive);
    } else if (received == 0) {
      // The close by the other side is the end of the reply, so an empty reply is a success too.
      Finish(ExchangeStage::Done);
    } else {
      m_result.reply.append(piece, static_cast<std::size_t>(received));
      WaitFor(m_limits.silenceMs);
      if (m_result.reply.size() > kMaximumReply) Finish(ExchangeStage::TooLarge);
    }
  }

  // The request and the limits are only referred to, so both must outlive the exchange.
  std::string_view m_request;
  const ExchangeLimits& m_limits;
  const Clock::time_point m_end;
  Clock::time_point m_deadline;
  int m_socket = -1;
  bool m_connected = false;
  std::size_t m_sent = 0;
  ExchangeResult m_result;
};

int MillisecondsUntil(Clock::time_point deadline) {
  // Rounded up: with 0.4 ms left, rounding down would make poll return at once, again and again,
  // until the deadline.
  const auto left = std::chrono::ceil<milliseconds>(deadline - Clock::now()).count();
  return static_cast<int>(std::max<std::int64_t>(left, 0));
}

void RunToEnd(std::span<const std::unique_ptr<Exchange>> exchanges, const StopSignal* stop) {
  std::vector<pollfd> requests;
  std::vector<Exchange*> running;
  while (true) {
    // The stop descriptor takes the first place, so running[i] belongs to requests[i + 1]. Without
    // a signal it is -1, which poll ignores. The list is rebuilt each round, as exchanges end or
    // turn from sending to receiving.
    requests.assign(1, {stop ? stop->GetDescriptor() : -1, POLLIN, 0});
    running.clear();
    auto deadline = Clock::time_point::max();
    for (const auto& exchange : exchanges) {
      if (!exchange->IsRunning()) continue;
      running.push_back(exchange.get());
      requests.push_back(exchange->GetPollRequest());
      deadline = std::min(deadline, exchange->GetDeadline());
    }
    if (running.empty()) return;
    if (poll(requests.data(), requests.size(), MillisecondsUntil(deadline)) < 0) continue;  // interrupted
    const auto now = Clock::now();
    for (std::size_t i = 0; i < running.size(); ++i) {
      // A stop goes before a deadline, and a deadline before data that is ready.
      if (requests.front().revents != 0)
        running[i]->Stop();
      else if (now >= running[i]->GetDeadline())
        running[i]->GiveUp();
      else if (requests[i + 1].revents != 0)
        running[i]->Continue();
    }
  }
}

}  // namespace

StopSignal::StopSignal() : m_descriptor(eventfd(0, EFD_CLOEXEC)) {}

StopSignal::~StopSignal() {
  if (m_descriptor >= 0) close(m_descriptor);
}

void StopSignal::Raise() {
  // Set before the write, so a thread woken by the descriptor finds IsRaised true. RunToEnd
  // doesn't read the counter, so the descriptor stays readable and ends later exchanges too.
  m_raised = true;
  eventfd_write(m_descriptor, 1);
}

std::vector<ExchangeResult> ExchangeWithPorts(std::span<const int> ports, std::string_view request,
                                              const ExchangeLimits& limits, const StopSignal* stop) {
  std::vector<std::unique_ptr<Exchange>> exchanges;
  for (const int port : ports) exchanges.push_back(std::make_unique<Exchange>(port, request, limits));
  RunToEnd(exchanges, stop);
  std::vector<ExchangeResult> results;
  for (const auto& exchange : exchanges) results.push_back(exchange->TakeResult());
  return results;
}

ExchangeResult ExchangeWithPort(int port, std::string_view request, const ExchangeLimits& limits,
                                const StopSignal* stop) {
  return std::move(ExchangeWithPorts({&port, 1}, request, limits, stop).front());
}

bool CanConnect(int port, int timeoutMs) {
  const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  if (probe < 0) return false;
  // On Linux the send timeout also limits connect: 1500 ms become 1 s and 500,000 µs. Zero would
  // mean no limit.
  const timeval limit{timeoutMs / 1000, timeoutMs % 1000 * 1000};
  // Lingering for 0 seconds makes close reset the connection instead of ending it in the orderly
  // way.
  const linger atOnce{1, 0};
  setsockopt(probe, SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof limit);
  setsockopt(probe, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
  const sockaddr_in address = GetAddress(port);
  const bool connected = connect(probe, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
  close(probe);
  return connected;
}

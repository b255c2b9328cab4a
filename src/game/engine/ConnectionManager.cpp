/*
 * Holds one record per game and, until the destructor runs, changes its state only through
 * SetState, which also publishes the port or bridge and queues the news for the listeners.
 * Connecting, detecting and reading creatures run in worker threads started by RunInBackground.
 * Workers touch no record: they get copies, fill a shared result and come back through RunLater,
 * so no lock guards the records. A result may be out of date when it arrives, so the methods that
 * take it in check the state again.
 */
#include "game/engine/ConnectionManager.h"

#include <algorithm>
#include <map>

#include "game/caos/CaosText.h"
#include "game/engine/BridgeConnection.h"
#include "game/engine/SocketConnection.h"
#include "game/install/GameIdentity.h"
#include "game/install/RunningEngines.h"

namespace {

constexpr int kConnectMs = 3000;

std::string GetNameOfEngine(int port) {
  const std::vector<RunningEngine> engines = FindRunningEngines();
  const auto found = std::ranges::find(engines, port, &RunningEngine::caosPort);
  return GetGameName(found == engines.end() ? std::string() : found->machineConfigPath);
}

// The same scripts as in the other games of its family would lay eggs there that never hatch.
bool IsNesteryGame(std::string_view name) {
  constexpr std::string_view kNames[] = {"Creatures Village", "Creatures Playground", "Creatures Adventures"};
  return std::ranges::find(kNames, TrimReply(name)) != std::end(kNames);
}

// `lost` tells that the game is gone.
ExecuteResult RunScript(IConnection& connection, const std::string& script, int timeoutMs, bool& lost) {
  // Scripts leave in the game's encoding, and replies are decoded. Only an incomplete reply sets
  // `lost`: a complete one with error 12 and the text "x" gives ok = false, lost = false and "CAOS
  // error 12: x", and the link stays.
  ScriptReply reply = connection.Execute(connection.Encode(script), timeoutMs);
  lost = !reply.completed;
  ExecuteResult result;
  result.ok = reply.completed && reply.caosError == 0;
  result.reply = connection.Decode(reply.text);
  result.caosError = reply.caosError;
  result.mayHaveRun = reply.mayHaveRun;
  if (lost)
    result.error = reply.error.empty() ? "Communication failed" : connection.Decode(reply.error);
  else if (!result.ok)
    result.error = "CAOS error " + std::to_string(reply.caosError) + ": " + result.reply;
  return result;
}

}  // namespace

ConnectionManager::ConnectionManager(std::function<void(Task)> runLater) : m_runLater(std::move(runLater)) {
  s_current = this;
}

ConnectionManager::~ConnectionManager() {
  // The order matters: the signal ends the waits in the workers, and the joins make sure that no
  // thread still uses a member. The loop bypasses SetState, so listeners hear nothing, but the
  // published port and bridges are cleared.
  m_stop->Raise();
  for (Worker& worker : m_workers) worker.thread.join();
  for (const GameType game : kGameTypes) {
    Find(game).state = ConnectionState::Disconnected;
    PublishConnection(game);
  }
  if (s_current == this) s_current = nullptr;
}

void ConnectionManager::RunLater(Task task) const {
  // Tasks may still be queued when the manager is gone. The weak pointer expires with m_alive, so
  // they then do nothing. Task and destructor share a thread, hence nothing can expire between
  // check and call.
  m_runLater([alive = std::weak_ptr(m_alive), task = std::move(task)] {
    if (!alive.expired()) task();
  });
}

void ConnectionManager::RunInBackground(Task work, Task then) {
  // Finished workers are collected here, at the next start, not when they end. `done` is the last
  // thing a worker sets, so these joins hardly wait.
  std::erase_if(m_workers, [](Worker& worker) {
    if (!*worker.done) return false;
    worker.thread.join();
    return true;
  });
  auto done = std::make_shared<std::atomic<bool>>(false);
  std::thread thread([this, work = std::move(work), then = std::move(then), done] {
    try {
      work();
    } catch (...) {
      // `then` finds what it was given at the start, which means failure.
    }
    // After the destructor's signal `then` is dropped. Otherwise it is queued behind whatever
    // `work` itself passed to RunLater, so a detected game is adopted before CompleteDetection
    // runs.
    if (!m_stop->IsRaised()) RunLater(then);
    *done = true;
  });
  m_workers.push_back({std::move(thread), std::move(done)});
}

// Connecting

ConnectionManager::Attempt ConnectionManager::TryToConnect(GameType game, Bridges& bridges) const {
  Attempt attempt;
  ScriptReply reply;
  if (game == GameType::C3) {
    auto connection = std::make_shared<SocketConnection>(GetConfiguredCaosPort(), m_stop);
    reply = connection->Connect(kConnectMs);
    if (reply.completed) reply = connection->Execute("outs gnam", kConnectMs);
    if (reply.completed)
      attempt = {connection, GetNameOfEngine(connection->GetPort()), {}, IsNesteryGame(reply.text)};
  } else {
    auto connection = std::make_shared<BridgeConnection>(game, m_stop);
    // One scan serves the whole detection: with the order C3, C2, C1 it happens at C2, and C1
    // reuses the list, even an empty one.
    if (!bridges) bridges = ScanBridgePorts(kConnectMs, m_stop.get());
    reply = connection->ConnectTo(*bridges, kConnectMs);
    if (reply.completed) attempt = {connection, std::string(GameTypeName(game)), {}, false};
  }
  attempt.error = reply.error;
  return attempt;
}

void ConnectionManager::ConnectAsync(GameType game) {
  if (!IsConnected(game) && !IsConnecting(game)) StartConnecting(game);
}

void ConnectionManager::Reconnect(GameType game) {
  if (!IsConnecting(game)) StartConnecting(game);
}

// On Reconnect the old connection stays in the record, but the state hides it: IsConnected is
// false from here on.
void ConnectionManager::StartConnecting(GameType game) {
  SetState(game, ConnectionState::Connecting, "Connecting...");
  auto attempt = std::make_shared<Attempt>();
  const auto connect = [this, game, attempt] {
    Bridges bridges;
    *attempt = TryToConnect(game, bridges);
  };
  // The failure is told only while the game still waits for a connection. A detection may have
  // connected it in the meantime, and that link must stand.
  RunInBackground(connect, [this, game, attempt] {
    if (attempt->connection)
      AdoptConnection(game, *attempt);
    else if (IsConnecting(game))
      SetState(game, ConnectionState::Failed, "Connection failed: " + attempt->error);
  });
}

void ConnectionManager::AdoptConnection(GameType game, const Attempt& attempt) {
  if (IsConnected(game)) return;  // another attempt was faster
  // The fields come before SetState, which publishes the connection from the record.
  // RefreshCreatures comes last because it reads nothing from a game that isn't connected.
  Find(game).connection = attempt.connection;
  Find(game).name = attempt.gameName;
  Find(game).hasNestery = attempt.hasNestery;
  SetState(game, ConnectionState::Connected, "Connected to " + attempt.gameName);
  RefreshCreatures(game);
}

// News of a loss may come late. If a script failed on connection A and Reconnect has since adopted
// B, the comparison fails and B stays.
void ConnectionManager::LoseConnection(GameType game, const std::shared_ptr<IConnection>& connection) {
  if (IsConnected(game) && Find(game).connection == connection)
    SetState(game, ConnectionState::Failed, "Connection lost");
}

void ConnectionManager::SetState(GameType game, ConnectionState state, const std::string& message) {
  Game& record = Find(game);
  record.state = state;
  record.statusText = message;
  if (state != ConnectionState::Connected) record.creatures = {};
  PublishConnection(game);
  // Queued even on this thread, so listeners aren't called in the middle of a change. State and
  // message are copied, so each change is told as it was, whatever the record holds by then.
  RunLater([this, game, state, message] {
    Notify(Find(game).listeners,
           [&](IConnectionListener& listener) { listener.OnConnectionStateChanged(game, state, message); });
  });
}

// Folders of "the running game" are those of the connected one.
void ConnectionManager::PublishConnection(GameType game) const {
  const auto connection = IsConnected(game) ? Find(game).connection : nullptr;
  if (game == GameType::C3) {
    const auto* engine = dynamic_cast<const SocketConnection*>(connection.get());
    SetConnectedCaosPort(engine ? engine->GetPort() : 0);
  } else if (const auto* bridge = dynamic_cast<const BridgeConnection*>(connection.get())) {
    const BridgeInfo info = bridge->GetBridge();
    SetConnectedBridge(game, &info);
  } else {
    SetConnectedBridge(game, nullptr);
  }
}

// Detection

void ConnectionManager::AutoDetect(GameType first) {
  if (m_detecting) return;
  m_detecting = true;
  std::vector<GameType> games = {first};
  for (const GameType game : {GameType::C3, GameType::C2, GameType::C1})
    if (game != first) games.push_back(game);

  auto detected = std::make_shared<GameType>(GameType::None);
  std::map<GameType, std::shared_ptr<IConnection>> connected;
  for (const GameType game : games)
    if (IsConnected(game)) connected[game] = Find(game).connection;
  const auto detect = [this, games, connected, detected] {
    Bridges bridges;
    for (const GameType game : games) {
      if (const auto found = connected.find(game); found != connected.end()) {
        *detected = game;
        if (found->second->IsAlive(kConnectMs)) return RunLater([this, game] { RefreshCreatures(game); });
        // The loss has to be queued before a new link is adopted, since AdoptConnection does
        // nothing while the game counts as connected. The same game is then tried afresh below.
        RunLater([this, game, lost = found->second] { LoseConnection(game, lost); });
        *detected = GameType::None;
      }
      const Attempt attempt = TryToConnect(game, bridges);
      if (m_stop->IsRaised()) return;
      if (!attempt.connection) continue;
      *detected = game;
      return RunLater([this, game, attempt] { AdoptConnection(game, attempt); });
    }
  };
  RunInBackground(detect, [this, detected] { CompleteDetection(*detected); });
}

void ConnectionManager::CompleteDetection(GameType detected) {
  m_detecting = false;
  m_detectedGame = detected;
  std::vector<IConnectionListener*> listeners;
  for (const Game& game : m_games)
    for (IConnectionListener* listener : game.listeners)
      if (std::ranges::find(listeners, listener) == listeners.end()) listeners.push_back(listener);
  Notify(listeners, [&](IConnectionListener& listener) { listener.OnAutoDetectComplete(detected); });
  RefreshBridges();
}

void ConnectionManager::RefreshBridges(Task then) {
  RunInBackground([stop = m_stop] { ScanBridgePorts(kConnectMs, stop.get()); },
                  [then] {
                    // Calling an empty std::function throws, and here it would do so on the thread
                    // of the windows.
                    if (then) then();
                  });
}

// Listeners

void ConnectionManager::AddListener(GameType game, IConnectionListener* listener) {
  Game& record = Find(game);
  if (std::ranges::find(record.listeners, listener) != record.listeners.end()) return;
  record.listeners.push_back(listener);
  if (record.state != ConnectionState::Disconnected)
    listener->OnConnectionStateChanged(game, record.state, record.statusText);
}

void ConnectionManager::RemoveListener(GameType game, IConnectionListener* listener) {
  std::erase(Find(game).listeners, listener);
}

// A listener may take itself or others off the lists.
template <typename Call>
void ConnectionManager::Notify(std::vector<IConnectionListener*> listeners, Call call) {
  // The list is a copy, so calls can change the real ones during the loop. If A removes B, B is
  // still in the copy but on no list, and is skipped before its pointer is followed.
  for (IConnectionListener* listener : listeners) {
    const bool isThere = std::ranges::any_of(m_games, [&](const Game& game) {
      return std::ranges::find(game.listeners, listener) != game.listeners.end();
    });
    if (isThere) call(*listener);
  }
}

// Questions

int ConnectionManager::GetBridgeGame(GameType game) const {
  return game != GameType::C3 && IsConnected(game) ? static_cast<int>(game) : 0;
}

std::string ConnectionManager::GetGameDisplayName(GameType game) const {
  return IsConnected(game) ? Find(game).name : std::string(GameTypeName(game));
}

bool ConnectionManager::IsOfOtherUser(GameType game) const {
  const IConnection* connection = IsConnected(game) ? Find(game).connection.get() : nullptr;
  if (const auto* engine = dynamic_cast<const SocketConnection*>(connection))
    return IsPortOfOtherUser(engine->GetPort());
  const auto* bridge = dynamic_cast<const BridgeConnection*>(connection);
  return bridge && IsPortOfOtherUser(bridge->GetBridge().port);
}

ExecuteResult ConnectionManager::Execute(GameType game, const std::string& script, int timeoutMs) {
  const auto connection = Find(game).connection;
  if (!IsConnected(game)) return GetScriptRunner(game)(script);
  bool lost = false;
  ExecuteResult result = RunScript(*connection, script, timeoutMs, lost);
  // This runs on the thread of the windows, so the loss is entered at once and the state is right
  // on return.
  if (lost) LoseConnection(game, connection);
  return result;
}

ScriptRunner ConnectionManager::GetScriptRunner(GameType game, int timeoutMs) {
  // The state is looked at once, now. After a Reconnect the runner still sends to the old
  // connection, and one made without a link goes on failing.
  if (!IsConnected(game)) {
    ExecuteResult failure;
    failure.error = "Not connected to " + std::string(GameTypeName(game)) + ".";
    return [failure](const std::string&) { return failure; };
  }
  // Whoever sends a row of scripts waits for a silent game only once.
  auto isLost = std::make_shared<std::atomic<bool>>(false);
  // Copies of the runner share `isLost`, so it is atomic: they may run on several threads. The
  // runner keeps a plain `this` for RunLater and must not outlive the manager.
  return [this, game, timeoutMs, isLost, connection = Find(game).connection](const std::string& script) {
    ExecuteResult result;
    result.error = "Connection lost";
    if (*isLost) return result;
    bool lost = false;
    result = RunScript(*connection, script, timeoutMs, lost);
    if (!lost) return result;
    *isLost = true;
    RunLater([=, this] { LoseConnection(game, connection); });
    return result;
  };
}

void ConnectionManager::RefreshCreatures(GameType game) {
  Game& record = Find(game);
  // A call during a read only sets the mark and returns; otherwise it clears the mark. Three calls
  // in a row, the first of which starts reading, thus lead to two reads, not three.
  record.readsCreaturesAgain = record.readsCreatures;
  if (!IsConnected(game) || record.readsCreatures) return;
  record.readsCreatures = true;
  auto creatures = std::make_shared<LiveCreatures>();
  auto isThere = std::make_shared<bool>(true);
  RunInBackground(
      [game, creatures, isThere, run = GetScriptRunner(game), connection = record.connection] {
        *creatures = ReadLiveCreatures(game, run);
        // An empty world answers nothing, but so does an engine that is about to end.
        if (creatures->creatures.empty()) *isThere = connection->IsAlive(kConnectMs);
      },
      [this, game, creatures, isThere, connection = record.connection] {
        Game& now = Find(game);
        // Must be cleared first, or the RefreshCreatures below would only set its mark and return.
        now.readsCreatures = false;
        if (!*isThere) LoseConnection(game, connection);
        // A result from a replaced connection, or one that a newer call has outdated, is thrown
        // away. After a loss the pointer is still the same, so the state is checked too.
        if (now.connection != connection || now.readsCreaturesAgain) return RefreshCreatures(game);
        if (!IsConnected(game)) return;
        now.creatures = std::move(*creatures);
        if (!now.creatures.worldName.empty()) m_worldName = now.creatures.worldName;
        Notify(now.listeners, [&](IConnectionListener& listener) { listener.OnCreaturesRead(game); });
      });
}

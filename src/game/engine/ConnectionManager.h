#pragma once
#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "game/GameTypes.h"
#include "game/caos/LiveCreatures.h"
#include "game/caos/ScriptRunner.h"
#include "game/engine/BridgeProtocol.h"
#include "game/engine/IConnection.h"

enum class ConnectionState { Disconnected, Connecting, Connected, Failed };

// Whoever shows something of a running game. Called on the thread of the windows.
class IConnectionListener {
 public:
  virtual ~IConnectionListener() = default;
  virtual void OnConnectionStateChanged(GameType game, ConnectionState state, const std::string& message) = 0;
  virtual void OnAutoDetectComplete(GameType detected) = 0;  // None when no game answers
  virtual void OnCreaturesRead(GameType) {}
};

// The program's links to running games, at most one for each. It belongs to the thread of the windows, which
// never waits here but for Execute; threads of its own do the asking and hand over what they learnt.
class ConnectionManager {
 public:
  using Task = std::function<void()>;

  // `runLater` takes a task from any thread and runs it on this one.
  explicit ConnectionManager(std::function<void(Task)> runLater);
  ~ConnectionManager();  // ends all asking at once
  ConnectionManager(const ConnectionManager&) = delete;
  ConnectionManager& operator=(const ConnectionManager&) = delete;

  // The one of the application, or null.
  static ConnectionManager* Get() { return s_current; }

  // Looks for a running game, the given one first. Does nothing while it is at it.
  void AutoDetect(GameType first = GameType::C3);
  bool IsDetecting() const { return m_detecting; }
  GameType GetDetectedGame() const { return m_detectedGame; }
  void ConnectAsync(GameType game);  // unless it is connected or about to be
  void Reconnect(GameType game);     // anew in any case

  // A new listener hears the state at once, if there ever was one.
  void AddListener(GameType game, IConnectionListener* listener);
  void RemoveListener(GameType game, IConnectionListener* listener);

  bool IsConnected(GameType game) const { return Find(game).state == ConnectionState::Connected; }
  bool IsConnecting(GameType game) const { return Find(game).state == ConnectionState::Connecting; }
  // 1 or 2 while that game is connected: its folders and scripts are of the older kind.
  int GetBridgeGame(GameType game) const;
  // Of the connected installation ("Docking Station"), else of the game in general.
  std::string GetGameDisplayName(GameType game) const;
  // Whether the connected game is Creatures Village or one of its kin, whose eggs hatch in a nestery.
  bool HasNestery(GameType game) const { return IsConnected(game) && Find(game).hasNestery; }
  // Whether another user of this machine runs what the program is connected to.
  bool IsOfOtherUser(GameType game) const;

  // The world of a game of the Creatures 3 family.
  const std::string& GetWorldName() const { return m_worldName; }
  void SetWorldName(const std::string& name) { m_worldName = name; }

  // Waits for the game, but for no other request. A script that changes much may take longer than usual.
  ExecuteResult Execute(GameType game, const std::string& script, int timeoutMs = kScriptMs);
  // The same for other threads, and for functions that send several scripts.
  ScriptRunner GetScriptRunner(GameType game, int timeoutMs = kScriptMs);

  // Who lives in a connected game. Read by itself after connecting, and anew by RefreshCreatures; listeners
  // hear when that is done.
  const LiveCreatures& GetCreatures(GameType game) const { return Find(game).creatures; }
  void RefreshCreatures(GameType game);

  // Asks all bridges what they know of their games' folders (GetCachedBridgeValue).
  void RefreshBridges(Task then = {});

 private:
  static constexpr int kScriptMs = 3000;

  struct Game {
    std::shared_ptr<IConnection> connection;
    ConnectionState state = ConnectionState::Disconnected;
    std::string statusText;
    std::string name;
    bool hasNestery = false;
    std::vector<IConnectionListener*> listeners;
    LiveCreatures creatures;
    bool readsCreatures = false;
    bool readsCreaturesAgain = false;  // afterwards, since they may have changed meanwhile
  };
  struct Attempt {
    std::shared_ptr<IConnection> connection;  // null when it failed
    std::string gameName;
    std::string error;
    bool hasNestery = false;
  };
  struct Worker {
    std::thread thread;
    std::shared_ptr<std::atomic<bool>> done;
  };

  Game& Find(GameType game) { return m_games.at(static_cast<std::size_t>(game) - 1); }
  const Game& Find(GameType game) const { return m_games.at(static_cast<std::size_t>(game) - 1); }

  using Bridges = std::optional<std::vector<BridgeInfo>>;  // looked for when first needed
  Attempt TryToConnect(GameType game, Bridges& bridges) const;
  void CompleteDetection(GameType detected);
  void StartConnecting(GameType game);
  void AdoptConnection(GameType game, const Attempt& attempt);
  void LoseConnection(GameType game, const std::shared_ptr<IConnection>& connection);
  void SetState(GameType game, ConnectionState state, const std::string& message);
  void PublishConnection(GameType game) const;
  template <typename Call>
  void Notify(std::vector<IConnectionListener*> listeners, Call call);

  // `then` runs on the thread of the windows afterwards, whatever happened.
  void RunInBackground(Task work, Task then);
  void RunLater(Task task) const;

  static inline ConnectionManager* s_current = nullptr;

  const std::function<void(Task)> m_runLater;
  const std::shared_ptr<StopSignal> m_stop = std::make_shared<StopSignal>();
  std::shared_ptr<bool> m_alive = std::make_shared<bool>(true);  // for tasks that arrive too late
  std::array<Game, std::size(kGameTypes)> m_games;
  std::vector<Worker> m_workers;
  bool m_detecting = false;
  GameType m_detectedGame = GameType::None;
  std::string m_worldName;
};

#pragma once
#include <memory>
#include <mutex>

#include "game/engine/BridgeProtocol.h"
#include "game/engine/IConnection.h"

// To Creatures 1 or 2, through the bridge beside the game.
class BridgeConnection : public IConnection {
 public:
  explicit BridgeConnection(GameType game, std::shared_ptr<const StopSignal> stop = nullptr)
      : m_game(game), m_stop(std::move(stop)) {}

  ScriptReply Connect(int timeoutMs) override;
  ScriptReply ConnectTo(const std::vector<BridgeInfo>& bridges,
                        int timeoutMs);  // the first that serves the game
  // Follows its game to another port, but never to another game.
  ScriptReply Execute(const std::string& script, int timeoutMs) override;
  bool IsAlive(int timeoutMs) override;
  std::string Encode(const std::string& text) const override;
  std::string Decode(const std::string& bytes) const override;

  BridgeInfo GetBridge() const;

 private:
  BridgeAnswer Ask(int port, const std::string& script, int timeoutMs) const;
  bool FollowGame();
  void SetBridge(const BridgeInfo& bridge);

  const GameType m_game;
  std::shared_ptr<const StopSignal> m_stop;
  mutable std::mutex m_mutex;
  BridgeInfo m_bridge;
};

// What the game answered to the harmless script of Connect.
std::string DescribeTestAnswer(const ScriptReply& reply);

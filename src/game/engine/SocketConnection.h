#pragma once
#include <atomic>
#include <memory>

#include "game/engine/IConnection.h"

// To an engine of the Creatures 3 family, by its own port for scripts.
class SocketConnection : public IConnection {
 public:
  explicit SocketConnection(int port, std::shared_ptr<const StopSignal> stop = nullptr)
      : m_expectedPort(port), m_port(port), m_stop(std::move(stop)) {}

  // Another port is tried when no game answers on the expected one.
  ScriptReply Connect(int timeoutMs) override;
  ScriptReply Execute(const std::string& script, int timeoutMs) override;
  bool IsAlive(int timeoutMs) override;
  std::string Encode(const std::string& text) const override;
  std::string Decode(const std::string& bytes) const override;

  int GetPort() const { return m_port; }

 private:
  ScriptReply Ask(int port, const std::string& script, int timeoutMs) const;
  ScriptReply TestPort(int port, int timeoutMs) const;

  const int m_expectedPort;
  std::atomic<int> m_port;
  std::shared_ptr<const StopSignal> m_stop;
};

#include "game/engine/ConnectionManager.h"

#include <gmock/gmock.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>

#include "game/caos/CaosQueries.h"
#include "game/install/InstalledGames.h"
#include "game/install/RunningEngines.h"
#include "support/StandIns.h"

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

// The thread of the windows, for a manager without any.
class Loop {
 public:
  // May be called from any thread; the tasks run later on the one that calls RunUntil.
  void Post(std::function<void()> task) {
    const std::lock_guard lock(m_mutex);
    m_tasks.push_back(std::move(task));
    m_changed.notify_one();
  }
  // The condition is looked at before the first task and again after each one. If it comes true
  // without a task, the loop sleeps on and returns false at the limit.
  bool RunUntil(const std::function<bool()>& condition, std::chrono::seconds limit = 10s) {
    const auto end = Clock::now() + limit;
    while (!condition()) {
      std::unique_lock lock(m_mutex);
      if (!m_changed.wait_until(lock, end, [&] { return !m_tasks.empty(); })) return false;
      const auto task = std::move(m_tasks.front());
      m_tasks.pop_front();
      // A task may post another one, which would deadlock if the mutex were still held.
      lock.unlock();
      task();
    }
    return true;
  }

 private:
  std::mutex m_mutex;
  std::condition_variable m_changed;
  std::deque<std::function<void()>> m_tasks;
};

struct Listener : IConnectionListener {
  void OnConnectionStateChanged(GameType, ConnectionState, const std::string& message) override {
    messages.push_back(message);
  }
  void OnAutoDetectComplete(GameType game) override { detected.push_back(game); }
  void OnCreaturesRead(GameType) override { ++lists; }

  std::vector<std::string> messages;
  std::vector<GameType> detected;
  int lists = 0;
};

class Games : public testing::Test {
 protected:
  // True means that the detection has ended, not that a game was found; ask GetDetectedGame for
  // that.
  bool Detect(GameType first = GameType::C3) {
    manager->AutoDetect(first);
    return loop.RunUntil([&] { return !manager->IsDetecting(); });
  }
  bool Connect(GameType game) {
    manager->ConnectAsync(game);
    // Waiting ends on failure as well, so the state has to be asked for afterwards.
    return loop.RunUntil([&] { return !manager->IsConnecting(game); }) && manager->IsConnected(game);
  }
  // The list is read after the connection is made, so a connected game may still show no
  // creatures.
  bool WaitForCreatures(GameType game) {
    return loop.RunUntil([&] { return !manager->GetCreatures(game).creatures.empty(); });
  }

  StandInGames games;
  Loop loop;
  // Declared last so that it is destroyed first, while the loop it posts to and the games still
  // exist.
  std::unique_ptr<ConnectionManager> manager = std::make_unique<ConnectionManager>(
      [this](ConnectionManager::Task task) { loop.Post(std::move(task)); });
};

std::chrono::milliseconds Measure(const std::function<void()>& action) {
  const auto start = Clock::now();
  action();
  return std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start);
}

}  // namespace

TEST_F(Games, AreFoundWithTheirCreaturesAndGenomes) {
  const auto engine = games.StartEngine();
  const auto c1 = games.StartBridge(1, 20104);
  const auto c2 = games.StartBridge(2, 20102);
  ASSERT_TRUE(Detect());
  EXPECT_EQ(manager->GetDetectedGame(), GameType::C3);
  EXPECT_EQ(manager->GetGameDisplayName(GameType::C3), "Docking Station");
  EXPECT_TRUE(Connect(GameType::C1));
  EXPECT_TRUE(Connect(GameType::C2));

  for (const GameType game : kGameTypes) {
    ASSERT_TRUE(WaitForCreatures(game));
    const std::vector<LiveCreature>& creatures = manager->GetCreatures(game).creatures;
    ASSERT_EQ(creatures.size(), 4u);
    // The name has an accent and a bar, which is also what separates fields in replies, so it
    // shows whether names survive the way here.
    EXPECT_EQ(creatures[2].name, "Renée | Thyme");
    EXPECT_EQ(creatures[2].mother, creatures[0].moniker);
    EXPECT_EQ(creatures[2].father, creatures[1].moniker);
    EXPECT_EQ(creatures[0].mother, "");
    for (const LiveCreature& creature : creatures)
      EXPECT_NE(FindLiveGenome(game, creature.moniker, manager->GetWorldName()), "") << creature.moniker;
  }
  // For a creature without a name this game gets a number by position, while Creatures 2 shows the
  // moniker.
  EXPECT_EQ(manager->GetCreatures(GameType::C3).creatures[3].name, "Unnamed Creature 4");
  EXPECT_EQ(manager->GetCreatures(GameType::C2).creatures[3].name, "4JKL");
  EXPECT_EQ(engine->CountRequests("sets va97 hist name va00"), 1u);  // the list, once for everybody
}

TEST_F(Games, ASlowScriptIsNoLostGame) {
  const auto engine = games.StartEngine();
  ASSERT_TRUE(Connect(GameType::C3));
  // Set only now, so that the delay meets the script and not the making of the connection.
  engine->SetFault("late 2000");
  EXPECT_EQ(manager->Execute(GameType::C3, "outs gnam").reply, "Docking Station");
  EXPECT_TRUE(manager->IsConnected(GameType::C3));
}

TEST_F(Games, WhateverElseAnswersIsNoGame) {
  const auto engine = games.StartEngine();
  const auto c2 = games.StartBridge(2, 20102);
  for (const char* fault : {"close", "cut", "endless"}) {
    engine->SetFault(fault);
    c2->SetFault(fault);
    ASSERT_TRUE(Detect());
    EXPECT_EQ(manager->GetDetectedGame(), GameType::None) << fault;
  }
}

TEST_F(Games, AreFoundBehindAForeignProgramOnTheirPort) {
  // A Creatures 1 bridge on the port where the engine is looked for first. It answers, but not as
  // this game would, so the search has to go on to 20002.
  const auto foreign = games.StartBridge(1, 20001);
  const auto engine = games.StartEngine(20002);
  ASSERT_TRUE(Detect());
  EXPECT_TRUE(manager->IsConnected(GameType::C3));
  EXPECT_EQ(manager->Execute(GameType::C3, "outs gnam").reply, "Docking Station");
}

TEST_F(Games, FoldersAreThoseOfTheConnectedGame) {
  const StandInGames other("Creatures Village");
  const auto village = other.StartEngine(20002);
  ASSERT_TRUE(Connect(GameType::C3));
  // This engine takes the lower port after the connection is made. Name and folder must still be
  // those of the game on 20002.
  const auto station = games.StartEngine(20001);
  std::this_thread::sleep_for(1s);  // the list of running engines is kept that long
  EXPECT_EQ(manager->GetGameDisplayName(GameType::C3), "Creatures Village");
  EXPECT_EQ(GetRunningEngineDirectory(), std::filesystem::canonical(other.GetFolder(3)).string());
}

TEST_F(Games, AreLookedForOnThePortThatTheUserChose) {
  const auto station = games.StartEngine();
  ASSERT_TRUE(Detect());
  const StandInGames other("Creatures Village");
  const auto village = other.StartEngine(20002);
  SetCaosPortOverride(20002);
  ASSERT_TRUE(Detect());
  EXPECT_EQ(manager->Execute(GameType::C3, "outs gnam").reply, "Creatures Village");
  // The override belongs to the whole process and not to the manager, so it would stay in force
  // for the tests that follow.
  SetCaosPortOverride(0);
}

TEST_F(Games, AScriptNeverReachesAnotherGame) {
  auto first = games.StartBridge(2, 20102);
  ASSERT_TRUE(Connect(GameType::C2));
  const StandInGames others;
  // Another world of the same game on the next port. A manager that simply looked for any
  // Creatures 2 would send the script there.
  const auto second = others.StartBridge(2, 20103);
  first->Stop();
  const ExecuteResult result = manager->Execute(GameType::C2, "targ norn\nkill targ");
  EXPECT_EQ(result.error, "Nothing answered on port 20102");
  EXPECT_EQ(second->CountRequests("kill targ"), 0u);
  EXPECT_FALSE(manager->IsConnected(GameType::C2));
}

TEST_F(Games, AScriptFollowsItsGameToAnotherPort) {
  const auto c2 = games.StartBridge(2, 20102);
  ASSERT_TRUE(Connect(GameType::C2));
  // Lets the first reading of the list finish, so that it doesn't fall into the move.
  ASSERT_TRUE(WaitForCreatures(GameType::C2));
  c2->MoveToNextPort();
  const auto hasMoved = [] {
    const std::vector<BridgeInfo> bridges = ScanBridgePorts(1000);
    return !bridges.empty() && bridges.front().port == 20103;
  };
  // The move takes a moment. This waits until a scan finds the bridge on its new port, with at
  // most 100 tries.
  for (int i = 0; i < 100 && !hasMoved(); ++i) std::this_thread::sleep_for(20ms);
  EXPECT_TRUE(manager->Execute(GameType::C2, "targ norn\nkill targ").ok);
  // Exactly once: a script that is sent again after a failed try must not have run before.
  EXPECT_EQ(c2->CountRequests("kill targ"), 1u);
}

TEST_F(Games, AGameThatHasEndedIsToldOf) {
  auto engine = games.StartEngine();
  Listener listener;
  manager->AddListener(GameType::C3, &listener);
  ASSERT_TRUE(Detect());
  ASSERT_TRUE(WaitForCreatures(GameType::C3));
  ASSERT_TRUE(Detect());  // who lives there may have changed
  EXPECT_TRUE(loop.RunUntil([&] { return listener.lists == 2; }));
  engine->Stop();
  ASSERT_TRUE(Detect());
  EXPECT_TRUE(loop.RunUntil([&] { return listener.messages.size() == 2; }));
  // The second detection found the same game still connected, so it read the list again but gave
  // no new message.
  EXPECT_THAT(listener.messages, testing::ElementsAre("Connected to Docking Station", "Connection lost"));
  EXPECT_THAT(listener.detected, testing::ElementsAre(GameType::C3, GameType::C3, GameType::None));
  // Losing the game empties the list without reporting it as read.
  EXPECT_EQ(listener.lists, 2);
  EXPECT_EQ(manager->GetCreatures(GameType::C3).creatures.size(), 0u);
  // The listener is a local variable and goes before the manager does, which would otherwise keep
  // a dangling pointer.
  manager->RemoveListener(GameType::C3, &listener);
}

TEST_F(Games, AnEngineWithoutAWordIsNoEmptyWorld) {
  const auto engine = games.StartEngine();
  ASSERT_TRUE(Detect());
  ASSERT_TRUE(WaitForCreatures(GameType::C3));
  engine->SetFault("close");
  // The failed reading has to end the connection. An empty list would look like a world where
  // nobody lives.
  manager->RefreshCreatures(GameType::C3);
  EXPECT_TRUE(loop.RunUntil([&] { return !manager->IsConnected(GameType::C3); }));
}

TEST_F(Games, ASilentOneHoldsNobodyUp) {
  const auto engine = games.StartEngine();
  const auto c2 = games.StartBridge(2, 20102);
  engine->SetFault("silent outs wnam");
  c2->SetFault("silent");
  ASSERT_TRUE(Detect());
  manager->ConnectAsync(GameType::C2);
  const auto spent = Measure([&] {
    EXPECT_TRUE(manager->IsConnected(GameType::C3));
    EXPECT_EQ(manager->Execute(GameType::C3, "outs gnam").reply, "Docking Station");
    FindDefaultGeneticsFolder(GameType::C2);
    // Destruction is part of what is measured, because it must not wait for the Creatures 2
    // connection that is still unanswered.
    manager.reset();
  });
  EXPECT_LT(spent, 2s);  // each silence lasts longer
}

TEST_F(Games, WorldsOfTheOlderGamesAreReadWhole) {
  const auto c1 = games.StartBridge(1, 20101);
  const auto c2 = games.StartBridge(2, 20102);
  ASSERT_TRUE(Connect(GameType::C1));
  ASSERT_TRUE(Connect(GameType::C2));
  for (const GameType game : {GameType::C1, GameType::C2}) {
    const ScriptRunner run = manager->GetScriptRunner(game);
    C1C2World world;
    std::string error;
    // Both readers have the same signature, so the choice between them is made in the call.
    ASSERT_TRUE((game == GameType::C1 ? ReadC1World : ReadC2World)(run, world, error)) << error;
    ASSERT_EQ(world.creatures.size(), 4u);
    EXPECT_EQ(world.creatures[2].name, "Renée | Thyme");
    EXPECT_EQ(world.creatures[2].x, 1600);
    ASSERT_EQ(world.eggs.size(), 2u);
    EXPECT_EQ(CheckEggPending(run, game, world.eggs[0].moniker, error), EggStatus::Pending);
    EXPECT_EQ(CheckEggPending(run, game, "1ABC", error), EggStatus::NotPending);
  }
}

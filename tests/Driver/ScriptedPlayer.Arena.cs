using cspb;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using Game.Data;
using LocalServer;
using UI;

namespace Testing;

sealed partial class ScriptedPlayer
{
    /// <summary>Fights against an army in the arena. The server refuses the result, since there was no challenge.</summary>
    public bool FightInArena(ArenaArmy army)
    {
        CloseWindows();
        var rival = new ArenaChallenger
        {
            head = new() { name = "Rival" },
            pos = [.. army.Cells],
            heros = army.Heroes,
            cityLevel = army.Castle,
        };
        return FightAgainst(new(rival, 0));
    }

    /// <summary>Challenges the first of the three opponents on offer, once a day.</summary>
    void TryArena()
    {
        const int maxFights = 1;
        if (!Me.IsOpen("Unlock_Arena") || Me.Arena.FreeFightsUsed >= maxFights) return;

        CloseWindows();
        Send(new ArenaRefreshChallengerReq());
        var arena = ArenaGameData.I;
        var rival = new ArenaPlayerBattleInfo(arena.ChallengerList[0], 0);
        Send(new ArenaChallengeReq { targetId = rival.id });
        FightAgainst(rival);
    }

    bool FightAgainst(ArenaPlayerBattleInfo rival)
    {
        ArenaGameData.I.ChallengerBattleInfo = rival;
        ArenaGameData.I.ActiveArenaActor();
        WndMgr.Show<UIArenaBattle>(new ArenaBattleData());
        game.Within(10, () => game.IsShown("Battle/Confirm"));
        game.Seconds(.5f);
        game.Click("Battle/Confirm");
        game.Within(10, () => Battle.IsFighting);
        game.Within(UIArenaBattle.MaxBattleOverTime + 5, () => !Battle.IsFighting);
        bool won = SceneBattleManager.IsWin;

        game.Within(10, () => game.IsShown("Root/Continue"));
        game.Click("Touch");
        game.Seconds(.5f);
        CloseWindows();
        return won;
    }
}

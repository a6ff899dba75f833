using cspb;
using DeepUI;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using LocalServer;
using UI;
using MainData = Game.Data.GameData;

namespace Testing;

sealed partial class ScriptedPlayer
{
    /// <summary>Fights against an army in the arena, without the server's knowledge.</summary>
    public bool FightInArena(ArenaArmy army)
    {
        var arena = MainData.I.ArenaData;
        var rival = new ArenaChallenger { head = new() { name = "Rival" }, pos = [.. army.Cells], heros = army.Heroes, cityLevel = army.Castle };
        arena.ChallengerBattleInfo = new(rival, 0);

        CloseWindows();
        arena.ActiveArenaActor();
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

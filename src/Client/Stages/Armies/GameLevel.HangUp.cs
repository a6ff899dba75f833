using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

// A series of automatic fights. Each leads to the next without the player, and at the end he reads what all of them have brought.
public sealed partial class GameLevel
{
    /// <summary>Fights follow each other by themselves.</summary>
    public bool IsAutoHangUpBattle { get; set; }

    /// <summary>The stage at which the series began; 0 without one.</summary>
    public int StartHangUpBattleLevel { get; set; }

    /// <summary>The fights of the series that are over.</summary>
    public int ContinuousCountHangUpBattle { get; set; }

    /// <summary>Starts a series at the present stage. The loot of the running fight counts for it, too.</summary>
    public void BeginHangUpRun()
    {
        StartHangUpBattleLevel = LevelGameData.I.CurrGameLevel;
        CurrencyGameData.I.BeginSeries();
    }

    /// <summary>Forgets where the series began, and what it has earned.</summary>
    public void ResetHangUpRun()
    {
        StartHangUpBattleLevel = 0;
        ContinuousCountHangUpBattle = 0;
        CurrencyGameData.I.ForgetSeries();
    }
}

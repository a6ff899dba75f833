using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

// A series of automatic fights, which follow each other without any input.
public sealed partial class GameLevel
{
    /// <summary>Whether each fight is automatically followed by the next.</summary>
    public bool IsAutoHangUpBattle { get; set; }

    /// <summary>The stage at which the series began; 0 without one.</summary>
    public int StartHangUpBattleLevel { get; set; }

    /// <summary>Number of automatic fights in the series that are over.</summary>
    public int ContinuousCountHangUpBattle { get; set; }

    /// <summary>Starts a series at the current stage. It includes the gold and experience of the fight that is in progress.</summary>
    public void BeginHangUpRun()
    {
        StartHangUpBattleLevel = LevelGameData.I.CurrGameLevel;
        CurrencyGameData.I.BeginSeries();
    }

    /// <summary>Resets the series and its gold and experience.</summary>
    public void ResetHangUpRun()
    {
        StartHangUpBattleLevel = 0;
        ContinuousCountHangUpBattle = 0;
        CurrencyGameData.I.ResetSeries();
    }
}

namespace Dizi.UI;

/// <summary>How a level fight has ended, for its result window.</summary>
public sealed class UISettlementData : UIData
{
    public bool isWin;

    /// <summary>One sentence from the fight itself; empty if there is nothing to say.</summary>
    public string story = "";

    /// <summary>The level that was fought.</summary>
    public int curLv;

    /// <summary>The loot of the fallen enemies.</summary>
    public int killedGold, killedExp;

    /// <summary>What today's lost fights had paid before this one.</summary>
    public long totalFailedGold, totalFailedExp;

    /// <summary>What the player had of an event's tokens when the fight ended; the server adds those of the fight.</summary>
    public long tokensBefore;

    /// <summary>The fight was one of a series that runs by itself.</summary>
    public bool isChangeHangUpState;
}

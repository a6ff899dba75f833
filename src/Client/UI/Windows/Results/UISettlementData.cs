namespace Dizi.UI;

/// <summary>Outcome of a level's fight, for the result window.</summary>
public sealed class UISettlementData : UIData
{
    public bool isWin;

    /// <summary>A sentence about the fight; empty if there is none.</summary>
    public string story = "";

    /// <summary>The level that was fought.</summary>
    public int curLv;

    /// <summary>Loot from the defeated enemies.</summary>
    public int killedGold, killedExp;

    /// <summary>Total paid for today's lost fights before this one.</summary>
    public long totalFailedGold, totalFailedExp;

    /// <summary>The player's event tokens at the end of the fight, before the server has added those from the fight.</summary>
    public long tokensBefore;

    /// <summary>Whether the fight was part of an automatic series.</summary>
    public bool isChangeHangUpState;
}

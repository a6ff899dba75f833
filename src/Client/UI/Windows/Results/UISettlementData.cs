namespace Dizi.UI;

/// <summary>Outcome of a level's fight, for the result window.</summary>
public sealed class UISettlementData : UIData
{
    public bool isWin;

    /// <summary>A sentence or two about the fight. May be empty.</summary>
    public string story = "";

    /// <summary>The stage that was fought or, for a special level, the one that the player has reached.</summary>
    public int curLv;

    /// <summary>Loot from the defeated enemies.</summary>
    public int killedGold, killedExp;

    /// <summary>Total paid for today's lost fights before this one.</summary>
    public long totalFailedGold, totalFailedExp;

    /// <summary>The player's event tokens at the end of the fight, before the server has added those from the fight.</summary>
    public long tokensBefore;

    /// <summary>Whether the fight was still automatic at its end, or followed automatic ones in the same series.</summary>
    public bool isChangeHangUpState;
}

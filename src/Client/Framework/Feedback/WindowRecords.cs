namespace UI;

/// <summary>Opens the ranking.</summary>
public sealed class UIRankingData : PopupData
{
    public RankType rankType;
    public long rankTypeId;
    public bool allianceFlag;
}

/// <summary>One cell of the grid in which an alliance chooses its flag and language.</summary>
public sealed class FlagPopData
{
    public CNationFlag? flagCfg;

    /// <summary>The player has picked it.</summary>
    public bool isSelect;

    /// <summary>The cell is the alliance's present language.</summary>
    public bool isOnw;
}

/// <summary>Opens the offer of stamina, with the item that gives it.</summary>
public sealed class UIPowerItemData : PopupData
{
    public CItem? item;
}

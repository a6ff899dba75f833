namespace UI;

/// <summary>Opens the ranking.</summary>
public sealed class UIRankingData : PopupData
{
    public RankType rankType;
    public long rankTypeId;
    public bool allianceFlag;
}

/// <summary>Opens the offer of stamina, with the item that gives it.</summary>
public sealed class UIPowerItemData : PopupData
{
    public CItem? item;
}

/// <summary>Opens the window that makes an item from its pieces.</summary>
public sealed class UIComposeItemPopData : UIData
{
    public CItem? Item;
    public int needNum;
}

namespace Dizi.Game.Data;

/// <summary>All merge levels of one kind of soldier.</summary>
public sealed class SameSoldier(CArmy first)
{
    public CArmy cfg => first;
    public int armyType => first.ArmyType;
    public int type => first.Type;
    public string icon => first.Icon;
    public int quality => first.Rarity;
    public string name => first.Name;

    /// <summary>A card for each level, by army id.</summary>
    public Dictionary<int, Solider> soliderSameTypeDic { get; } = [];

    /// <summary>Whether the player has had a soldier of this kind since the login.</summary>
    public bool isOwn { get; set; }

    /// <summary>Text that explains how to get the first card.</summary>
    public string HowToGet => LevelGameData.I.CurrGameLevel < first.RndStage
        ? LocalizationMgr.Format(first.LockDesc, first.RndStage)
        : LocalizationMgr.Get(first.UnlockDesc);
}

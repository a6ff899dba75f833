namespace Dizi.Game.Data;

/// <summary>One card: a soldier of some merge level, or a hero.</summary>
public class Solider
{
    public Solider(long id) : this(id, HeroGameData.SeverArmyId2ArmyId(id)) { }

    protected Solider(long id, int armyId)
    {
        this.id = id;
        this.armyId = armyId;
        cfg = CH<CArmy>.I(armyId);
        if (cfg is null) D.Error($"初始化Army单位配置未找到 id={id}, armyId={armyId}");
    }

    /// <summary>The army id, or a hero's own.</summary>
    public long id { get; }

    public int armyId { get; }
    public CArmy? cfg { get; }
    public int type => cfg?.ArmyType ?? 0;
    public int level => cfg?.Quality ?? 0;
    public bool isOwn { get; set; }
}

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

    /// <summary>The player has met a card of this kind.</summary>
    public bool isOwn { get; set; }

    /// <summary>How the player comes by the first card.</summary>
    public string HowToGet => LevelGameData.I.CurrGameLevel < first.RndStage
        ? LocalizationMgr.Format(first.LockDesc, first.RndStage)
        : LocalizationMgr.Get(first.UnlockDesc);
}

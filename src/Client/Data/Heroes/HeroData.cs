namespace Game.Data;

/// <summary>One hero. Those that the player owns are updated in place by <see cref="HeroGameData"/>.</summary>
public sealed partial class HeroData : IComparer<HeroData>
{
    /// <summary>The level whose <see cref="HeroAttribute"/> also applies to all higher levels.</summary>
    public const int MaxAttributeLevel = 50;

    /// <summary>Number of parts on which a hero can wear equipment. Parts are numbered from 1.</summary>
    public const int Parts = 3;

    HeroStatus status;
    HeroData? single;

    public HeroData(long heroId, int modelId, int star, int level, long exp, int starStep, HeroStatus status)
    {
        HeroId = heroId;
        ModelId = modelId;
        Star = star;
        Level = level;
        Exp = exp;
        StarStep = starStep;
        this.status = status;
        HeroCfg = CH<CR8Hero>.I(modelId);
    }

    public HeroData(cspb.HeroData record) => UpdateHeroData(record, sendPowerEvent: false);

    /// <summary>Creates an opponent's hero, whose power is stored in <see cref="LevelPower"/>.</summary>
    public HeroData(DefenseCampHeroInfo info, long heroId) : this(
        heroId, info.CfgID, star: 0, info.Level, exp: 0, starStep: 0, HeroStatusIdle)
    {
        Attack = info.atk;
        Defense = info.def;
        Hp = info.hp;
        LevelPower = info.power;
        AwakeLv = 1;
    }

    public long HeroId { get; set; }

    /// <summary>The id of <see cref="HeroCfg"/>. It changes with each new star, but not when the hero awakens.</summary>
    public int ModelId { get; private set; }

    /// <summary>Null only for a row that this client's tables lack.</summary>
    public CR8Hero? HeroCfg { get; private set; }

    /// <summary>In the player's language.</summary>
    public string Name => LocalizationMgr.Get(HeroCfg?.Name ?? "");

    /// <summary>The stars on the older growth screens; always 0 for the player's own heroes. See <see cref="StarLv"/>.</summary>
    public int Star { get; set; }

    public int StarStep { get; set; }
    public int AwakeLv { get; set; }
    public int Level { get; set; }
    public long Exp { get; set; }

    public bool Locked { get; set; }
    public List<long> HeroIDs { get; } = [];
    public long Attack { get; set; }
    public long Defense { get; set; }
    public long Hp { get; set; }
    public long SoldierLimit { get; set; }
    public long Power { get; set; }

    /// <summary>The power in the stages.</summary>
    public long LevelPower { get; set; }

    /// <summary>For a bound symbiont, the id of its partner; otherwise 0.</summary>
    public long SymbiontMajor { get; set; }

    /// <summary>For a symbiont's partner, the id of the symbiont; otherwise 0.</summary>
    public long SymbiontMinor { get; set; }

    /// <summary>The item worn on each part; 0 or less is none.</summary>
    public List<int> Equips { get; private set; } = [];

    /// <summary>The hero as of the last <see cref="SaveSnapshot"/>, for windows that show the difference. Null if there was none.</summary>
    public HeroData? Before { get; private set; }

    /// <summary>If the hero is in a line-up, this contains the line-up's <see cref="LineupState"/>.</summary>
    public HeroStatus IsBattle
    {
        get => status;
        set
        {
            status = value;
            if (SkillId != 0) EventMgr.FireEvent(TEventType.RefreshHeroSkill, this, IsBusy);
        }
    }

    public int ArmyId => HeroCfg?.ArmyId ?? 0;
    public int Quality => HeroCfg?.HeroType ?? 0;
    public bool IsSymbiont => HeroCfg?.SoldiersSymbiosis == 1;
    public int StarLv => HeroCfg?.StarRating + AwakeLv ?? 0;
    public int MaxStarLv => HeroCfg == null ? 1 : TableSet.Current.MaxStar(HeroCfg);
    public int MaxAwakeLv => TableSet.MaxAwakeLevel;
    public int MaxLevel => CH<CR8HeroEvolution>.I(HeroCfg?.StarRating ?? 0)?.Limited ?? 0;
    public CR8HeroExp? HeroExp => HeroCfg == null ? null : Cfg.C.CR8HeroExp.GetHeroExp(HeroCfg.HeroExpId, Level);

    public CR8HeroAttribute? HeroAttribute => HeroCfg == null
        ? null
        : Cfg.C.CR8HeroAttribute.GetHeroAttributeList(HeroCfg.HeroAttributeId, Math.Min(Level, MaxAttributeLevel), HeroCfg.HeroType);

    /// <summary>Experience available for the hero's next levels: their own, and what the player has for all heroes.</summary>
    public long UsableExp => Exp + PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_HeroExp);

    /// <summary>Whether the hero has all stars and awakening levels. Always false for symbionts, which use their partner's.</summary>
    public bool HasMaxStars => !IsSymbiont && (isOpenAwake() ? AwakeLv >= MaxAwakeLv : HeroCfg?.StarRating >= MaxStarLv);

    /// <summary>Whether the player has a better piece for one of the parts, or any for an empty one.</summary>
    public bool HasBetterEquipment => Enumerable.Range(1, Parts).Any(IsHaveBetterEquipByPart);

    bool IsBusy => status != HeroStatusIdle;
    List<CValTypId_isi> LevelUpCost => CH<CR8HeroLv>.I(Level)?.UpGradeCost ?? [];

    static Escort Escort => new(
        TableSet.Current.MergeLevelAt(LSkill.I.GetMainCityLevel()), kind => LEvolution.I.GetEvolutionData(kind).CurPower,
        PlayerGameData.I.PropData.GetPropValue(Escort.LooksProperty, isReal: true));

    /// <param name="sendPowerEvent">Whether to raise an event with the hero's id and their old power, if the power has changed.</param>
    public void UpdateHeroData(cspb.HeroData record, bool sendPowerEvent)
    {
        long oldPower = Power;
        HeroId = record.heroId;
        ModelId = record.cfgId;
        HeroCfg = CH<CR8Hero>.I(record.cfgId);
        Locked = record.Lock;
        status = record.status;

        Level = record.level;
        Exp = record.exp;
        Star = 0;
        StarStep = record.steps;
        AwakeLv = record.awake;

        Attack = record.attack;
        Defense = record.defense;
        Hp = record.hp;
        SoldierLimit = record.soldierLimit;
        Power = record.power;
        LevelPower = record.advPower;

        SymbiontMajor = record.SymbiontMajor;
        SymbiontMinor = record.SymbiontMinor;
        Equips = [.. record.equips];

        if (sendPowerEvent && Power != oldPower)
            EventMgr.FireEvent(Power > oldPower ? TEventType.HeroPowerUp : TEventType.HeroPowerDown, HeroId, oldPower);
    }

    /// <summary>Whether one of the two is the symbiont of the other.</summary>
    public bool IsPartnerOf(HeroData other) => other.HeroId > 0 && (other.HeroId == SymbiontMajor || other.HeroId == SymbiontMinor);

    /// <summary>Assets that the player gets back for resetting the hero's level.</summary>
    public List<TypIDVal> LevelRefund() =>
        TableSet.Current.LevelRefund(Level, giftLevel: 1).ConvertAll(cell => new TypIDVal { typ = cell.Typ, ID = cell.Id, val = cell.Val });

    public bool IsLevelMax() => Level >= MaxLevel;

    /// <summary>Whether the next level is a rebirth, which has a second cost.</summary>
    public bool IsCanReborn() => LevelUpCost.Count > 1;

    public bool isOpenAwake() => HeroCfg?.StarRating >= TableSet.TopStarRating;

    public bool MaxStar(out int maxStar)
    {
        maxStar = HeroCfg?.StarStageCost.Count ?? 0;
        return Star >= maxStar;
    }

    public int GetEquipIdByPart(int partId) => Equips.ElementAtOrDefault(partId - 1);

    public int GetActiveSuitNum(int suitId) => Equips.Count(id => id > 0 && CH<CR8HeroEquip>.I(id)?.SuitId == suitId);

    public bool IsHaveBetterEquipByPart(int partId)
    {
        int worn = GetEquipIdByPart(partId);
        var pieces = HeroGameData.I.GetCanWearEquipListByPartId(partId);
        return pieces.Exists(item => worn <= 0 || PowerOf(item.ConfigID) > PowerOf(worn));

        static int PowerOf(int itemId) => CH<CR8HeroEquip>.I(itemId)?.Power.ElementAtOrDefault(1) ?? 0;
    }

    /// <summary>The same hero at level 1, without awakening.</summary>
    public HeroData SingleData()
    {
        if (single?.ModelId != ModelId)
            single = new(HeroId, ModelId, star: 0, level: 1, exp: 0, starStep: 0, HeroStatusIdle);
        return single;
    }

    /// <summary>The hero's values at another level, including their stars and equipment.</summary>
    public HeroAttributes FiguresAt(int level) =>
        HeroCfg == null ? default : TableSet.Current.AttributesOf(HeroCfg, level, AwakeLv, Equips);

    /// <summary>Change in power from replacing the equipment on a part. A piece of 0 removes it.</summary>
    public long PowerGainFrom(int partId, int pieceId)
    {
        if (HeroCfg == null) return 0;

        var changed = Equips.Select((worn, index) => index == partId - 1 ? pieceId : worn);
        return TableSet.Current.AttributesOf(HeroCfg, Level, AwakeLv, changed).Power - FiguresAt(Level).Power;
    }

    /// <summary>The power that the hero would have at another level, by source.</summary>
    public HeroPower PowerAt(int level) => HeroCfg == null ? default : TableSet.Current.PowerOf(HeroCfg, FiguresAt(level), Escort);

    public static string GetHeroNameColorStr(int quality) => quality switch
    {
        1 => "66dd5a",
        2 => "53bdf4",
        3 => "c687e5",
        4 => "ff9c53",
        5 => "ff5353",
        6 => "ffda77",
        _ => "FFFFFF",
    };

    /// <summary>Idle heroes first, then rising quality, level and row id.</summary>
    public int Compare(HeroData? x, HeroData? y) =>
        (x?.IsBusy, x?.Quality, x?.Level, x?.ModelId).CompareTo((y?.IsBusy, y?.Quality, y?.Level, y?.ModelId));

    internal void SaveSnapshot()
    {
        Before = null;
        Before = (HeroData)MemberwiseClone();
    }
}

namespace Game.Data;

public sealed partial class HeroGameData
{
    const string AltarKey = "Hero_SymbiosisAltar";

    static bool hasEnteredAltar;

    alterData altar = new();

    /// <summary>A copy that shares the lists.</summary>
    public alterData AlterData => altar;

    /// <summary>Whether the altar is open. Stays open while a hero is in it.</summary>
    public static bool IsAltarOpen => MenuOepnUtils.CheckFuncOpenState(AltarKey) || I.altar.slotList.Exists(slot => slot.heroId > 0);

    public static string? AltarLockReason => IsAltarOpen ? null : MenuOepnUtils.GetLockReason(AltarKey);

    public List<long> GetLvTop5HeroIdList() => altar.lvTop5List;

    /// <summary>Hides the red dot until the program is restarted.</summary>
    public void MarkEnteredAlter() => hasEnteredAltar = true;

    /// <summary>Whether one of the player's heroes could use a free slot. Always false after <see cref="MarkEnteredAlter"/>.</summary>
    public bool CheckShowAltarRedPoint() => CanGoToAltar(heroes.Values);

    /// <summary>Whether one of the candidates could use a free slot. Always false after <see cref="MarkEnteredAlter"/>.</summary>
    bool CanGoToAltar(IEnumerable<HeroData> candidates)
    {
        if (hasEnteredAltar || !IsAltarOpen) return false;

        bool hasFreeSlot = altar.slotList.Take(altar.Places).Any(slot => slot.heroId <= 0 && slot.cdEndTime < GameTime.Time / 1000);
        return hasFreeSlot && candidates.Any(CanEnterAltar);

        bool CanEnterAltar(HeroData hero) =>
            !hero.IsSymbiont
            && !altar.lvTop5List.Contains(hero.HeroId)
            && !altar.Holds(hero.HeroId);
    }

    void InitAltarMessages()
    {
        MessageMgr.RegisterMsg<HeroAltarInfoAck>(this, OnAltar);
        MessageMgr.RegisterMsg<HeroAltarInfoNtf>(this, OnAltarChanged);
        MessageMgr.RegisterMsg<HeroAltarBuySlotAck>(this, OnSlotBought);
        MessageMgr.RegisterMsg<HeroAltarAddHeroAck>(this, OnPlacedInAltar);
        MessageMgr.RegisterMsg<HeroAltarRemoveHeroAck>(this, OnRemovedFromAltar);
        MessageMgr.RegisterMsg<HeroAltarClearCDAck>(this, OnSlotCleared);
        MessageMgr.RegisterMsg<HeroAltarUpgradeAck>(this, OnAltarLevel);
    }

    void OnAltar(HeroAltarInfoAck answer)
    {
        if (answer.data == null) return;

        altar = new();
        altar.Init(answer.data);
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarInfoNtf);
    }

    void OnAltarChanged(HeroAltarInfoNtf notice)
    {
        if (notice.data == null) return;

        altar.Init(notice.data);
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarInfoNtf);
    }

    void OnSlotBought(HeroAltarBuySlotAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        altar.slotList.Add(default);
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarBuySlot, altar.slotList.Count - 1);
    }

    void OnPlacedInAltar(HeroAltarAddHeroAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        long oldPower = HeroOrReport(answer.HeroID)?.Power ?? 0;
        UpdateHeroGameData(answer.heros);
        if (SetSlot(answer.Pos, new(answer.HeroID, cdEndTime: 0, answer.OriginLv)))
            EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarAddHeroAck, answer.HeroID, answer.Pos, answer.OriginLv, oldPower);
    }

    void OnRemovedFromAltar(HeroAltarRemoveHeroAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateHeroGameData(answer.heros);
        if (SetSlot(answer.Pos, new(heroId: 0, answer.Time, originLevel: 0)))
            EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarRemoveHeroAck, answer.HeroID, answer.Pos, answer.Time);
    }

    void OnSlotCleared(HeroAltarClearCDAck answer)
    {
        if (answer.err == ErrCodeSuccess && SetSlot(answer.Pos, default))
            EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarClearCdAck, answer.Pos);
    }

    void OnAltarLevel(HeroAltarUpgradeAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        altar.alterLv = answer.Level;
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarLevelUp);
    }

    bool SetSlot(int position, alterData.slotInfo slot)
    {
        bool exists = position >= 0 && position < altar.slotList.Count;
        if (exists)
            altar.slotList[position] = slot;
        else
            Unknown.Report("altar slot", position);
        return exists;
    }

    public struct alterData()
    {
        /// <summary>How many of the best heroes outside the altar determine its level until it is unsealed.</summary>
        public const int Leaders = 5;

        /// <summary>Whether the altar is unsealed and has its further slots.</summary>
        public bool secondType;

        public int alterLv;
        public List<slotInfo> slotList = [];

        /// <summary>Always five ids; 0 where there is no hero.</summary>
        public List<long> lvTop5List = [.. new long[Leaders]];

        /// <summary>How many slots the player can have.</summary>
        public readonly int Places => (int)MetaConfig.Altar_Num_Max + (secondType ? (int)MetaConfig.Altar_Second_Num : 0);

        /// <summary>Stores the altar's state. Data without slots leaves the slots as they are.</summary>
        public void Init(HeroAltarData data)
        {
            secondType = data.SecondType;
            alterLv = data.Level;
            lvTop5List = [.. data.StageHeros.Concat(new long[Leaders]).Take(Leaders)];
            if (data.List.Count > 0)
                slotList = data.List.ConvertAll(slot => new slotInfo(slot.HeroID, slot.Time, slot.OriginLv));
        }

        public readonly bool Holds(long heroId) => heroId > 0 && slotList.Exists(slot => slot.heroId == heroId);

        /// <param name="cdEndTime">In seconds of server time.</param>
        /// <param name="originLevel">The hero's own level, which they get back on leaving.</param>
        public record struct slotInfo(long heroId, long cdEndTime, int originLevel);
    }
}

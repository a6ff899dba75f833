namespace Game.Data;

// Answers are applied here, whether or not the window that sent the request is still open.
public sealed partial class HeroGameData
{
    void InitNetMessage()
    {
        MessageMgr.RegisterMsg<GetHeroListAck>(this, OnHeroList);
        MessageMgr.RegisterMsg<HeroLvlUpAck>(this, OnLevelUp);
        MessageMgr.RegisterMsg<HeroRevertAck>(this, OnRevert);
        MessageMgr.RegisterMsg<HeroStepsUpgradeAck>(this, OnStarUp);
        MessageMgr.RegisterMsg<HeroStepsQuickUpgradeAck>(this, OnQuickStarUp);
        MessageMgr.RegisterMsg<HeroLockAck>(this, OnLock);
        MessageMgr.RegisterMsg<HeroBuyCellAck>(this, OnCellsBought);
        MessageMgr.RegisterMsg<HeroSymbiontAck>(this, answer => OnSymbiosis(answer.err, answer.preview, answer.hero));
        MessageMgr.RegisterMsg<HeroUnSymbiontAck>(this, answer => OnSymbiosis(answer.err, answer.preview, answer.hero));
        MessageMgr.RegisterMsg<HeroEquipWearAck>(this, answer => OnEquipment(answer.err, answer.hero));
        MessageMgr.RegisterMsg<HeroEquipUnWearAck>(this, answer => OnEquipment(answer.err, answer.hero));
        MessageMgr.RegisterMsg<HeroEquipWearQuicklyAck>(this, answer => OnEquipment(answer.err, answer.hero));
        MessageMgr.RegisterMsg<HeroLotteryAck>(this, OnDrawn);
        MessageMgr.RegisterMsg<HeroLotteryChooseAck>(this, OnChosen);
        MessageMgr.RegisterMsg<LotteryNtf>(this, OnFreeDraws);
        MessageMgr.RegisterMsg<ReleaseHeroSkillAck>(this, OnSkillUsed);
        InitAltarMessages();
    }

    void OnHeroList(GetHeroListAck answer)
    {
        InitHeroGameData(answer.heroes, answer.capacity, answer.buyCellTimes);
        LineUpGameData.I.RefashHeroData(broadcast: true);
        if (answer.seniorLottery != null)
            UpdateDraws(answer.normalLottery, answer.seniorLottery, answer.LeftScore, answer.NextStarTimes);
    }

    /// <summary>Also called after each list of heroes, for skills used earlier.</summary>
    void OnSkillUsed(ReleaseHeroSkillAck answer)
    {
        if (answer.err == ErrCodeSuccess)
            UpdateHeroSkillTime(answer.heroId, answer.skillId, answer.lastReleaseTime);
    }

    void OnDrawn(HeroLotteryAck answer)
    {
        if (answer.err == ErrCodeSuccess)
            UpdateDraws(answer.normalLottery, answer.seniorLottery, answer.LeftScore, answer.NextStarTimes);
    }

    void OnChosen(HeroLotteryChooseAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        LPlayer.I.HeroLeftSocre = answer.LeftScore;
        EventMgr.FireEvent(TEventType.OnHeroLotteryAck);
    }

    void OnFreeDraws(LotteryNtf notice)
    {
        LPlayer.I.LotteryNormal = notice.normal ?? new();
        EventMgr.FireEvent(TEventType.OnHeroLotteryAck);
    }

    static void UpdateDraws(Lottery? normal, Lottery? advanced, int luck, int drawsToGuarantee)
    {
        var player = LPlayer.I;
        player.LotteryNormal = normal ?? new();
        player.LotteryAdvance = advanced ?? new();
        player.HeroLeftSocre = luck;
        player.NextStarTimes = drawsToGuarantee;
        EventMgr.FireEvent(TEventType.OnHeroLotteryAck);
    }

    void OnLevelUp(HeroLvlUpAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && !answer.preview) Grow(answer.hero, answer.symbiontHero);
    }

    void OnStarUp(HeroStepsUpgradeAck answer)
    {
        if (answer.err != ErrCodeSuccess || answer.preview) return;

        ConsumeHeroes(answer.consumeHeroes);
        Grow(answer.hero, answer.symbiontHero);
    }

    void OnQuickStarUp(HeroStepsQuickUpgradeAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateHeroGameData(answer.heros);
        ConsumeHeroes(answer.IDs);
        answer.revert.AddRange(answer.heros.Select(hero => new TypIDVal { typ = AssetType.HeroReward, ID = hero.cfgId, val = 1 }));
        var risen = answer.heros.Select(hero => GetHeroById(hero.heroId)).OfType<HeroData>().ToList();
        EventMgr.FireEvent(TEventType.OnUIHeroOneKeyUpStar, answer.revert, risen);
    }

    void OnRevert(HeroRevertAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || answer.hero is not { } record) return;

        var hero = HeroOrReport(record.heroId);
        int oldLevel = hero?.Level ?? record.level;
        long oldPower = hero?.Power ?? record.power;
        hero?.SaveSnapshot();
        UpdateHero(record, sendPowerEvent: true);
        EventMgr.FireEvent(TEventType.OnUIHeroLvBack, record.heroId, oldLevel, oldPower);
    }

    void OnLock(HeroLockAck answer)
    {
        foreach (long id in answer.IDs) HeroOrReport(id)?.Locked = answer.@lock;
    }

    void OnCellsBought(HeroBuyCellAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        CurHeroBagCapacity = answer.capacity;
        HeroCellBuyTimes++;
        EventMgr.FireEvent(TEventType.HeroBuyCellFinish);
    }

    /// <summary>The answer only contains the symbiont. The partner's side of the bond is updated accordingly.</summary>
    void OnSymbiosis(ErrCode err, bool preview, cspb.HeroData? symbiont)
    {
        if (err != ErrCodeSuccess || preview || symbiont == null) return;

        var hero = HeroOrReport(symbiont.heroId);
        hero?.SaveSnapshot();
        GetHeroById(hero?.SymbiontMajor ?? 0)?.SymbiontMinor = 0;
        if (symbiont.SymbiontMajor > 0) HeroOrReport(symbiont.SymbiontMajor)?.SymbiontMinor = symbiont.heroId;
        UpdateHero(symbiont, sendPowerEvent: false);
    }

    void OnEquipment(ErrCode err, cspb.HeroData? record)
    {
        if (err != ErrCodeSuccess) return;

        List<int> changed = [];
        if (record != null)
        {
            var before = HeroOrReport(record.heroId)?.Equips ?? [];
            changed.AddRange(before.Select(IndexIfChanged));
            UpdateHero(record, sendPowerEvent: true);
        }

        EventMgr.FireEvent(TEventType.HeroEquipsRefresh, changed, record?.heroId ?? 0);

        int IndexIfChanged(int piece, int index) => piece == record.equips.ElementAtOrDefault(index) ? -1 : index;
    }

    void Grow(cspb.HeroData? record, cspb.HeroData? symbiont)
    {
        if (record != null) HeroOrReport(record.heroId)?.SaveSnapshot();
        UpdateHero(symbiont, sendPowerEvent: false);
        UpdateHero(record, sendPowerEvent: true);
    }

    void ConsumeHeroes(List<long> heroIds)
    {
        foreach (long id in heroIds)
        {
            if (HeroOrReport(id) != null) RemoveHero(id);
        }
    }

    /// <summary>Finds a hero that the server assumes the player owns. If they don't, reports it and returns null.</summary>
    HeroData? HeroOrReport(long heroId)
    {
        var hero = GetHeroById(heroId);
        if (hero == null) Unknown.Report("hero", heroId);
        return hero;
    }
}

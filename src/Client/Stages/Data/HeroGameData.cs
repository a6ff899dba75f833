namespace Dizi.Game.Data;

/// <summary>The catalogue of soldiers with what the player has met of it, and the draws.</summary>
public sealed class HeroGameData : SessionIns<HeroGameData>
{
    const int LastReservedArmyId = 5;
    const int CollectedType = 1;
    const int KindsInRow = 4;

    /// <summary>Seconds after which the player can draw again though the last draw has no answer yet.</summary>
    const float LongestWait = 1;

    readonly OrderedDictionary<int, SameSoldier> kinds = [];
    float askedAt = float.MinValue;

    /// <summary>The draws paid for so far, in ordinary ones: a dear pool counts several times.</summary>
    public int GoldNumCha { get; set; }

    public int LuckyValue { get; set; }

    /// <summary>The offer of a lucky draw from which nothing has been taken yet.</summary>
    public List<TypIDVal> LuckRewards { get; set; } = [];

    /// <summary>The last draw brought a kind that the player hadn't met, or a level above all that he has had.</summary>
    public bool HasDrawnNews { get; private set; }

    public int MaxGoldCostCount => TableSet.Current.All<CArmyDrawCost>().Count;

    /// <summary>The army row behind an id of the player's formation; 0 for none.</summary>
    public static int SeverArmyId2ArmyId(long svrArmyId) => TBaseArmyFormation.SeverArmyId2ArmyId(svrArmyId, PlayerArmyData.SelfPlayer);

    /// <summary>Builds the catalogue anew, with nothing owned.</summary>
    public void InitHeroData()
    {
        kinds.Clear();
        foreach (var row in TableSet.Current.All<CArmy>().Where(row => row.Id > LastReservedArmyId))
        {
            kinds.TryAdd(row.ArmyType, new SameSoldier(row));
            kinds[row.ArmyType].soliderSameTypeDic[row.Id] = new Solider(row.Id);
        }

        MessageMgr.RegisterMsg<RandomSoliderAck>(this, OnDrawn);
        MessageMgr.RegisterMsg<RandomSoliderGetLuckAck>(this, OnLuckTaken);
        MessageMgr.RegisterMsg<SoldierDrawsNtf>(this, OnDrawsTold);
    }

    /// <summary>Heroes are not marked here.</summary>
    public void UpdateSoliderOwner(long id, bool isOwn)
    {
        if (id is 0 or > ArmyConfig.MaxArmyId) return;

        var kind = kinds.GetValueOrDefault(CH<CArmy>.I((int)id)?.ArmyType ?? 0);
        if (kind is null || !kind.soliderSameTypeDic.TryGetValue((int)id, out var card))
        {
            D.Warning($"ArmyConfig种配置了一个不存在的Id {id}");
            return;
        }

        card.isOwn = isOwn;
        kind.isOwn = true;
    }

    public int GetCurrDrawCost(int cfgID) => TableSet.Current.Get<CArmyDrawMode>(cfgID).Cost * TableSet.Current.DrawPrice(GoldNumCha);

    /// <summary>The next draw is free, and offers a choice.</summary>
    public bool IsLuckyTime() => LuckRewards is not [] || LuckyValue >= TableSet.Current.FullLuck;

    /// <summary>Draws a soldier. Ignored while the answer to the last draw is awaited.</summary>
    public void RandomSoliderReq(int poolType)
    {
        if (Clock.RealTime < askedAt + LongestWait) return;

        if (!IsLuckyTime() && CurrencyGameData.I.ResGold < GetCurrDrawCost(poolType))
        {
            FloatTips.FloatKey("ERRCODE_assetcountcoin");
            return;
        }

        askedAt = Clock.RealTime;
        MessageMgr.Send(new RandomSoliderReq { id = poolType });
    }

    /// <summary>
    /// Lists the kinds of the collection in the order in which they appear, in rows of four whose last may end with nulls.
    /// </summary>
    public void SortSoldiersByFour(
        out List<SameSoldier?[]> hasSoldiers, out List<SameSoldier?[]> noneSoldiers, out int hasCount, out int allCount)
    {
        SameSoldier[] all = [.. kinds.Values.Where(kind => kind.type == CollectedType).OrderBy(kind => kind.cfg.RndStage)];
        hasSoldiers = InRows(all.Where(kind => kind.isOwn));
        noneSoldiers = InRows(all.Where(kind => !kind.isOwn));
        hasCount = all.Count(kind => kind.isOwn);
        allCount = all.Length;
    }

    static List<SameSoldier?[]> InRows(IEnumerable<SameSoldier> list) => [.. list.Chunk(KindsInRow).Select(WholeRow)];

    static SameSoldier?[] WholeRow(SameSoldier[] kinds) => [.. kinds, .. new SameSoldier?[KindsInRow - kinds.Length]];

    bool IsNews(CArmy army)
    {
        var met = kinds.Values.Where(kind => kind.isOwn).ToList();
        bool isNewKind = !met.Exists(kind => kind.armyType == army.ArmyType);
        if (isNewKind) return true;

        var owned = met.SelectMany(kind => kind.soliderSameTypeDic.Values).Where(card => card.isOwn);
        return owned.All(card => card.level < army.Quality);
    }

    void OnDrawn(RandomSoliderAck answer)
    {
        askedAt = float.MinValue;
        if (answer.err != ErrCodeSuccess) return;

        int luckBefore = LuckyValue;
        LuckyValue = answer.LuckVal;
        if (answer.soldiers is [var drawn])
        {
            GoldNumCha += TableSet.Current.Get<CArmyDrawMode>(answer.id).Cost;
            HasDrawnNews = IsNews(TableSet.Current.Get<CArmy>(drawn.ID));
            UpdateSoliderOwner(drawn.ID, isOwn: true);
        }
        else
        {
            LuckRewards = answer.soldiers;
        }

        EventMgr.FireEvent(TEventType.RandomSoliderAck, answer, luckBefore);
    }

    void OnDrawsTold(SoldierDrawsNtf notice)
    {
        askedAt = float.MinValue;
        GoldNumCha = notice.times;
        LuckyValue = notice.luck;
        LuckRewards = notice.offer;
        EventMgr.FireEvent(TEventType.SoldierDrawsTold);
    }

    void OnLuckTaken(RandomSoliderGetLuckAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        LuckRewards = [];
        UpdateSoliderOwner(answer.soldier.ID, isOwn: true);
        EventMgr.FireEvent(TEventType.RandomSoliderGetLuckAck, answer);
    }
}

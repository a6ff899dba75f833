namespace Dizi.Game.Data;

/// <summary>The catalogue of soldiers, with the ones that the player has had since the login, and the draws.</summary>
public sealed partial class HeroGameData : SessionIns<HeroGameData>
{
    const int LastReservedArmyId = 5;
    const int CollectedType = 1;
    const int KindsPerRow = 4;

    readonly OrderedDictionary<int, SameSoldier> kinds = [];

    /// <summary>Returns the army row id for an id in the player's formation; 0 for none.</summary>
    public static int SeverArmyId2ArmyId(long svrArmyId) => TBaseArmyFormation.SeverArmyId2ArmyId(svrArmyId, PlayerArmyData.SelfPlayer);

    /// <summary>Rebuilds the catalogue. At first, no soldier in it counts as one that the player has had.</summary>
    public void InitHeroData()
    {
        kinds.Clear();
        foreach (var row in TableSet.Current.All<CArmy>().Where(row => row.Id > LastReservedArmyId))
        {
            kinds.TryAdd(row.ArmyType, new SameSoldier(row));
            kinds[row.ArmyType].soliderSameTypeDic[row.Id] = new Solider(row.Id);
        }

        SubscribeToDraws();
    }

    /// <summary>Has no effect for heroes.</summary>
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

    /// <summary>
    /// Returns the kinds of soldiers in the collection, ordered by the stage from which they can be drawn. Each row has four; the last one
    /// may end with nulls.
    /// </summary>
    public void SortSoldiersByFour(
        out List<SameSoldier?[]> hasSoldiers, out List<SameSoldier?[]> noneSoldiers, out int hasCount, out int allCount)
    {
        SameSoldier[] all = [.. kinds.Values.Where(kind => kind.type == CollectedType).OrderBy(kind => kind.cfg.RndStage)];
        hasSoldiers = SplitIntoRows(all.Where(kind => kind.isOwn));
        noneSoldiers = SplitIntoRows(all.Where(kind => !kind.isOwn));
        hasCount = all.Count(kind => kind.isOwn);
        allCount = all.Length;
    }

    static List<SameSoldier?[]> SplitIntoRows(IEnumerable<SameSoldier> list) => [.. list.Chunk(KindsPerRow).Select(PadRow)];

    static SameSoldier?[] PadRow(SameSoldier[] kinds) => [.. kinds, .. new SameSoldier?[KindsPerRow - kinds.Length]];

    bool IsNewKindOrLevel(CArmy army)
    {
        var met = kinds.Values.Where(kind => kind.isOwn).ToList();
        bool isNewKind = !met.Exists(kind => kind.armyType == army.ArmyType);
        if (isNewKind) return true;

        var owned = met.SelectMany(kind => kind.soliderSameTypeDic.Values).Where(card => card.isOwn);
        return owned.All(card => card.level < army.Quality);
    }
}

namespace LocalServer;

/// <summary>The evolution of the four kinds of marching soldiers: point by point within a level, then on to the next level.</summary>
sealed class EvolutionFeature(TableSet tables, AssetFeature assets)
{
    const string UnlockKey = "City_Barrack";

    public SoldierUpgradeAck AddPoint(Player player, SoldierUpgradeReq request) => AddPoints(player, request.soldierType, times: 1);

    public SoldierUpgradesAck AddPoints(Player player, SoldierUpgradesReq request) =>
        AddPoints(player, request.soldierType, request.times);

    public SoldierEvoAck Evolve(Player player, SoldierEvoReq request)
    {
        if (CheckKind(player, request.soldierType).Fails(out var err)) return err;

        var kind = player.Evolutions.Of(request.soldierType);
        var row = tables.Evolution(kind.soldierType, kind.evoLv)!;
        if (tables.Evolution(kind.soldierType, kind.evoLv + 1) == null || tables.PointsInLevel(kind) < row.Exp)
            return ErrCodeConditionFailed;
        if (player.Progress.Era < row.UnlockLevel) return ErrCodeSoldierEraLimit;

        if (assets.TryPay(player, [.. row.UpgradeCost]).Fails(out var shortage)) return shortage;

        kind.evoLv++;
        Keep(player, kind);
        return new();
    }

    /// <summary>
    /// If the notice of an evolution was lost with the old connection, the client would keep offering it, and it would be refused each
    /// time.
    /// </summary>
    public void OnReconnected(Player player, Reconnected _)
    {
        foreach (var kind in player.Evolutions.All) Notify(player, kind);
    }

    static void Keep(Player player, EvoInfo kind)
    {
        player.Evolutions.Keep(kind);
        Notify(player, kind);
        player.Raise(new SoldiersEvolved());
    }

    static void Notify(Player player, EvoInfo kind) =>
        player.Send(new UpdateEvoInfoNtf { soldierType = kind.soldierType, soliderEvoLv = kind.evoLv, soldierExp = kind.exp });

    static ErrCode CheckKind(Player player, int soldierType)
    {
        if (!player.IsOpen(UnlockKey)) return ErrCodeConditionFailed;
        if (soldierType is < 1 or > Evolutions.KindCount) return ErrCodeWrongParam;
        return ErrCodeSuccess;
    }

    ErrCode AddPoints(Player player, int soldierType, int times)
    {
        if (CheckKind(player, soldierType).Fails(out var err)) return err;

        var kind = player.Evolutions.Of(soldierType);
        var row = tables.Evolution(soldierType, kind.evoLv)!;
        if (times < 1 || tables.PointsInLevel(kind) + times > row.Exp) return ErrCodeWrongParam;

        var cost = TableSet.EvolutionCost(row, tables.PointsInLevel(kind), times);
        if (assets.TryPay(player, [.. cost]).Fails(out var shortage)) return shortage;

        kind.exp += times;
        Keep(player, kind);
        return ErrCodeSuccess;
    }
}

/// <summary>A kind of soldier has become stronger.</summary>
sealed record SoldiersEvolved : PlayerEvent;

sealed class Evolutions
{
    public const int KindCount = 4;

    readonly Dictionary<int, EvoInfo> kinds = [];

    public List<EvoInfo> All => [.. Enumerable.Range(1, KindCount).Select(soldierType => Of(soldierType).Copy())];

    public EvoInfo Of(int soldierType) => kinds.GetValueOrDefault(soldierType) ?? new() { soldierType = soldierType, evoLv = 1 };

    public void Keep(EvoInfo kind) => kinds[kind.soldierType] = kind;
}

static class EvolutionSection
{
    extension(Player player)
    {
        public Evolutions Evolutions => player.Section<Evolutions>();
    }

    extension(TableSet tables)
    {
        public int PointsInLevel(EvoInfo kind) => tables.EvolutionPoints(kind.soldierType, kind.evoLv, kind.exp);

        /// <summary>Returns the strength that soldiers of this kind have gained; 0.1 stands for 10 %.</summary>
        public double EvolutionBonus(Player player, int soldierType)
        {
            var kind = player.Evolutions.Of(soldierType);
            return tables.EvolutionPower(soldierType, kind.evoLv, tables.PointsInLevel(kind));
        }
    }
}

using Cfg;

namespace LocalServer;

/// <summary>The player's amounts of currencies, items and other assets.</summary>
sealed class Assets : IPlayerInitialized
{
    const int StartingAssetsRow = 1001;

    readonly Dictionary<string, Dictionary<int, long>> amounts = [];

    /// <summary>
    /// When the wait for the next point of each regenerating asset began, in milliseconds. This is in the future while the regeneration is
    /// delayed. Full assets aren't listed.
    /// </summary>
    readonly Dictionary<int, long> lastGrowth = [];

    public long Gold => this[AssetType.Vm, CfgConst.GoldId];
    public long Diamonds => this[AssetType.Vm, CfgConst.DiamondId];
    public IEnumerable<(string Typ, int Id)> Kept => amounts.SelectMany(kind => kind.Value.Keys, (kind, id) => (kind.Key, id));

    /// <summary>Setting a value doesn't notify the client. Features change amounts through <see cref="AssetFeature"/>.</summary>
    public long this[string typ, int id]
    {
        get => amounts.GetValueOrDefault(typ)?.GetValueOrDefault(id) ?? 0;
        set
        {
            amounts.TryAdd(typ, []);
            amounts[typ][id] = value;
        }
    }

    public void Start(Player player)
    {
        var cells = player.Tables.Find<CR8Config>(StartingAssetsRow)?.Quintuple ?? [];
        foreach (var cell in cells) this[cell.Typ, cell.Id] = cell.Val;
    }

    /// <summary>Returns this object after adding what has regenerated since the last call.</summary>
    public Assets Regenerate(Player player)
    {
        foreach (var row in Growing(player))
        {
            // The player has never had this asset, or it was added to the game after the character was created.
            if (amounts.GetValueOrDefault(AssetType.Recover)?.ContainsKey(row.Id) != true)
                this[AssetType.Recover, row.Id] = row.MaxNaturalRecover;
            if (!lastGrowth.TryGetValue(row.Id, out long last)) continue;

            long steps = (player.NowMilliseconds - last) / GrowthIntervalOf(row);
            if (steps <= 0) continue;

            this[AssetType.Recover, row.Id] = Math.Min(this[AssetType.Recover, row.Id] + steps, row.MaxNaturalRecover);
            lastGrowth[row.Id] = last + steps * GrowthIntervalOf(row);
        }

        StartGrowth(player);
        return this;
    }

    /// <summary>Must be called after amounts have changed, because a full asset starts to regenerate when some of it is spent.</summary>
    public void StartGrowth(Player player)
    {
        foreach (var row in Growing(player))
        {
            if (this[AssetType.Recover, row.Id] >= row.MaxNaturalRecover)
                lastGrowth.Remove(row.Id);
            else
                lastGrowth.TryAdd(row.Id, player.NowMilliseconds);
        }
    }

    /// <summary>Delays the regeneration of an asset that isn't full until the given time, in milliseconds.</summary>
    public void PauseGrowthUntil(int id, long time)
    {
        if (lastGrowth.ContainsKey(id)) lastGrowth[id] = time;
    }

    public void ResumeGrowth(int id, long now)
    {
        if (lastGrowth.GetValueOrDefault(id) > now) lastGrowth[id] = now;
    }

    /// <summary>Returns what the client needs to count up by itself between two notices; null for assets that don't regenerate.</summary>
    public AssetGrow? GrowthOf(Player player, int id)
    {
        if (Growing(player).FirstOrDefault(row => row.Id == id) is not { } row) return null;

        return new()
        {
            durationMs = (int)GrowthIntervalOf(row),
            growVal = 1,
            growMax = row.MaxNaturalRecover,
            lastGrowTs = lastGrowth.GetValueOrDefault(id, player.NowMilliseconds),
        };
    }

    static IEnumerable<CRecover> Growing(Player player) => player.Tables.All<CRecover>().Where(row => row.RestoreTime > 0);

    static long GrowthIntervalOf(CRecover row) => row.RestoreTime * TimeSpan.MillisecondsPerSecond;
}

/// <summary>What the player has bought today, for the daily limits.</summary>
sealed class PurchasesOfDay : DailySection
{
    /// <summary>Amounts of currencies, by row.</summary>
    public Dictionary<int, long> Currencies { get; } = [];

    /// <summary>Purchases in the item store, by row.</summary>
    public Dictionary<int, int> StoreEntries { get; } = [];

    /// <summary>Purchases of packs, by row.</summary>
    public Dictionary<int, int> Gifts { get; } = [];
}

static class AssetSection
{
    extension(Player player)
    {
        public PurchasesOfDay BoughtToday => player.Today<PurchasesOfDay>();

        public Assets Assets => player.Section<Assets>().Regenerate(player);
    }
}

using Cfg;

namespace LocalServer;

/// <summary>The resources that the city produces. A depot is full after two hours, and produces nothing more until it is emptied.</summary>
sealed class DepotFeature(TableSet tables, AssetFeature assets)
{
    const int SecondsToFill = 2 * 3600;
    const long MillisecondsToFill = 1000 * SecondsToFill;

    /// <summary>A full gold depot contains a tenth of the gold awarded for winning a stage.</summary>
    const int GoldDepotsPerWin = 10;

    /// <summary>Unlock keys of the depots in the order of their ids, which start at 1.</summary>
    static readonly string[] unlockKeys = ["City_Resource_Mine", "Unlock_Farmland", "Unlock_LoggingCamps", "Unlock_CrystalOre"];

    public DepotOpenAck Open(Player player, DepotOpenReq request)
    {
        StartNewDepots(player);
        return new() { resList = Describe(player) };
    }

    public DepotGetResAck Collect(Player player, DepotGetResReq request)
    {
        StartNewDepots(player);
        var ready = OpenDepots(player).FindAll(depot => AmountIn(player, depot) >= 1);
        if (ready is []) return new();

        var harvest = ready.Select(depot => Content(depot) with { Val = (long)AmountIn(player, depot) });
        var awards = assets.Grant(player, harvest);
        foreach (var depot in ready) CollectWholeUnits(player, depot);
        Update(player);
        player.Raise(new DepotsEmptied());
        return new() { awards = [.. awards] };
    }

    public void OnLoggedIn(Player player, LoggedIn _) => Update(player);
    public void OnStageWon(Player player, StageWon _) => Update(player);
    public void OnFull(Player player, DepotFull _) => Update(player);

    static Amount Content(CDepot depot) => depot.Resource[0];

    /// <summary>Leaves fractions in the depot; otherwise players who collect often would get less.</summary>
    void CollectWholeUnits(Player player, CDepot depot)
    {
        double rest = AmountIn(player, depot) % 1;
        long filled = (long)(MillisecondsToFill * rest / CapacityOf(player, depot));
        Empty(player, depot.Id, player.NowMilliseconds - filled);
    }

    /// <summary>Records when a depot was empty, and schedules a notice to the client for when it is full again.</summary>
    static void Empty(Player player, int depot, long time)
    {
        player.Depots.EmptiedAt[depot] = time;
        player.Schedule(new DepotFull(depot), time + MillisecondsToFill);
    }

    /// <summary>Starts newly unlocked depots, and sends the current state of all of them.</summary>
    void Update(Player player)
    {
        StartNewDepots(player);
        if (Describe(player) is [_, ..] depots) player.Send(new DepotInfoNtf { resList = depots });
    }

    List<DepotRes> Describe(Player player) => OpenDepots(player).ConvertAll(depot => new DepotRes
    {
        ID = depot.Id,
        CurValue = (float)AmountIn(player, depot),
        MaxValue = CapacityOf(player, depot),
        ValPerSec = (float)CapacityOf(player, depot) / SecondsToFill,
    });

    /// <summary>A new depot starts half full, so that there is something to collect on the first visit.</summary>
    void StartNewDepots(Player player)
    {
        foreach (var depot in OpenDepots(player).Where(depot => !player.Depots.EmptiedAt.ContainsKey(depot.Id)))
            Empty(player, depot.Id, player.NowMilliseconds - MillisecondsToFill / 2);
    }

    List<CDepot> OpenDepots(Player player) => [.. tables.All<CDepot>().Where(depot => player.IsOpen(unlockKeys[depot.Id - 1]))];

    /// <summary>Returns the capacity of a depot. It grows with the player's stages, and the contents grow in proportion.</summary>
    long CapacityOf(Player player, CDepot depot) => Content(depot).Id == CfgConst.GoldId
        ? Math.Max(1, tables.LootOfStage(player.Progress.Stage, CfgConst.GoldId) / GoldDepotsPerWin)
        : (long)depot.BaseCapacity * player.Progress.Stage;

    double AmountIn(Player player, CDepot depot)
    {
        long filling = player.NowMilliseconds - player.Depots.EmptiedAt[depot.Id];
        double share = Math.Clamp(filling / (double)MillisecondsToFill, 0, 1);
        return CapacityOf(player, depot) * share;
    }
}

/// <summary>The player has collected the contents of the depots.</summary>
sealed record DepotsEmptied : PlayerEvent;

sealed record DepotFull(int Depot) : PlayerEvent;

sealed class Depots
{
    /// <summary>When each unlocked depot was last empty, in milliseconds.</summary>
    public Dictionary<int, long> EmptiedAt { get; } = [];
}

static class DepotSection
{
    extension(Player player)
    {
        public Depots Depots => player.Section<Depots>();
    }
}

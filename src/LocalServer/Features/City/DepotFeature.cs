using Cfg;

namespace LocalServer;

/// <summary>What the city brings in by itself. A depot is full after two hours and then waits.</summary>
sealed class DepotFeature(TableSet tables, AssetFeature assets)
{
    const int SecondsToFill = 2 * 3600;
    const long MillisecondsToFill = 1000 * SecondsToFill;

    /// <summary>A full gold depot is a tenth of what a won stage pays.</summary>
    const int GoldDepotsPerWin = 10;

    /// <summary>The depots' unlock keys in their order, which counts from 1.</summary>
    static readonly string[] unlockKeys = ["City_Resource_Mine", "Unlock_Farmland", "Unlock_LoggingCamps", "Unlock_CrystalOre"];

    public DepotOpenAck Open(Player player, DepotOpenReq request)
    {
        BeginNew(player);
        return new() { resList = Describe(player) };
    }

    public DepotGetResAck Collect(Player player, DepotGetResReq request)
    {
        BeginNew(player);
        var ready = OpenDepots(player).FindAll(depot => HeldBy(player, depot) >= 1);
        if (ready is []) return new();

        var harvest = ready.Select(depot => Content(depot) with { Val = (long)HeldBy(player, depot) });
        var awards = assets.Grant(player, harvest);
        foreach (var depot in ready) TakeWhole(player, depot);
        Update(player);
        player.Raise(new DepotsEmptied());
        return new() { awards = [.. awards] };
    }

    public void OnLoggedIn(Player player, LoggedIn _) => Update(player);
    public void OnStageWon(Player player, StageWon _) => Update(player);
    public void OnFull(Player player, DepotFull _) => Update(player);

    static Amount Content(CDepot depot) => depot.Resource[0];

    /// <summary>What is less than a piece stays, or those who come often would get less.</summary>
    void TakeWhole(Player player, CDepot depot)
    {
        double rest = HeldBy(player, depot) % 1;
        long filled = (long)(MillisecondsToFill * rest / RoomOf(player, depot));
        Empty(player, depot.Id, player.NowMilliseconds - filled);
    }

    /// <summary>The client hears when the depot is full again.</summary>
    static void Empty(Player player, int depot, long time)
    {
        player.Depots.EmptiedAt[depot] = time;
        player.Schedule(new DepotFull(depot), time + MillisecondsToFill);
    }

    /// <summary>Begins the depots that have opened, and tells how all are now.</summary>
    void Update(Player player)
    {
        BeginNew(player);
        if (Describe(player) is [_, ..] depots) player.Send(new DepotInfoNtf { resList = depots });
    }

    List<DepotRes> Describe(Player player) => OpenDepots(player).ConvertAll(depot => new DepotRes
    {
        ID = depot.Id,
        CurValue = (float)HeldBy(player, depot),
        MaxValue = RoomOf(player, depot),
        ValPerSec = (float)RoomOf(player, depot) / SecondsToFill,
    });

    /// <summary>A new depot is half full, so that there is something to take at the first visit.</summary>
    void BeginNew(Player player)
    {
        foreach (var depot in OpenDepots(player).Where(depot => !player.Depots.EmptiedAt.ContainsKey(depot.Id)))
            Empty(player, depot.Id, player.NowMilliseconds - MillisecondsToFill / 2);
    }

    List<CDepot> OpenDepots(Player player) => [.. tables.All<CDepot>().Where(depot => player.IsOpen(unlockKeys[depot.Id - 1]))];

    /// <summary>A depot grows with the stages, and what lies in it grows along.</summary>
    long RoomOf(Player player, CDepot depot) => Content(depot).Id == CfgConst.GoldId
        ? Math.Max(1, tables.LootOfStage(player.Progress.Stage, CfgConst.GoldId) / GoldDepotsPerWin)
        : (long)depot.BaseCapacity * player.Progress.Stage;

    double HeldBy(Player player, CDepot depot)
    {
        long filling = player.NowMilliseconds - player.Depots.EmptiedAt[depot.Id];
        double share = Math.Clamp(filling / (double)MillisecondsToFill, 0, 1);
        return RoomOf(player, depot) * share;
    }
}

/// <summary>The player has brought in what lay in the depots.</summary>
sealed record DepotsEmptied : PlayerEvent;

sealed record DepotFull(int Depot) : PlayerEvent;

sealed class Depots
{
    /// <summary>When each open depot was last empty, in milliseconds.</summary>
    public Dictionary<int, long> EmptiedAt { get; } = [];
}

static class DepotSection
{
    extension(Player player)
    {
        public Depots Depots => player.Section<Depots>();
    }
}

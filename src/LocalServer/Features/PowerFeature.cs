using Game.Config;

namespace LocalServer;

/// <summary>The player's power by kind and in total, and the highest ever reached.</summary>
sealed class PowerFeature(TableSet tables)
{
    /// <summary>Changes when an update counts the same soldiers for more or less.</summary>
    readonly long measure = tables.All<CArmyLvUp>().Sum(row => row.CombatPoints.Sum(points => (long)points))
        + tables.All<CR8Soldier>().Sum(row => (long)row.Power);

    public PowerAck List(Player player, PowerReq request)
    {
        Refresh(player);
        return new PowerAck();
    }

    /// <summary>Call it after a change of what <see cref="SummingPower"/> is told.</summary>
    public void Refresh(Player player)
    {
        var powers = Sum(player);
        var highest = Highest(player, powers);
        player.Send(new PowerNtf { powers = ToList(powers), maxPowers = ToList(highest) });

        var records = player.Section<PowerRecords>();
        long before = records.Highest.GetValueOrDefault(PowerConst.TOTAL_POWER);
        bool isMeasuredAnew = before > 0 && records.Measure != measure;
        records.Highest = highest;
        records.Measure = measure;

        // Nobody has grown by an update, and events pay for growth.
        long growth = highest[PowerConst.TOTAL_POWER] - before;
        if (!isMeasuredAnew && growth > 0) player.Raise(new PowerGrown(growth));
    }

    public long Total(Player player) => Sum(player)[PowerConst.TOTAL_POWER];

    /// <summary>The highest power of a kind that the player ever had.</summary>
    public long HighestOf(Player player, int kind) => Highest(player, Sum(player)).GetValueOrDefault(kind);

    public void OnDescribing(Player player, Describing describing)
    {
        var powers = Sum(player);
        describing.Info.unifyInfo.powers = ToList(powers);
        describing.Info.unifyInfo.maxPowers = ToList(Highest(player, powers));
    }

    static Dictionary<int, long> Sum(Player player)
    {
        var sum = new SummingPower([]);
        player.Raise(sum);
        sum.Add(PowerConst.TOTAL_POWER, sum.Values.Values.Sum());
        return sum.Values;
    }

    static Dictionary<int, long> Highest(Player player, Dictionary<int, long> powers)
    {
        var before = player.Section<PowerRecords>().Highest;
        return powers.ToDictionary(kind => kind.Key, kind => Math.Max(kind.Value, before.GetValueOrDefault(kind.Key)));
    }

    static List<Power> ToList(Dictionary<int, long> powers) => [.. powers.Select(kind => new Power { cfgID = kind.Key, val = kind.Value })];
}

/// <summary>The player's power is being summed; each feature adds its kind of <see cref="PowerConst"/>, even when that is 0.</summary>
sealed record SummingPower(Dictionary<int, long> Values) : PlayerEvent
{
    public void Add(int kind, long power) => Values.Increase(kind, power);
}

/// <summary>The player is stronger by that much than ever before.</summary>
sealed record PowerGrown(long By) : PlayerEvent;

sealed class PowerRecords
{
    public Dictionary<int, long> Highest { get; set; } = [];

    /// <summary>The measure of <see cref="PowerFeature"/> by which they were counted.</summary>
    public long Measure { get; set; }
}

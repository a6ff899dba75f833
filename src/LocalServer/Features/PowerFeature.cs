using Game.Config;

namespace LocalServer;

/// <summary>The player's power by kind and in total, and the highest values so far.</summary>
sealed class PowerFeature(TableSet tables)
{
    /// <summary>Changes if an update gives the same soldiers a different power.</summary>
    readonly long powerChecksum = tables.All<CArmyLvUp>().Sum(row => row.CombatPoints.Sum(points => (long)points))
        + tables.All<CR8Soldier>().Sum(row => (long)row.Power);

    public PowerAck List(Player player, PowerReq request)
    {
        Refresh(player);
        return new PowerAck();
    }

    /// <summary>Must be called after a change to anything that features add to <see cref="SummingPower"/>.</summary>
    public void Refresh(Player player)
    {
        var powers = Sum(player);
        var highest = Highest(player, powers);
        player.Send(new PowerNtf { powers = ToList(powers), maxPowers = ToList(highest) });

        var records = player.Section<PowerRecords>();
        long before = records.Highest.GetValueOrDefault(PowerConst.TOTAL_POWER);
        bool isMeasuredAnew = before > 0 && records.Measure != powerChecksum;
        records.Highest = highest;
        records.Measure = powerChecksum;

        // An update doesn't make players stronger, so events mustn't reward it.
        long growth = highest[PowerConst.TOTAL_POWER] - before;
        if (!isMeasuredAnew && growth > 0) player.Raise(new PowerGrown(growth));
    }

    public long Total(Player player) => Sum(player)[PowerConst.TOTAL_POWER];

    /// <summary>Returns the highest power of a kind that the player has ever had.</summary>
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

/// <summary>The player's power is being summed. Each feature adds its kind of <see cref="PowerConst"/>, even if that is 0.</summary>
sealed record SummingPower(Dictionary<int, long> Values) : PlayerEvent
{
    public void Add(int kind, long power) => Values.Increase(kind, power);
}

/// <summary>The player's total power exceeds its previous maximum by this amount.</summary>
sealed record PowerGrown(long By) : PlayerEvent;

sealed class PowerRecords
{
    public Dictionary<int, long> Highest { get; set; } = [];

    /// <summary>Checksum of the powers in the tables when these powers were summed.</summary>
    public long Measure { get; set; }
}

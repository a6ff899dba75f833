using Game.Config;

namespace LocalServer;

/// <summary>The dragon in its den: its name, its level, and four technologies that depend on each other.</summary>
sealed class DragonFeature(TableSet tables, AssetFeature assets, PowerFeature powers)
{
    /// <summary>The last of the four technologies. Each of them requires the one before it.</summary>
    public const int LastTech = 4;

    const int FirstTech = 1;

    public const string UnlockKey = "Drangon_open_chapter";

    /// <summary>How many levels can be bought at once.</summary>
    const int MaxLevelsAtOnce = 200;

    public DragonInfoAck Describe(Player player, DragonInfoReq request) => new()
    {
        info = Info(player.Dragon),
        name = player.Dragon.Name,
        rank = player.Dragon.LevelOf(LastTech),
        techs = Enumerable.Range(FirstTech, LastTech).ToDictionary(quality => quality, player.Dragon.LevelOf),
    };

    /// <summary>Several levels are bought together or not at all.</summary>
    public DragonUpgradeAck Upgrade(Player player, DragonUpgradeReq request)
    {
        var dragon = player.Dragon;
        if (CheckUpgrade(player, request, out var cost).Fails(out var err) || assets.TryPay(player, cost).Fails(out err))
            return new() { err = err, quality = request.quality };

        dragon.Levels[request.quality] = dragon.LevelOf(request.quality) + request.times;
        powers.Refresh(player);
        player.Raise(new DragonGrown(request.times));
        return new() { quality = request.quality, level = dragon.LevelOf(request.quality), rank = dragon.LevelOf(LastTech) };
    }

    /// <summary>Adds experience. A full bar raises the dragon's level, as long as the table has a next one.</summary>
    public void OnFed(Player player, DragonFed fed)
    {
        var dragon = player.Dragon;
        dragon.Experience += fed.Experience;
        while (CostOfNextLevel(dragon) is { } cost && dragon.Experience >= cost)
        {
            dragon.Experience -= cost;
            dragon.Level++;
        }

        player.Send(new DragonInfoNtf { info = Info(dragon) });
    }

    /// <summary>The dragon's technologies count as science power.</summary>
    public void OnSummingPower(Player player, SummingPower sum) => sum.Add(PowerConst.SCIENCE_POWER, player.DragonPower);

    /// <summary>The first name is free.</summary>
    [OpensWith(UnlockKey)]
    public DragonRenameAck Rename(Player player, DragonRenameReq request)
    {
        string name = request.name.Trim();
        if (name != "" && name == player.Dragon.Name) return ErrCodePlayerNameNoChange;
        if (PersonName.Check(name).Fails(out var err)) return err;

        var price = Amount.Diamonds((long)MetaConfig.Drangon_change_name_cost);
        if (player.Dragon.Name != "" && assets.TryPay(player, price).Fails(out err)) return err;

        player.Dragon.Name = name;
        return new() { name = name };
    }

    /// <summary>Returns the experience needed for the next level; null at the last one.</summary>
    long? CostOfNextLevel(Dragon dragon) =>
        tables.DragonAge(dragon.Level + 1) == null ? null : tables.DragonAge(dragon.Level)?.Exp;

    static DragonInfo Info(Dragon dragon) => new() { Level = dragon.Level, Exp = dragon.Experience };

    ErrCode CheckUpgrade(Player player, DragonUpgradeReq request, out List<Amount> cost)
    {
        cost = [];
        if (!player.IsOpen(UnlockKey)) return ErrCodeConditionFailed;
        if (request.quality is < FirstTech or > LastTech || request.times is < 1 or > MaxLevelsAtOnce) return ErrCodeWrongParam;

        var dragon = player.Dragon;
        int before = dragon.LevelOf(request.quality);
        for (int level = before + 1; level <= before + request.times; level++)
        {
            if (tables.DragonTech(request.quality, level) is not { } step) return ErrCodeWrongParam;
            if (player.Techs.CastleLevel < step.CityLevelLimit || player.Progress.Era < step.EraLevel) return ErrCodeConditionFailed;
            if (dragon.LevelOf(request.quality - 1) < TableSet.RequiredLowerTechLevel(request.quality, level))
                return ErrCodeConditionFailed;

            cost.AddRange([.. step.UpgradeCost]);
        }

        return ErrCodeSuccess;
    }
}

/// <summary>A task has given the dragon experience.</summary>
sealed record DragonFed(int Experience) : PlayerEvent;

/// <summary>One of the dragon's technologies has risen by this number of levels.</summary>
sealed record DragonGrown(int Levels) : PlayerEvent;

sealed class Dragon
{
    public string Name { get; set; } = "";
    public int Level { get; set; } = 1;

    /// <summary>Experience towards the next level.</summary>
    public long Experience { get; set; }

    /// <summary>Levels of the dragon's technologies.</summary>
    public Dictionary<int, int> Levels { get; } = [];

    public int GiftsTaken { get; set; }

    /// <summary>Unix time in seconds.</summary>
    public long NextGiftAt { get; set; }

    public int LevelOf(int quality) => Levels.GetValueOrDefault(quality);
}

static class DragonSection
{
    extension(Player player)
    {
        public Dragon Dragon => player.Section<Dragon>();

        /// <summary>A quarter of the number of soldiers by which the dragon raises the limit of a line-up.</summary>
        public int DragonSoldiers =>
            player.Dragon.Levels.Sum(tech => player.Tables.DragonTech(tech.Key, tech.Value)?.SoldierLimitCount ?? 0);

        /// <summary>The power that the dragon's technologies add to the player's total.</summary>
        public long DragonPower => player.Dragon.Levels.Sum(tech => player.Tables.DragonTech(tech.Key, tech.Value)?.Power ?? 0L);
    }

    extension(TableSet tables)
    {
        /// <summary>Returns the row for a level of the dragon itself, not of its technologies; null above the last one.</summary>
        public CR8Dragon? DragonAge(int level) =>
            tables.All<CR8Dragon>().FirstOrDefault(row => row is { Stage: 1 } && row.DragonLevel == level);
    }
}

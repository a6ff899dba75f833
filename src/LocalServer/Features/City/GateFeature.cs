using Game.Config;

namespace LocalServer;

/// <summary>
/// The heroes at the four gates of the city. Three heroes activate a gate's first bonus, and five the second. The hero with the fewest
/// stars determines the size of both.
/// </summary>
sealed class GateFeature(TableSet tables, PropertyFeature properties, CityFeature cities)
{
    const int MaxDurabilityProperty = GameConfig.PROP_Castle_DurabilityMax;
    const int RepairSpeedProperty = GameConfig.PROP_Castle_DurabilityRecover;

    public void OnLoggedIn(Player player, LoggedIn _) => player.Send(new WallAppointSlotDataNtf { door = Describe(player) });

    /// <summary>Places a hero at a gate. The hero who was there before becomes available again.</summary>
    public void Appoint(Player player, WallAppointHeroReq request)
    {
        if (CheckAppoint(player, request).Fails(out var err))
        {
            player.Send(new WallAppointHeroAck { err = err });
            return;
        }

        player.Gates.Heroes[request.door][request.slot] = request.heroId;
        player.Send(new WallAppointHeroAck { door = Describe(player) });
        UpdateBonuses(player);
    }

    public void Remove(Player player, WallRemoveHeroReq request)
    {
        if (!Exists(request.door, request.slot) || player.Gates.Heroes[request.door][request.slot] == 0)
        {
            player.Send(new WallRemoveHeroAck { err = ErrCodeHeroNotExist });
            return;
        }

        player.Gates.Heroes[request.door][request.slot] = 0;
        player.Send(new WallRemoveHeroAck { door = Describe(player) });
        UpdateBonuses(player);
    }

    public void OnHeroLost(Player player, HeroLost lost)
    {
        if (player.Gates.Heroes.FirstOrDefault(places => places.Contains(lost.HeroId)) is not { } gate)
            return;

        gate.AsSpan().Replace(lost.HeroId, 0);
        player.Send(new WallAppointSlotDataNtf { door = Describe(player) });
        UpdateBonuses(player);
    }

    /// <summary>Recalculates the bonus, which depends on the heroes' stars.</summary>
    public void OnHeroesChanged(Player player, HeroesChanged changed)
    {
        var placed = player.Gates.Heroes.SelectMany(places => places);
        if (placed.Intersect(changed.Heroes.Select(hero => hero.heroId)).Any()) UpdateBonuses(player);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        for (int gate = 0; gate < Gates.Count; gate++)
            AddBonuses(sum, gate, [.. player.Heroes.FindAll(player.Gates.Heroes[gate])]);
    }

    void AddBonuses(SummingProperties sum, int gate, HeroData[] heroes)
    {
        if (heroes is []) return;

        int fewestStars = heroes.Min(tables.StarsOf);
        if (tables.Find<CCityAppoint>(CCityAppoint.IdOf(gate, fewestStars)) is not { } row) return;

        var bonuses = new[] { row.Buff1, row.Buff2 }.Zip(MetaConfig.City_Wall_Appoint_Hero_Need);
        foreach (var (bonus, heroesNeeded) in bonuses)
        {
            if (heroes.Length >= heroesNeeded && bonus is [var property, var value])
                sum.Add(property, value);
        }
    }

    static bool Exists(uint gate, uint place) => gate < Gates.Count && place < Gates.HeroSlotCount;

    ErrCode CheckAppoint(Player player, WallAppointHeroReq request)
    {
        if (!Exists(request.door, request.slot)) return ErrCodeWrongParam;
        if (!player.IsOpen(CCityAppoint.UnlockKeys[(int)request.door])) return ErrCodeConditionFailed;
        if (player.Heroes.Find(request.heroId) is not { } hero) return ErrCodeHeroNotExist;
        if (tables.IsSymbiont(hero)) return ErrCodeHeroSymboint;
        if (player.Gates.Heroes.Any(places => places.Contains(hero.heroId))) return ErrCodeHeroOnWallDoor;
        return ErrCodeSuccess;
    }

    /// <summary>Recalculates the bonuses from the heroes at the gates, including the strength of the walls.</summary>
    void UpdateBonuses(Player player)
    {
        var bonus = properties.Of(player);
        long wholeAt = player.City.State.WholeAt;
        cities.Change(player.Id, state =>
            state.WithGateBonus(player.NowMilliseconds, (int)bonus(MaxDurabilityProperty), (int)bonus(RepairSpeedProperty)));
        properties.Refresh(player);
        if (player.City.State.WholeAt != wholeAt) CityFeature.SendWalls(player);
    }

    static List<WallDoorInfo> Describe(Player player) =>
        [.. player.Gates.Heroes.Select(places => new WallDoorInfo { heroIds = [.. places] })];
}

sealed class Gates
{
    public const int Count = 4;
    public const int HeroSlotCount = 5;

    /// <summary>The heroes at each gate, by place; 0 for a free place.</summary>
    public long[][] Heroes { get; private set; } = [.. Enumerable.Range(0, Count).Select(_ => new long[HeroSlotCount])];
}

static class GateSection
{
    extension(Player player)
    {
        public Gates Gates => player.Section<Gates>();
    }
}

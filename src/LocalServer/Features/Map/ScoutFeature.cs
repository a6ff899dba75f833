using Game.Config;

namespace LocalServer;

/// <summary>Scouts answer at once: who defends a city or stands in the field, and what an attack would bring.</summary>
sealed class ScoutFeature(
    CityFeature cities, PeopleFeature people, DefenceFeature defence, AssetFeature assets, MapViewFeature map, MailFeature mail)
{
    const int MostReports = 50;

    public ScoutListAck List(Player player, ScoutListReq request) => new() { infos = [.. player.ScoutReports.Latest.Values] };

    public NewScoutAck Scout(Player player, NewScoutReq request)
    {
        var target = new Scouting(request.targetID);
        player.Raise(target);
        var err = player.City.Place == null ? ErrCodeScoutTargetIDErr : Check(player, target);
        if (err == ErrCodeSuccess) err = assets.TryPay(player, [.. MetaConfig.SpyCostEnergy]);
        if (err != ErrCodeSuccess) return new() { errCode = err };

        defence.BreakShield(player);
        map.Tell();

        var owner = people.FindPerson(target.OwnerId)!;
        var report = Report(player, target, owner);
        player.ScoutReports.Add(report, MostReports);
        player.Battles.Scouted++;
        if (owner.Player is { } scouted)
        {
            string name = player.Head.name;
            mail.Send(scouted, ReportTemplate.WasScouted, [name, scouted.City.Place!]);
        }
        return new() { info = report };
    }

    public void OnScouting(Player player, Scouting target)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, target.TargetId);
        if (ownerId == 0 || cities.PlaceOf(ownerId) is not { } place) return;

        target.Found(ownerId, place, defence.Of(ownerId, player.NowMilliseconds), defence.LootOf(ownerId));
        target.HasShield = cities.StateOf(ownerId).HasShield(player.NowMilliseconds);
    }

    ErrCode Check(Player player, Scouting target)
    {
        if (target.Place == null) return ErrCodeScoutTargetIDErr;
        if (target.OwnerId == player.Id) return ErrCodeCannotScoutSelf;
        if (cities.AreAllied(player, target.OwnerId)) return ErrCodeCannotScoutUnion;
        return target.HasShield ? ErrCodeCityInShieldCanNotScout : ErrCodeSuccess;
    }

    ScoutInfo Report(Player player, Scouting target, Person owner)
    {
        var defender = target.Defender!;
        var lineup = new ScoutHeroList { heroes = defender.Heroes, combatPower = defender.Strength, power = int.CreateSaturating(defender.Strength) };
        return new()
        {
            targetId = target.TargetId,
            playerId = owner.Id,
            name = owner.Name,
            unionNickname = owner.Info.unionNickName,
            x = target.Place!.X,
            y = target.Place.Z,
            power = int.CreateSaturating(defender.Strength),
            assets = [.. target.Loot.Select(good => (TypIDVal)good)],
            heroes = defender.Heroes,
            heroList = defender.Heroes is [] ? [] : [lineup],
            timestamp = player.NowMilliseconds,
            icon = cities.OwnerOf(owner).icon,
        };
    }
}

/// <summary>A player sends a scout. The feature that has the target tells what there is to see.</summary>
sealed record Scouting(long TargetId) : PlayerEvent
{
    public long OwnerId { get; private set; }

    /// <summary>Null while nobody has found the target.</summary>
    public Coord? Place { get; private set; }

    public Defender? Defender { get; private set; }
    public List<Amount> Loot { get; private set; } = [];
    public bool HasShield { get; set; }

    public void Found(long ownerId, Coord place, Defender defender, List<Amount> loot)
    {
        OwnerId = ownerId;
        Place = place;
        Defender = defender;
        Loot = loot;
    }
}

sealed class ScoutReports
{
    /// <summary>By the targets' ids on the map, in the order of their times.</summary>
    public OrderedDictionary<long, ScoutInfo> Latest { get; } = [];

    public void Add(ScoutInfo report, int most)
    {
        Latest.Remove(report.targetId);
        Latest.Add(report.targetId, report);
        if (Latest.Count > most) Latest.RemoveAt(0);
    }
}

static class ScoutSection
{
    extension(Player player)
    {
        public ScoutReports ScoutReports => player.Section<ScoutReports>();
    }
}

using Game.Config;

namespace LocalServer;

/// <summary>Scouts answer at once: who defends a city, and what an attack would bring.</summary>
sealed class ScoutFeature(
    CityFeature cities, PeopleFeature people, DefenceFeature defence, AssetFeature assets, MapViewFeature map, MailFeature mail)
{
    const int MostReports = 50;

    public ScoutListAck List(Player player, ScoutListReq request) => new() { infos = [.. player.ScoutReports.Latest.Values] };

    public NewScoutAck Scout(Player player, NewScoutReq request) => Scout(player, request.targetID);

    public NewScoutAck Scout(Player player, long cityId)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, cityId);
        var err = Check(player, ownerId);
        if (err == ErrCodeSuccess) err = assets.TryPay(player, [.. MetaConfig.SpyCostEnergy]);
        if (err != ErrCodeSuccess) return new() { errCode = err };

        defence.BreakShield(player);
        map.Tell();

        var owner = people.FindPerson(ownerId)!;
        var report = Report(player, owner, cities.PlaceOf(ownerId)!);
        player.ScoutReports.Add(report, MostReports);
        if (owner.Player is { } scouted)
        {
            string name = player.Head.name;
            mail.Send(scouted, ReportTemplate.WasScouted, [name, scouted.City.Place!]);
        }
        return new() { info = report };
    }

    ErrCode Check(Player player, long ownerId)
    {
        if (player.City.Place == null || ownerId == 0 || cities.PlaceOf(ownerId) == null) return ErrCodeScoutTargetIDErr;
        if (ownerId == player.Id) return ErrCodeCannotScoutSelf;
        if (cities.AreAllied(player, ownerId)) return ErrCodeCannotScoutUnion;
        return cities.StateOf(ownerId).HasShield(player.NowMilliseconds) ? ErrCodeCityInShieldCanNotScout : ErrCodeSuccess;
    }

    ScoutInfo Report(Player player, Person owner, Coord place)
    {
        var defender = defence.Of(owner.Id, player.NowMilliseconds);
        var lineup = new ScoutHeroList { heroes = defender.Heroes, combatPower = defender.Strength, power = int.CreateSaturating(defender.Strength) };
        return new()
        {
            targetId = MapIds.CityOf(owner.Id),
            playerId = owner.Id,
            name = owner.Name,
            unionNickname = owner.Info.unionNickName,
            x = place.X,
            y = place.Z,
            power = int.CreateSaturating(defender.Strength),
            assets = [.. defence.LootOf(owner.Id).Select(good => (TypIDVal)good)],
            heroes = defender.Heroes,
            heroList = defender.Heroes is [] ? [] : [lineup],
            timestamp = player.NowMilliseconds,
            icon = cities.OwnerOf(owner).icon,
        };
    }
}

sealed class ScoutReports
{
    /// <summary>By the cities' ids on the map, in the order of their times.</summary>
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

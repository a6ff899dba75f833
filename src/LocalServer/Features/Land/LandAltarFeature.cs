using Game.Config;

namespace LocalServer;

/// <summary>
/// The altars between the areas. Each belongs to the alliance on whose land it stands. Some are a bonus for all its members, at the others
/// every member collects what has gathered since the last time.
/// </summary>
sealed class LandAltarFeature(
    World world, TableSet tables, LandFeature land, AllianceBookFeature book, AssetFeature assets, PropertyFeature properties,
    MailFeature mail)
{
    /// <summary>The type of an altar's row.</summary>
    const int Altar = 2;

    /// <summary>How long gains gather at most, in milliseconds.</summary>
    const long LongestWait = TimeSpan.MillisecondsPerDay;

    /// <summary>How long nobody can collect again, in milliseconds.</summary>
    const long Pause = 600_000;

    IEnumerable<CRandomMapUnit> Altars => AltarsIn(tables);

    public static IEnumerable<CRandomMapUnit> AltarsIn(TableSet tables) =>
        tables.All<CRandomMapUnit>().Where(unit => unit.Type == Altar);

    public static Coord PlaceOf(CRandomMapUnit unit) => new() { X = unit.PositionTuple.X, Z = unit.PositionTuple.Z };

    public static CUnionWarBuilding? BuildingOf(TableSet tables, AltarInfo altar) =>
        tables.Find<CRandomMapUnit>(altar.cfgID) is { } unit ? tables.Find<CUnionWarBuilding>(unit.BuildingId) : null;

    public UnionAltarAck List(Player player, UnionAltarReq request) =>
        new() { Altars = CountsOf(book.IdOf(player.Id)), assets = [.. Waiting(player)] };

    public UnionAltarCollectAck Collect(Player player, UnionAltarCollectReq request)
    {
        if (book.IdOf(player.Id) == 0) return ErrCodePlayerNotInUnion;

        var gains = Take(player);
        if (gains.Count == 0) return ErrCodeConditionFailed;

        assets.Grant(player, gains);
        return new() { assets = [.. gains] };
    }

    /// <summary>What has gathered there for a player follows him by letter.</summary>
    public void OnLeaving(Player player, LeavingAlliance _) => SendGains(player);

    /// <summary>When an alliance loses altars with the land around them, its members are sent what has gathered there.</summary>
    public void OnLandLeaving(Player witness, LandLeaving leaving)
    {
        var (allianceId, place) = leaving;
        bool goesWithAltars = HeldBy(allianceId).Any(held => held.Claim.Center == LandFeature.CellOf(place));
        if (!goesWithAltars || book.Find(allianceId) is not { } alliance) return;

        foreach (var member in book.PlayersIn(alliance)) SendGains(member);
    }

    /// <summary>What gathered before belongs to those who were there.</summary>
    public void OnJoined(Player player, JoinedAlliance _) => player.AltarGains.CollectedAt = world.Moment;

    public void OnLandChanged(Player player, LandChanged _)
    {
        foreach (var other in world.Present.Where(other => book.IdOf(other.Id) != 0))
            properties.Refresh(other);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var (altar, count) in CountsOf(book.IdOf(player.Id)))
        {
            foreach (var bonus in tables.BonusesOf(tables.Get<CUnionWarBuilding>(altar)))
                sum.Add(bonus.BuffPropertyId, count * bonus.Value);
        }
    }

    public void OnLooking(Player player, Looking looking)
    {
        long own = book.IdOf(player.Id);
        foreach (var unit in Altars)
        {
            long owner = land.OwnerOf(PlaceOf(unit));
            var side = own != 0 && owner == own ? Side.Ally : Side.Stranger;
            if (looking.Sees(unit.Id, MapUnitAltar, side, PlaceOf(unit)))
                looking.Add(Record(unit, owner));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Altars.FirstOrDefault(unit => unit.Id == search.Id) is not { } unit) return;

        search.Found = Record(unit, land.OwnerOf(PlaceOf(unit)));
    }

    EntityInfo Record(CRandomMapUnit unit, long owner) => new()
    {
        ID = unit.Id,
        type = MapUnitAltar,
        owner = book.CardOf(owner)?.ToOwner() ?? new(),
        position = new PositionInfo { position = PlaceOf(unit) },
        property = new PropertyUnion { altar = new AltarInfo { cfgID = unit.Id, union = book.CardOf(owner)?.ToBrief()! } },
    };

    /// <summary>The altars on an alliance's land, each with the claim to that land.</summary>
    IEnumerable<(CRandomMapUnit Altar, Territory Claim)> HeldBy(long allianceId)
    {
        foreach (var unit in Altars)
        {
            if (land.ClaimAt(PlaceOf(unit)) is { ID: not 0 } claim && claim.ID == allianceId)
                yield return (unit, claim);
        }
    }

    /// <summary>How many altars of each kind an alliance has, by the rows of their buildings.</summary>
    Dictionary<int, int> CountsOf(long allianceId) =>
        HeldBy(allianceId).GroupBy(held => held.Altar.BuildingId).ToDictionary(kind => kind.Key, kind => kind.Count());

    void SendGains(Player player) => mail.SendUnclaimed(player, LetterArg.Text("Alliance_altars"), Take(player));

    /// <summary>Empties the altars for the player. A begun piece goes on with the next.</summary>
    List<Amount> Take(Player player)
    {
        var gains = Waiting(player);
        if (gains.Count == 0) return gains;

        player.AltarGains.Begun = [.. Gathered(player).Select(gain => gain with { Val = gain.Val - gain.Whole })];
        player.AltarGains.CollectedAt = world.Moment;
        return gains;
    }

    /// <summary>Nothing while collecting rests, so that nobody is offered what he would be refused.</summary>
    List<Amount> Waiting(Player player)
    {
        if (world.Moment < player.Sections.Peek<AltarGains>().CollectedAt + Pause) return [];

        var whole = Gathered(player).Select(gain => new Amount(gain.Typ, gain.Id, gain.Whole));
        return [.. whole.Where(gain => gain.Val > 0)];
    }

    /// <summary>All that has come since the last time, and what was begun then.</summary>
    IEnumerable<AltarGain> Gathered(Player player)
    {
        var known = player.Sections.Peek<AltarGains>();
        var gains = known.Begun.ToDictionary(gain => (gain.Typ, gain.Id), gain => gain.Val);
        foreach (var (altar, claim) in HeldBy(book.IdOf(player.Id)))
        {
            // An altar brings nothing for the time before it was theirs.
            long waited = Math.Clamp(world.Moment - Math.Max(known.CollectedAt, claim.CreateTime), 0, LongestWait);
            foreach (var yield in tables.Get<CUnionWarBuilding>(altar.BuildingId).Yield)
                gains.Increase((yield.Typ, yield.Id), yield.Val * (double)waited);
        }

        return gains.Select(gain => new AltarGain(gain.Key.Typ, gain.Key.Id, gain.Value));
    }
}

/// <summary>When the player has emptied the alliance's altars last, in milliseconds, and what was begun then.</summary>
sealed class AltarGains
{
    public long CollectedAt { get; set; }
    public List<AltarGain> Begun { get; set; } = [];
}

sealed record AltarGain(string Typ, int Id, double Val)
{
    /// <summary>Sums of fractions may fall a hair short of a whole.</summary>
    public long Whole => (long)Math.Round(Val, 6);
}

static class AltarGainSection
{
    extension(Player player)
    {
        public AltarGains AltarGains => player.Section<AltarGains>();
    }
}

namespace LocalServer;

/// <summary>
/// The altars on the map. Each belongs to the alliance that owns the land it stands on. Some give all members a bonus; at the others,
/// every member can collect what has accumulated since the last time.
/// </summary>
sealed class LandAltarFeature(
    World world, TableSet tables, LandFeature land, AllianceBookFeature book, AssetFeature assets, PropertyFeature properties,
    MailFeature mail)
{
    /// <summary>Type of the rows that are altars.</summary>
    const int Altar = 2;

    /// <summary>In milliseconds: the longest time for which gains accumulate.</summary>
    const long MaxAccumulationTime = TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds: how long players have to wait before they can collect again.</summary>
    const long Pause = 600_000;

    IEnumerable<CRandomMapUnit> Altars => AltarsIn(tables);

    public static IEnumerable<CRandomMapUnit> AltarsIn(TableSet tables) =>
        tables.All<CRandomMapUnit>().Where(unit => unit.Type == Altar);

    public static Coord PositionOf(CRandomMapUnit unit) => new() { X = unit.PositionTuple.X, Z = unit.PositionTuple.Z };

    public static CUnionWarBuilding? BuildingOf(TableSet tables, AltarInfo altar) =>
        tables.Find<CRandomMapUnit>(altar.cfgID) is { } unit ? tables.Find<CUnionWarBuilding>(unit.BuildingId) : null;

    public UnionAltarAck List(Player player, UnionAltarReq request) =>
        new() { Altars = CountsOf(book.AllianceIdOf(player.Id)), assets = [.. Waiting(player)] };

    public UnionAltarCollectAck Collect(Player player, UnionAltarCollectReq request)
    {
        if (book.AllianceIdOf(player.Id) == 0) return ErrCodePlayerNotInUnion;

        var gains = CollectGains(player);
        if (gains.Count == 0) return ErrCodeConditionFailed;

        assets.Grant(player, gains);
        return new() { assets = [.. gains] };
    }

    /// <summary>Mails a player who leaves the alliance what they could collect now.</summary>
    public void OnLeaving(Player player, LeavingAlliance _) => SendGains(player);

    /// <summary>If an alliance loses altars together with the land around them, mails its players what they could collect now.</summary>
    public void OnLandLeaving(Player witness, LandLeaving leaving)
    {
        var (allianceId, place) = leaving;
        bool goesWithAltars = HeldBy(allianceId).Any(held => held.Claim.Center == LandFeature.CellOf(place));
        if (!goesWithAltars || book.Find(allianceId) is not { } alliance) return;

        foreach (var member in book.PlayersIn(alliance)) SendGains(member);
    }

    /// <summary>Anything that accumulated earlier belongs to those who were already members.</summary>
    public void OnJoined(Player player, JoinedAlliance _) => player.AltarGains.CollectedAt = world.Moment;

    public void OnLandChanged(Player player, LandChanged _)
    {
        foreach (var other in world.OnlinePlayers.Where(other => book.AllianceIdOf(other.Id) != 0))
            properties.Refresh(other);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var (altar, count) in CountsOf(book.AllianceIdOf(player.Id)))
        {
            foreach (var bonus in tables.BonusesOf(tables.Get<CUnionWarBuilding>(altar)))
                sum.Add(bonus.BuffPropertyId, count * bonus.Value);
        }
    }

    public void OnLooking(Player player, Looking looking)
    {
        long own = book.AllianceIdOf(player.Id);
        foreach (var unit in Altars)
        {
            long owner = land.OwnerOf(PositionOf(unit));
            var side = own != 0 && owner == own ? Side.Ally : Side.Stranger;
            if (looking.CanSee(unit.Id, MapUnitAltar, side, PositionOf(unit)))
                looking.Add(Record(unit, owner));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Altars.FirstOrDefault(unit => unit.Id == search.Id) is not { } unit) return;

        search.Found = Record(unit, land.OwnerOf(PositionOf(unit)));
    }

    EntityInfo Record(CRandomMapUnit unit, long owner) => new()
    {
        ID = unit.Id,
        type = MapUnitAltar,
        owner = book.CardOf(owner)?.ToOwner() ?? new(),
        position = new PositionInfo { position = PositionOf(unit) },
        property = new PropertyUnion { altar = new AltarInfo { cfgID = unit.Id, union = book.CardOf(owner)?.ToBrief()! } },
    };

    /// <summary>Returns the altars on an alliance's land, each with the claim to that land.</summary>
    IEnumerable<(CRandomMapUnit Altar, Territory Claim)> HeldBy(long allianceId)
    {
        foreach (var unit in Altars)
        {
            if (land.ClaimAt(PositionOf(unit)) is { ID: not 0 } claim && claim.ID == allianceId)
                yield return (unit, claim);
        }
    }

    /// <summary>Returns how many altars of each kind an alliance has, by the row of the building.</summary>
    Dictionary<int, int> CountsOf(long allianceId) =>
        HeldBy(allianceId).GroupBy(held => held.Altar.BuildingId).ToDictionary(kind => kind.Key, kind => kind.Count());

    void SendGains(Player player) => mail.SendUnclaimed(player, LetterArg.Text("Alliance_altars"), CollectGains(player));

    /// <summary>Empties the altars for the player. Fractions are carried over to the next time.</summary>
    List<Amount> CollectGains(Player player)
    {
        var gains = Waiting(player);
        if (gains.Count == 0) return gains;

        player.AltarGains.Begun = [.. Gathered(player).Select(gain => gain with { Val = gain.Val - gain.Whole })];
        player.AltarGains.CollectedAt = world.Moment;
        return gains;
    }

    /// <summary>
    /// Returns what the player can collect. During the waiting time that is nothing, so that the client doesn't offer what would be
    /// refused.
    /// </summary>
    List<Amount> Waiting(Player player)
    {
        if (world.Moment < player.Sections.Peek<AltarGains>().CollectedAt + Pause) return [];

        var gathered = Gathered(player).Select(gain => new Amount(gain.Typ, gain.Id, gain.Whole));
        return [.. gathered.Where(gain => gain.Val > 0)];
    }

    /// <summary>Returns everything that has accumulated since the last time, including the fractions carried over.</summary>
    IEnumerable<AltarGain> Gathered(Player player)
    {
        var saved = player.Sections.Peek<AltarGains>();
        var gains = saved.Begun.ToDictionary(gain => (gain.Typ, gain.Id), gain => gain.Val);
        foreach (var (altar, claim) in HeldBy(book.AllianceIdOf(player.Id)))
        {
            // An altar yields nothing for the time before the alliance claimed its land.
            long waited = Math.Clamp(world.Moment - Math.Max(saved.CollectedAt, claim.CreateTime), 0, MaxAccumulationTime);
            foreach (var yield in tables.Get<CUnionWarBuilding>(altar.BuildingId).Yield)
                gains.Increase((yield.Typ, yield.Id), yield.Val * (double)waited);
        }

        return gains.Select(gain => new AltarGain(gain.Key.Typ, gain.Key.Id, gain.Value));
    }
}

/// <summary>The time in milliseconds since which gains have accumulated for the player, and the fractions left from before.</summary>
sealed class AltarGains
{
    public long CollectedAt { get; set; }
    public List<AltarGain> Begun { get; set; } = [];
}

sealed record AltarGain(string Typ, int Id, double Val)
{
    /// <summary>Rounded before truncating, because sums of fractions may end up just below a whole number.</summary>
    public long Whole => (long)Math.Round(Val, 6);
}

static class AltarGainSection
{
    extension(Player player)
    {
        public AltarGains AltarGains => player.Section<AltarGains>();
    }
}

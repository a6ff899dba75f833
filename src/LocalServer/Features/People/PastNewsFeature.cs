namespace LocalServer;

/// <summary>
/// Remembers what an alliance has built, taken, lost or destroyed, for all its members, and when line-ups that were helping others were
/// sent home. The client asks for it when a player returns after a while.
/// </summary>
sealed class PastNewsFeature(World world, TableSet tables, AllianceBookFeature book, AreaFeature areas)
{
    const int MaxNews = 10;

    /// <summary>Text key of the only news about the player. All others are about their alliance.</summary>
    const string HelperHome = "Away_helper_home";

    const string AreaTaken = "Away_area_taken", LandBuilt = "Away_land_built", ThroneLost = "Away_throne_lost";

    public PastNewsAck ListNews(Player player, PastNewsReq request) => new()
    {
        news = [.. player.Sections.Peek<PastNewsBook>().News.Where(news => news.time >= request.since && StillHolds(player, news))],
    };

    /// <summary>
    /// Whether the news is still true. While the player is away, others in the alliance may lose, give up or win back what it is about.
    /// </summary>
    bool StillHolds(Player player, PastNews news)
    {
        long own = book.AllianceIdOf(player.Id);
        return news.text switch
        {
            AreaTaken => areas.HeldBy(own).Any(row => AreaFeature.PositionOf(row).DistanceTo(news.place) == 0),
            LandBuilt => world.Alliances.Peek<LandBook>().Of(own).Any(building => building.Place.DistanceTo(news.place) == 0),
            ThroneLost => world.Alliances.Peek<ThroneBook>().Owner != own,
            _ => true,
        };
    }

    /// <summary>Members may finish a fortress overnight. New flags aren't reported, because there are too many.</summary>
    public void OnStanding(Player witness, LandBuildingStands stands)
    {
        if (world.Alliances.Peek<LandBook>().Find(stands.Id) is not { } built) return;

        var row = tables.Get<CUnionTerritory>(built.Row);
        if (!row.IsFlag)
            Note(built.AllianceId, LandBuilt, [LetterArg.Text(row.Name)], built.Place, stands.Time);
    }

    public void OnFallen(Player witness, LandBuildingFallen fallen)
    {
        var name = LetterArg.Text(tables.Get<CUnionTerritory>(fallen.Row).Name);
        Note(fallen.AllianceId, "Away_land_lost", [name, TagOf(fallen.VictorId)], fallen.Place, fallen.Time);
        Note(fallen.VictorId, "Away_land_razed", [name, TagOf(fallen.AllianceId)], fallen.Place, fallen.Time);
    }

    public void OnAreaChanged(Player witness, AreaChanged changed)
    {
        var row = areas.RowOf(changed.Area);
        Note(changed.AllianceId, AreaTaken, [LetterArg.Text(areas.BuildingOf(row).Name)], AreaFeature.PositionOf(row), changed.Time);
    }

    public void OnThrone(Player witness, ThroneWon won)
    {
        if (!won.IsNew) return;

        var place = ThroneLandFeature.PositionOf(tables.All<CKingWarBuilding>()[0]);
        Note(won.FormerId, ThroneLost, [TagOf(won.AllianceId)], place, won.Time);
    }

    public void OnDismissed(Player helper, MarchDismissed dismissed) =>
        Note(helper, HelperHome, [dismissed.Host], dismissed.Place, dismissed.Time);

    /// <summary>What their former alliance has won and lost is no longer news for the player.</summary>
    public void OnLeft(Player player, LeftAlliance left) =>
        player.Section<PastNewsBook>().News.RemoveAll(news => news.text != HelperHome);

    LetterArg TagOf(long allianceId) => LetterArg.Alliance(book.CardOf(allianceId)?.Tag ?? "");

    void Note(long allianceId, string text, LetterArg[] args, Coord place, long time)
    {
        if (book.Find(allianceId) is not { } alliance) return;

        foreach (var member in book.PlayersIn(alliance)) Note(member, text, args, place, time);
    }

    static void Note(Player reader, string text, LetterArg[] args, Coord place, long time)
    {
        MailText said = new() { args = [.. args.Select(word => word.Value)] };
        var entries = reader.Section<PastNewsBook>().News;

        // Keep only the latest news about a place, because it shows what is there and who owns it.
        entries.RemoveAll(news => (news.place.X, news.place.Z) == (place.X, place.Z));
        entries.Insert(0, new() { text = text, words = said, place = place, time = time });
        if (entries.Count > MaxNews) entries.RemoveAt(MaxNews);
    }
}

sealed class PastNewsBook
{
    /// <summary>Newest first.</summary>
    public List<PastNews> News { get; } = [];
}

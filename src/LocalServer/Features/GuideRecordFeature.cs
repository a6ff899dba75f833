namespace LocalServer;

/// <summary>Remembers which guides a player was shown.</summary>
sealed class GuideRecordFeature
{
    /// <summary>More than all guides together make.</summary>
    const int MostRecords = 2000;

    /// <summary>In letters. No guide has an id this long.</summary>
    const int LongestId = 100;

    /// <summary>An id may come several times, since some guides count their showings.</summary>
    public PlayerNewGuidAck Record(Player player, PlayerNewGuidReq request)
    {
        var ids = player.Section<GuideRecords>().Ids;
        if (request.id.Length <= LongestId && ids.Count < MostRecords) ids.Add(request.id);
        return new();
    }

    /// <summary>Marks the way to the map as shown: for whoever begins at a later stage it has long been open.</summary>
    public void OnHeadStarted(Player player, HeadStarted _)
    {
        const string world = "UnlockWorldBtn";
        if (player.IsOpen(world)) player.Section<GuideRecords>().Ids.Add($"Unlock_{world}");
    }

    public void OnLoggedIn(Player player, LoggedIn _) => player.Send(new PlayerNewGuidNtf { id = player.Section<GuideRecords>().Ids });
}

sealed class GuideRecords
{
    public List<string> Ids { get; } = [];
}

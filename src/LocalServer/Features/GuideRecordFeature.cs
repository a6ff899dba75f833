namespace LocalServer;

/// <summary>Remembers which guides a player has seen.</summary>
sealed class GuideRecordFeature
{
    /// <summary>More than all guides together need.</summary>
    const int MaxRecords = 2000;

    /// <summary>In characters. No guide has an id this long.</summary>
    const int MaxIdLength = 100;

    /// <summary>An id can be added several times, because some guides count how often they were shown.</summary>
    public PlayerNewGuidAck Record(Player player, PlayerNewGuidReq request)
    {
        var ids = player.Section<GuideRecords>().Ids;
        if (request.id.Length <= MaxIdLength && ids.Count < MaxRecords) ids.Add(request.id);
        return new();
    }

    /// <summary>
    /// Marks the guide to the map as seen, because the map has long been unlocked for a player who starts at a later stage.
    /// </summary>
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

namespace LocalServer;

/// <summary>Remembers which guides a player was shown.</summary>
sealed class GuideRecordFeature
{
    /// <summary>Also an id that is there already: some guides count their showings.</summary>
    public void Record(Player player, PlayerNewGuidReq request) => player.Section<GuideRecords>().Ids.Add(request.id);

    public void OnLoggedIn(Player player, LoggedIn _) => player.Send(new PlayerNewGuidNtf { id = player.Section<GuideRecords>().Ids });
}

sealed class GuideRecords
{
    public List<string> Ids { get; } = [];
}

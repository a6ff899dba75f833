namespace LocalServer;

/// <summary>Tells in the player's record how the fights went. Whoever lets one take place adds to <see cref="Battles"/>.</summary>
sealed class BattleFeature
{
    public void OnDescribing(Player player, Describing describing)
    {
        var (info, battles) = (describing.Info.unifyInfo, player.Battles);
        info.winNum = battles.Won;
        info.killNum = battles.Kills;
        info.loseNum = battles.BuildingsLost;
        info.scoutNum = battles.Scouted;
    }
}

sealed class Battles : IStartsWithPlayer
{
    public long Won { get; set; }
    public long Kills { get; set; }
    public long BuildingsLost { get; set; }
    public long Scouted { get; set; }

    /// <summary>Nobody counted the fights of older characters, but each stage behind them was won once, down to the last enemy.</summary>
    public void Start(Player player)
    {
        Won = player.Progress.Stage - 1;
        Kills = player.Tables.EnemiesBefore(player.Progress.Stage);
    }
}

static class BattleSection
{
    extension(Player player)
    {
        public Battles Battles => player.Section<Battles>();
    }
}

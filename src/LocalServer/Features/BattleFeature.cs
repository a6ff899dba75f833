namespace LocalServer;

/// <summary>
/// How many fights a player has won, for his public record. Those on the map are counted here; a feature with fights of another kind adds
/// them to <see cref="Battles"/> itself.
/// </summary>
sealed class BattleFeature
{
    public void OnDescribing(Player player, Describing describing)
    {
        var info = describing.Info.unifyInfo;
        var battles = player.Battles;
        info.winNum = battles.Won;
        info.killNum = battles.Kills;
        info.loseNum = battles.BuildingsLost;
        info.scoutNum = battles.Scouted;
    }

    /// <summary>Counts the fight for one who took part. Each of several gets his share of those who have fallen.</summary>
    public void OnFought(Player player, FoughtOnMap fought)
    {
        var fight = fought.Fight;
        bool attacks = fight.Attackers.Any(troop => troop.Info.owner.playerID == player.Id);
        var (own, others) = attacks ? (fight.Attackers, fight.Defenders) : (fight.Defenders, fight.Attackers);

        player.Battles.Kills += others.Sum(troop => (long)troop.Lost) / own.Count;

        bool defendersWin = !fight.AttackerWins && !fight.IsDrawn;
        bool hasWon = attacks ? fight.AttackerWins : defendersWin;
        if (hasWon) player.Battles.Won++;
        if (fight.AttackerWins && IsForCityOf(player, fight)) player.Battles.BuildingsLost++;
    }

    static bool IsForCityOf(Player player, FightRecord fight)
    {
        var host = fight.Defenders[0].Info;
        return host.owner.playerID == player.Id && player.City.Place is { } home && home.DistanceTo(host.pos) == 0;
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

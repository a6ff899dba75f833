namespace LocalServer;

/// <summary>
/// Counts a player's victories and kills for their public record. Fights on the map are counted here; <see cref="StageFeature"/> adds those
/// of the stages to <see cref="Battles"/>.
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

    /// <summary>Counts the fight for one participant. The kills are divided by the number of troops on the player's side.</summary>
    public void OnFought(Player player, FoughtOnMap fought)
    {
        var fight = fought.Fight;
        bool attacks = fight.Attackers.Any(troop => troop.Info.owner.playerID == player.Id);
        var (own, others) = attacks ? (fight.Attackers, fight.Defenders) : (fight.Defenders, fight.Attackers);

        player.Battles.Kills += others.Sum(troop => (long)troop.Lost) / own.Count;

        bool defendersWin = !fight.AttackerWins && !fight.IsDraw;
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

sealed class Battles : IPlayerInitialized
{
    public long Won { get; set; }
    public long Kills { get; set; }
    public long BuildingsLost { get; set; }
    public long Scouted { get; set; }

    /// <summary>Fights of older characters weren't counted, but they have won each earlier stage once, against all enemies in it.</summary>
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

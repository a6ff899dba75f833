using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// Lets a player fight repeatedly for the throne with all line-ups, and prints how often their alliance owns it in the end:
/// <c>dotnet run -c Release --project tests/Benchmarks -- throne [from MINUTE] [BATTLES [STAGE…]]</c>. The target is a quarter to a half.
/// </summary>
static class ThroneBattles
{
    const int StepSeconds = 10, BattleSeconds = 3600;

    /// <summary>Highest share of wounds with which a line-up still sets out.</summary>
    const double Fit = .1;

    /// <param name="minute">The minute of the battle in which the player sets out.</param>
    public static void Run(int battles, int[] stages, int minute)
    {
        foreach (int stage in stages) Play(battles, stage, minute);
    }

    static void Play(int battles, int stage, int minute)
    {
        using var player = new MapPlayer(stage);
        long own = player.Feature<AllianceBookFeature>().AllianceIdOf(player.Me.Id);
        int won = 0, marched = 0, changes = 0;
        for (int battle = 0; battle < battles; battle++)
        {
            var course = Fight(player, minute);
            marched += course.Marches;
            changes += course.Changes;
            if (player.World.Alliances.Peek<ThroneBook>().Owner == own) won++;

            // Wait until all wounds have healed before the next battle.
            player.Wait(BattleSeconds);
        }

        Console.WriteLine(
            $"stage {stage}: {won} of {battles} won, {marched / (double)battles:0.0} marches "
            + $"and {changes / (double)battles:0.0} changes of ownership per battle");
    }

    /// <summary>Plays one battle to its end.</summary>
    /// <returns>How often the player has set out, and how often the throne has changed hands.</returns>
    static (int Marches, int Changes) Fight(MapPlayer player, int minute)
    {
        player.Feature<ThroneBattleFeature>().GoTo(player.Me, ThroneActStatusBattle);
        int marches = 0, changes = 0;
        long holder = 0;
        for (int second = 0; second < BattleSeconds; second += StepSeconds)
        {
            if (second >= minute * 60) marches += SendLineups(player);
            player.Wait(StepSeconds);

            long holds = player.Feature<StrongholdFeature>().HolderOf(ThroneFeature.Id);
            if (holds != holder) changes++;
            holder = holds;
        }

        player.Wait(StepSeconds);
        return (marches, changes);
    }

    /// <summary>Sends out all line-ups that are fit, after replacing their lost soldiers.</summary>
    static int SendLineups(MapPlayer player)
    {
        const int enough = 100_000;
        var me = player.Me;
        int marched = 0;
        foreach (int index in me.Lineups.Indexes)
        {
            var troop = me.Lineups.All[index];
            if (!troop.IsAtHome || troop.HeroIds.Count == 0 || troop.WoundsAt(me.NowMilliseconds) > Fit)
                continue;

            me.Lineups.Reserve = enough;
            player.Send(new LineupQuickEditSoldiersReq());
            player.Send(new NewTroopReq { lineupIndex = index, action = MarchActOccupy, targetID = ThroneFeature.Id });
            if (!troop.IsAtHome) marched++;
        }

        return marched;
    }
}

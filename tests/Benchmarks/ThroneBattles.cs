using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// Lets a player fight for the throne with all his line-ups, again and again, and prints how often his alliance owns it in the end:
/// <c>dotnet run -c Release --project tests/Benchmarks -- throne [from MINUTE] [BATTLES [STAGE…]]</c>. Aim for a quarter to a half.
/// </summary>
static class ThroneBattles
{
    const int StepSeconds = 10, BattleSeconds = 3600;

    /// <summary>He sends out who has no more wounds than that.</summary>
    const double Fit = .1;

    /// <param name="minute">Of the battle, in which he sets out.</param>
    public static void Run(int battles, int[] stages, int minute)
    {
        foreach (int stage in stages) Play(battles, stage, minute);
    }

    static void Play(int battles, int stage, int minute)
    {
        using var player = new MapPlayer(stage);
        var me = player.Me;
        var throne = player.Feature<ThroneBattleFeature>();
        long own = player.Feature<AllianceBookFeature>().IdOf(me.Id);
        int won = 0, marched = 0, changes = 0;
        for (int battle = 0; battle < battles; battle++)
        {
            throne.GoTo(me, ThroneActStatus.ThroneActStatusBattle);
            long holder = 0;
            for (int second = 0; second < BattleSeconds; second += StepSeconds)
            {
                if (second >= minute * 60) marched += SendOut(player);
                player.Wait(StepSeconds);
                long holds = player.Feature<StrongholdFeature>().HolderOf(ThroneFeature.Id);
                if (holds != holder) changes++;
                holder = holds;
            }
            player.Wait(StepSeconds);
            if (player.World.Alliances.Peek<ThroneBook>().Owner == own) won++;

            // Until the next battle all wounds have healed.
            player.Wait(BattleSeconds);
        }
        Console.WriteLine(
            $"stage {stage}: {won} of {battles} won, {marched / (double)battles:0.0} marches and {changes / (double)battles:0.0} changes of hands in a battle");
    }

    /// <summary>Who has fallen is replaced before each march.</summary>
    static int SendOut(MapPlayer player)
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
            player.Send(new NewTroopReq { lineupIndex = index, action = MarchAct.MarchActOccupy, targetID = ThroneFeature.Id });
            if (!troop.IsAtHome) marched++;
        }
        return marched;
    }
}

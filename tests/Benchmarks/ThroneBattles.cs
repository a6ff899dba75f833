using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Lets a player of average strength fight for the throne with all his line-ups, again and again, and prints how often his alliance owns it
/// in the end:
/// <c>dotnet run -c Release --project tests/Benchmarks -- throne [from MINUTE] [BATTLES [STAGE…]]</c>. Aim for a quarter to a half.
/// </summary>
static class ThroneBattles
{
    /// <summary>Of what all his heroes are worth, in his line-ups.</summary>
    static readonly double[] shares = [DefenceFeature.ShareOfLineup, .25, .15];

    const int StepSeconds = 10;

    /// <param name="minute">Of the battle, in which he sets out.</param>
    public static void Run(int battles, int[] stages, int minute)
    {
        foreach (int stage in stages) Play(battles, stage, minute);
    }

    static void Play(int battles, int stage, int minute)
    {
        using var data = new TempFolder();
        var now = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        var world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()) { UtcNow = () => now, Seed = stage });
        var account = world.Accounts.Open("device", "device");
        var player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        Prepare(player, stage);

        var throne = world.Features.Get<ThroneBattleFeature>();
        var marches = world.Features.Get<MarchFeature>();
        long own = world.Features.Get<AllianceBookFeature>().IdOf(player.Id);
        int won = 0, marched = 0, changes = 0;
        for (int battle = 0; battle < battles; battle++)
        {
            throne.GoTo(player, ThroneActStatus.ThroneActStatusBattle);
            long holder = 0;
            for (int second = 0; second < 3600; second += StepSeconds)
            {
                for (int lineup = 0; lineup < shares.Length && second >= minute * 60; lineup++)
                {
                    if (player.Lineups.All[lineup] is not { IsAtHome: true } troop || troop.WoundsAt(player.NowMilliseconds) > .1) continue;

                    troop.Soldiers = troop.Soldiers.ToDictionary(kind => kind.Key, _ => 300L);
                    if (marches.TrySetOut(player, new()
                    {
                        lineupIndex = lineup,
                        action = MarchAct.MarchActOccupy,
                        targetID = ThroneFeature.Id,
                    }) == ErrCode.ErrCodeSuccess) marched++;
                }
                now = now.AddSeconds(StepSeconds);
                world.RaiseDue();
                long holds = world.Features.Get<StrongholdFeature>().HolderOf(ThroneFeature.Id);
                if (holds != holder) changes++;
                holder = holds;
            }
            now = now.AddSeconds(StepSeconds);
            world.RaiseDue();
            if (world.Alliances.Peek<ThroneBook>().Owner == own) won++;

            // The next player finds nobody's throne.
            now = now.AddHours(1);
            world.RaiseDue();
        }
        Console.WriteLine(
            $"stage {stage}: {won} of {battles} won, {marched / (double)battles:0.0} marches and {changes / (double)battles:0.0} changes of hands in a battle");
    }

    static void Prepare(Player player, int stage)
    {
        player.Progress.Stage = stage;
        player.Techs.Levels[Cfg.TechType.Castle] = 12;
        var features = player.World.Features;
        features.Get<AssetFeature>().Grant(player, Amount.Hero(1005001), Amount.Hero(1005003), Amount.Hero(1005002));
        features.Get<JoinFeature>().JoinAny(player, new());
        features.Get<CityFeature>().Settle(player, new());

        var heroes = player.Heroes.All.ToArray();
        double worth = Neighbour.UsualPower(stage).Heroes;
        for (int lineup = 0; lineup < shares.Length; lineup++)
        {
            var (hero, troop) = (heroes[lineup], player.Lineups.All[lineup]);
            (hero.hp, hero.attack, hero.power) = (7_400_000, 430_000, 1_000_000);
            troop.HeroIds = [hero.heroId];
            troop.Soldiers = new() { [player.Tables.RowOf(hero).SoldiersType] = 300 };
            double factor = shares[lineup] * worth / features.Get<LineupStrengthFeature>().PowerOf(player, troop, player.NowMilliseconds);
            (hero.hp, hero.attack, hero.power) = ((long)(factor * hero.hp), (long)(factor * hero.attack), (long)(factor * hero.power));
        }
    }
}

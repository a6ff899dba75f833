/*
 * Drives a simulated player through 3,600 seconds per stage and compares the loot of its marches
 * with stage rewards. Run calls Pass once per second, then RecallMarches, then Show, which counts
 * only outings whose return was noticed. Pass has SendLineups choose a target for each fit line-up
 * and note an Outing for a march that set out. Wait advances the game and fills in the duration of
 * outings that ended. Worth turns loot into diamonds, so that unlike rewards can be added up.
 */
using Cfg;
using Cfg.G;
using Cfg.H;
using cspb;
using Game.Config;
using LocalServer;
using ProtoBuf;
using Testing;

namespace Benchmarks;

/// <summary>
/// Plays an hour on the map with all line-ups, and prints the reward of each march relative to that of a won stage:
/// <c>dotnet run -c Release --project tests/Benchmarks -- evening [STAGE…]</c>. With the word <c>raids</c>, the player only attacks
/// neighbours, which costs no action points.
/// </summary>
static class Evenings
{
    const int Hour = 3600, StagesPerHour = 12;

    public static void Run(string[] words)
    {
        bool raids = words.Contains("raids");
        // Words other than "raids" must be whole numbers, or int.Parse throws. Except also removes
        // duplicates, so "15 15" plays stage 15 once.
        int[] stages = [.. words.Except(["raids"]).Select(int.Parse)];
        foreach (int stage in stages is [] ? [15, 25, 35, 45, 55] : stages)
        {
            using var evening = new Evening(stage, raids);
            for (int second = 0; second < Hour; second++) evening.Pass();
            evening.RecallMarches();
            evening.Show();
        }
    }

    sealed class Evening : MapPlayer
    {
        const int ActionPoints = 11171002, Golem = NpcTroopClass.RuinMonster;

        /// <summary>Seconds between checks of the line-ups. Each check sends out all line-ups that are fit.</summary>
        const int CheckInterval = 10;
        /// <summary>
        /// The highest value of WoundsAt with which a line-up still marches.
        /// </summary>
        const double Fit = .1;

        readonly bool raids;
        readonly double stageValue;
        readonly List<Outing> outings = [];
        /// <summary>
        /// Show skips this many letters to find those that came during the run, which relies on new
        /// letters being added at the end.
        /// </summary>
        readonly int lettersBefore;
        int second;

        public Evening(int stage, bool raids)
            : base(stage)
        {
            this.raids = raids;
            lettersBefore = Me.Mailbox.Letters.Count;
            // The yardstick for the percentages in Show: gold and hero experience of one victory,
            // in diamonds.
            stageValue = Worth(Amount.Gold(Tables.LootOfStage(stage, CfgConst.GoldId)))
                + Worth(Amount.HeroExp(Tables.LootOfStage(stage, CfgConst.HeroExpId)));
        }

        public void Pass()
        {
            // The counter starts at 0, so the first line-ups leave at once, and the last check
            // falls on second 3590.
            if (second % CheckInterval == 0) SendLineups();
            Wait();
        }

        /// <summary>Recalls all line-ups. Those that are gathering bring back what they have so far.</summary>
        public void RecallMarches()
        {
            const int longestWay = 600;
            // Iterates over a copy, because a recall may change the collection of marches.
            foreach (var march in Me.Marches.All.ToArray()) Send(new RecallMarchReq { entityID = march.Id });
            // Waits the full 600 seconds even if everyone is home sooner. A march still out
            // afterwards keeps a duration of 0 and is missing from the printed table.
            for (int waited = 0; waited < longestWay; waited++) Wait();
        }

        void Wait()
        {
            second++;
            Wait(seconds: 1);
            foreach (var outing in outings)
            {
                // Zero marks an outing as still under way. The first time its march is gone from
                // the player's marches, the duration is fixed: one begun at second 20 and missed
                // at second 140 lasted 120 seconds.
                if (outing.Seconds == 0 && !Me.Marches.All.Contains(outing.March))
                    outing.Seconds = second - outing.Begin;
            }
        }

        public void Show()
        {
            string powers = string.Join(' ', Open.Select(troop => Feature<LineupStrengthFeature>().PowerOf(Me, troop, Me.NowMilliseconds)));
            string loads = string.Join(' ', Open.Select(troop => Feature<LineupStrengthFeature>().LoadOf(Me, troop)));
            Console.WriteLine(
                $"stage {Me.Progress.Stage}, reward per victory {stageValue:0}; line-ups {powers}, loads {loads}, "
                + $"monsters up to level {Me.Hunts.Best.Values.Max()}");
            double sum = 0;
            foreach (var kind in outings.Where(outing => outing.Seconds > 0).GroupBy(outing => outing.Kind).OrderBy(kind => kind.Key))
            {
                double each = kind.Average(outing => outing.March.Load.Sum(Worth));
                // Rallies are valued by mail instead of by the march's load: the gifts in letters
                // since the start, divided by the finished rallies. Gifts worth 600 after three
                // rallies give 200 each.
                if (kind.Key == "rally")
                    each = Me.Mailbox.Letters.Skip(lettersBefore).SelectMany(GiftsOf).Sum(Worth) / kind.Count();
                sum += each * kind.Count();
                Console.WriteLine(
                    $"  {kind.Key,-14} {kind.Count(),3} in {kind.Average(outing => outing.Seconds) / 60,4:0.0} min"
                    + $"  {each,5:0.0}  {each / stageValue,5:P0}");
            }

            // With a sum of 2,400 and a victory worth 100, the outings equal 24 victories, which
            // is 200% of the 12 stages assumed per hour.
            Console.WriteLine($"  total {sum:0}, {sum / stageValue / StagesPerHour:P0} of the rewards for an hour of stages");
        }

        IEnumerable<Troop> Open => Me.Lineups.All.Where(troop => troop.SoldierCount > 0);

        void SendLineups()
        {
            foreach (int index in Me.Lineups.Indexes)
            {
                var troop = Me.Lineups.All[index];
                if (!troop.IsAtHome || troop.SoldierCount == 0 || troop.WoundsAt(Me.NowMilliseconds) > Fit)
                    continue;

                // Without raids, line-up 0 hunts and line-up 1 prefers a rally. Rally returns null
                // for other indexes or when no rally suits, and Gather takes over.
                var (kind, order) = raids ? Raid(troop)
                    : index == 0 ? Hunt(troop)
                    : Rally(index) ?? Gather(index);
                if (order == null) continue;

                order.lineupIndex = index;
                long before = Me.Marches.Count;
                Send(order);
                // An order that adds no march leaves no outing, so it doesn't distort the
                // averages. The newest march is taken to be the last in the list.
                if (Me.Marches.Count > before) outings.Add(new(Me.Marches.All[^1], kind, second));
            }
        }

        (string Kind, NewTroopReq? Order) Hunt(Troop troop)
        {
            const double surely = .8;
            // The default tuple has a null order, which makes SendLineups leave this line-up at
            // home until a later check.
            if (Me.Assets[AssetType.Recover, ActionPoints] < MetaConfig.PveCostEnergy[0].Val) return default;

            long power = Feature<LineupStrengthFeature>().PowerOf(Me, troop, Me.NowMilliseconds);
            var search = Tables.All<CR8Search>().First(row => row.Type == 1);
            // Tries one level above the best so far and steps down until the monster has at most
            // 80% of the line-up's power: with power 1,000, up to 800. The loop stops at level 1
            // without testing it.
            int level = Me.Hunts.Best.GetValueOrDefault(search.SearchId) + 1;
            while (level > 1 && !IsWeaker(Tables.MonsterPower(search.SearchId, level))) level--;
            // The search expects a level relative to the merge level of the castle: for level 12
            // at merge level 10 it is asked for 2.
            int asked = level - Tables.MergeLevelAt(Me.Techs.CastleLevel);
            return Feature<MapSearchFeature>().Search(Me, new() { searchID = search.Id, level = asked }).results is [var monster, ..]
                ? ("monster", new() { action = MarchActAttack, targetID = monster.ID })
                : default;

            // A power of 0 or less doesn't count as a weak monster, so such a level is passed
            // over.
            bool IsWeaker(int monster) => monster > 0 && monster <= surely * power;
        }

        (string, NewTroopReq?)? Rally(int index)
        {
            // The count of paid rallies only matters if it was recorded today; with an older day,
            // the full reward is still available.
            bool paysWell = Me.RallyGains.Day != Me.Day || Me.RallyGains.Paid < TableSet.FullRewardRallies;
            if (index != 1 || !paysWell || !Me.IsOpen("UnlockUnionRally")) return null;

            var open = Feature<RallyFeature>().OpenFor(Me, Me.Lineups.All[index]);
            return open.FirstOrDefault(rally => rally.Monster is { Row: Golem }) is { } rally
                ? ("rally", new() { action = MarchActJoinRally, targetID = rally.Id })
                : null;
        }

        (string, NewTroopReq?) Gather(int index)
        {
            int best = TableSet.PointLevelAt(Me.Progress.Stage);
            var kinds = Tables.All<CR8Search>().Where(row => row.Type == 2)
                .Where(row => WildFeature.CanUse(Me, Tables.Get<CR8Gather>(row.SearchId))).ToArray();
            if (kinds is []) return default;

            // The number of outings so far shifts the choice, so that line-ups spread over the
            // kinds: index 1 after four outings picks 5 % 3 = 2 among three kinds.
            var kind = kinds[(index + outings.Count) % kinds.Length];
            var found = Feature<MapSearchFeature>().Search(Me, new() { searchID = kind.Id, level = best });
            return ($"gather {Tables.Get<CR8Gather>(kind.SearchId).LodIcon}",
                found.results is [var point, ..] ? new() { action = MarchActGather, targetID = point.ID } : null);
        }

        (string, NewTroopReq?) Raid(Troop troop)
        {
            const double surely = .8;
            long time = Me.NowMilliseconds;
            long power = Feature<LineupStrengthFeature>().PowerOf(Me, troop, time);
            var cities = Feature<CityFeature>();
            // Picks the nearest city that is neither allied nor shielded, isn't already the target
            // of one of the player's marches, and has a defence below 80% of the line-up's power.
            // If none is left, the order is null.
            var weak = Feature<NeighbourFeature>().All
                .Where(other => !cities.AreAllied(Me, other.Id) && !cities.StateOf(other.Id).HasShield(time))
                .Where(other => !Me.Marches.All.Exists(march => march.Order.TargetId == MapIds.CityOf(other.Id)))
                .Where(other => Feature<DefenceFeature>().Of(other.Id, time).Strength < surely * power)
                .MinBy(other => cities.HomeOf(other).DistanceTo(Me.City.Place!));
            // Raids from the daily limit onwards get their own label, so Show averages them apart
            // from the earlier ones.
            string kind = Me.RaidsToday.Count < Tables.Get<CR8Config>(LootFeature.RaidLimitRow).Val ? "raid" : "raid, later";
            return (kind, weak == null ? null : new() { action = MarchActAttack, targetID = MapIds.CityOf(weak.Id) });
        }

        /// <summary>
        /// Parts of a letter without a reward are skipped, so plain letters add nothing.
        /// </summary>
        static IEnumerable<Amount> GiftsOf(Mail letter) => letter.content.items.Where(part => part.reward != null)
            .SelectMany(part => part.reward.attachment).Select(gift => (Amount)gift);

        /// <summary>The value in diamonds, at shop prices.</summary>
        double Worth(Amount amount) => amount switch
        {
            { Typ: AssetType.Item } => Tables.Get<CItem>(amount.Id) is { CategoryParam.Effect: [_, ..] effects }
                ? effects.Sum(effect => Worth(effect)) * amount.Val
                : Tables.Get<CItem>(amount.Id).Value * amount.Val,
            { Id: CfgConst.GoldId or CfgConst.HeroExpId or CfgConst.CrystalId } => amount.Val / 50.0,
            { Id: CfgConst.FoodId or CfgConst.WoodId } => amount.Val / 100.0,
            { Id: TableSet.SpeedUpId } => 2 * amount.Val,
            _ => amount.Val,
        };
    }

    /// <param name="Begin">The second of the hour in which the march set out.</param>
    sealed record Outing(March March, string Kind, int Begin)
    {
        /// <summary>Duration of the march; 0 until it returns.</summary>
        public int Seconds { get; set; }
    }
}

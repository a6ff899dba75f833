/*
 * Sends a long random series of hero and equipment requests and checks after each one that no part
 * of the player's wealth has grown. Anything picks the request without asking whether it is
 * allowed, so refusals are part of the series. Worth reduces the player's state to four totals,
 * which are compared one by one, so a loss in one can't hide a gain in another.
 */
namespace LocalServer.Tests;

/// <summary>
/// Forging equipment and upgrading, levelling, resetting, linking and separating heroes must never make a player richer, in any order.
/// </summary>
public class WorthTests
{
    const int Steps = 1500, Pieces = 3, Understudy = 1005021;
    const int Experience = Cfg.CfgConst.HeroExpId, Stones = 20010001;

    static readonly int[] Joining = [1005007, 1005001, 1005002, 1005003, 1005008];

    /// <summary>
    /// The fixed seed makes a failing series repeatable. Adding, removing or moving a draw changes
    /// the requests that follow it.
    /// </summary>
    readonly Random dice = new(20);

    [Fact]
    public void Exchanging_heroes_levels_and_items_never_increases_their_total_worth()
    {
        // The equipment is 20 pieces each of qualities 1 and 2 for three parts. For example, i = 4
        // gives (2001 + 1) * 1000 + 1 + 1 = 2002002.
        var start = Joining.Select(row => Amount.Hero(row, 12)).Append(Amount.Hero(Understudy, 2))
            .Concat(Enumerable.Range(0, Pieces * 2).Select(i => Amount.Item((2001 + i % Pieces) * 1000 + 1 + i / Pieces, 20)));
        var player = TestPlayer.New();
        player.Grant([.. start, Amount.HeroExp(500_000), Amount.Item(Stones, 200), Amount.Diamonds(20_000)]);
        player.Player.Progress.Stage = 60;
        foreach (var hero in player.Player.Heroes.All) hero.Lock = false;

        long[] before = Worth(player.Player);
        int changes = 0;
        for (int step = 0; step < Steps; step++)
        {
            // Notes the number of heroes, the experience and the diamonds, to tell below whether
            // the request did anything. Changes to equipment alone aren't counted.
            string was = $"{player.Player.Heroes.All.Count()} {player.Player.Assets["vm", Experience]} {player.Player.Assets.Diamonds}";
            var request = Anything(player.Player);
            player.Send(request);

            long[] after = Worth(player.Player);
            Assert.All(
                before.Zip(after), worth => Assert.True(worth.Second <= worth.First, $"{request} made {worth.First} into {worth.Second}"));
            if (was != $"{player.Player.Heroes.All.Count()} {player.Player.Assets["vm", Experience]} {player.Player.Assets.Diamonds}")
                changes++;
            // The next step is compared with this state, not with the start, because an earlier
            // loss could otherwise cover a later gain.
            before = after;
        }

        // Guards against an empty success: if nearly every request were refused, the worth would
        // never rise and the loop would prove nothing. More than 150 of the 1500 must have an
        // effect.
        Assert.True(changes > Steps / 10, $"Only {changes} requests changed anything.");
    }

    /// <summary>Adds up heroes (in one-star heroes), experience, stones and equipment (in basic pieces), each separately.</summary>
    static long[] Worth(Player player)
    {
        var tables = player.Tables;
        var heroes = player.Heroes.All.ToList();
        // Values levels by what a reset to level 1 would pay back, so that spending experience and
        // stones on a level moves worth instead of destroying it. Symbionts are left out, here and
        // in the total of stars.
        var paid = heroes.Where(hero => !tables.IsSymbiont(hero)).SelectMany(hero => tables.LevelRefund(Own(player, hero), giftLevel: 1))
            .ToList();
        // Counts pieces in the bag and pieces worn by heroes alike, so putting one on or taking it
        // off changes nothing.
        long pieces = tables.All<CR8HeroEquip>().Sum(piece =>
            (player.Assets["item", piece.Id] + heroes.Sum(hero => hero.equips.Count(id => id == piece.Id)))
                * PlainPiecesIn(piece.Id));
        // The order is fixed because the test pairs the totals of two calls by position. Heroes of
        // one, two and three stars count 1, 2 and 4.
        return
        [
            heroes.Where(hero => !tables.IsSymbiont(hero)).Sum(hero => StarWorth(tables.StarsOf(hero))),
            player.Assets["vm", Experience] + paid.Where(part => part.Id == Experience).Sum(part => (long)part.Val),
            player.Assets["item", Stones] + paid.Where(part => part.Id == Stones).Sum(part => (long)part.Val),
            pieces,
        ];

        // Follows the recipes down to a piece that no recipe makes, which counts 1, and multiplies
        // the amounts on the way. If a piece took 3 of a kind that itself took 3 basic ones, it
        // would count 9.
        long PlainPiecesIn(int piece) => tables.All<CR8HeroEquipUpgrade>().FirstOrDefault(row => row.Goal[0].Id == piece) is { } recipe
            ? recipe.Cost[0].Val * PlainPiecesIn(recipe.Cost[0].Id) : 1;
    }

    /// <summary>
    /// A hero in an altar slot counts with the level recorded there as OriginLv, so that a level
    /// shown because of the altar isn't taken for paid experience. Without a slot, the hero's own
    /// level is used.
    /// </summary>
    static int Own(Player player, HeroData hero) => player.Altar.List.Find(slot => slot.HeroID == hero.heroId)?.OriginLv ?? hero.level;

    /// <summary>Each star costs at least one more hero of the same worth.</summary>
    static long StarWorth(int stars) => 1L << (stars - 1);

    IMessage Anything(Player player)
    {
        var heroes = player.Heroes.All.ToList();
        HeroData Any() => heroes[dice.Next(heroes.Count)];
        // Finds another hero with the same number of stars. If there is none, it returns the hero
        // itself, so the series also contains requests to consume the hero being upgraded.
        HeroData Like(HeroData one) =>
            heroes.Where(other => other != one && player.Tables.StarsOf(other) == player.Tables.StarsOf(one)).DefaultIfEmpty(one).First();

        var hero = Any();
        int part = dice.Next(Pieces), quality = 1 + dice.Next(5);
        // Levelling and star upgrades take two of the twelve numbers each and so come up twice as
        // often as the others. The two equipment requests use different ids: part 1 of quality 3
        // is 20003 for composing and 2002003 for wearing. While no symbiont exists, the last two
        // requests carry the id 0.
        return dice.Next(12) switch
        {
            0 or 1 => new HeroLvlUpReq { heroID = hero.heroId },
            2 => new HeroRevertReq { heroID = hero.heroId },
            3 or 4 => new HeroStepsUpgradeReq { heroID = hero.heroId, consumeID = [Like(hero).heroId] },
            5 => new HeroEquipComposeReq { ID = (part + 1) * 10000 + quality, count = 1 + dice.Next(3) },
            6 => new HeroEquipWearReq { ID = hero.heroId, equipCfgID = (2001 + part) * 1000 + quality },
            7 => new HeroEquipWearQuicklyReq { ID = hero.heroId, isWear = dice.Next(2) == 0 },
            8 => new HeroAltarAddHeroReq { HeroID = hero.heroId, Pos = dice.Next(5) },
            9 => new HeroAltarRemoveHeroReq { Pos = dice.Next(5), needUnWear = dice.Next(2) == 0 },
            10 => new HeroSymbiontReq { ID = heroes.Find(player.Tables.IsSymbiont)?.heroId ?? 0, majorID = hero.heroId },
            _ => new HeroUnSymbiontReq { ID = heroes.Find(player.Tables.IsSymbiont)?.heroId ?? 0 },
        };
    }
}

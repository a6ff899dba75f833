using LocalServer;
using static Client.Tests.TestClient;
using static Testing.GrowthTables;

namespace Client.Tests;

public class AgreementTests(ITestOutputHelper output)
{
    const int Requests = 10_000, MaxHeroes = 24;

    static readonly int[] HeroRows = [Recruit, Recruit, Recruit, Veteran, Stranger, Legend, Symbiont, 1005002];
    static readonly int[] Items = [GoldPack, 1011, 1021, 1031, Potion, Sword, GreatSword, Armor];

    /// <summary>Set AGREEMENT_SEED to run another sequence of requests.</summary>
    [Fact]
    public void The_client_shows_the_servers_data_after_any_sequence_of_requests() => Run(game =>
    {
        int seed = int.TryParse(Environment.GetEnvironmentVariable("AGREEMENT_SEED"), out int given) ? given : 2030;
        output.WriteLine($"Seed {seed}");
        var dice = new Random(seed);
        HashSet<(string Answer, bool Succeeded)> seen = [];

        for (int step = 0; step < Requests; step++)
        {
            if (step % 25 == 0) AdvanceGame(game, dice);

            // Not counted: answers that the client only requests itself when they can succeed (the next chapter's tasks, the new week's
            // calendar), and the notice that announces a new name to all players.
            foreach (var answer in game.Ask(RandomRequest(game.Player, dice)))
            {
                if (answer is IResultMessage { Result: var code } and not (ChapterQuestUnlockAck or ActvCalendarAck or UnifyPlayerInfosAck))
                    seen.Add((answer.GetType().Name, code == ErrCodeSuccess));
            }

            if (step % 5 != 4) continue;

            string[] differences = [.. Pairs(game.Player).Where(pair => !pair.Kept.Equals(pair.Shown)).Select(pair => $"{pair}")];
            Assert.True(differences is [], $"Seed {seed}, request {step}:\n{string.Join('\n', differences)}");
        }

        // Each request must have succeeded and failed at least once.
        Assert.All(
            seen.GroupBy(each => each.Answer), outcomes => Assert.True(outcomes.Count() == 2, $"Seed {seed}: only {outcomes.First()}"));
    });

    static void AdvanceGame(TestClient game, Random dice)
    {
        game.Player.Progress.Stage += dice.Next(6) / 5;
        game.Pass(dice.Next(60));
        game.Grant(Amount.Gold(dice.Next(1000)), Amount.Diamonds(dice.Next(100)), Amount.HeroExp(dice.Next(300)),
            Amount.Item(One(dice, Items), 2));
        if (dice.Next(40) == 0) game.Grant(Amount.Diamonds(5000));
        if (game.Player.Heroes.All.Count() < MaxHeroes) game.Grant(Amount.Hero(One(dice, HeroRows), 2));
    }

    static IMessage RandomRequest(Player player, Random dice)
    {
        long[] heroes = [404, .. player.Heroes.All.Select(hero => hero.heroId)];
        long Hero() => One(dice, heroes);
        int Item() => One(dice, [404, .. Items]);
        int Count() => dice.Next(-1, 4);
        bool Coin() => dice.Next(2) == 0;
        List<long> Some() => [.. Enumerable.Range(0, dice.Next(1, 3)).Select(_ => Hero())];
        List<QuickUpgradeItem> Planned() =>
            Owned.MakeOneKeyStarUpList(out _)
                .ConvertAll(step => new QuickUpgradeItem { ID = step.mainHeroId, consumeID = step.costHeroList });

        return dice.Next(22) switch
        {
            0 or 1 => new HeroLvlUpReq { heroID = Hero(), preview = dice.Next(4) == 0, upLv = dice.Next(4) / 3 * 2 },
            2 or 3 => new HeroStepsUpgradeReq { heroID = Hero(), consumeID = Some(), preview = dice.Next(4) == 0 },
            4 => new HeroStepsQuickUpgradeReq { list = dice.Next(4) == 0 ? Planned() : [new() { ID = Hero(), consumeID = Some() }] },
            5 => new HeroLockReq { IDs = Some(), @lock = dice.Next(4) == 0 },
            6 => new HeroRevertReq { heroID = Hero() },
            7 => new HeroEquipWearReq { ID = Hero(), equipCfgID = Item() },
            8 => new HeroEquipUnWearReq { ID = Hero(), equipCfgID = Item() },
            9 => new HeroEquipWearQuicklyReq { ID = Hero(), isWear = Coin() },
            10 => new HeroSymbiontReq { ID = Hero(), majorID = Hero(), preview = dice.Next(4) == 0 },
            11 => new HeroUnSymbiontReq { ID = Hero(), preview = dice.Next(4) == 0 },
            12 => Coin() ? new HeroAltarBuySlotReq() : new HeroBuyCellReq(),
            13 => new HeroAltarAddHeroReq { HeroID = Hero(), Pos = Count() },
            14 => Coin() ? new HeroAltarRemoveHeroReq { Pos = Count(), needUnWear = Coin() } : new HeroAltarClearCDReq { Pos = Count() },
            15 => new LineupEditReq { list = [new() { index = Count(), heroIDs = Some() }] },
            16 or 17 => new UseItemReq { items = [new() { CfgID = Item(), count = Count() }] },
            18 => new ResearchCityTechReq { techTypeId = Count(), autoBuy = dice.Next(8) == 0 },
            19 =>
                new ResearchCityTechAccuReq { techTp = (uint)dice.Next(4), seconds = (uint)dice.Next(200), useDiamond = dice.Next(4) == 0 },
            20 => new ItemBuyResourceReq { cfgID = Count(), count = Count() * 70 },
            _ => new ChangeNameReq { name = One(dice, ["x", "Marigold", "Tamsin"]) },
        };
    }

    static long Shown(string typ, int id) => typ switch
    {
        AssetType.Item => Bag.GetItemCountByID(id),
        AssetType.Recover => Bag.GetRestore(id)?.val ?? 0,
        _ => Bag.GetAssetCountByTypID(typ, id),
    };

    static IEnumerable<(string What, object Kept, object Shown)> Pairs(Player player)
    {
        foreach (var (typ, id) in player.Assets.Kept)
            yield return ($"{typ} {id}", player.Assets[typ, id], Shown(typ, id));

        yield return ("heroes", (player.Heroes.All.Count(), player.Heroes.Capacity), (Owned.CurHeroCount, Owned.CurHeroBagCapacity));
        foreach (var (kept, shown) in player.Heroes.All.Zip(Owned.GetHaveHeroList()))
        {
            yield return ("hero",
                (kept.heroId, kept.cfgId, kept.level, kept.awake, kept.Lock, kept.attack, kept.defense, kept.hp, kept.power, kept.status),
                (shown.HeroId, shown.ModelId, shown.Level, shown.AwakeLv, shown.Locked, shown.Attack, shown.Defense, shown.Hp, shown.Power,
                    shown.IsBattle));
            yield return ($"bonds of {kept.heroId}",
                (kept.SymbiontMajor, kept.SymbiontMinor, string.Join(',', kept.equips), player.IsInAltar(kept),
                    player.Altar.StageHeros.Contains(kept.heroId)),
                (shown.SymbiontMajor, shown.SymbiontMinor, string.Join(',', shown.Equips), shown.isInAltar(), shown.isInAltarTop5()));
        }

        var record = player.Describe().unifyInfo;
        yield return ("name and city", (record.head.name, record.cityLevel), (LPlayer.I.GetPlayerName()!, LPlayer.I.GetMainCityLevel()));
        foreach (var power in record.powers)
            yield return ($"power {power.cfgID}", power.val, LPlayer.I.GetPower(power.cfgID)!.val);
        foreach (var power in record.maxPowers)
            yield return ($"best power {power.cfgID}", power.val, LPlayer.I.GetHistoryMaxPower(power.cfgID)!.val);
        yield return (
            "damage", player.World.Features.Get<PropertyFeature>().Of(player)(DamageDealt), PlayerPropGameData.Bonus(DamageDealt));

        foreach (var (type, line) in SkillGameData.I.MTechs)
        {
            var tech = Dizi.Game.Data.BuildingTechData.I.Find(type)!;
            int level = player.Techs.LevelOf(type);
            yield return ($"technology {type}", (level, level, player.Techs.Running.GetValueOrDefault(type) * 1000),
                (line.Level, tech.CurLevel, tech.EndStamp));
        }
    }

    static T One<T>(Random dice, T[] choices) => choices[dice.Next(choices.Length)];
}

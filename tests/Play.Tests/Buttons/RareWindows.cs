using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using Skeln.Map;
using FightRecord = LocalServer.FightRecord;
using ReportFeature = LocalServer.ReportFeature;

namespace Testing;

/// <summary>Opens windows that the walks from the road can't reach, or only by chance.</summary>
static class RareWindows
{
    public const int Ferrywoman = 1005007, Understudy = 1005021;
    public const int Golem = NpcTroopClass.RuinMonster, NestGuard = 13330006, AntleredGiant = 13330010;

    /// <summary>Prepares two heroes: one can be reborn, the other can be linked.</summary>
    public static void GrowHeroes(PlayDriver game)
    {
        const int rebirthStone = 20010001;
        game.Grant([Amount.Hero(Ferrywoman), Amount.Hero(Understudy), Amount.HeroExp(10_000_000), Amount.Item(rebirthStone, 100)]);
        var heroes = game.Player.Heroes.All.ToArray();
        heroes.Last(hero => hero.cfgId == Ferrywoman).level = 40;
        game.Feature<HeroFeature>().Recalculate(game.Player, heroes);
        game.Player.Send(new HeroInfoNtf { heroes = [.. heroes] });
    }

    /// <summary>Takes the upgrade that the main button on a hero's page offers, for the newest hero of that row's family.</summary>
    public static Action<PlayDriver> TakeNextStep(int row) => game =>
    {
        int family = game.Player.Tables.Get<CR8Hero>(row).MutexId;
        var hero = game.Player.Heroes.All.Last(hero => game.Player.Tables.RowOf(hero).MutexId == family);
        MainTabs.Switch(MainMenuConst.HERO);
        ButtonPress.Settle(game);
        PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { heroUniqueId = hero.heroId, tabIndex = ShowTabIndex.TAB_2 });
        ButtonPress.Settle(game);
        game.Click("UIHeroMain(Clone)/Root/MenuRoot/Menu/Btn2");
        game.Seconds(1);

        // The understudy needs a partner to link with.
        if (PopupManager.I.IsOnTop<UIHeroSymbiontMain>())
            EventMgr.FireEvent(TEventType.OnUIHeroSymbiontSelectOk, game.Player.Heroes.All.MaxBy(hero => hero.power)!.heroId);
    };

    public static Action<PlayDriver> LookAtMonster(int row) => game =>
    {
        game.SwitchToMap();
        var monster = game.PlaceMonster(row);
        game.Feature<MapViewFeature>().SendUpdates();
        game.ClickOnMap(monster.Id, monster.Place.WorldPosition);
    };

    public static void LookAtAltar(PlayDriver game)
    {
        game.SwitchToMap();
        var altar = CH<CRandomMapUnit>.RawList().First(unit => unit.Type == 2);
        game.ClickOnMap(altar.Id, new Coord { X = altar.PositionTuple.X, Z = altar.PositionTuple.Z }.WorldPosition);
    }

    /// <summary>Holds the ground beside the player's city, which is in the middle of the screen.</summary>
    public static void LongPressGround(PlayDriver game)
    {
        game.SwitchToMap();
        CityTeleportManager.I.GobackToHome();
        game.Seconds(1);
        game.Press(new Vector2(Screen.Width * .4f, Screen.Height * .35f));
        game.Seconds(2);
        game.Release();
        game.Seconds(1);
    }

    /// <summary>Only the first defeat yields a gift.</summary>
    public static void LoseDefence(PlayDriver game)
    {
        game.Player.Raise(new CityAttacked(IsLost: true));
        game.Seconds(1);
    }

    /// <summary>Opens the report of a won hunt.</summary>
    public static void ReadReport(PlayDriver game)
    {
        game.SwitchToMap();
        var reports = game.Feature<ReportFeature>();
        var place = game.Player.City.Place!;
        var monster = new NpcTroopInfo
        {
            npcTroopID = 13330001, level = 1, power = 350, combatPower = 350,
            soldiers = [new() { cfgID = 10_001, curNum = 110, maxNum = 110 }], heros = [new() { cfgID = 1005002, star = 1, level = 1 }],
        };
        var hunter = game.Feature<FighterFeature>().Describe(game.Player, game.Player.Lineups.All[0], place, game.Player.NowMilliseconds);
        var prey = FighterFeature.Describe(monster, FightSide.OfMonster(monster.power, 1), place);
        var fight = FightRecord.Of(hunter, prey, MapFight.Decide(hunter.Side, prey.Side, .5));
        reports.SendReport(game.Player, ReportTemplate.MonsterWon, "Poachers", fight, [Amount.Gold(15)]);
        LMail.I.MailBoxListReq();
        game.Within(5, () => Letters.Count > 0);
        UIMail.OpenMail(Letters[0]);
        game.Seconds(1);
    }

    static IReadOnlyList<MailData> Letters => LMail.I.GetMailBoxCacheController(MailBoxTypeFoldReport)!.Mails;

    public static Action<PlayDriver> ReturnAfterDays(int days) => game =>
    {
        AutoOpenMgr.SkipToday();
        game.Restart(secondsAway: days * 86_400.0);
        game.UntilHud();
        game.CloseOffers();
    };

    /// <summary>One large event is always running; the calendar determines which.</summary>
    public static void LookAtLargeEvent(PlayDriver game)
    {
        const int order = 1_000_850;
        ActivityMgr.ShowActivity(ActivityMgr.I.Activities.First(activity => activity.Brief.Order == order).Id);
        game.Seconds(1);
    }

    /// <summary>Opens the chest of a stage, to see the windows that follow it.</summary>
    public static Action<PlayDriver> OpenChest(int stage) => game =>
    {
        Win(stage)(game);
        game.Back();
        foreach (string button in (string[])["DrawCard1(Clone)/Jump", "DrawCard1(Clone)/Exitbtn1"])
        {
            game.Seconds(2);
            if (game.IsShown(button)) game.Click(button);
        }

        game.Seconds(6); // Wait until the rewards have flown away.
    };

    public static Action<PlayDriver> Win(int stage) => game =>
    {
        GMGameData.SendPlayerGmCmd("stage", stage + 1);
        game.Seconds(1);
        WndMgr.Show<UISettlement>(
            SceneBattleManager.I.SettlementData = new UISettlementData { isWin = true, curLv = stage, killedGold = 1280, killedExp = 96 });
        game.Seconds(2);
    };
}

using Game.Level;
using Game.Map.MapLand;
using Game.Sprite.Fight;
using static Testing.RareWindows;

namespace Testing;

/// <summary>A place that nobody comes to from the road by clicks alone. A walk begins there, and comes back to it.</summary>
/// <param name="Screen">The walk leaves all other parts of the main screen to those that begin on the road.</param>
/// <param name="Prepare">Before the first visit.</param>
/// <param name="Ways">Each leads there from the road. Of several, which open windows with few buttons, each visit takes the next.</param>
sealed record WalkStart(int Stage, AllianceRole Role, string Screen, Action<PlayDriver> Prepare, params Action<PlayDriver>[] Ways)
{
    const int Soldiers = 9;

    /// <summary>All but the first, which every other walk sees.</summary>
    static readonly int[] daysOfLargeEvents = [7, 10, 16, 19, 21];

    public static readonly WalkStart[] All =
    [
        new(30, AllianceRole.None, SeenButton.InField, Nothing, FightInField),
        new(60, AllianceRole.Member, SeenButton.InField, Nothing, LoseInField),
        new(45, AllianceRole.Leader, SeenButton.OnMap, Reign, LookAtThrone),
        new(12, AllianceRole.None, SeenButton.OnMap, Nothing, LookAtArea),
        new(60, AllianceRole.Member, SeenButton.OnMap, FightForThrone, LookAtThrone),
        new(25, AllianceRole.Leader, SeenButton.OnMap, Nothing, LookAtFortress),
        new(45, AllianceRole.Leader, "", Reign, _ => ActivityMgr.ShowActivityByCfgId(ActivityID.ThroneWar)),
        new(45, AllianceRole.None, "", GrowHeroes, TakeNextStep(Ferrywoman), TakeNextStep(Understudy)),
        new(45, AllianceRole.Member, "", Nothing,
            LookAtMonster(NestGuard), LookAtMonster(Golem), LookAtMonster(AntleredGiant), HoldGround, LookAtAltar, ReadReport, LoseDefence),
        new(21, AllianceRole.None, "", Nothing, Win(9), OpenChest(5), OpenChest(15), OpenChest(20)),
        .. daysOfLargeEvents.Select(day => new WalkStart(45, AllianceRole.None, "", ComeBackAfter(day), LookAtLargeEvent)),
    ];

    /// <summary>After this many the walk returns there, and so doesn't lose itself elsewhere.</summary>
    public int PressesOfVisit => Ways.Length > 1 ? 6 : 25;

    static void Nothing(PlayDriver game) { }

    /// <summary>The visit that is on goes on by itself, and ends soon after its boss.</summary>
    static void FightInField(PlayDriver game)
    {
        if (FieldVisit.I.IsOn) return;

        game.EnterField();
        foreach (var tower in FieldStage.Towers.Where(tower => tower.landStatusType != MapLandStatusType.LOCK))
            FieldStage.Place(1, Soldiers, tower);
        FightManager.I.StartLevelFight();
    }

    /// <summary>The level that was too hard is offered again, until nothing is left to defend.</summary>
    static void LoseInField(PlayDriver game)
    {
        FightInField(game);
        foreach (bool isWon in (bool[])[true, false])
        {
            FightManager.I.LevelEnd(isWon);
            game.Within(20, () => !FightManager.I.IsFightEnd || !FieldVisit.I.IsOn);
        }
    }

    static void Reign(PlayDriver game)
    {
        var book = game.Server.Alliances.Get<ThroneBook>();
        book.Owner = game.Feature<AllianceBookFeature>().IdOf(game.Player.Id);
        book.Reigns.Add(new() { KingId = game.Player.Id });
        game.Feature<ThroneFeature>().TellOfChange();
    }

    /// <summary>His line-up, which nobody beats, holds the throne for his alliance.</summary>
    static void FightForThrone(PlayDriver game)
    {
        foreach (var hero in game.Player.Heroes.All)
            (hero.hp, hero.attack, hero.power) = (100_000_000, 10_000_000, 10_000_000);
        game.Feature<ThroneBattleFeature>().GoTo(game.Player, ThroneActStatusBattle);
        LookAtThrone(game);
        game.ClickOnMap(ThroneFeature.Id);
        game.Click("Button/AttackBtn");
        game.Click("Button/btn_ye");
        game.Within(600, () => ThroneWarGameData.I.ThroneWarCityInfo!.IsSelfAllianceOccupying);
    }

    static void LookAtThrone(PlayDriver game) => LookAt(ThroneFeature.Id, game);

    static void LookAtArea(PlayDriver game) => LookAt(AreaFeature.IdOf(game.Feature<AreaFeature>().Rows.First().Id), game);

    /// <summary>Or at the land around the city, if the walk has torn it down or left the alliance.</summary>
    static void LookAtFortress(PlayDriver game)
    {
        long alliance = game.Feature<AllianceBookFeature>().IdOf(game.Player.Id);
        if (game.Server.Alliances.Peek<LandBook>().Of(alliance).FirstOrDefault() is { } fortress)
            LookAt(fortress.Id, game);
        else
            MainTabs.Switch(MainMenuConst.WORLD);
    }

    static void LookAt(long id, PlayDriver game)
    {
        MainTabs.Switch(MainMenuConst.WORLD);
        ButtonPress.Settle(game);
        var place = game.Feature<MapViewFeature>().Find(game.Player, id)!.position.position.WorldPosition;
        game.FlyTo(id, place);
    }
}

/// <summary>What the player is in an alliance.</summary>
enum AllianceRole { None, Member, Leader }

using Game.Level;
using Game.Map.MapLand;
using Game.Sprite.Fight;
using static Testing.RareWindows;

namespace Testing;

/// <summary>A place that can't be reached from the road by clicks alone. A walk begins there and keeps returning to it.</summary>
/// <param name="Screen">The part of the main screen to press. The others are left to the walks that begin on the road.</param>
/// <param name="Prepare">Runs before the first visit.</param>
/// <param name="Ways">Each leads from the road to the place. If there are several, they open windows with few buttons, and each visit takes
/// the next one.</param>
sealed record WalkStart(int Stage, AllianceRole Role, string Screen, Action<PlayDriver> Prepare, params Action<PlayDriver>[] Ways)
{
    const int Soldiers = 9;

    /// <summary>Days with a new large event, except the first, which all other walks see.</summary>
    static readonly int[] largeEventDays = [7, 10, 16, 19, 21];

    public static readonly WalkStart[] All =
    [
        new(30, AllianceRole.None, VisibleButton.InField, Nothing, FightInField),
        new(60, AllianceRole.Member, VisibleButton.InField, Nothing, LoseInField),
        new(45, AllianceRole.Leader, VisibleButton.OnMap, MakePlayerKing, LookAtThrone),
        new(12, AllianceRole.None, VisibleButton.OnMap, Nothing, LookAtArea),
        new(60, AllianceRole.Member, VisibleButton.OnMap, FightForThrone, LookAtThrone),
        new(25, AllianceRole.Leader, VisibleButton.OnMap, Nothing, LookAtFortress),
        new(45, AllianceRole.Leader, "", MakePlayerKing, _ => ActivityMgr.ShowActivityByCfgId(ActivityID.ThroneWar)),
        new(45, AllianceRole.None, "", GrowHeroes, TakeNextStep(Ferrywoman), TakeNextStep(Understudy)),
        new(45, AllianceRole.Member, "", Nothing,
            LookAtMonster(NestGuard), LookAtMonster(Golem), LookAtMonster(AntleredGiant),
            LongPressGround, LookAtAltar, ReadReport, LoseDefence),
        new(21, AllianceRole.None, "", Nothing, Win(9), OpenChest(5), OpenChest(15), OpenChest(20)),
        .. largeEventDays.Select(day => new WalkStart(45, AllianceRole.None, "", ReturnAfterDays(day), LookAtLargeEvent)),
    ];

    /// <summary>Number of presses after which the walk returns to its start, so that it doesn't stray.</summary>
    public int PressesPerVisit => Ways.Length > 1 ? 6 : 25;

    static void Nothing(PlayDriver game) { }

    /// <summary>Starts a visit unless one is running. It continues by itself, and ends soon after its boss.</summary>
    static void FightInField(PlayDriver game)
    {
        if (FieldVisit.I.IsOn) return;

        game.EnterField();
        foreach (var tower in FieldStage.Towers.Where(tower => tower.landStatusType != MapLandStatusType.LOCK))
            FieldStage.Place(1, Soldiers, tower);
        FightManager.I.StartLevelFight();
    }

    /// <summary>Wins a level and loses the next, which is then offered again unless nothing is left to defend.</summary>
    static void LoseInField(PlayDriver game)
    {
        FightInField(game);
        foreach (bool isWon in (bool[])[true, false])
        {
            FightManager.I.LevelEnd(isWon);
            game.Within(20, () => !FightManager.I.IsFightEnd || !FieldVisit.I.IsOn);
        }
    }

    static void MakePlayerKing(PlayDriver game)
    {
        var book = game.Server.Alliances.Get<ThroneBook>();
        book.Owner = game.Feature<AllianceBookFeature>().AllianceIdOf(game.Player.Id);
        book.Reigns.Add(new() { KingId = game.Player.Id });
        game.Feature<ThroneFeature>().NotifyChange();
    }

    /// <summary>Makes the player invincible, and occupies the throne for their alliance.</summary>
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

    /// <summary>Opens the land around the city instead if the fortress is gone or the player has left the alliance.</summary>
    static void LookAtFortress(PlayDriver game)
    {
        long alliance = game.Feature<AllianceBookFeature>().AllianceIdOf(game.Player.Id);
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

/// <summary>The player's role in an alliance.</summary>
enum AllianceRole { None, Member, Leader }

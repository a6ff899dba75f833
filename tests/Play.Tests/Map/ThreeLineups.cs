namespace Testing;

/// <summary>Steps of a player on the map with three line-ups.</summary>
static class ThreeLineups
{
    /// <summary>The button that sends the chosen line-up, and the commands for one that is on the map.</summary>
    public const string MarchButton = "Button/btn_ye", Orders = "animation/cont";

    /// <summary>Indexes of the second and the third line-up.</summary>
    public const int Gatherer = 1, Camper = 2;

    public static EntityInfo? TroopOf(int lineup) =>
        LMapEntityManager.I.GetPlayerTroops().FirstOrDefault(troop => troop.PlayerTroop!.lineupID == lineup + 1);

    /// <summary>Runs the test on the open map, with three line-ups that have soldiers and are in the city.</summary>
    public static void WithThree(Action<PlayDriver> test) => Play.AtStage(24, game =>
    {
        game.Grant(Amount.Hero(1005005), Amount.Hero(1005006));
        long[] free = [.. game.Player.Heroes.All.Select(hero => hero.heroId).Where(id => game.Player.Lineups.Of(id) == null)];
        game.GoToMap();

        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());
        game.Seconds(1);
        game.Click("Root/Msg/Bg/CloseBtn");

        game.Player.Lineups.Reserve += 1500;
        MessageMgr.Send(
            new LineupEditReq { list = [new() { index = Gatherer, heroIDs = [free[0]] }, new() { index = Camper, heroIDs = [free[1]] }] });
        MessageMgr.Send(new LineupQuickEditSoldiersReq());
        game.Within(5, () => LineUpGameData.I.GetLineUpDataByIndex(Camper) is { power: > 0 });
        test(game);
    }, window: true);

    /// <summary>Opens the window of a monster or a mine. It stays on the map for an hour.</summary>
    public static void Look(PlayDriver game, WildThing thing)
    {
        game.Feature<WildFeature>().Keep(thing with { Deadline = game.Player.NowMilliseconds + 3_600_000 });
        game.ClickOnMap(thing.Id, thing.Place.WorldPosition);
    }

    /// <summary>Opens the strip for choosing a line-up to send to the given place.</summary>
    public static void OpenLineupChoice(PlayDriver game, Vector3 ground)
    {
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = ground });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
    }

    /// <summary>Chooses a line-up in the open strip and sends it.</summary>
    public static void Send(PlayDriver game, int lineup)
    {
        game.Seconds(.7f);
        game.Click(game.All("content/LineUpItem(Clone)")[lineup]);
        game.Seconds(.3f);
        game.Click(MarchButton);
        game.Within(5, () => TroopOf(lineup) is { IsMoving: true });
    }

    public static void SendTo(PlayDriver game, Vector3 ground, int lineup)
    {
        OpenLineupChoice(game, ground);
        Send(game, lineup);
    }
}

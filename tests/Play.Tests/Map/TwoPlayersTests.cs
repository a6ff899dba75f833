using System.Text.Json;
using System.Xml.Linq;
using LocalServer.Tests;
using Net.Xmpp;
using ProtoBuf;

namespace Testing;

/// <summary>Tests with one player in the game and a second one who has joined the same server.</summary>
public sealed class TwoPlayersTests
{
    /// <summary>The second player: their client, and the server's record of them.</summary>
    sealed record Guest(BareClient Client, Player Player) : IDisposable
    {
        public long City => MapIds.CityOf(Player.Id);

        public void Dispose() => Client.Dispose();
    }

    static void WithGuest(Action<PlayDriver, Guest> test) => Play.AtStage(24, game =>
    {
        game.GoToMap();

        using var client = new BareClient(Skeln.AppInfo.EntranceUrl!, () => game.Server.Step());
        long id = client.LogIn("second").playerID;
        client.Ask(new NewMapCityReq());
        test(game, new(client, game.Server.FindPlayer(id)!));
    }, window: true);

    static void LookAt(PlayDriver game, Coord place) => RMap.FlyTo(place.WorldPosition);

    [Fact]
    public void Each_player_sees_the_others_city_and_actions() => WithGuest((game, guest) =>
    {
        var own = game.Player;
        var place = guest.Player.City.Place!;
        var seen = guest.Client.Ask(new WildMapViewReq { centerPos = own.City.Place, xSpan = 100_000, zSpan = 100_000, lod = 1 });
        Assert.Equal(own.Head.name, seen.entities.Find(entity => entity.ID == MapIds.CityOf(own.Id))!.owner.name);
        LookAt(game, place);
        game.Within(10, () => RMapEntityManager.I.GetEntity(guest.City) != null);
        Assert.Equal(guest.Player.Head.name, LMapEntityManager.I.GetEntityInfo(guest.City)!.owner!.name);
        game.Seconds(1.5f);
        Tour.Add("two-1-city");

        // Both players see the guest's line-up on the same path at the same time.
        var camp = place.Moved(25, -12);
        guest.Client.Ask(new NewTroopReq { action = MarchActMove, endCoord = camp });
        long march = guest.Player.Marches.All[0].Id;
        game.Within(5, () => LMapEntityManager.I.GetEntityInfo(march) is { IsMoving: true });
        Assert.Equal(game.Feature<MapViewFeature>().Find(guest.Player, march)!.position.ToBytes(),
            LMapEntityManager.I.GetEntityInfo(march)!.position.ToBytes());
        game.Seconds(1);
        Tour.Add("two-2-march");

        // The line-up turns to attack the player, who is warned until it is called back.
        game.Feature<ShieldFeature>().Break(own);
        guest.Client.Ask(new NewMarchReq { startID = march, action = MarchActAttack, targetID = MapIds.CityOf(own.Id) });
        game.Within(5, () => LPlayer.I.GetAttackAlertState(out _, false));
        guest.Client.Send(new RecallMarchReq { entityID = march });
        game.Within(10, () => !LPlayer.I.GetAttackAlertState(out _, false));
        game.Within(120, () => LMapEntityManager.I.GetEntityInfo(march) == null);
    });

    [Fact]
    public void A_first_message_sent_before_the_player_entered_the_room_counts_as_unread() => WithGuest((game, guest) =>
    {
        game.Within(20, () => LChat.I.IsOnline);
        game.Script.Delay<ChatRoomNtf>(3);
        string room = guest.Client.Ask(new CreateChatRoomReq { memberIDs = [game.Player.Id] }).room.roomName;
        Say(game, guest.Player.Id, room, "Shall we be allies?");

        game.Within(20, () => LChatMessageMgr.I.UnReadOf(room).num == 1);
    });

    [Fact]
    public void Private_messages_received_while_away_are_shown_on_the_main_screen() => WithGuest((game, guest) =>
    {
        const string button = "UIMainChatMsg(Clone)/Root/ChatButton/Button";
        game.Within(20, () => LChat.I.IsOnline);
        string room = guest.Client.Ask(new CreateChatRoomReq { memberIDs = [game.Player.Id] }).room.roomName;
        game.Quit();
        Say(game, guest.Player.Id, room, "Are you asleep?");
        game.Start();
        game.UntilHud();

        game.Within(20, () => game.IsShown(button + "/Unread/redPointGa"));
        Assert.Equal("1", game.Text(button + "/Unread"));
    });

    [Fact]
    public void An_official_appointed_by_the_king_gets_letters_and_is_listed_among_the_positions() => WithGuest((game, guest) =>
    {
        const int marshal = 101, treasurer = 102, chest = 1;
        game.Resize(1920, 1080);
        game.Server.Alliances.Get<ThroneBook>().Reigns.Add(new() { KingId = guest.Player.Id, Begin = game.Player.NowMilliseconds });
        game.Feature<ThroneFeature>().NotifyChange();

        guest.Client.Ask(new KingWarSetOfficialReq { ID = game.Player.Id, position = marshal });
        guest.Client.Ask(new KingWarDistributeGiftReq { targetID = game.Player.Id, cfgID = chest });
        var letters = game.Player.Mailbox.Letters;
        game.Within(60, () => LMail.I.GetMailBoxCacheController(MailBoxTypeSystem)?.Mails.Count == letters.Count);
        PopupManager.I.ShowPanel<UIThroneWarKingManage>();
        game.WaitFor<UIThroneWarKingManage>();
        game.Click("Grid/Offical");

        game.Within(5, () => PlayerRows() is [1]);
        game.Seconds(1);
        Tour.Add("two-court");

        guest.Client.Ask(new KingWarSetOfficialReq { ID = game.Player.Id, position = treasurer });
        game.Within(5, () => PlayerRows() is [2]);

        int[] PlayerRows() =>
        [
            .. game.All("Left/Name/Text").Index()
                .Where(name => name.Item.Get<Text>().Value.Contains(LPlayer.I.PlayerName)).Select(name => name.Index),
        ];
    });

    [Fact]
    public void A_players_very_first_conversation_opens_as_soon_as_it_arrives() => WithGuest((game, guest) =>
    {
        game.Resize(1920, 1080);
        game.Within(20, () => LChat.I.IsOnline);
        game.ChooseName();
        game.Click("Root/ChatButton/Button");
        game.Seconds(1);
        game.Click("tabs/tab7");
        game.Seconds(1);
        Assert.True(game.IsShown("PeopleToWriteTo"));

        string room = guest.Client.Ask(new CreateChatRoomReq { memberIDs = [game.Player.Id] }).room.roomName;
        Say(game, guest.Player.Id, room, "Shall we be allies?");

        game.Within(20, () => WndMgr.Get<UIChat>()!.CurrentChannel == room && !game.IsShown("PeopleToWriteTo"));
        game.Seconds(1);
        Tour.Add("two-first-talk");
    });

    [Fact]
    public void A_click_on_a_recruiting_message_shows_the_alliance() => WithGuest((game, guest) =>
    {
        const int shared = 4, call = 1;
        game.Within(20, () => LChat.I.IsOnline);
        game.ChooseName();
        game.Click("Root/ChatButton/Button");
        game.Seconds(1);
        guest.Client.Ask(new QuickJoinUnionReq());
        long unionId = game.Feature<AllianceBookFeature>().AllianceOf(guest.Player.Id)!.Id;
        var alliance = new { shareRecruitData = new { unionId, Name = "Willows" } };
        string data = JsonSerializer.Serialize(new { customContentValueType = call, shareRecruitContentValue = alliance });
        Send(game, guest.Player.Id, ChatAddress.World,
            meta => new { payloadTypeInEnum = shared, meta, userDefinedPayloadValue = new { data } });

        game.Click("AllianceShareContent/Share/Grid", within: 20);

        game.WaitFor<UIAllianceInfoPop>();
    });

    static void Say(PlayDriver game, long speaker, string room, string words) =>
        Send(game, speaker, room, meta => new { payloadTypeInEnum = 0, meta, textPayloadValue = new { content = words } });

    /// <summary>Sends a message the way the other player's client does.</summary>
    static void Send(PlayDriver game, long speaker, string room, Func<string, object> payload)
    {
        string line = JsonSerializer.Serialize(
            payload(JsonSerializer.Serialize(new { playerID = speaker, uniqueMessageID = $"{speaker}_1" })));
        game.Feature<ChatFeature>().Handle(new(speaker, ChatAddress.OfPlayer(speaker), _ => { }) { Rooms = { room } }, new XElement(
            Ns.Client + "message", new XAttribute("id", "1"), new XAttribute("to", room), new XAttribute("type", "groupchat"),
            new XElement(Ns.Client + "body", line)));
    }

    [Fact]
    public void A_player_who_loses_their_city_for_the_first_time_receives_a_consolation_gift() => WithGuest((game, guest) =>
    {
        var own = game.Player;
        own.City.State = new();
        foreach (var troop in own.Lineups.All) troop.Soldiers.Clear();
        guest.Player.Progress.Stage = own.Progress.Stage;

        Assert.Equal(ErrCodeSuccess,
            guest.Client.Ask(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(own.Id) }).errCode);
        game.Within(300, () => game.IsShown("Ui_MessageRewardBox(Clone)"));
        game.Seconds(1);
        Tour.Add("two-consoled");
    });

    [Fact]
    public void A_second_player_joins_a_rally_and_gets_a_share() => WithGuest((game, guest) =>
    {
        var own = game.Player;
        LAllianceMgr.I.QuicklyJoinUnionReq();
        game.Within(10, () => LPlayer.I.IsPlayerInUnion());
        var book = game.Feature<AllianceBookFeature>();
        book.Seat(book.OpenAllianceOf(own.Id)!, guest.Player.Id);

        var golem = game.PlaceMonster(NpcTroopClass.RuinMonster);
        MessageMgr.Send(new NewTroopReq { action = MarchActRally, targetID = golem.Id, time = 300_000 });
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));
        cspb.Rally Mine() => RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelf)!;

        // Both players see the same time.
        var seen = guest.Client.Ask(new RallyListReq()).rally.Find(rally => rally.rallyTroopID == Mine().rallyTroopID)!;
        Assert.Equal((Mine().EndTime, Mine().rallyState), (seen.EndTime, seen.rallyState));
        guest.Client.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = seen.rallyTroopID });
        game.Within(5, () => Mine().troops.Exists(troop => troop.ownerID == guest.Player.Id));

        int letters = guest.Player.Mailbox.Letters.Count;
        game.Within(900, () => !RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));
        Assert.True(guest.Player.Mailbox.Letters.Count > letters);
        game.Within(300, () => own.Marches.All.Count == 0 && guest.Player.Marches.All.Count == 0);
    });

    [Fact]
    public void A_friends_city_lists_its_helpers_until_they_are_sent_home() => WithGuest((game, guest) =>
    {
        game.JoinAlliance();
        var book = game.Feature<AllianceBookFeature>();
        book.Seat(book.OpenAllianceOf(game.Player.Id)!, guest.Player.Id);
        game.Click("Menu/World");
        game.Seconds(2);
        LookAt(game, guest.Player.City.Place!);
        game.Within(10, () => RMapEntityManager.I.GetEntity(guest.City) != null);
        game.Seconds(1);
        game.ClickOnMap(guest.City);
        game.Within(5, () => game.IsShown("Button/Cont0/BtnReinforce"));

        MessageMgr.Send(new NewTroopReq { action = MarchActReinforce, targetID = guest.City });
        game.Within(300, () => game.IsShown("Grid/BG/Item1/Item/Close"));
        guest.Client.Send(new KickOutReinforceTroopReq { troopID = game.Player.Marches.All[0].Id });
        game.Within(5, () => !game.IsShown("Grid/BG/Item1/Item/Close"));
    });

    [Fact]
    public void A_line_up_on_its_way_to_gather_can_be_attacked_by_a_rally() => WithGuest((game, guest) =>
    {
        game.JoinAlliance();
        game.Click("Menu/World");
        game.Seconds(2);
        var own = game.Player;
        var wild = game.Feature<WildFeature>();
        var mine = wild.FindNear(guest.Player.City.Place!, 800, thing =>
            thing is { IsPoint: true, Level: 1 } && WildFeature.CanUse(guest.Player, own.Tables.Get<CR8Gather>(thing.Row)))
            .First(thing => thing.Place.DistanceTo(guest.Player.City.Place!) > 150);
        wild.Keep(mine with { Deadline = own.NowMilliseconds + 7_200_000 });
        guest.Client.Ask(new NewTroopReq { action = MarchActGather, targetID = mine.Id });
        long march = guest.Player.Marches.All[0].Id;

        // Waits until the guest's troop passes by.
        var ahead = guest.Player.Marches.All[0].Way.At(own.NowMilliseconds + 6000).WorldPosition;
        RMap.FlyTo(ahead, forceMoving: true);
        game.Within(10, () => LMapEntityManager.I.GetEntityInfo(march) is { } troop && Vector3.Distance(troop.CurrentPosition, ahead) < 3);
        game.ClickOnMap(march);
        game.Seconds(.3f);
        Tour.Add("two-4-orders");
        game.Tap(game.PositionOf("oushu/btn_bk2"));
        game.Seconds(.7f);
        Tour.Add("two-5-shield");
        game.Click("ButtonGroup/BtnRedM1");
        game.Seconds(1);
        Tour.Add("two-6-time");
        game.Click("ContentDetail/BtnGreenM1");
        game.Seconds(1);
        Tour.Add("two-7-strip");
        game.Click("Button/btn_ye");
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));

        PopupManager.I.ShowLayer<UIRallyList>();
        game.Seconds(1);
        Tour.Add("two-8-list");
        PopupManager.I.ClearAllLayer();
        int letters = guest.Player.Mailbox.Letters.Count;
        game.Within(900, () => own.Marches.All.Count == 0);
        Assert.Equal(letters + 2, guest.Player.Mailbox.Letters.Count);
    });

    [Fact]
    public void Alliance_arena_fight_and_raid_look_the_same_to_both_players() => WithGuest((game, guest) =>
    {
        var own = game.Player;
        LAllianceMgr.I.QuicklyJoinUnionReq();
        game.Within(10, () => LPlayer.I.IsPlayerInUnion());
        guest.Client.Ask(new JoinUnionReq { unionID = LPlayer.I.UnionID });
        game.Within(10, () => LAllianceMain.I.Own.Members.Exists(member => member.PlayerId == guest.Player.Id));

        // The guest finds the player in the list of opponents, and wins against them.
        var offer = guest.Client.Ask(new ArenaRefreshChallengerReq()).list;
        int place = offer.FindIndex(rival => rival.rid == own.Id);
        guest.Client.Ask(new ArenaChallengeReq { targetId = own.Id, index = (uint)place });
        int gained = guest.Client.Ask(new ArenaChallengeOverReq { win = true }).changeScore;
        game.Within(5, () => ArenaGameData.I.BattleRecordList.Exists(record => record.Target == guest.Player.Id));
        Assert.True(gained > 0);
        Assert.Equal(ArenaBattleTp.ABT_DefendFailed, ArenaGameData.I.BattleRecordList[0].tp);

        // Allies can't attack each other. The guest leaves the alliance, attacks, and brings home exactly what the player has lost.
        guest.Client.Ask(new QuitUnionReq());
        game.Feature<ShieldFeature>().Break(own);
        long ownBefore = own.Assets.Gold, guestBefore = guest.Player.Assets.Gold;
        guest.Client.Ask(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(own.Id) });
        game.Within(900, () => guest.Player.Marches.All.Count == 0);
        Assert.Equal(ownBefore - own.Assets.Gold, guest.Player.Assets.Gold - guestBefore);
        Assert.Equal(own.Assets.Gold, PlayerAssetsMgr.I.GetAssetCountByTypID(Cfg.AssetType.Vm, Cfg.CfgConst.GoldId));
        Assert.NotEmpty(own.Mailbox.Letters);
    });

    [Fact]
    public void A_city_without_defenders_falls_and_its_report_shows_an_empty_side() => WithGuest((game, guest) =>
    {
        foreach (var troop in guest.Player.Lineups.All)
        {
            troop.HeroIds = [];
            troop.Soldiers = [];
        }

        game.Feature<ShieldFeature>().Break(guest.Player);
        MessageMgr.Send(new NewTroopReq { action = MarchActAttack, targetID = guest.City });
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        game.Within(900, () => game.Player.Marches.All.Count == 0);

        Logic.LMail.I.MailBoxListReq();
        game.Within(10, () => Reports.Mails.Count > 0);
        UI.UIMail.OpenMail(Reports.Mails[0]);
        game.Seconds(4);
        Tour.Add("two-3-empty-city");
        Assert.Equal("0", game.Text("Scroll View/Viewport/Content/Mail_Report_Combat_Data/InfoTotal/rival"));
    });

    static Logic.MailBoxCacheController Reports => Logic.LMail.I.GetMailBoxCacheController(MailBoxTypeReport)!;
}

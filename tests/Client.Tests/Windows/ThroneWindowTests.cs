using System.Text.Json;
using static UI.UIThroneWarSelectRoleData;

namespace Client.Tests;

/// <summary>The windows of the throne war, filled with messages as a server sends them.</summary>
public class ThroneWindowTests
{
    const long Me = 7, Ally = 8, Stranger = 9, OwnAlliance = 1001, Hour = 3_600_000;

    static readonly UnifyPlayerHead
        ferrywoman = new() { name = "Maud Fairwind", avatarCfgID = 3 },
        quarryman = new() { name = "Old Barnaby of the long road", avatarCfgID = 5 };

    [Theory]
    [InlineData(SelectRoleTypeEnum.KING, 2)]
    [InlineData(SelectRoleTypeEnum.OFFICAL, 1)] // the king can't give their own position away
    [InlineData(SelectRoleTypeEnum.GIFT, 2)]
    public void The_player_is_listed_for_some_selections_but_not_for_positions(SelectRoleTypeEnum type, int listed) => WithThrone(stage =>
    {
        Rank((Me, "Marigold", 500), (Ally, "Tamsin", 300));
        stage.OpenPanel<UIThroneWarSelectRole>(new UIThroneWarSelectRoleData { selectRoleType = type });

        Assert.Equal(listed, stage.All("PlayerName").Length);
    });

    [Fact]
    public void A_tick_stays_with_its_player_when_the_list_scrolls() => WithThrone(stage =>
    {
        Rank([
            .. Enumerable.Range(1, 40).Select(place => (100L + place, place == 2 ? "WWWWWWWWWWWWWWWW" : $"Fighter{place}", 1000L - place)),
        ]);
        stage.OpenPanel<UIThroneWarSelectRole>(
            new UIThroneWarSelectRoleData { selectRoleType = SelectRoleTypeEnum.GIFT, typeId = 2, maxCount = 3 });
        stage.Click(stage.All("CheckBox")[0]);
        Assert.Equal([true, false, false], Ticks(stage).Take(3));
        Tour.Add("throne-choice");

        stage.Wheel("Root/Rank/SearchMembers", -30);
        stage.Settle();
        Assert.DoesNotContain(true, Ticks(stage));

        stage.Wheel("Root/Rank/SearchMembers", 60);
        stage.Settle();
        Assert.Equal([true, false, false], Ticks(stage).Take(3));
    }, window: true);

    [Fact]
    public void Ticking_more_players_than_allowed_keeps_the_selection_open() => WithThrone(stage =>
    {
        Rank((Me, "Marigold", 500), (Ally, "Tamsin", 300));
        stage.OpenPanel<UIThroneWarSelectRole>(new UIThroneWarSelectRoleData { selectRoleType = SelectRoleTypeEnum.KING, maxCount = 1 });

        stage.Click(stage.All("CheckBox")[0]);
        stage.Click(stage.All("CheckBox")[1]);
        stage.Click("Root/BtnConfirm");
        stage.Seconds(.5f);

        Assert.Equal([true, true], Ticks(stage));
    });

    [Theory]
    [InlineData("Fighter3", 1)]
    [InlineData("fighter3", 0)]
    [InlineData("Fighter_3", 4)] // refused with a toast
    [InlineData("", 4)]
    public void A_search_is_case_sensitive_and_an_empty_or_refused_one_lists_everyone(string key, int found) => WithThrone(stage =>
    {
        Rank([.. Enumerable.Range(1, 4).Select(place => (100L + place, $"Fighter{place}", 1000L - place))]);
        stage.OpenPanel<UIThroneWarSelectRole>(new UIThroneWarSelectRoleData { selectRoleType = SelectRoleTypeEnum.KING });
        if (key != "") stage.Type("Root/Rank/Input", key);
        stage.Click("Root/Rank/BtnSearch");
        stage.Frames(2);

        Assert.Equal(found, stage.All("PlayerName").Length);
    });

    [Fact]
    public void A_king_can_assign_all_positions_but_their_own() => WithThrone(stage =>
    {
        Tell(Me);
        MessageMgr.Notify(typeof(KingWarOfficersAck), new KingWarOfficersAck
        {
            officers = [Officer(100, Me, ferrywoman), Officer(101, Ally, quarryman), new() { position = 102 }],
        });
        stage.OpenPanel<UIThroneWarPositionList>();
        Tour.Add("throne-positions");

        Assert.Single(stage.All("Left/CloseBtn"));
        Assert.Equal("King's marshal", stage.All("Right/Title")[1].Get<Text>().Value);
    }, window: true);

    [Theory]
    [InlineData("7", "07")]
    [InlineData("16", "16")]
    [InlineData("17", "15")] // refused
    [InlineData("07", "15")]
    public void The_hour_can_be_set_from_0_to_16(string typed, string shown) => WithThrone(stage =>
    {
        Tell(Me);
        stage.OpenPanel<UIThroneWarTimeSet>(new UIThroneTimeSetData { startime = GameTime.Time, offsetTime = 15 });
        stage.Click("Root/BG/Time1");
        stage.WaitFor<UIPopInput>().sceneObject.FindBelow<SkelninputField>()!.Value = typed;
        stage.Click("Animation/BtnConfirm");
        stage.Settle();

        Assert.Equal(shown, stage.Text("Root/BG/Time1/Num1/Text") + stage.Text("Root/BG/Time1/Num2/Text"));
    });

    /// <summary>The client must check this itself, since the server's refusal can't name the level and so shows no toast.</summary>
    [Fact]
    public void A_player_below_the_required_castle_level_is_told_so_at_once() => WithThrone(stage =>
    {
        LPlayer.I.UnionID = OwnAlliance;
        stage.OpenPanel<UIThroneWarTroopList>(new ThroneCityInfo
        {
            cfgID = 1, actStatus = ThroneActStatusBattle, owner = new() { ID = OwnAlliance },
        });

        stage.Click("Root/Add/BG");

        Assert.Equal("You need castle level 11 for this", stage.Toast);
    });

    [Fact]
    public void Tour_of_the_court() => WithThrone(stage =>
    {
        Tell(Ally);
        Show<UIThroneWarKingManage>("throne-king");
        Show<UIThroneWarGiftList>("throne-gifts");
        Show<UIThroneWarBuffList>("throne-gains");

        MessageMgr.Notify(typeof(KingWarDynastiesAck), new KingWarDynastiesAck
        {
            dynasties = [King(Stranger, quarryman, days: -9), King(Me, ferrywoman, days: -5), King(Ally, quarryman, days: -1)],
        });
        Show<UIThroneWarKingRecord>("throne-kings");
        MessageMgr.Notify(typeof(KingWarGiftRecordsAck), new KingWarGiftRecordsAck
        {
            records = [new()
            {
                cfgID = 1,
                id = Ally,
                head = quarryman,
                unionNickname = "OAK",
                sendTs = GameTime.Time,
            }, new() { cfgID = 3, id = Me, head = ferrywoman, sendTs = GameTime.Time }],
        });
        Show<UIThroneWarGiftRecordList>("throne-given");
        stage.OpenPanel<UIThroneWarTimeSet>(new UIThroneTimeSetData { startime = GameTime.Time, offsetTime = 15 });
        Picture("throne-hour");
        stage.OpenPanel<UIThroneWarTroopList>(ThroneWarGameData.I.ThroneWarCityInfo);
        Picture("throne-garrison");

        Rank([(Me, "Marigold", 41_500), .. Enumerable.Range(1, 12)
            .Select(place => (100L + place, place == 3 ? "WWWWWWWWWWWWWWWW" : $"Fighter {place}", 40_000L - 900 * place))]);
        stage.OpenPanel<UIActivityThroneWarRank>();
        Tour.Add("throne-ranking");
        stage.Click("Tab/RewardBtn");
        Picture("throne-prizes");

        void Show<T>(string name) where T : BasePopup
        {
            stage.OpenPanel<T>();
            Picture(name);
        }

        void Picture(string name)
        {
            Tour.Add(name);
            PopupManager.I.ClearAllPanel();
            stage.Settle();
        }
    }, window: true);

    static bool[] Ticks(WindowStage stage) => [.. stage.All("CheckBox").Select(box => box.Get<Toggle>().On)];

    static void WithThrone(Action<WindowStage> test, bool window = false) => WindowStage.Run(stage =>
    {
        LPlayer.I.PlayerID = Me;
        LPlayer.I.PlayerName = "Marigold";
        LPlayer.I.UnionID = 0;
        RankNewMgr.I.InitData();
        LThroneWar.I.Init();
        test(stage);
    }, window);

    static void Tell(long kingId) => ThroneWarGameData.I.UpdateThroneWarCityInfo(new()
    {
        cfgID = 1,
        entityID = 1,
        actStatus = ThroneActStatusPrepare,
        actEndTs = GameTime.Time + Hour,
        nextTs = GameTime.Time + 29 * Hour,
        dataTs = 1,
        owner = new() { ID = OwnAlliance },
        king = new()
        {
            ID = kingId,
            power = 412_350,
            head = kingId == Me ? ferrywoman : quarryman,
            nationalFlag = 11441001,
            unionNickname = "OAK",
        },
    });

    static KingWarOfficer Officer(int position, long id, UnifyPlayerHead head) =>
        new() { position = position, id = id, head = head, unionNickname = "OAK" };

    static KingWarDynasty King(long id, UnifyPlayerHead head, int days) => new()
    {
        id = id, head = head, unionNickname = "OAK", begin = GameTime.Time + days * 24 * Hour, end = GameTime.Time + (days + 4) * 24 * Hour,
    };

    static void Rank(params (long Id, string Name, long Damage)[] fighters) => MessageMgr.Notify(typeof(RankListAck), new RankListAck
    {
        typ = RankTypeKingWarDamage,
        rankList =
        [
            .. fighters.Select((fighter, index) => new RankItem
            {
                ID = fighter.Id, place = index + 1, score = fighter.Damage,
                meta = JsonSerializer.Serialize(new { PlayerName = fighter.Name, UnionNickName = "OAK", AvatarCfgID = 1 + index % 13 }),
            }),
        ],
    });
}

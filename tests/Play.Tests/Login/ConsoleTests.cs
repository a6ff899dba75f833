using Dizi.UI;

namespace Testing;

public sealed class ConsoleTests
{
    static long Gold => PlayerAssetsMgr.I.GetVMCount(Cfg.CfgConst.GoldId);

    [Fact]
    public void Players_have_no_console() => Play.AsNewPlayer(game => Assert.Null(WndMgr.Get<UIGmWindow>()));

    [Fact]
    public void Every_command_runs() => Play.AsNewPlayer(game =>
    {
        // These end the session or fail on purpose.
        string[] apart =
        [
            "Fake a lost connection", "Kick me", "Delete my character", "Login failure", "Loading failure", "Unlink Google",
            "Unlink Facebook",
        ];

        foreach (var command in GMGameData.I.gmInfo.Values.SelectMany(group => group).Where(command => !apart.Contains(command.title)))
        {
            command.callBack();
            game.Frames(3);
        }

        Assert.NotNull(game.Player.Session);
        Assert.DoesNotContain(game.Recorder.All<GMAck>(), answer => answer.errMsg.Contains("doesn't understand"));
    });

    [Fact]
    public void Command_list_quick_page_and_command_line_reach_the_server() => WithConsole(game =>
    {
        long before = Gold;

        game.Click("ScrollView/Content/1");
        game.Click("ScrollView/Content/1-0");
        game.Picture("console-commands");
        Assert.Equal(before + 100, Gold);

        int stage = LevelGameData.I.CurrGameLevel;
        game.Click("Tabs/Quick");
        game.Click("Item/Left");
        game.Picture("console-quick");
        Assert.Equal(stage + 10, game.Player.Progress.Stage);

        game.Type("TxtCmd/EditCmd", "newtechLvl 1 3");
        game.Click("TxtCmd/BtnRun");
        Assert.Equal(["newtechLvl", $"{game.Player.Id}", "1", "3"], game.Recorder.All<GMReq>()[^1].args);
        Assert.Equal(3, game.Player.Techs.CastleLevel);

        game.Click("Tabs/Property");
        game.Picture("console-properties");
        game.Click("Tabs/Log");
        game.Click("Log/Network");
        game.Picture("console-logs");
        Assert.True(GMTool.isOpenNetMsgInfo);
    });

    [Fact]
    public void The_console_jumps_to_a_random_place_and_builds_and_removes_a_fort_there() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();

        Run("Random place");
        game.Within(20, () => UIMainPopup.I?.CurrentTabKey == MainMenuConst.WORLD && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(2);
        string[] place = game.Recorder.All<GMAck>()[^1].strRet.Split(',');
        Assert.InRange(Vector3.Distance(RMap.ViewCenter, new(int.Parse(place[0]) / 1000, 0, int.Parse(place[1]) / 1000)), 0, 30);
        game.Picture("console-place");

        int forts = LAllianceTerritoryBuilding.I.Forts.Count;
        Run("Finished fort");
        game.Seconds(3);
        game.Picture("console-fort");
        long id = long.Parse(game.Recorder.All<GMAck>()[^1].strRet);
        Assert.NotNull(RMapEntityManager.I.GetEntity(id));

        Run("Remove fort or flag");
        game.Within(5, () => RMapEntityManager.I.GetEntity(id) == null);
    }, window: true);

    [Fact]
    public void The_console_unlocks_the_dragon_cave_and_returns_to_the_first_chapter() => Play.AtStage(9, game =>
    {
        Run("Unlock dragons");
        game.Click("Menu/Skill");
        game.Click("BuildingTouch_3");
        game.WaitFor<UIMainCityAni>();
        game.Back();

        Run("First chapter");
        TaskMgr.I.OpenAllianceTask();
        game.Click("Root/TopBar/Tab/tabs/1");
        Assert.Equal(LocalizationMgr.Format("ChapterQuest_Chapter", 1), game.Text("ChapterTask/Top/TitleText"));
        game.Seconds(1);
        game.Picture("console-first-chapter");
    }, window: true);

    [Fact]
    public void A_fight_against_the_players_own_army_changes_nothing_in_the_arena() => Play.AtStage(21, game =>
    {
        Run("Fight my own army");
        game.Until(() => game.IsShown("InfoRoot/Level/Enemy") && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(.5f);
        game.Picture("console-own-army");
        Assert.Equal(game.Text("Level/Self/SelfCount/Text"), game.Text("Level/Enemy/SelfCount/Text"));

        game.Click(LevelScreen.Start);
        game.Within(UIArenaBattle.MaxBattleOverTime + 5, () => game.IsShown("Root/Information"));
        game.Within(10, () => game.IsShown("Root/Continue"));
        game.Click("Touch");
        game.Seconds(1);

        Assert.Empty(game.Recorder.All<ArenaFightBeginsReq>());
        Assert.Equal((0, 0), (game.Player.Arena.Records.Count, game.Player.Arena.FreeFightsUsed));
    }, window: true);

    [Fact]
    public void Each_help_desk_reply_is_counted_at_once_on_the_portrait() => Play.AtStage(9, game =>
    {
        const string count = "Left_Top/Red/BG/Text";
        Run("One unread more");
        int waiting = int.Parse(game.Text(count));

        Run("One unread more");

        Assert.Equal($"{waiting + 1}", game.Text(count));
    });

    [Fact]
    public void Events_can_be_moved_on_by_a_day() => Play.AtStage(33, game =>
    {
        int day = KingsRoadDay();

        GMGameData.RunLine("nexteventday");
        game.Within(3, () => KingsRoadDay() == day + 1);

        static int KingsRoadDay() =>
            Game.Data.ActivityGameData.I.GetActvCalendarById(ActivityMgr.I.GetActivityByCfgId(ActivityID.KingsRoad)!.Id)!.day;
    });

    [Fact]
    public void The_command_line_jumps_to_a_monster_of_any_level() => Play.AtStage(9, game =>
    {
        const int level = 7;
        GMGameData.RunLine($"search barbarian {level}");
        game.Within(20, () => LMapEntityManager.I.GetEntitiesInView().Values.Any(
            thing => thing.NpcTroop?.level == level && Vector3.Distance(thing.CurrentPosition, Skeln.Map.MapMgr.GetLookAtPosition()) < 1));
    });

    [Fact]
    public void An_asset_can_be_searched_selected_and_granted() => WithConsole(game =>
    {
        long before = Gold;
        game.Click("Tabs/Item");
        game.Click("Kinds/Vm");

        game.Type("EditSearch", "^11151001|(");
        game.Click("BtnSearch");
        Assert.False(game.IsShown("Rows/Viewport/Content/Item"));

        game.Type("EditSearch", "^11151001");
        game.Click("BtnSearch");
        game.Click("Rows/Viewport/Content/Item");
        game.Type("EditNum", "-7");
        game.Click("BtnAdd");
        game.Picture("console-assets");

        Assert.Equal(before - 7, Gold);
    });

    [Fact]
    public void Changing_the_account_signs_in_to_a_new_one() => WithConsole(game =>
    {
        long before = LPlayer.I.PlayerID;
        game.Click("ScrollView/Content/0");
        game.Click("ScrollView/Content/0-0");

        game.Type("board/InputBar", "CHANGEACCOUNT tester");
        game.Picture("console-line");
        game.Click("board/BtnConfirm");
        game.UntilReady();

        Assert.NotEqual(before, LPlayer.I.PlayerID);
        Assert.Equal(2, game.Server.Accounts.All.Count);
    });

    [Fact]
    public void A_channel_stays_linked_if_unlinking_cant_be_verified_or_is_refused() => Play.AsNewPlayer(game =>
    {
        LAccount.I.AccountUnlinkBind(SDKLoginType.Facebook);
        game.Within(3, () => game.IsShown("Root/SignInBtn"));
        game.Back();
        game.Within(3, () => game.Toast == LocalizationMgr.Get("Account_unlink_failed"));
        Assert.Empty(game.Recorder.All<AccountUnlinkReq>());

        LAccount.I.AccountUnlinkBind(SDKLoginType.Anonymous);
        game.Within(2, () => game.Recorder.All<AccountUnlinkAck>().Length > 0);
        game.Frames(2);

        Assert.True(LoginMgr.I.IsAccountBinding(LoginAuthType.Anonymous));
        Assert.NotNull(LoginMgr.I.GetLastCharacter());
    });

    static void Run(string title) =>
        GMGameData.I.gmInfo.Values.SelectMany(group => group).First(command => command.title == title).callBack();

    static void WithConsole(Action<PlayDriver> test) => Play.AsNewPlayer(game =>
    {
        WndMgr.Show<UIGmWindow>();
        game.Click("BtnShow");
        test(game);
    }, window: true);
}

namespace Testing;

public sealed class ChapterScreenTests
{
    [Fact]
    public void The_guide_leads_from_the_story_to_the_first_board() => Play.AtStage(1, game =>
    {
        game.Click("Skip_button", within: 10);
        game.Seconds(3);
        Tour.Add("chapter-greeting");

        FollowFinger(game, "sp_di", "chapter-guide");
        game.Within(3, () => game.IsShown("Battle/Confirm"));
        Assert.False(game.IsShown("Chatpers"));
    }, window: true);

    [Fact]
    public void Opening_the_tasks_first_also_leads_to_the_first_board() => Play.AtStage(1, game =>
    {
        game.Click("Skip_button", within: 10);
        game.Within(3, UIGuid.HaveWakeGuid);
        game.Seconds(1);

        game.Click("GuideHeroNode/SkeletalTouchArea");
        Assert.False(UIGuid.HaveWakeGuid());
        game.Click("button_battle");
        game.Back();
        game.Seconds(2.4f);
        Tour.Add("chapter-burning");
        Assert.False(game.IsShown("fingerOffset"));

        game.Within(2, () => !PopupManager.I.IsOnTop<UIChapterTask>());
        game.Seconds(1);
        Assert.True(game.IsShown("Battle/Confirm"));
        Assert.False(game.IsShown("Chatpers"));
    }, window: true);

    [Theory]
    [InlineData(7, "6 7 8 9", 2, 10)]
    [InlineData(25, "21 22 23 24", 0, 25)]
    [InlineData(58, "56 57 58 59", 3, 60)]
    public void The_road_shows_the_five_stages_around_the_player(int stage, string stops, int current, int last) =>
        Play.AtStage(stage, game =>
    {
        game.Seconds(1);
        Tour.Add($"chapter-stage-{stage}");

        int[] all = [1, 2, 3, 4];
        Assert.Equal(stops, string.Join(' ', all.Select(stop => game.Text($"chapter{stop}/lab"))));
        Assert.Equal(current, all.SingleOrDefault(stop => game.IsShown($"chapter{stop}/sp_di")));
        Assert.Equal(current == 0, game.IsShown("sp_light"));
        Assert.Equal($"LV.{last}", game.Text("black_di/lab"));
        Assert.Equal(stage < 21, game.IsShown("GuideHeroNode"));
    }, window: true);

    [Fact]
    public void A_closed_stage_on_the_road_says_when_it_opens() => Play.AtStage(7, game =>
    {
        game.Click("chapter4/Closed");
        game.Within(1, () => game.Toast == "Opens after stage 8");
        Assert.False(game.IsShown("chapter1/Closed") || game.IsShown("chapter2/Closed"));
    });

    [Fact]
    public void The_prizes_on_the_road_can_be_looked_at() => Play.AtStage(7, game =>
    {
        game.Click("chapter4/Award_di/TouchNode");
        game.Seconds(1);
        Assert.Equal(CH<CArmy>.I(111001)!.MaxHp, int.Parse(game.Text("hp_bg/lab")));
        game.Click("Root/exit");

        game.Click("Type4/Type4_2");
        game.Seconds(1);
        Assert.Equal("The fowler", game.Text("name/Name"));
        game.Back();
        game.Within(1, () => !PopupManager.I.AnyPopup);
    });

    [Fact]
    public void Supplies_are_offered_after_an_hour_and_finish_their_task() => Play.AtStage(7, game =>
    {
        game.Seconds(1.5f);
        Assert.False(game.IsShown("Gif_tips"));
        game.Restart(secondsAway: 3700);
        game.UntilHud();
        long gold = game.Player.Assets.Gold;

        game.Click("Gif_tips/tips_di");
        game.Seconds(1.5f);

        Assert.True(game.Player.Assets.Gold > gold);
        Assert.False(game.IsShown("Gif_tips"));
        Assert.NotNull(PopupManager.I.FindPopup<UIGetRewardList>());
        Assert.Contains(TaskGameData.I.EraTaskData!.chapterQuests, task => task is { cfgID: 6, state: QuestStateFinish });
    });

    [Fact]
    public void With_all_tasks_done_the_guide_hero_opens_the_next_era() => Play.AtStage(7, game =>
    {
        game.Click("SkeletalTouchArea");
        game.Seconds(1);
        Tour.Add("chapter-tasks");
        Assert.Equal("To battle", game.Text("button_go/Text"));

        foreach (var row in game.Player.Tables.All<CChapterQuest>())
            game.Player.Eras.Task(row.Id).state = QuestStateFinish;
        Logic.TaskMgr.I.QuestInfoReq();
        game.Within(1, () => game.Text("button_go/Text") == "Next era");
        game.Script.Delay<EraLevelUpAck>(1);
        game.Click("button_go");
        game.Click("button_go"); // An impatient second click must not report missing tasks.

        game.Within(2, () => TaskGameData.I.EraTaskData!.curID == 1);
        Assert.Null(game.Toast);
        Assert.False(game.IsShown("GuideHeroNode"));

        // The guide about eras waits until the celebration of the new one is closed.
        game.WaitFor<UIEraUpgrade>();
        game.Seconds(1);
        Assert.Null(WndMgr.Get<UIGuid>()?.Target);
        game.Back();
        game.Within(3, () => WndMgr.Get<UIGuid>()?.Target != null);

        // Afterwards, the tasks move from the hero to the strip. The first key ends the guide.
        game.Seconds(1);
        game.Back();
        game.Back();
        game.Within(2, () => PopupManager.I.IsOnTop<UIChapterTask>());
        game.Within(2, () => !PopupManager.I.AnyPopup);
        Assert.True(game.IsShown("chapter_task/task_di") || game.IsShown("chapter_task/Age_dI"));
        Assert.False(game.IsShown("GuideHeroNode"));
    }, window: true);

    [Fact]
    public void Enter_opens_the_board_from_the_road_but_not_from_below_the_mail() => Play.AtStage(7, game =>
    {
        game.Click("Right_Buttom/MailBtn");
        game.WaitFor<UIMail>();
        game.Keys("Enter");
        Assert.False(game.IsShown("Battle/Confirm"));

        while (PopupManager.I.AnyPopup) game.Back();
        game.Keys("Enter");
        game.Within(3, () => game.IsShown("Battle/Confirm"));
    });

    [Fact]
    public void The_marker_of_the_next_stage_opens_the_board() => Play.AtStage(7, game =>
    {
        game.Click("chapter2/sp_di");

        game.Within(3, () => game.IsShown("Battle/Confirm"));
    });

    [Fact]
    public void After_the_last_stage_the_road_stays_and_the_stage_can_be_repeated() => Play.AtStage(7, game =>
    {
        Guide.GuideConfig.SaveGuideRecord("Unlock_UnlockWorldBtn");
        LevelGameData.I.CurrGameLevel = 61;
        UIGameChapter.I.SetObjectState();
        game.Within(1, () => game.Text("black_di/lab") == "LV.60");
        Tour.Add("chapter-all-won");

        game.Click("Type5/Type4_2");
        game.Within(1, () => game.IsShown("Boss_skeletal"));
        game.Seconds(1);
        Tour.Add("boss-beaten");
        Assert.False(game.IsShown("Award_bg"));
        game.Back();

        // The last stage can be repeated.
        Assert.True(game.IsShown("black_di/won"));
        game.Click("black_di/sp_di");
        game.Within(3, () => game.IsShown("Battle/Confirm"));
    }, window: true);

    [Fact]
    public void A_chest_at_the_end_of_the_road_cycles_through_its_contents() => Play.AtStage(7, game =>
    {
        var gold = new Cfg.Cm.CValTypId_isi { Typ = "vm", Id = 11151001, Val = 2500 };
        var items = new Cfg.Cm.CValTypId_isi { Typ = "item", Id = 1031, Val = 3 };
        TableSet.Current =
            TestTables.Shipped().With(CH<CLevel>.I(7)!, new CLevel { Id = 10, ShowType = 3, MapShow = 1, Award = [gold, items] });
        UIGameChapter.I.SetObjectState();

        foreach (string count in (string[])["x2.5K", "x3", "x2.5K"])
            game.Within(6, () => game.IsShown("item/Count") && game.Text("item/Count") == count);
        game.Seconds(1);
        Tour.Add("chapter-chest");
    }, window: true);

    static void FollowFinger(PlayDriver game, string target, string picture)
    {
        game.Within(3, () => WndMgr.Get<UIGuid>()?.Target?.Name == target);
        game.Seconds(1);
        Tour.Add(picture);
        game.Tap(game.PositionOf(WndMgr.Get<UIGuid>()!.Target!));
    }
}

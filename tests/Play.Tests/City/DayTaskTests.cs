namespace Testing;

/// <summary>The daily tasks, opened with the button on the main screen.</summary>
public sealed class DayTaskTests
{
    const string Row = "Scroll View/Viewport/Content/ItemTemplate(Clone)/Item/";

    [Fact]
    public void A_click_claims_its_task_and_the_fourth_task_unlocks_the_chest() => Play.AtStage(20, game =>
    {
        Assert.Equal("1", game.Text("TaskBtn/red/Text"));
        Finish(2);
        game.Click("TaskBtn");
        game.WaitFor<UITask>();
        Tour.Add("daily-tasks");
        foreach (int points in (int[])[25, 50, 75])
        {
            Claim();
            game.Within(5, () => game.Text("ChestBG/Slider/fill/TxtNum") == $"{points}/100");
            Assert.Equal($"{points}/100", game.Text("TaskBtn/Points/Text"));
        }

        Finish(1);
        Claim();
        game.Seconds(2);
        Tour.Add("daily-chest-ready");
        long before = game.Player.Assets.Diamonds;
        game.Script.Delay<GetQuestChestRewardAck>(1);
        game.Click("ChestBG/Chest_Btn");

        // A player who has already left the tasks still sees the rewards.
        game.Back();
        game.WaitFor<UIDrawCard>();
        Assert.True(game.Player.Assets.Diamonds > before);

        void Claim() => game.Click(game.All(Row + "GetButton").First(button => button.IsActiveInScene));

        void Finish(int count)
        {
            foreach (var task in game.Player.DayTasks.Tasks.Where(task => task.state == QuestStateGoOn).Take(count).ToList())
            {
                var row = Cfg.H.TableSet.Current.Get<CQuestCommon>(task.cfgID);
                game.Player.Raise(new DeedDone((Deed)row.QuestType, row.Value));
            }

            game.Frames(5);
        }
    }, window: true);

    [Fact]
    public void Claiming_repeatedly_doesnt_follow_the_task_that_moves_up() => Play.AtStage(20, game =>
    {
        game.Click("TaskBtn");
        game.WaitFor<UITask>();
        var claim = game.PositionOf(Row + "GetButton");
        foreach (int _ in (int[])[1, 2, 3, 4])
        {
            game.Tap(claim);
            game.Seconds(.35f);
        }

        Assert.False(game.IsShown(Row + "GetButton"));
        Assert.True(PopupManager.I.IsOnTop<UITask>());
    });

    [Fact]
    public void Each_go_button_leads_to_an_unlocked_place() => Play.AtStage(30, game =>
    {
        foreach (int kind in Cfg.H.TableSet.Current.All<CQuestCommon>().Select(row => row.QuestType).Distinct())
        {
            string before = Place();
            TaskUtils.GoTo(kind);
            game.Seconds(1.5f);
            Assert.True(game.Toast == null, $"Task {kind}: {game.Toast}");
            Assert.True(Place() != before || UIMainPopup.I!.CurrentTabKey == "Train", $"The button of task {kind} leads nowhere.");

            PopupManager.I.ClearAllLayer();
            UIMainPopup.I!.TrySwitch("Skill");
            game.Seconds(1);
        }

        static string Place() => $"{UIMainPopup.I!.CurrentTabKey} {PopupManager.I.FindPopupCountExceptType(null)}";
    });

    [Theory]
    [InlineData((int)Deed.Marches, SearchTargetType.ST_Monster)]
    [InlineData((int)Deed.GatheringMinutes, SearchTargetType.ST_Resource)]
    public void A_map_task_searches_for_the_target_it_counts(int task, SearchTargetType expected) => Play.AtStage(16, game =>
    {
        TaskUtils.GoTo(task);

        game.WaitFor<UISearchPopup>();
        Assert.Equal(expected, LSearch.I.Type);
    });

    [Theory]
    [InlineData(205)] // draw heroes
    [InlineData(206)]
    [InlineData(301)] // the dragon's level
    [InlineData(405)] // evolve soldiers
    public void A_guide_finger_finds_its_target(int task) => Play.AtStage(60, game =>
    {
        TaskUtils.GoTo(task);
        game.Within(4, () => LevelScreen.GuideTarget != null);
    });

    [Fact]
    public void With_all_research_done_the_speed_up_task_leads_to_the_training() => Play.AtStage(60, game =>
    {
        const int speedUps = 305;
        game.Feature<TechFeature>().SetLevels(game.Player, (_, _) => int.MaxValue);
        game.Seconds(1);

        TaskUtils.GoTo(speedUps);

        game.WaitFor<UIEvo>();
    });

    [Fact]
    public void From_the_chapter_screen_the_supplies_task_opens_the_supplies_not_the_battle() => Play.AtStage(8, game =>
    {
        const int supplies = 2001;
        TaskUtils.GoTo(supplies);

        game.Within(3, () => WndMgr.IsUIShow<UIFakeWarReward>());
        Assert.True(WndMgr.IsUIShow<UIGameChapter>());
    });
}

namespace Testing;

public sealed class EraTests
{
    [Fact]
    public void The_gift_is_claimed_once_and_the_next_is_only_shown() => Play.AtStage(25, game =>
    {
        OpenFromStrip(game);
        Assert.Equal("1", game.Text("BtnGift/Red/Num"));
        Tour.Add("era-gift");
        Assert.False(UIGuid.HaveWakeGuid());

        game.Click("BtnFree");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(2);
        Assert.False(UIGuid.HaveWakeGuid());
        PopupManager.I.ClosePopup<UIGetRewardList>();
        FollowGuide(game);
        game.Click("MenuRoot/BtnGift");

        game.Within(1, () => game.IsShown("Content/1/BtnBuy") || game.IsShown("BtnBuy"));
        Assert.Equal([1], game.Player.Eras.Reached[1].claimed);
        Assert.False(game.IsShown("BtnFree") || game.IsShown("BtnGift/Red"));

        game.Drag("TopScroll", by: new Vector2(-220, 0));
        game.Within(1, () => game.IsShown("Content/0/Lock"));
        Assert.False(game.IsShown("BtnFree") || game.IsShown("up/BtnNext"));

        game.Click("MenuRoot/BtnEra");
        game.Seconds(1);
        Assert.True(game.IsShown("CountRoot"));
        Tour.Add("era-tasks");
    }, window: true);

    [Fact]
    public void A_price_turns_red_as_soon_as_another_purchase_has_used_up_the_suns() => Play.AtStage(25, game =>
    {
        game.Resize(1366, 768);
        OpenFromStrip(game);
        Assert.Equal(ColorOf("Settlers' chest"), ColorOf("Market chest"));

        game.Click(Chest("Settlers' chest").BtnBuy);
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIGetRewardList>();
        game.Back();
        game.Seconds(1);

        Assert.NotEqual(ColorOf("Craftsmen's chest"), ColorOf("Market chest"));

        EraGiftItem Chest(string name) => game.Node("GiftList").AllBelow<EraGiftItem>().Single(chest => chest.TextTitle.Value == name);
        Color ColorOf(string chest) => Chest(chest).TextPrize.Color;
    }, window: true);

    [Fact]
    public void A_click_on_the_background_around_the_pages_doesnt_close_the_window() => Play.AtStage(25, game =>
    {
        game.Resize(1920, 1080);
        OpenFromStrip(game);
        var sheet = PopupManager.I.FindPopup<UIEra>()!.sceneObject!.Child("Root").RectTransform;

        game.Tap(Game.Config.GameInstance.UICamera!.WorldToScreen(sheet.ToWorld(new(sheet.Rect.Min + new Vector2(20), 0))).XY);

        game.Seconds(1);
        Assert.True(game.IsShown("MenuRoot/BtnEra"));
    });

    [Fact]
    public void A_player_who_leaves_before_the_next_era_starts_is_still_told_of_it() => Play.AtStage(25, game =>
    {
        game.CompleteTasks();
        OpenFromStrip(game);
        game.Click("MenuRoot/BtnEra");
        ClaimAll(game);
        game.Script.Delay<EraLevelUpAck>(1.5f);
        game.Click("FinishRoot/BtnUpgrade");
        game.Seconds(.5f);

        game.Back();

        game.WaitFor<UIEraUpgrade>();
    });

    [Fact]
    public void Claiming_repeatedly_doesnt_follow_the_task_that_moves_up() => Play.AtStage(45, game =>
    {
        game.Click("chapter_task/TouchNode");
        game.WaitFor<UIEra>();
        game.Click("MenuRoot/BtnEra");
        game.Seconds(1);
        int claims = game.All("BtnReward").Length;
        Assert.True(claims > 0);
        var first = game.PositionOf("BtnReward");
        for (int i = 0; i < claims + 2; i++)
        {
            game.Tap(first);
            game.Seconds(.35f);
        }

        Assert.False(game.IsShown("BtnReward"));
        Assert.True(game.IsShown("BtnGoto"));
    });

    [Fact]
    public void Claimed_tasks_unlock_the_next_era() => Play.AtStage(25, game =>
    {
        game.CompleteTasks();
        OpenFromStrip(game);
        game.Click("MenuRoot/BtnEra");
        ClaimAll(game);
        Tour.Add("era-ready");

        game.Click("FinishRoot/BtnUpgrade");

        game.WaitFor<UIEraUpgrade>();
        Assert.Equal(2, game.Player.Progress.Era);
        Assert.Equal(["Bronze Age", "Iron Age"], [game.Text("Left/Name"), game.Text("Right/Name")]);
        Assert.Equal(game.Player.IsOpen("Unlock_Comminution"), game.IsShown("UnlockTech"));
        Tour.Add("era-reached");

        // A wide window shows the gifts anyway, but the guide's hand still points at them.
        game.Click("Btn_OK");
        FollowGuide(game, at: "BtnGift", picture: "era-guide");
        game.Within(1, () => game.IsShown("BtnFree"));

        game.Click("MenuRoot/BtnEra");
        game.Click("up/BtnLast");
        game.Seconds(1);
        Assert.True(game.IsShown("TaskRoot/Past"));
        Assert.StartsWith($"Reached on {game.Player.Now.UtcDateTime:yyyy-MM-dd}", game.Text("TaskRoot/Past/Date"));
        Tour.Add("era-past");
    }, window: true);

    [Fact]
    public void The_last_era_pays_its_tasks_and_offers_no_other() => Play.AtStage(45, game =>
    {
        game.CompleteTasks();
        UIEra.Open(UIEra.eEraWidgetType.Era);
        game.WaitFor<UIEra>();

        ClaimAll(game);

        Assert.True(game.IsShown("TaskRoot/End"));
        Assert.False(game.IsShown("BtnUpgrade"));
    });

    [Fact]
    public void The_prize_for_the_last_era_waits_in_the_strip() => Play.AtStage(45, game =>
    {
        foreach (var era in game.Player.Eras.Reached) era.claimed.Add(era.ID);
        game.CompleteTasks();
        UIEra.Open(UIEra.eEraWidgetType.Era);
        game.WaitFor<UIEra>();
        ClaimAll(game);
        game.Back();
        game.Within(3, () => game.IsShown("chapter_task/Age_dI/gift_iocn"));

        game.Click("chapter_task/TouchNode");

        game.Within(3, () => !game.IsShown("Right_Top/chapter_task"));
        Assert.True(game.Player.Eras.IsLastEnded);
    });

    [Fact]
    public void A_research_task_opens_the_tech_tree_or_a_running_researchs_speed_ups() => Play.AtStage(25, game =>
    {
        game.Click("chapter_task/TouchNode");
        game.Click("MenuRoot/BtnEra");
        FollowGuide(game);

        GoToSpeedUps(game);
        game.Within(2, () => game.IsShown("Page_Tech"));
        Research.Techs.All.First(tech => tech.CanStart).Start();
        game.Within(3, () => game.Player.Techs.Running.Count == 1);
        game.Click("MenuRoot/BtnEra");

        // For a moment, a click at the same position counts as part of a double click.
        game.Seconds(1);
        GoToSpeedUps(game);
        game.WaitFor<UISpeedUp>();
    });

    [Fact]
    public void Beside_the_tech_tree_the_research_task_opens_the_next_step_and_then_its_speed_ups() => Play.AtStage(25, game =>
    {
        game.Resize(1920, 1080);
        game.Click("chapter_task/TouchNode");
        game.Click("MenuRoot/BtnEra");
        FollowGuide(game);

        GoToSpeedUps(game);
        game.WaitFor<UIBuildingTechLevelUp>();
        game.Click("Normal/button2");
        game.Within(3, () => game.Player.Techs.Running.Count == 1);
        game.Seconds(.5f);

        GoToSpeedUps(game);
        game.WaitFor<UISpeedUp>();
    });

    [Theory]
    [InlineData(5)] // No drill is unlocked yet; its card says when.
    [InlineData(9)]
    public void From_another_task_list_the_research_task_opens_the_tech_tree_with_the_drill_beside_it(
        int stage) => Play.AtStage(stage, game =>
    {
        game.Resize(1920, 1080);
        game.SkipGuides();
        game.Click("GuideHeroNode/SkeletalTouchArea");
        game.Seconds(.5f);

        game.Click(game.All("taskClone(Clone)").First(task => task.AllBelow<Text>().Any(text => text.Value.Contains("drills"))));

        game.WaitFor<UIBuildingTechLevelUp>();
    });

    static void GoToSpeedUps(PlayDriver game) =>
        game.Click(game.All("Des").First(text => text.Get<Text>().Value.StartsWith("Speed up")).Parent!.Child("BtnGoto"));

    /// <summary>Opens the eras from the strip. The first visit has a guide that ends on the page of tasks.</summary>
    static void OpenFromStrip(PlayDriver game)
    {
        game.Click("chapter_task/TouchNode");
        game.WaitFor<UIEra>();
        game.Seconds(1);
    }

    static void FollowGuide(PlayDriver game, string at = "BtnEra", string? picture = null)
    {
        game.Within(3, () => WndMgr.Get<UIGuid>()?.Target != null);
        game.Seconds(1);
        Assert.Equal(at, WndMgr.Get<UIGuid>()!.Target!.Name);
        if (picture != null) Tour.Add(picture);
        game.Tap(game.PositionOf(WndMgr.Get<UIGuid>()!.Target!));
        game.Within(2, () => !WndMgr.IsUIShow<UIGuid>());
    }

    [Fact]
    public void The_contents_of_an_era_pack_are_shown_once() => Play.AtStage(30, game =>
    {
        const int firstPack = 122001;
        game.Feature<GiftFeature>().Deliver(game.Player, firstPack);
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1);
        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(1);
        Assert.Null(PopupManager.I.FindPopup<UIGetRewardList>());
    });

    static void ClaimAll(PlayDriver game)
    {
        game.Within(1, () => game.All("BtnReward").Any(button => button.IsActiveInScene));
        while (game.All("BtnReward").Where(button => button.IsActiveInScene).MaxBy(button => game.PositionOf(button).Y) is { } topmost)
        {
            game.Click(topmost);
            game.Seconds(.5f);
            PopupManager.I.ClosePopup<UIGetRewardList>();
            game.Seconds(.5f);
        }
    }
}

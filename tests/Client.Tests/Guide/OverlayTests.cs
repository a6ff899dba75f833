namespace Client.Tests;

public sealed class OverlayTests
{
    public sealed class Note : UIBase
    {
        public override string assetPath => "Samples/Note";
    }

    static UIGuidItem Step(string path, bool forced = false) => new() { UIName = nameof(Note), UIItem = path, isEnforce = forced };

    /// <summary>Opens a window with two buttons and returns a list that collects the names of clicked ones.</summary>
    static List<string> OpenNote(WindowStage stage)
    {
        List<string> clicked = [];
        var note = stage.OpenWindow<Note>();
        foreach (string name in new[] { "OKBtn", "CloseBtn" })
            note.GetChild($"Root/{name}").OnClick(() => clicked.Add(name));
        return clicked;
    }

    static void Start(WindowStage stage, params UIGuidItem[] steps)
    {
        UIGuid.StartGuid(new UIGuidData { guidItems = [.. steps] }, true);
        stage.Frames(3);
    }

    static void TapOn(WindowStage stage, string path)
    {
        stage.Tap(stage.PositionOf(path));
        stage.Frames(3);
    }

    [Fact]
    public void Forced_steps_pass_on_only_the_requested_clicks_even_while_time_is_stopped() => WindowStage.Run(stage =>
    {
        var clicked = OpenNote(stage);
        Clock.Scale = 0;
        Start(stage, Step("Root/OKBtn", forced: true), Step("Root/CloseBtn", forced: true));

        foreach (string name in new[] { "CloseBtn", "OKBtn", "OKBtn", "CloseBtn" })
            TapOn(stage, $"Root/{name}");

        Assert.Equal(["OKBtn", "CloseBtn"], clicked);
        Assert.False(UIGuid.HaveWakeGuid());
    });

    [Theory]
    [InlineData("Root/OKBtn", false)]
    [InlineData("Root/Words", true)]
    public void A_click_outside_a_free_step_ends_the_guide_unless_the_step_only_explains(string first, bool goesOn) =>
        WindowStage.Run(stage =>
    {
        var clicked = OpenNote(stage);
        Start(stage, Step(first), Step("Root/CloseBtn"));

        stage.Tap(new Vector2(10, 10));
        stage.Frames(3);

        Assert.Equal(goesOn, UIGuid.HaveWakeGuid());
        Assert.Empty(clicked);
    });

    [Theory]
    [InlineData(false, "CloseBtn")]
    [InlineData(true, "")]
    public void Without_a_dark_mask_a_click_outside_a_free_step_ends_the_guide_and_is_passed_on(bool forced, string expected) =>
        WindowStage.Run(stage =>
    {
        var clicked = OpenNote(stage);
        Start(stage, Step("Root/OKBtn", forced) with { HideBGMask = true });

        TapOn(stage, "Root/CloseBtn");

        Assert.Equal((expected, forced), (string.Concat(clicked), UIGuid.HaveWakeGuid()));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_forced_step_without_a_target_ends_by_timeout_or_back_key(bool backKey) => WindowStage.Run(stage =>
    {
        int told = 0;
        EventMgr.RegisterEvent(TEventType.GuideStepBeforeEnd, () => told++, this);
        OpenNote(stage);
        Start(stage, Step("Root/Nowhere", forced: true) with { startDelay = 2 });

        stage.Seconds(6.5f);
        Assert.True(UIGuid.HaveWakeGuid());
        if (backKey) stage.Back();
        stage.Seconds(backKey ? .1f : 1);

        Assert.False(UIGuid.HaveWakeGuid());
        Assert.Equal(1, told);
        Assert.Equal(!backKey, Stage.Logged.Any(line => line.Text.Contains("Root/Nowhere")));
        EventMgr.UnregisterEvent(this);
    });

    [Fact]
    public void A_guide_row_shows_its_dialogue_first_then_points_and_runs_only_once() => WindowStage.Run(stage =>
    {
        TableSet.Current = TestTables.Of(new CR8Guide
        {
            Id = 1, TriggerType = (int)TriggerGuideEnum.EnterLevel, TriggerParam = "2", ClassName = nameof(Note), Targat = "Root/OKBtn",
            DialogueTxt = "DIZI_New_1", TxtScale = 400,
        });
        GuideConfig.UpdateGuideRecord([]);
        var clicked = OpenNote(stage);

        Assert.False(GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, "02"));
        Assert.True(GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, 2));
        stage.WaitFor<UIDialog>();
        Assert.False(UIGuid.HaveWakeGuid());
        stage.Tap(new Vector2(10, 10));
        stage.Until(UIGuid.HaveWakeGuid);
        stage.Seconds(.5f);
        TapOn(stage, "Root/OKBtn");

        Assert.Equal(["OKBtn"], clicked);
        Assert.False(GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, 2));
        Assert.True(GuideConfig.DoTriigerGuide(guideCfgId: 1, noCheckSave: true));
    });

    [Fact]
    public void A_guide_continues_after_a_dialogue_that_another_panel_covered_while_it_was_loading() => WindowStage.Run(stage =>
    {
        bool hasContinued = false;
        GuideHelper.Say(new() { content = "DIZI_New_1" }, () => hasContinued = true);
        stage.OpenPanel<UIRankPop>(new UIRankPopData());

        PopupManager.I.ClosePopup<UIRankPop>();
        stage.WaitFor<UIDialog>();
        stage.Settle();
        Assert.False(hasContinued);
        stage.Tap(new Vector2(10, 10));

        stage.Until(() => hasContinued);
    });

    [Fact]
    public void A_scripted_guide_highlights_a_button_and_passes_its_click() => WindowStage.Run(stage =>
    {
        var clicked = OpenNote(stage);
        var tree = new BTSequence(
        [
            new BTAShowUIRectangleLightWhitMask(() => stage.Node("Root/OKBtn"), "ok"),
            new BTAStartHighLight(),
            new BTATargetClick("ok"),
            new BTAHideUIRectangleLightWhitMask("ok"),
        ]);

        Assert.Equal(BTNodeStates.Running, tree.Evaluate());
        stage.Frames(2);
        TapOn(stage, "Root/OKBtn");

        Assert.Equal(BTNodeStates.Success, tree.Evaluate());
        Assert.Equal(["OKBtn"], clicked);
        Assert.False(UIGuideMask.I.IsShow);
    });

    [Fact]
    public void The_back_key_skips_the_story_through_its_end_step() => WindowStage.Run(stage =>
    {
        // The main screen, which opens after the story, also opens the overview.
        TableSet.Current = TestTables.Of(
        [
            new CR8Guide { Id = 1, TriggerType = (int)TriggerGuideEnum.FirstEnterGame, TriggerParam = "0" },
            .. CH<CR8Overview>.RawList(), .. CH<CUnlockConfig>.RawList(),
        ]);
        GuideConfig.UpdateGuideRecord([]);
        stage.OpenWindow<UIGuideBeginStory>();

        stage.Back();
        stage.Seconds(.5f);

        Assert.False(WndMgr.IsUIShow<UIGuideBeginStory>());
        Assert.True(GuideConfig.CheckGuideRecord("FirstEnterGame_0", out _));
    });

    [Fact]
    public void The_story_waits_while_the_window_is_minimized() => WindowStage.Run(stage =>
    {
        Host.Pause(true);
        stage.OpenWindow<UIGuideBeginStory>();
        stage.Seconds(20);
        Assert.True(WndMgr.IsUIShow<UIGuideBeginStory>());

        Host.Pause(false);
        stage.Seconds(17);
        Assert.True(WndMgr.IsUIShow<UIGuideBeginStory>());
        stage.Seconds(2);
        Assert.False(WndMgr.IsUIShow<UIGuideBeginStory>());
    });

    [Fact]
    public void Tour_of_the_overlay() => WindowStage.Picture("guide", stage =>
    {
        OpenNote(stage);
        Start(stage, Step("Root/OKBtn") with { Dialogue = "DIZI_New_2", DialogueOffset = new(400, -330, 0) });
        stage.Seconds(.6f);
    });

    [Fact]
    public void Tour_of_the_mask() => WindowStage.Picture("guide-mask", stage =>
    {
        OpenNote(stage);
        UIGuideMask.AddRect(stage.Node("Root/OKBtn").RectTransform, "ok");
        UIGuideMask.AddRect(stage.Node("Root/CloseBtn").RectTransform, "close");
        UIGuideMask.AddPureTextTips(stage.Node("Root/OKBtn").RectTransform, "ok", "Confirm when you are ready.", ArrowDir.Top);
        UIGuideMask.StartHighlight();
        stage.Seconds(.6f);
    });

    [Fact]
    public void Tour_of_the_story() => WindowStage.Picture("story", stage =>
    {
        stage.OpenWindow<UIGuideBeginStory>();
        stage.Seconds(6);
    });
}

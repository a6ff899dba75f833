namespace Client.Tests;

/// <summary>The progress bar of a hero's next star, and the window that compares two steps.</summary>
public sealed class StarStepTests
{
    const int Ferrywoman = 1005007;

    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(1, 2, "##---")]
    [InlineData(2, 1, "#-")]
    [InlineData(3, 0, "")]
    public void Each_step_is_a_segment_and_those_paid_are_filled(int star, int step, string expected) => WindowStage.Run(stage =>
    {
        var bar = Open(stage).Get<UIHeroStarStep>("Root/Left/NewSlider");

        bar.InitData(Hero(star, step), playEffect: false);

        Assert.Equal(expected, Look(bar));
    });

    [Fact]
    public void The_segment_of_a_paid_step_fills_gradually() => WindowStage.Run(stage =>
    {
        var bar = Open(stage).Get<UIHeroStarStep>("Root/Left/NewSlider");
        bar.InitData(Hero(1, 2), playEffect: false);
        stage.Seconds(.1f);
        var segment = bar.MList[2];

        bar.InitData(Hero(1, 3), playEffect: true);
        stage.Seconds(.1f);

        Assert.InRange(segment.Child("Fill").RectTransform.Size.X, 1, segment.RectTransform.Size.X * .6f);
        stage.Seconds(.5f);
        Assert.Equal(segment.RectTransform.Size, segment.Child("Fill").RectTransform.Size);
    });

    [Fact]
    public void The_last_step_fills_the_old_bar_before_the_next_star_begins() => WindowStage.Run(stage =>
    {
        var bar = Open(stage).Get<UIHeroStarStep>("Root/Left/NewSlider");
        bar.InitData(Hero(1, 4), playEffect: false);

        bar.InitData(Hero(2, 0), playEffect: true);
        stage.Seconds(.6f);
        Assert.Equal("#####", Look(bar));

        stage.Seconds(.6f);
        Assert.Equal(("--", Vector3.One), (Look(bar), bar.Transform.LocalScale));
    });

    [Fact]
    public void A_filling_step_stops_when_the_hero_changes_and_a_bar_without_segments_is_built_at_once() => WindowStage.Run(stage =>
    {
        var bar = Open(stage).Get<UIHeroStarStep>("Root/Left/NewSlider");
        bar.InitData(Hero(0, 0), playEffect: false);
        bar.InitData(Hero(1, 0), playEffect: true);
        Assert.Equal("-----", Look(bar));

        bar.InitData(Hero(1, 1), playEffect: true);
        stage.Seconds(.2f);
        bar.InitData(Hero(2, 1), playEffect: false);
        stage.Seconds(2);

        Assert.Equal("#-", Look(bar));
    });

    [Fact]
    public void The_comparison_shows_both_states_and_closes_on_a_click_outside() => WindowStage.Run(stage =>
    {
        TableSet.Current = Steps();
        stage.OpenPanel<UIHeroUpStar>(new UIHeroUpStarData { preHeroData = Hero(2, 1), nextHeroData = Hero(3, 0) });
        Tour.Add("hero-star-last");
        Assert.Equal(("Star 2, step 1", "Star 3"), (stage.Text("Left/Text"), stage.Text("Right/Text")));
        Assert.NotEqual(stage.Text("LeftPower/Text"), stage.Text("RightPower/Text"));

        stage.Tap(new(20, 20));
        stage.Settle();
        Assert.False(PopupManager.I.AnyPopup);

        stage.OpenPanel<UIHeroUpStar>(new UIHeroUpStarData { preHeroData = Hero(1, 2), nextHeroData = Hero(1, 3) });
        Tour.Add("hero-star-step");
        var bar = stage.Node("Right/NewSlider").Get<UIHeroStarStep>();
        bar.InitData(Hero(1, 4), playEffect: true);
        stage.Seconds(.6f);
        Tour.Add("hero-star-step-paid");
        stage.Click("Title/CloseBtn");
        stage.Settle();
        Assert.False(PopupManager.I.AnyPopup);
    }, window: true);

    static SceneObject Open(WindowStage stage)
    {
        TableSet.Current = Steps();
        return stage.OpenTemplate("Hero/UIHeroUpStar");
    }

    static HeroData Hero(int star, int step) => new(1, Ferrywoman, star, level: 20, exp: 0, step, HeroStatusIdle);

    /// <summary>Returns one character per segment, # for a filled one.</summary>
    static string Look(UIHeroStarStep bar) => string.Concat(bar.MList.Select(segment => segment.Child("Fill").Active ? '#' : '-'));

    /// <summary>The shipped tables, changed so that the ferrywoman's three stars take one, five and two steps.</summary>
    static TableSet Steps()
    {
        var tables = TestTables.Shipped();
        var row = tables.Get<CR8Hero>(Ferrywoman);
        row.StarStageCost = ["1", "1,1,1,1,1", "2,2"];
        row.StarPower = [10, 30, 60];
        return tables;
    }
}

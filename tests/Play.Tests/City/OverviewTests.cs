namespace Testing;

/// <summary>The overview at the side of the main screen.</summary>
public sealed class OverviewTests
{
    const string Tab = "BG/buttn_close/", Dot = Tab + "Image";

    /// <summary>Rows of the overview, and the button in each that opens its window.</summary>
    const string Research = "Group/title1/List/0/", Training = "Group/title2/List/0/", FreeHero = "Group/title2/List/1/",
        FirstLineup = "Group/title3/List/0/", Go = "button_go";

    static void OpenOverview(PlayDriver game)
    {
        game.Click(Tab + "icon");
        game.Seconds(1);
    }

    [Fact]
    public void A_free_queue_shows_a_red_dot_on_the_tab_and_its_button_leads_there() => Play.AtStage(24, game =>
    {
        game.Resize(1080, 1920);
        game.Within(3, () => game.IsShown(Dot));
        Tour.Add("overview-folded");
        OpenOverview(game);
        Assert.False(game.IsShown(Dot));
        Tour.Add("overview");
        game.Back();
        game.Within(2, () => game.IsShown(Dot));

        OpenOverview(game);
        game.Click(Training + Go);
        game.WaitFor<UIEvo>();
        game.Back();
        game.Seconds(1);

        game.Click("Menu/Hero");
        game.Seconds(1.5f);
        Assert.False(game.IsShown(Tab + "icon"));
    }, window: true);

    [Fact]
    public void Only_the_queues_chosen_by_the_player_are_listed() => Play.AtStage(24, game =>
    {
        game.Resize(1080, 1920);
        OpenOverview(game);
        game.Click("BG/top/button_set");
        game.Seconds(.3f);
        game.Click("cont2/sp_mask/Group/title1/subject/toggle");
        game.Seconds(.3f);
        Tour.Add("overview-choice");
        game.Click("cont2/button_save");
        game.Seconds(.3f);

        Assert.False(game.IsShown("cont1/sp_mask/Group/title1"));
        Assert.True(game.IsShown("cont1/sp_mask/Group/title2"));
    }, window: true);

    [Fact]
    public void The_back_key_leaves_the_queue_selection_even_if_the_overview_stays_open() => Play.AtStage(24, game =>
    {
        game.Resize(3414, 1920);
        game.Click("BG/top/button_set");
        game.Seconds(.3f);

        game.Back();

        game.Within(1, () => game.IsShown("cont1/sp_mask/Group/title1"));
    });

    [Fact]
    public void An_overview_left_while_collapsing_is_collapsed_on_return() => Play.AtStage(24, game =>
    {
        game.Resize(1080, 1920);
        OpenOverview(game);
        game.Click(FirstLineup + Go);
        game.Within(20, () => !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(1);
        game.Click("Menu/Train");
        game.Seconds(2);

        Tour.Add("overview-left");
        Assert.False(game.IsShown(Research + Go));
    }, window: true);

    [Fact]
    public void With_all_research_done_the_queue_leads_to_refinement_and_then_says_that_nothing_is_left() => Play.AtStage(60, game =>
    {
        game.Resize(3414, 1920);
        game.Within(3, () => game.IsShown(Research + Go));

        game.Feature<TechFeature>().SetLevels(game.Player, (_, _) => int.MaxValue);
        game.Click("Left_Top/BuildBtn");
        game.Seconds(1);
        Tour.Add("research-to-refine");
        game.Click("item1/Rest/Group/receiveBtn");
        game.WaitFor<UIEra>();
        game.Back();

        foreach (var row in game.Player.Tables.All<CR8TechLapping>())
            game.Player.Refinements.Refined.Add(row.Id);
        game.Feature<TechFeature>().SetLevels(game.Player, (_, _) => int.MaxValue);
        game.Within(3, () => game.Text(Research + "leisure") == "Nothing to research");
        Assert.True(game.IsShown(Research + Go));
        game.Click("Left_Top/BuildBtn");
        game.Seconds(1);
        Tour.Add("research-all-done");
        Assert.Equal("Nothing to research", game.Text("item1/Rest/tip"));
        Assert.True(game.IsShown("item1/Rest/Group"));
    }, window: true);

    [Fact]
    public void The_tavern_button_stays_enabled_while_the_next_free_hero_is_pending() => Play.AtStage(24, game =>
    {
        game.Resize(1080, 1920);
        LPlayer.I.LotteryAdvance.lastReceivedSecTs = (int)(GameTime.Time / 1000);
        OpenOverview(game);
        Tour.Add("overview-next-free-hero");
        Assert.True(game.IsShown(FreeHero + "slider"));

        game.Click(FreeHero + Go);
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
    }, window: true);

    /// <summary>
    /// The overview is open for hours, so a refresh without changes must not allocate. Only running queues show a countdown.
    /// </summary>
    [Theory]
    [InlineData(6, 1080)] // still locked
    [InlineData(24, 1080)]
    [InlineData(24, 3414)] // opened automatically
    public void Watching_the_queues_allocates_nothing(int stage, int width) => Play.AtStage(stage, game =>
    {
        game.Resize(width, 1920);
        game.Seconds(1);
        Assert.Equal(width > 1080, game.IsShown(Research + Go));
        UIOverview.I!.Refresh();
        Assert.Equal(0, Allocations.Least(() =>
        {
            for (int i = 0; i < 100; i++) UIOverview.I!.Refresh();
        }));
    });
}

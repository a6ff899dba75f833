using static Testing.Town;

namespace Testing;

/// <summary>City windows on a wide screen, where the contents of their tabs are shown side by side.</summary>
public sealed class RealmPagesTests
{
    [Fact]
    public void The_era_window_shows_all_pages_or_in_a_narrow_window_the_last_used_one() => Play.AtStage(12, game =>
    {
        game.Resize(1280, 1024);
        game.SkipGuides();
        UIEra.Open(UIEra.eEraWidgetType.Era);
        game.WaitFor<UIEra>();
        game.Within(2, () => Pages(game) == (true, true, true));

        game.OpenTech(WeaponDrill);
        game.Seconds(1);
        Assert.Equal((true, true, true), Pages(game));

        game.Resize(1080, 1920);
        game.Seconds(1);
        game.Back();
        game.Within(2, () => Pages(game) == (false, false, true));
        game.Click("MenuRoot/BtnEra");
        game.Within(2, () => Pages(game) == (true, false, false));
    }, window: true);

    [Fact]
    public void In_a_wide_window_both_tavern_pools_can_be_drawn_from_directly() => Play.AtStage(12, game =>
    {
        game.Resize(1920, 1080);
        PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>();
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
        game.SkipGuides();

        Assert.True(game.IsShown("AdvanceItem/BtnRoot/BtnFreeOne"));
        game.Click("NormalItem/BtnRoot/BtnFreeOne");

        game.WaitFor<UIHero_CardOne>();
    }, window: true);

    [Fact]
    public void The_dragon_explains_a_technology_on_its_own_page() => Play.AtStage(28, game =>
    {
        game.Resize(1920, 1080);
        PopupManager.I.ShowLayer<UIDragon>();
        game.WaitFor<UIDragon>();
        game.SkipGuides();
        string first = game.Text("Lesson/Name");

        game.Click("techItem2");
        game.Within(1, () => game.Text("Lesson/Name") != first);
        string second = game.Text("Lesson/Name");
        game.Give(TableSet.SpeedUpId, 1);

        Assert.Equal(second, game.Text("Lesson/Name"));
        Assert.Null(PopupManager.I.FindPopup<UIDragonTechDetail>());
    }, window: true);

    [Fact]
    public void A_wide_window_shows_the_weekly_chest_together_with_the_daily_one() => Play.AtStage(20, game =>
    {
        game.Resize(1920, 1080);
        game.Click("TaskBtn");
        game.WaitFor<UITask>();

        game.Click(game.All("Item/GetButton").First(button => button.IsActiveInScene));

        game.Within(5, () => (game.Text("ChestBG/Slider/fill/TxtNum"), game.Text("WeekChest/Points/Text")) == ("25/100", "25/500"));
        Assert.False(game.IsShown("SwitchBtnRight") || game.IsShown("SwitchBtnLeft"));
    }, window: true);

    static (bool Tasks, bool Gifts, bool Tree) Pages(PlayDriver game) =>
        (game.IsShown("Page_Era/TaskRoot"), game.IsShown("Page_Gift/GiftList"), game.IsShown("Page_Tech/ScrollView"));
}

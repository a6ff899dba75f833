using static Testing.Town;

namespace Testing;

/// <summary>Windows that cover each other on a narrow screen, but are side by side on a wide one.</summary>
public sealed class WideDetailTests
{
    static PopupManager Popups => PopupManager.I;

    [Fact]
    public void Another_technology_replaces_the_page_beside_the_tree_and_another_tab_closes_it() => Play.AtStage(12, game =>
    {
        game.Resize(1920, 1080);
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        game.OpenTech(ShieldDrill);
        Assert.Equal("Shield drill", game.Text("Root/up/title/lab"));
        Tour.Add("wide-technology");

        game.Click("Button_information");
        game.WaitFor<UIBuildingTechLevelInfo>();
        game.OpenTech(WeaponDrill);
        Assert.Equal("Weapon drill", game.Text("Root/up/title/lab"));
        Assert.Null(Popups.FindPopup<UIBuildingTechLevelInfo>());

        game.Click("tc/Normal/button2");
        game.Within(2, () => game.Tile(WeaponDrill).Get<Slider>("sp_jdt_di").SceneObject.Active);
        game.Click("MenuRoot/BtnGift");
        game.Within(2, () => !Popups.IsOnTop<UIBuildingTechLevelUp>());
        Assert.NotNull(Popups.FindPopup<UIEra>());
    }, window: true, life: Life.New);

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 1024)]
    public void The_hero_page_beside_the_roster_shows_equipment_and_skills(int width, int height) =>
        Play.AtStage(24, game =>
        {
            game.Resize(width, height);
            game.CloseOffers();
            foreach (var guide in Enum.GetValues<Guide.TriggerGuideEnum>())
                Guide.GuideConfig.SaveGuideRecord($"{guide}_0");
            game.Click("Menu/Hero");
            game.WaitFor<UIHeroMainPop>();
            game.Seconds(1);
            Assert.True(game.IsShown("EquipInfo/BG/EquipItem1"));
            Assert.True(game.IsShown("SkillInfo/BG/SkillItem1"));
        }, life: Life.New);

    [Fact]
    public void A_new_name_appears_on_both_pages_of_the_profile() => Play.AtStage(6, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.Click("Left_Top/Head/Bg/Mask/Head_q5");
        game.WaitFor<UIPlayerInfo_Q5>();
        game.Seconds(1);
        game.Click("Info/RenameBtn");
        game.Type("Content/Input", "Marigold");
        game.Click("Content/FreeBtn");
        game.Within(3, () => (game.Text("Info/Name"), game.Text("Top/Name")) == ("Marigold", "Marigold"));
    });

    [Fact]
    public void The_profile_closes_windows_over_the_map_even_if_its_details_open_at_once() => Play.AtStage(24, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.GoToMap();
        foreach (int _ in Enumerable.Range(1, 2)) // The second time, both pages appear at once.
        {
            game.Click("Menu/World");
            game.WaitFor<UISearchPopup>();
            game.Click("Left_Top/Head/Bg/Mask/Head_q5");
            game.WaitFor<UIPlayerInfo_Q5>();
            game.Back();
            game.Seconds(1);
            Assert.Equal(typeof(UIPlayerMain), Popups.Top?.ClassType);
            game.Back();
            game.Seconds(1);
        }
    }, life: Life.New);

    [Fact]
    public void The_arena_reopens_its_opponents_and_closes_together_with_the_page_beside_it() => LevelScreen.Run(21, (level, game) =>
    {
        game.Resize(1920, 1080);
        level.With(LevelScreen.Unbeatable);
        game.OpenArena();
        game.Click("Root/Down/Challenge_button");
        game.WaitFor<UIArenaChallenge>();
        Tour.Add("wide-arena");

        game.Click("Group/button2");
        game.WaitFor<UIArenaRank>();
        game.Click(game.All("items/Head_q5")[1]);
        game.WaitFor<UIArenaPlayerInfo>();
        game.Click("Root/Down/Challenge_button");
        game.WaitFor<UIArenaChallenge>();
        game.Back();
        game.Seconds(.5f);
        Assert.Equal(typeof(UIArenaMain), Popups.Top?.ClassType);

        game.Click("Root/Down/Recoro_button");
        game.WaitFor<UIArenaBattleReport>();
        game.Click("Root/Down/Lineuo_button");
        game.Within(5, () => game.IsShown(LevelScreen.Start));
        game.Seconds(1);
        Assert.False(Popups.AnyPopup);
    }, window: true);

    [Fact]
    public void A_friends_page_opens_at_the_first_click_and_can_end_the_friendship() => Play.AtStage(22, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.Player.Friendships.Friends[NeighbourFeature.FirstId + 3] = new();
        game.Click("Left_Top/Head/Bg/Mask/Head_q5");
        game.Click("Buttom/FriendBtn");
        game.WaitFor<UIFriendList>();

        game.Click("Member(Clone)/mName");
        game.WaitFor<UIOtherPlayerData>();
        game.Within(3, () => game.IsShown("Buttom/VisitBtn"));

        // The details that were beside the player's own page are hidden, and don't show through.
        game.Within(3, () => PopupManager.I.FindPopupFromPool<UIPlayerInfo_Q5>() is { IsActive: false });
        Tour.Add("wide-friend");
        game.Click("Buttom/AddBtn");
        game.Click("ButtonGroup/BtnGoldM1");

        game.Within(3, () => game.Text("Buttom/AddBtn/Text") == "Add friend");
        Assert.False(game.IsShown("Buttom/VisitBtn"));
        Assert.False(game.IsShown("Member(Clone)/Head_q5"));
        Assert.Empty(game.Player.Friendships.Friends);
    }, window: true, life: Life.New);
}

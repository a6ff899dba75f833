namespace Testing;

/// <summary>Lists and the windows that their rows open. <c>SCREEN=1920x1080 ./test Play BesideTour</c> shows them side by side.</summary>
public sealed class BesideTour
{
    [Fact]
    public void Tour_of_heroes() => Play.AtStage(24, game =>
    {
        game.CloseOffers();
        game.SkipGuides();
        game.Click("Menu/Hero");
        Show(game, "heroes");
        game.Click("Hero2");
        game.Seconds(.1f);
        Tour.Add("beside-hero-opening");
        Show(game, "hero");
        Turn("Skill");
        Show(game, "hero-skills");
        game.Click("Menu/Btn4");
        Show(game, "hero-stars");
        game.Click("Menu/Btn1");
        Show(game, "hero-altar");
        game.Click("Menu/Btn2");
        game.Seconds(.5f);
        Turn("Equip");
        game.Click("Page2/Info/attrInfo/attrItem1");
        Show(game, "hero-tip");
        game.Tap(new(20, 20));
        game.Seconds(.5f);
        Turn("Skill");
        game.Click(game.All("SkillInfo")[0].AllBelow<EventTriggerListener>()[0].SceneObject);
        Show(game, "hero-skill-tip");
        game.Tap(new(20, 20));
        game.Seconds(.5f);
        game.Back();
        Show(game, "hero-closed");
        game.Click("Content/Leaders");
        Show(game, "leaders");

        // A wide page shows both sides at once.
        void Turn(string side)
        {
            if (game.IsShown($"Page2/Tab/{side}")) game.Click($"Page2/Tab/{side}");
            game.Seconds(.5f);
        }
    }, window: true, life: Life.New);

    [Fact]
    public void Tour_of_letters() => Play.AtStage(24, game =>
    {
        game.CloseOffers();
        game.Click("MailBtn");
        game.WaitFor<UIMail>();
        game.Click("Viewport/Content/item");
        Show(game, "letter");
        game.Back();
        Show(game, "letter-closed");
        game.Click("tabs/tab5");
        game.Click("sp_new_mail");
        Show(game, "letter-writing");
    }, window: true, life: Life.New);

    [Fact]
    public void Tour_of_an_alliance() => Play.AtStage(24, game =>
    {
        game.CloseOffers();
        game.JoinAlliance();
        game.Seconds(1);
        LAllianceMain.ShowHome();
        game.Seconds(1);
        Show(game, "alliance");
        game.Click("btnMembers");
        Show(game, "alliance-members");
        game.Back();
        game.Seconds(1);
        if (!game.IsShown("BtnList/TechBtn")) game.Click("ListBtn/Btn");
        Show(game, "alliance-menu");
        string[] buttons =
        [
            "Group1/RewardBtn", "Group1/TerritoryBtn", "TechBtn", "ShopBtn", "Group2/SettingBtn", "Group2/ListBtn", "Group2/BoardBtn",
            "Group1/WarBtn", "Group2/RankBtn",
        ];
        foreach (string button in buttons)
        {
            game.Click($"BtnList/{button}");
            Show(game, $"alliance-{button.Split('/')[^1]}");
            game.Back();
            game.Seconds(1);
        }
    }, window: true, life: Life.New);

    [Fact]
    public void Tour_of_the_shop() => Play.AtStage(24, game =>
    {
        game.CloseOffers();
        game.Click("Right_Top/Shop");
        game.Within(5, () => PopupManager.I.FindPopup<UIGiftPop>()?.IsShow == true);
        Show(game, "shop");
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Treasure);
        game.Seconds(1);
        TreasureDetailMgr.I.OpenTreasureDetail(TreasureTypeEnum.Wood);
        Show(game, "shop-odds");
        PopupManager.I.ClosePopup<UITreasureDetail>();
        game.Seconds(1);
        CommonGiftMgr.I.OpenCommonGiftDetail(CommonGiftMgr.I.GetCommonGiftDatas()[0], btnOpen: true);
        Show(game, "shop-pack");
        ShopMgr.I.ShowTreasureBoxPop(TreasureMgr.I.GetTreasureData()[1]);
        Show(game, "shop-chest");
        PopupManager.I.ClearAllDeepUI();
        game.Seconds(1);
        game.Click("BagBtn/BagBtn");
        game.Seconds(1);
        game.Click(game.All("Content/Bag/ScrollView/Viewport/Content/Item/0")[0]);
        Show(game, "bag");
        if (game.IsShown("Tabs/SBarTab/Content/0")) game.Click("Tabs/SBarTab/Content/0"); // A wide page shows both at once.
        game.Seconds(1);
        game.Click(game.All("Content/ItemStore/ScrollView/Viewport/Content/Item/2")[0]);
        Show(game, "store");
    }, window: true, life: Life.New);

    static void Show(PlayDriver game, string name)
    {
        game.Seconds(1);
        Tour.Add($"beside-{name}");
    }
}

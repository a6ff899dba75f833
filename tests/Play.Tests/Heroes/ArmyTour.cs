namespace Testing;

/// <summary>The pages of heroes, line-ups and items, for a beginner and for an experienced player.</summary>
public sealed class ArmyTour
{
    const string Gates = "Root/MenuRoot/Menu/Btn1";

    static readonly (string Name, Action Open)[] pages =
    [
        ("line-ups", () => PopupManager.I.ShowLayer<UIFormation>()),
        ("line-up-heroes", () => PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData())),
        ("line-up-soldiers", () => PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData())),
        ("bonds", () => PopupManager.I.ShowLayer<UIDefendGate>()),
        ("barracks", () => PopupManager.I.ShowLayer<UIEvo>()),
        ("tavern", () => PopupManager.I.ShowPanel<UIHero_Upgrade_RecruitHero>()),
        ("skins", () => PopupManager.I.ShowLayer<UIShopSkin>()),
        ("bag", () => PopupManager.I.ShowLayer<UIShopPop>(new UIShopData { tabModule = ShopTabEnum.Bag })),
        ("store", () => PopupManager.I.ShowLayer<UIShopPop>(new UIShopData { tabModule = ShopTabEnum.ItemStore })),
    ];

    /// <summary>Tabs of the roster, and of the hero beside it.</summary>
    static readonly (string Name, string Button)[] tabs =
        [("kinds", "Tab/tabs/tab2"), ("altar", "MenuRoot/Menu/Btn1"), ("stars", "MenuRoot/Menu/Btn4")];

    [Fact, Trait("Long", "yes")]
    public void Tour_of_the_army()
    {
        foreach (int stage in MainScreenTour.Stages)
        {
            Play.AtStage(stage, game =>
            {
                game.CloseOffers();
                game.SkipGuides();
                foreach (var (name, open) in pages)
                {
                    open();
                    game.Seconds(1.5f);
                    MainScreenTour.Look(game, $"army-{stage}-{name}");
                    if (name == "bonds" && game.IsShown(Gates))
                    {
                        game.Click(Gates);
                        game.Seconds(1);
                        MainScreenTour.Look(game, $"army-{stage}-gates");
                    }

                    PopupManager.I.ClearAllDeepUI();
                    game.Seconds(.7f);
                }

                if (!game.IsShown("Menu/Hero")) return;
                game.Click("Menu/Hero");
                game.Seconds(1.5f);
                MainScreenTour.Look(game, $"army-{stage}-heroes");
                foreach (var (name, button) in tabs)
                {
                    if (!game.IsShown(button)) continue;
                    game.Click(button);
                    game.Seconds(.7f);
                    MainScreenTour.Look(game, $"army-{stage}-{name}");
                }

                game.Back();
                game.Seconds(.7f);
                MainScreenTour.Look(game, $"army-{stage}-roster");
            }, window: true, life: Life.New);
        }
    }
}

namespace UI;

public sealed class UIHeroInfoPopData : PopupData
{
    public HeroData? heroData;

    /// <summary>Whether to show the hero's level and experience. False in a preview, even if the player owns the hero.</summary>
    public bool isGet;

    /// <summary>Whether to show a button that leads to where the hero is found.</summary>
    public bool isShowGetBtn;

    /// <summary>Another player's hero, to show its level and power instead of those at a high level. Never set.</summary>
    public ViewHeroData? viewHeroData;
}

/// <summary>The known data of another player's hero.</summary>
public sealed record ViewHeroData(int CfgID, int Level, long Power, int Star);

/// <summary>A hero's full card.</summary>
[OverTab(HERO)]
[Popup("Hero/HeroMainView_q5_New", Level = UIWidgetType.WT_Layer)]
public sealed class HeroShowView : HistoricPopupLayer
{
    const string Card = "CentreOther/Animation";

    MaxedHeroCard hero = null!;

    public override bool LFullScreen => true;

    public override bool DisposeOnClose => true;

    UIHeroInfoPopData Info => Data as UIHeroInfoPopData ?? new();

    protected override void OnLoad()
    {
        hero = new(sceneObject.Child(Card));
        sceneObject.Child("BG").OnClick(Hide);
        sceneObject.Child($"{Card}/Close").OnClick(Hide);
        sceneObject.Child($"{Card}/Middle/Button").OnClick(GoToSource, unless: () => HeroUtils.GetAccessRefusal(Info.heroData?.HeroCfg));
        sceneObject.Child($"{Card}/Buttom/Add").OnClick(GoToUpgrade);
    }

    protected override void OnShown()
    {
        PopupManager.I.ClosePopup<UITreasureDetail>();
        hero.Show(Info);
    }

    protected override void OnHidden() => hero.Clear();

    [PopupEvent(TEventType.RefreshVMAck)]
    void OnExperienceChanged() => hero.ShowExperience(Info);

    /// <summary>
    /// Goes to where the hero can be won. Also closes the preview that opened this card, since it would cover that window.
    /// </summary>
    void GoToSource()
    {
        var row = Info.heroData!.HeroCfg!;
        PopupManager.I.ClearAllPanel(_ => HeroUtils.GetHero(row));
    }

    void GoToUpgrade()
    {
        var grown = Info.heroData!;
        if (grown.isOutCityMarch())
        {
            FloatTips.FloatKey("Hero_Errotext_1");
            return;
        }

        Hide();
        PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { tabIndex = ShowTabIndex.TAB_2, heroUniqueId = grown.HeroId });
    }
}

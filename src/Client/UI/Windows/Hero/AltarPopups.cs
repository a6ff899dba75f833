namespace UI;

public sealed class UIHeroMainPage1HeroSelectData : PopupData
{
    public int slotPos;
}

/// <summary>Chooses a hero for a free place on the altar.</summary>
[Popup("Hero/UIHeroMainPage1HeroSelect")]
public sealed class UIHeroMainPage1HeroSelect : HeroChooser<UIHeroMain_Page1_HeroSelectItem>
{
    public override int PanelId { get; set; } = 61;

    static Game.Data.HeroGameData Owned => HeroGameData.I;

    protected override IEnumerable<HeroData> Candidates => Owned.GetHaveHeroList()
        .Where(hero => !hero.IsSymbiont && !hero.isInAltarTop5() && !hero.isInAltar());

    protected override long FirstChoice => Choices.FirstOrDefault()?.HeroId ?? 0;

    protected override void OnShown()
    {
        sceneObject.Get<Text>("Root/Note").Value = HeroAltarPage.Rule;
        base.OnShown();
    }

    protected override void OnChosen(long heroId) =>
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarSelectOk, heroId, ((UIHeroMainPage1HeroSelectData)Data!).slotPos);

    /// <summary>
    /// Called when the server has put a hero on the altar. If the player is choosing for the next place by then, that hero leaves the list.
    /// </summary>
    [PopupEvent(TEventType.OnUIHeroSymbiontAltarAddHeroAck)]
    internal void OnPlaced() => ShowChoices();
}

public sealed class UIHeroMain_Page1_HeroSelectItem : HeroChoiceItem;

public sealed class UIHeroMainPage1HeroRemoveData : PopupData
{
    public int slotPos;
    public long heroUniqueId = -1;

    /// <summary>The level that the hero gets back.</summary>
    public int originLv;
}

/// <summary>Asks before a hero leaves the altar.</summary>
[Popup("Hero/UIHeroMainPage1HeroRemove")]
public sealed class UIHeroMainPage1HeroRemove : HistoricPopupLayer
{
    [PopupField("Root/Toggle/Text/CheckBox")] Toggle toggleCom;

    /// <summary>Stays as the player has left it.</summary>
    bool isMark;

    public override int PanelId { get; set; } = 62;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/CancelBtn").OnClick(() => Close());
        sceneObject.Child("Root/OkBtn").OnClick(Confirm);
        sceneObject.Get<Text>("Root/DescText2").Value = LocalizationMgr.Format("Altar_Remove_Text3", MetaConfig.Altar_Cooldown_Time);
        toggleCom.Changed += on => isMark = on;
    }

    protected override void OnShown()
    {
        var shown = (UIHeroMainPage1HeroRemoveData)Data!;
        var hero = HeroGameData.I.GetHeroById(shown.heroUniqueId);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/LeftHeroItem/HeroItemNew"), hero);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/RightHeroItem/HeroItemNew"), hero, UIHeroNewUtils.LevelText(shown.originLv));
        toggleCom.On = isMark;
    }

    void Confirm()
    {
        var shown = (UIHeroMainPage1HeroRemoveData)Data!;
        Close();
        EventMgr.FireEvent(TEventType.OnUIHeroSymbiontAltarSelectRemoveOk, shown.heroUniqueId, shown.slotPos, isMark);
    }
}

public sealed class UIHeroMainPage1HeroLevelUpData : PopupData
{
    public long heroUniqueId = -1;
    public int heroOriginLv;
    public long oldPower;

    /// <summary>Runs once, when the window has gone.</summary>
    public Action? callFn;
}

/// <summary>The level that a hero has got from the altar.</summary>
[Popup("Hero/UIHeroMainPage1HeroLevelUp")]
public sealed class UIHeroMainPage1HeroLevelUp : HistoricPopupLayer
{
    public override int PanelId { get; set; } = 63;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child("BG/NewBG").OnClick(() => Close());

    protected override void OnShown()
    {
        var shown = (UIHeroMainPage1HeroLevelUpData)Data!;
        var hero = HeroGameData.I.GetHeroById(shown.heroUniqueId);
        GameAudio.PlayAudioInQ5R8(AudioID.RewardCommonPopUp);
        UIHeroNewUtils.SetHeroItemData(sceneObject.Child("Root/Content/HeroItem/HeroItemNew"), hero);
        sceneObject.Get<Text>("Root/Content/LevelUpItem/PowerLeft").Value = UIHeroNewUtils.LevelText(shown.heroOriginLv);
        sceneObject.Get<Text>("Root/Content/LevelUpItem/PowerRight").Value = UIHeroNewUtils.LevelText(hero?.Level ?? 0);
    }

    protected override void OnHidden()
    {
        var shown = (UIHeroMainPage1HeroLevelUpData)Data!;
        var whenGone = shown.callFn;
        shown.callFn = null;
        whenGone?.Invoke();
    }
}

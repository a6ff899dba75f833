namespace UI;

public sealed class UIHeroMainPage1HeroRemoveData : PopupData
{
    public int slotPos;
    public long heroUniqueId = -1;

    /// <summary>The level to which the hero returns.</summary>
    public int originLv;
}

/// <summary>Asks for confirmation before a hero is removed from the altar.</summary>
[Popup("Hero/UIHeroMainPage1HeroRemove")]
public sealed class UIHeroMainPage1HeroRemove : HistoricPopupLayer
{
    [PopupField("Root/Toggle/Text/CheckBox")] Toggle toggleCom;

    /// <summary>State of the checkbox. Kept for the next time the window is opened.</summary>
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

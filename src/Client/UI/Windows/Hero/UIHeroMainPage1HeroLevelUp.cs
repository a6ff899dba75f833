namespace UI;

public sealed class UIHeroMainPage1HeroLevelUpData : PopupData
{
    public long heroUniqueId = -1;
    public int heroOriginLv;
    public long oldPower;

    /// <summary>Called once, when the window closes.</summary>
    public Action? callFn;
}

/// <summary>Shows the level that a hero has taken over from the altar.</summary>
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

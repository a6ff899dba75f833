namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MenuRoot/Menu/Hero")] public HeroTab HeroTab;

    public SceneObject HeroBtn => HeroTab.rootObj;

    public SceneObject unlockHeroIcon => HeroTab.Icon;
}

/// <summary>The heroes' tab. A red dot on its button means that a hero can be improved.</summary>
public sealed class HeroTab(SceneObject root) : MenuTab(root)
{
    [PopupField("Defualt/Tip")] SceneObject heroNumRoot;
    [PopupField("Selected")] SceneObject selected;

    public override float SceneVolume => AudioConst.AUDIO_CHANNEL_VOLUME_TIME;

    protected override string UnlockKey => "Mercenary_System_OpenLevel";

    public override bool Open(bool isClick, UIData? data)
    {
        if (!MenuOepnUtils.MercenaryOpenState || !WndMgr.Show<UIHeroListNew>().Showed) return false;

        Hud.CloseMenu();
        MapManager.I.CanDragOnMap(false);
        Hud.SetChatMsgVisible(false);
        return true;
    }

    public override void OnClickedAgain(UIData? data)
    {
        if (WndMgr.Get<UIHero_Upgrade>() is { IsShow: true } upgrade) upgrade.PublicOnClick();
    }

    /// <summary>Shows what a click on the button does while the growth screen is open.</summary>
    public void ShowAction(UIHero_Upgrade.HeroOpState action)
    {
        string shown = action == UIHero_Upgrade.HeroOpState.UpSkill ? nameof(UIHero_Upgrade.HeroOpState.Upgrade) : $"{action}";
        foreach (string name in Enum.GetNames<UIHero_Upgrade.HeroOpState>())
            selected.FindChild(name)?.Active = name == shown;
    }

    public override void Refresh()
    {
        base.Refresh();
        OnNumHeroRedPointRefresh();
    }

    public override void OnTabSelected() => OnNumHeroRedPointRefresh();

    [PopupEvent(TEventType.HeroLevelUpComplete)]
    [PopupEvent(TEventType.RefreshHeroData)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    public void OnNumHeroRedPointRefresh() =>
        heroNumRoot.Active = Tab != Key && IsOpen("Hero_System_OpenLevel") && HeroGameData.I.AnyCanImprove;
}

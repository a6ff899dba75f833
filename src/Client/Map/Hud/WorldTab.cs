namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MenuRoot/Menu/World")] public WorldTab WorldTab;

    public SceneObject WorldBtn => WorldTab.rootObj;
}

/// <summary>The tab of the world map. Its button shows the player's stamina. Clicking it again opens the search.</summary>
public sealed class WorldTab(SceneObject root) : MenuTab(root)
{
    [PopupField("Selected/Slider")] Slider worldPowerSlider;
    [PopupField("Selected/Slider/fill/TxtNum")] Text worldPowerNum;

    (long Points, long Most) shownStamina = (-1, -1);

    protected override string UnlockKey => "UnlockWorldBtn";

    public override bool Open(bool isClick, UIData? data)
    {
        if (Hud.isCity) Hud.OnChangeClick();
        if (!IsUnlocked) return false;

        Hud.SetChatMsgVisible(true);
        PlayMusic(AudioChannelType.WORLD, AudioID.MapAMB);
        return true;
    }

    public override void OnClickedAgain(UIData? data)
    {
        TabWindows.CloseOnTabClick(WORLD);
        Hud.OnHideOperation();
        if (PopupManager.I.FindPopup<UISearchPopup>() is { } search)
            search.PublicSearchClick();
        else
            PopupManager.I.ShowPanel<UISearchPopup>();
    }

    public override void OnSecond() => RefreshWorldPower();

    protected override void OnLoad() => RefreshWorldPower();

    [PopupEvent(TEventType.RefreshAssetAck)]
    void RefreshWorldPower()
    {
        PlayerAssetsMgr.I.GetShowAction(out long points, out long maxPoints);
        if (shownStamina == (points, maxPoints)) return;

        shownStamina = (points, maxPoints);
        worldPowerSlider.Value = maxPoints > 0 ? (float)points / maxPoints : 0;
        worldPowerNum.Value = $"{points}/{maxPoints}";
    }
}

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MenuRoot/Menu/Skill")] public CityTab CityTab;

    public SceneObject SkillBtn => CityTab.rootObj;

    public void PlayBtnMenuScale(ButtonScale.ButtonState state) => CityTab.PlayBtnMenuScale(state);
}

/// <summary>The city's tab. Clicking it again opens the line-ups. The button shows how many of them have heroes.</summary>
public sealed class CityTab(SceneObject root) : MenuTab(root)
{
    [PopupField("GetItem")] SceneObject menuBtnGetItemEffect;
    [PopupField("")] ButtonScale btnMenuScale;
    [PopupField("Selected/Formation/BackGround/TxtNum")] Text formationNum;

    NTimer.Timer? menuBtnGetItemEffectTimer;

    protected override string UnlockKey => "OpenCity";

    public override bool Open(bool isClick, UIData? data)
    {
        if (!CheckIsOpen(UnlockKey) || !WndMgr.Show<UIMainCity>().Showed) return false;

        UpdateFormationNum();
        PlayMusic(AudioChannelType.CITY_BUILDING, AudioConst.CITY_BUILDING_BG);
        if (!Hud.isCity) Hud.OnChangeClick();
        Hud.SetChatMsgVisible(true);
        return true;
    }

    public override void OnClickedAgain(UIData? data)
    {
        if (CheckIsOpen("Unlock_formation")) PopupManager.I.ShowLayer<UIFormation>();
    }

    public override void Refresh()
    {
        base.Refresh();
        UpdateFormationNum();
    }

    /// <summary>Shows how many of the unlocked line-ups have a hero.</summary>
    public void UpdateFormationNum()
    {
        bool isOpen = IsOpen("Unlock_formation");
        formationNum.Value = isOpen ? GetMannedText() : LocalizationMgr.Get("Formation_Text_35");
        formationNum.SceneObject.Parent!.Active = isOpen;
    }

    static string GetMannedText()
    {
        var data = LineUpGameData.I;
        var open = data.lockedList.Select(index => data.GetLineUpData()[index]);
        int manned = open.Count(lineup => lineup.heroes.Exists(hero => hero.heroID != 0));
        return $"{manned} / {data.LockedCount}";
    }

    public void PlayBtnMenuScale(ButtonScale.ButtonState state)
    {
        if (state == ButtonScale.ButtonState.PRESSED)
        {
            menuBtnGetItemEffect.Active = true;
            NTimer.CountDownNoPool(ref menuBtnGetItemEffectTimer, 1, () => menuBtnGetItemEffect.Active = false);
        }

        btnMenuScale.PlayAction(state);
    }

    public override void Clear() => NTimer.SafeDestroy(ref menuBtnGetItemEffectTimer);

    protected override void OnShown() => Hud.Controls.GoFormation.Active = true;
}

namespace UI;

/// <summary>A row of the overview. References that a row doesn't need are null.</summary>
public sealed class UIOverviewItem : Component
{
    public Text TextName, TextFree, TextTime, TextLock;
    public Text? TextUnlock;
    public Slider? BarTime;
    public SceneObject? BtnSpeed;
    public SceneObject BtnGo, BtnLock;

    CR8Overview data = null!;
    int? freeDraws;

    public bool IsOpen => data.UnlockId == 0 || MenuOepnUtils.CheckFuncIdOpenState(data.UnlockId, isShowFalseTips: false);

    public CR8Overview getData() => data;

    public void init(CR8Overview row)
    {
        data = row;
        TextName.Value = LocalizationMgr.Get(row.Name);
        TextLock.Value = LocalizationMgr.Get(row.LockTip);
        BtnLock.OnClick(ShowUnlockHint);
    }

    /// <summary>Shows the parts for an unlocked or a locked row.</summary>
    public void ShowLock()
    {
        bool isOpen = IsOpen;
        TextName.SceneObject.Active = isOpen;
        TextUnlock.Alive?.SceneObject.Active = !isOpen;
        TextLock.SceneObject.Active = !isOpen;
    }

    /// <summary>Updates the number of free draws, but only if it has changed, since this is called every second.</summary>
    public void ShowFreeDraws(int count)
    {
        if (count == freeDraws) return;

        freeDraws = count;
        TextFree.Value = LocalizationMgr.Format(data.Desc, count);
    }

    void ShowUnlockHint()
    {
        if (data.LockUISwitchId == 0)
            MenuOepnUtils.CheckFuncIdOpenState(data.UnlockId, isShowFalseTips: true);
        else if (MenuOepnUtils.CheckFuncOpenState("Unlock_vip", isShowFalseTips: true))
            MenuOepnUtils.SwitchUI(data.LockUISwitchId, 0);
    }
}

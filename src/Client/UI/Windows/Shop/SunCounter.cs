namespace UI;

/// <summary>The player's paper suns, which pay for packs, and the time until there are more. Clicking it explains them.</summary>
public sealed class SunCounter : Component
{
    public Text Count, Next;

    protected override void OnEnable()
    {
        SceneObject.OnClick(() =>
            UIBubbleTipsMgr.I.ShowTip(LocalizationMgr.Get("Suns_title"), LocalizationMgr.Get("Suns_text"), 0, Transform));
        EventMgr.RegisterEvent(TEventType.SunsChanged, Show, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Show());
        Show();
        _ = LocalStore.QueryCredit();
    }

    protected override void OnDisable()
    {
        EventMgr.UnregisterEvent(this);
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
    }

    void Show()
    {
        if (LocalStore.Credit is not { } credit) return;

        Count.Value = $"{credit.Suns}";
        Next.Value = credit.RisesAt == 0
            ? LocalizationMgr.Get("Suns_full")
            : LocalizationMgr.Format("Suns_next", credit.Rising, UIHelper.FormatWaitingTime(credit.RisesAt - GameTime.Time));
    }
}

namespace UI;

/// <summary>The paper suns that the player has for packs, and when more rise. A touch tells what they are.</summary>
public sealed class SunCounter : Component
{
    public Text Count, Next;

    SunCredit? credit;
    bool isAsking;

    protected override void OnEnable()
    {
        SceneObject.OnClick(() =>
            UIBubbleTipsMgr.I.ShowTip(LocalizationMgr.Get("Suns_title"), LocalizationMgr.Get("Suns_text"), 0, Transform));
        EventMgr.RegisterEvent(TEventType.CommonGiftRefresh, Ask, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => ShowNext());
        Ask();
    }

    protected override void OnDisable()
    {
        EventMgr.UnregisterEvent(this);
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
    }

    /// <summary>Called when it is shown, when a pack has been bought, and when a new day has begun.</summary>
    async void Ask()
    {
        if (isAsking) return;

        isAsking = true;
        credit = await LocalStore.QueryCredit() ?? credit;
        isAsking = false;
        if (this.Alive == null || credit == null) return;

        Count.Value = $"{credit.Suns}";
        ShowNext();
    }

    void ShowNext()
    {
        if (credit == null) return;

        Next.Value = credit.RisesAt == 0
            ? LocalizationMgr.Get("Suns_full")
            : LocalizationMgr.Format("Suns_next", credit.Rising, UIHelper.InWords(credit.RisesAt - GameTime.Time));
    }
}

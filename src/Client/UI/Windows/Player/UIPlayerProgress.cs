namespace UI;

/// <summary>
/// Shows progress notices one after another, each for five seconds, or at least three if others are waiting. A click ends one early.
/// </summary>
public sealed class UIPlayerProgress : UIBase
{
    const float FoldSeconds = .35f;

    [PopupField("")] PlayerProgressUIWidget uIWidget;

    readonly List<PlayerProgressData> dataList = [];
    int foldTimer;

    public override string assetPath => "PlayerProgress/UIPlayerProgress";

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override ESortingOrder SortingOrder => ESortingOrder.FloatTips;

    public override int SortingLayer => CustomSortingLayer.Dialog;

    public override bool UseDefaultUIRoot => false;

    protected override void OnLoad() =>
        uIWidget.rootItem.Child("Bg").AddListener(EventTriggerType.Down, (_, _) => uIWidget.PlayeNext());

    protected override void RegisterEvent()
    {
        RegisterEvent(TEventType.PlayerProgress, PushData);
        RegisterEvent(TEventType.PlayerProgress3TimeCheck, FoldIfQueued);
        RegisterEvent(TEventType.PlayerProgress5TimeCheck, Fold);
    }

    protected override void OnHidden(bool isClearAll)
    {
        NTimer.Destroy(foldTimer);
        dataList.Clear();
        uIWidget.StopSate();
    }

    void PushData(PlayerProgressData notice)
    {
        notice.rank = CH<CReminderTips>.I(notice.id)?.Rank ?? int.MaxValue;
        if (!uIWidget.IsPlaying && !uIWidget.IsPlayCollect)
        {
            uIWidget.PlaySate(notice);
            return;
        }

        int lastBefore = dataList.FindLastIndex(waiting => waiting.rank <= notice.rank);
        dataList.Insert(lastBefore + 1, notice);
    }

    void FoldIfQueued()
    {
        if (dataList.Count > 0) Fold();
    }

    void Fold()
    {
        uIWidget.PlayCollect();
        foldTimer = NTimer.CountDown(FoldSeconds, PlayNext);
    }

    void PlayNext()
    {
        foldTimer = NTimer.TIMER_ID_NULL;
        uIWidget.StopSate();
        if (dataList is not [var next, ..]) return;

        dataList.RemoveAt(0);
        uIWidget.PlaySate(next);
    }
}

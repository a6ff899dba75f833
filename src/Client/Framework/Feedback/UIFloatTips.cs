namespace UI;

/// <summary>The window that contains the toasts of <see cref="FloatTips"/>. Finished ones are reused.</summary>
public sealed class UIFloatTips : TipsWindow
{
    readonly List<UISingleFloatTips> tipsList = [];
    UISingleFloatTips? curSingleTip;

    public override string assetPath => "Interchangeable/UI2024InterchangeableTip";

    /// <summary>Text of the latest toast; null once it has disappeared.</summary>
    public string? CurrentText => curSingleTip?.IsActionEnd() == false ? curSingleTip.GetMsg()?.Str : null;

    public void FloatMsg(FloatTips.Msg msg)
    {
        if (!IsLoaded) return;

        curSingleTip?.ForceHideFloatMsg();
        curSingleTip = tipsList.Find(tip => tip.IsActionEnd()) ?? CreateUISingleTip();
        curSingleTip.FloatMsg(msg);
    }

    [PopupEvent(TEventType.UIOpening)]
    [PopupEvent(TEventType.HideUI)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    [PopupEvent(TEventType.PlayerProgress)]
    public void MoveAside() => curSingleTip?.MoveAsideSoon();

    UISingleFloatTips CreateUISingleTip()
    {
        var tip = new UISingleFloatTips(sceneObject);
        tip.Initialize($"{nameof(UISingleFloatTips)}{tipsList.Count}", null);
        tipsList.Add(tip);
        return tip;
    }
}

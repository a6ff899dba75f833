namespace UI;

/// <summary>The banner at the top, which shows notices from the server one after another.</summary>
public sealed class UIMarquee : UIBase
{
    /// <summary>How far a notice continues after its last letter has left the banner.</summary>
    const float EndMargin = 20;

    [PopupField("Cont/Animation/BG/Panel")] RectTransform panel;
    [PopupField("Cont/Animation/BG/Panel/Txt")] Text marqueeText;

    Tween? scroll;

    public override string assetPath => "Public/UIMarquee";

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override ESortingOrder SortingOrder => ESortingOrder.MaxOrder;

    public override bool UseDefaultUIRoot => false;

    public void ShowMessage(string msg)
    {
        scroll?.Kill();
        marqueeText.Value = msg;
        sceneObject.Active = true;

        var line = marqueeText.RectTransform;
        float room = panel.Size.X;
        float distance = room + marqueeText.PreferredWidth + EndMargin;
        float seconds = distance / (MetaConfig.Scroll_Speed * 2);
        line.AnchoredPosition = line.AnchoredPosition with { X = room };

        var end = line.AnchoredPosition with { X = room - distance };
        var pass = Tween.MoveAnchored(line, end, seconds).Ease(Ease.Linear);
        scroll = Tween.Chain(pass, Tween.Pause(.1f)).OnEnd(Rest);
        FloatTips.UIInstance.MoveAside();
    }

    protected override void OnInit() => IsScreenSpaceCamera = false;

    protected override void OnShown()
    {
        Rest();
        Every(1, ShowNext);
        ShowNext();
    }

    protected override void OnHidden(bool isClearAll) => Rest();

    /// <summary>Shows the next notice. Notices wait while the feature is locked.</summary>
    void ShowNext()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("Unlock_Running_Light"))
            Rest();
        else if (scroll == null && MarqueeMgr.I.GetMsgQueue(useGM: false).TryDequeue(out string? notice))
            ShowMessage(notice);
    }

    void Rest()
    {
        scroll?.Kill();
        scroll = null;
        sceneObject.Alive?.Active = false;
    }
}

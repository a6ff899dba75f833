using Game.Level;

namespace UI;

/// <summary>
/// The banner at the top in which the server's notices pass by, one after another. It never lies over a window's title, nor over the levels
/// of the field.
/// </summary>
public sealed class UIMarquee : UIBase
{
    /// <summary>How far a notice runs on after its last letter has left.</summary>
    const float RunOut = 20;

    [PopupField("Cont/Animation/BG/Panel")] RectTransform panel;
    [PopupField("Cont/Animation/BG/Panel/Txt")] Text marqueeText;

    Tween? scroll;

    /// <summary>The notice that passes by, or was interrupted and comes again.</summary>
    string? current;

    public override string assetPath => "Public/UIMarquee";

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override ESortingOrder SortingOrder => (ESortingOrder)short.MaxValue;

    public override bool UseDefaultUIRoot => false;

    static bool MayPass => IsMainScreenFree && MenuOepnUtils.CheckFuncOpenState("Unlock_Running_Light");

    static bool IsMainScreenFree =>
        UIMainPopup.I is { Content.IsShown: true } && !FieldVisit.I.IsOn && !PopupManager.I.AnyPopup && !WndMgr.IsUIShow<UIChat>();

    public void ShowMessage(string msg)
    {
        scroll?.Kill();
        current = msg;
        marqueeText.Value = msg;
        sceneObject.Active = true;

        var line = marqueeText.RectTransform;
        float room = panel.Size.X, way = room + marqueeText.PreferredWidth + RunOut;
        line.AnchoredPosition = line.AnchoredPosition with { X = room };
        var pass = Tween.MoveAnchored(line, line.AnchoredPosition with { X = room - way }, way / (MetaConfig.Scroll_Speed * 2))
            .Ease(Ease.Linear);
        scroll = Tween.Chain(pass, Tween.Pause(.1f)).OnEnd(() =>
        {
            current = null;
            Rest();
        });
    }

    protected override void OnInit() => IsScreenSpaceCamera = false;

    protected override void OnShown()
    {
        Rest();
        UpdateEnable = true;
    }

    protected override void OnHidden(bool isClearAll)
    {
        Rest();
        UpdateEnable = false;
    }

    /// <summary>Notices wait while the feature is closed, and while the player reads something else, be it a toast.</summary>
    protected override void Update(float deltaTime)
    {
        if (!MayPass)
        {
            if (scroll != null) Rest();
        }
        else if (scroll == null && FloatTips.UIInstance.CurrentText == null && (current ?? NextNotice()) is { } notice)
        {
            ShowMessage(notice);
        }
    }

    static string? NextNotice() => MarqueeMgr.I.GetMsgQueue(false).TryDequeue(out string? notice) ? notice : null;

    void Rest()
    {
        scroll?.Kill();
        scroll = null;
        sceneObject.Alive?.Active = false;
    }
}

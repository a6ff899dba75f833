namespace UI;

/// <summary>One toast.</summary>
public sealed class UISingleFloatTips(SceneObject sheet) : TipsWindow
{
    /// <summary>In units. Longer text is wrapped.</summary>
    const float MaxWidth = 860;

    // Total padding around the text: left and right, or above and below.
    const float Sides = 120;
    const float SidesWithPicture = 220;
    const float VerticalPadding = 52;

    /// <summary>In seconds. By the second check, most windows that were opening or closing have stopped moving.</summary>
    const float FirstCheckDelay = .25f, SecondCheckDelay = .45f;

    /// <summary>On a wide screen, toasts appear higher up.</summary>
    static readonly Vector2 wideScreenOffset = new(0, 400);

    [PopupField("Cont1")] SceneObject normal;
    [PopupField("Cont2")] SceneObject iconLook;
    [PopupField("Cont3")] SceneObject shadow;
    [PopupField("ContPower")] SceneObject power;
    [PopupField("Cont2/Animation/LeftIcon/Icon")] Image icon;

    /// <summary>Position of the toast in the template.</summary>
    Vector2 place;

    /// <summary>Position from which the toast rises.</summary>
    Vector2 startPos;

    Vector2 size;
    float shownAt;
    Sequence? action;

    /// <summary>Checks twice whether the toast now covers text or buttons and has to move.</summary>
    Sequence? watch;

    FloatTips.Msg? msg;

    /// <summary>Whether the toast is visible and hasn't started to disappear.</summary>
    bool IsStaying => !IsActionEnd() && !UIActionCreator.IsToastLeaving(action!);

    public override string assetPath => "public/ui_singleFloatTips";

    public FloatTips.Msg? GetMsg() => msg;

    public bool IsActionEnd() => action?.IsEnd() != false;

    public void FloatMsg(FloatTips.Msg next)
    {
        msg = next;
        if (!IsLoaded) return;

        ShowText(next);
        sceneObject.SiblingIndex = int.MaxValue;
        sceneObject.Get<CanvasGroup>().Alpha = 0;

        startPos = FindStart(Screen.IsWide ? place + wideScreenOffset : place);
        rectTransform.AnchoredPosition = startPos;
        shownAt = Clock.RealTime;
        Run(UIActionCreator.FloatTipsAction(startPos));
        MoveAsideSoon();
    }

    /// <summary>Called when new content may appear at the toast's position. Moves the toast if it would cover text or buttons.</summary>
    public void MoveAsideSoon() => Replace(ref watch, new(
        new DelayAction(FirstCheckDelay), new CallFunc(MoveAside),
        new DelayAction(SecondCheckDelay - FirstCheckDelay), new CallFunc(MoveAside)));

    /// <summary>Makes the toast disappear, unless it is already doing so.</summary>
    public void ForceHideFloatMsg()
    {
        if (IsStaying) Run(UIActionCreator.HideFloatTipsAction(startPos));
    }

    protected override void OnLoad()
    {
        sceneObject.SetParent(sheet, keepPlace: false);
        place = rectTransform.AnchoredPosition;
    }

    SceneObject VariantOf(FloatTips.TipsType type) => type switch
    {
        FloatTips.TipsType.Icon => iconLook,
        FloatTips.TipsType.Shadow => shadow,
        FloatTips.TipsType.Power => power,
        _ => normal,
    };

    void ShowText(FloatTips.Msg next)
    {
        var variant = VariantOf(next.TipsType);
        UIMgr.HideAllChilds(sceneObject);
        variant.Active = true;

        var label = variant.FindBelow<Text>()!;
        label.Value = next.Str;
        if (variant == iconLook)
            ResourceMgr.LoadImage(icon, ResourceDict.GetProxyAssetPath(ProxyAssetType.Icon, (int)next.DisplayKey), asyncMode: true);

        FitToText(label, variant.Child("Animation").RectTransform, variant == normal ? Sides : SidesWithPicture);
    }

    void FitToText(Text label, RectTransform strip, float sides)
    {
        float width = Math.Min(MaxWidth, label.PreferredWidth + sides);
        strip.SizeDelta = strip.SizeDelta with { X = width };
        size = new(width, label.Measure(label.Value, new(width - sides, 0)).Size.Y + VerticalPadding);
    }

    /// <summary>Returns the position from which the toast rises to the place where it covers the least text and buttons.</summary>
    Vector2 FindStart(Vector2 usual)
    {
        var offset = new Vector2(0, UIActionCreator.ToastHeight);
        return ToastPlacement.Find(usual + offset, size) - offset;
    }

    void MoveAside()
    {
        if (!IsStaying) return;

        var free = FindStart(startPos);
        if (free == startPos) return;

        startPos = free;
        Run(UIActionCreator.MoveFloatTipsAction(startPos, Clock.RealTime - shownAt));
    }

    void Run(Sequence next) => Replace(ref action, next);

    void Replace(ref Sequence? running, Sequence next)
    {
        UIActionMgr.RemoveAction(running);
        running = next;
        next.SetUnScaleTime(true);
        UIActionMgr.RunAction(sceneObject, next);
    }
}

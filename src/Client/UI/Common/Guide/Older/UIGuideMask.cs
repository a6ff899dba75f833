namespace UI;

/// <summary>
/// Frames targets and shows tips beside them, each with a key. Can pass pointer events through to what is below. A click or drag outside
/// the frames can remove them.
/// </summary>
public sealed partial class UIGuideMask : UIBase
{
    const float FrameMargin = 60;

    sealed record LightRect(RectTransform rectObj, RectTransform targetTransform, bool followTransform);

    [PopupField("centre_other/animation/RectangleRoot/RectangleBase")] SceneObject rectangleBase;
    [PopupField("centre_other/animation/TipsRoot/TipsBase")] SceneObject tipsBase;
    [PopupField("_GuideMask")] Spotlight guideMask;

    readonly Dictionary<string, LightRect> rectangleList = [];
    readonly Dictionary<string, SceneObject> tipsList = [];
    bool isDimming;

    public static UIGuideMask I => WndMgr.GetProxy<UIGuideMask>() ?? WndMgr.AddProxy<UIGuideMask>();

    public override string assetPath => "Guide/uiGuideLightMask";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder { get; set; } = (ESortingOrder)10011;
    public override bool SyncLoad => true;

    /// <summary>Frames a target, unless there is none or the key is already in use.</summary>
    /// <param name="blockMaskClick">Whether all frames stay after a click or drag outside them.</param>
    public static void AddRect(
        RectTransform? target, string key, bool hideOnClick = true, bool blockMaskClick = false, bool showArrow = true,
        bool followTransform = false)
    {
        I.blockMaskClick = blockMaskClick;
        if (target != null && !I.rectangleList.ContainsKey(key))
            I.AddRectangle(target, key, hideOnClick, showArrow, followTransform);
        I.CheckHide();
    }

    public static void RemoveRect(string key)
    {
        if (I.rectangleList.Remove(key, out var light)) ResourceMgr.Unload(light.rectObj.SceneObject);
        I.CheckHide();
    }

    /// <summary>Removes all frames, but not the mask.</summary>
    public static void RemoveAllRect()
    {
        foreach (var light in I.rectangleList.Values) ResourceMgr.Unload(light.rectObj.SceneObject);
        I.rectangleList.Clear();
    }

    /// <param name="content">The text itself, not a key.</param>
    /// <param name="arrowDir">The side of the tip on which the target is.</param>
    public static void AddPureTextTips(RectTransform? target, string key, string content, ArrowDir arrowDir)
    {
        if (target != null && !I.tipsList.ContainsKey(key)) I.AddPureTips(target, key, content, arrowDir);
        I.CheckHide();
    }

    public static void RemovePureTextTips(string key)
    {
        if (I.tipsList.Remove(key, out var tip)) ResourceMgr.Unload(tip);
        I.CheckHide();
    }

    public static void RemoveAllPureTips()
    {
        foreach (string key in I.tipsList.Keys.ToArray()) RemovePureTextTips(key);
    }

    /// <summary>Darkens everything outside the frames, as soon as there are any.</summary>
    public static void StartHighlight() => I.Dim(true);
    public static void StopHighlight() => I.Dim(false);

    /// <summary>Frames the main screen's button to the world map, for testing the mask.</summary>
    public static void GuideLightMaskTest() => AddRect(UIMainPopup.I?.WorldBtn.RectTransform, nameof(GuideLightMaskTest));

    protected override void OnLoad()
    {
        guideMask.Tint = Color.Clear;
        BindMask(guideMask.SceneObject);
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.GuideMaskClick, OnGuideMaskClick);

    protected override void OnShown() => UpdateEnable = true;

    protected override void OnHidden(bool isClearAll) => EventMgr.FireEvent(TEventType.ValidClick);

    protected override void Update(float deltaTime)
    {
        foreach (var light in rectangleList.Values)
        {
            if (light.followTransform && light.targetTransform != null)
                AdjustRect(light.targetTransform, light.rectObj);
        }
    }

    void AddRectangle(RectTransform target, string key, bool hideOnClick, bool showArrow, bool followTransform)
    {
        var frame = Copy(rectangleBase);
        FingerOf(frame).Active = showArrow;
        AdjustRect(target, frame.RectTransform);
        BindFrame(frame, key, hideOnClick);
        rectangleList[key] = new LightRect(frame.RectTransform, target, followTransform);
    }

    void AddPureTips(RectTransform target, string key, string content, ArrowDir arrowDir)
    {
        var (arrow, away) = arrowDir switch
        {
            ArrowDir.Left => ("left", Vector2.UnitX),
            ArrowDir.Right => ("right", -Vector2.UnitX),
            ArrowDir.Top => ("top", -Vector2.UnitY),
            _ => ("bottom", Vector2.UnitY),
        };

        var tip = Copy(tipsBase);
        tipsList[key] = tip;
        tip.Get<Text>("animation/ContentDetail/TF").Value = content;
        tip.Child($"animation/cont_arrows/arrow_{arrow}").Active = true;
        tip.RectTransform.LayoutNow();

        var place = RectTransformHelper.RectIn(rectTransform, target);
        tip.RectTransform.AnchoredPosition = place.Center + away * (place.Size + tip.RectTransform.Size + new Vector2(FrameMargin)) / 2;
    }

    SceneObject Copy(SceneObject template)
    {
        if (!Showed) Show();
        rectTransform.LayoutNow();
        return SCommon.CloneSceneObject(template)!;
    }

    /// <summary>Fits the frame to its target, and puts the finger at a corner where the screen has room for it.</summary>
    void AdjustRect(RectTransform target, RectTransform frame)
    {
        var place = RectTransformHelper.RectIn(rectTransform, target);
        frame.AnchoredPosition = place.Center;
        frame.Size = place.Size + new Vector2(FrameMargin);

        var finger = FingerOf(frame.SceneObject);
        var room = rectTransform.Rect.Max - place.Center - frame.Size / 2 - finger.RectTransform.Size;
        string side = room.X > 0 ? "Right" : "Left";
        string height = room.Y > 0 ? "Top" : "Bottom";
        var corner = frame.SceneObject.Child(side + height);
        if (finger.Parent != corner) finger.SetParent(corner, keepPlace: false);
    }

    static SceneObject FingerOf(SceneObject frame) => frame.FindBelow<Animation>(inactive: true)!.SceneObject.Parent!;

    void Dim(bool isOn)
    {
        isDimming = isOn;
        CheckHide();
    }

    void CheckHide()
    {
        guideMask.Tint = isDimming && rectangleList.Count > 0 ? Color.White : Color.Clear;
        if (rectangleList.Count == 0 && tipsList.Count == 0) Hide();
    }
}

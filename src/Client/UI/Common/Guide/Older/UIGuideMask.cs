namespace UI;

/// <summary>
/// Frames targets and shows tips beside them, each under a key. Unlike <see cref="UIGuid"/> it passes the pointer on to what lies
/// beneath; a click beside the frames takes them away.
/// </summary>
public sealed partial class UIGuideMask : UIBase
{
    const float FrameMargin = 60;

    sealed record LightRect(RectTransform rectObj, RectTransform targetTransform, bool followTransform);

    [PopupField("centre_other/animation/RectangleRoot/RectangleBase")] SceneObject m_RectangleBase;
    [PopupField("centre_other/animation/TipsRoot/TipsBase")] SceneObject m_TipsBase;
    [PopupField("_GuideMask")] Spotlight m_GuideMask;

    readonly Dictionary<string, LightRect> m_RectangleList = [];
    readonly Dictionary<string, SceneObject> m_TipsList = [];

    public static UIGuideMask I => WndMgr.GetProxy<UIGuideMask>() ?? WndMgr.AddProxy<UIGuideMask>();

    public override string assetPath => "Guide/uiGuideLightMask";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder { get; set; } = (ESortingOrder)10011;
    public override bool SyncLoad => true;

    /// <summary>Without a target, or under a key that is in use, nothing is added.</summary>
    /// <param name="blockMaskClick">A click beside the frames leaves them where they are.</param>
    public static void AddRect(
        RectTransform? target, string key, bool hideOnClick = true, bool blockMaskClick = false, bool showArrow = true, bool followTransform = false)
    {
        I.m_BlockMaskClick = blockMaskClick;
        if (target != null && !I.m_RectangleList.ContainsKey(key)) I.AddRectangle(target, key, hideOnClick, showArrow, followTransform);
        I.CheckHide();
    }

    public static void RemoveRect(string key)
    {
        if (I.m_RectangleList.Remove(key, out var light)) ResourceMgr.Unload(light.rectObj.SceneObject);
        I.CheckHide();
    }

    /// <summary>The mask stays.</summary>
    public static void RemoveAllRect()
    {
        foreach (var light in I.m_RectangleList.Values) ResourceMgr.Unload(light.rectObj.SceneObject);
        I.m_RectangleList.Clear();
    }

    /// <param name="content">Shown as it is.</param>
    /// <param name="arrowDir">The side of the tip on which the target lies.</param>
    public static void AddPureTextTips(RectTransform? target, string key, string content, ArrowDir arrowDir)
    {
        if (target != null && !I.m_TipsList.ContainsKey(key)) I.AddPureTips(target, key, content, arrowDir);
        I.CheckHide();
    }

    public static void RemovePureTextTips(string key)
    {
        if (I.m_TipsList.Remove(key, out var tip)) ResourceMgr.Unload(tip);
        I.CheckHide();
    }

    public static void RemoveAllPureTips()
    {
        foreach (string key in I.m_TipsList.Keys.ToArray()) RemovePureTextTips(key);
    }

    /// <summary>Dims all but the frames.</summary>
    public static void StartHighlight() => I.m_GuideMask.Tint = Color.White;
    public static void StopHighlight() => I.m_GuideMask.Tint = Color.Clear;

    /// <summary>Frames the main screen's way to the world, to try the mask out.</summary>
    public static void GuideLightMaskTest() => AddRect(UIMainPopup.I?.WorldBtn.RectTransform, nameof(GuideLightMaskTest));

    protected override void OnLoad()
    {
        m_GuideMask.Tint = Color.Clear;
        BindMask(m_GuideMask.SceneObject);
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.GuideMaskClick, OnGuideMaskClick);

    protected override void OnShown() => UpdateEnable = true;

    protected override void OnHidden(bool isClearAll) => EventMgr.FireEvent(TEventType.ValidClick);

    protected override void Update(float deltaTime)
    {
        foreach (var light in m_RectangleList.Values)
            if (light.followTransform && light.targetTransform != null) AdjustRect(light.targetTransform, light.rectObj);
    }

    void AddRectangle(RectTransform target, string key, bool hideOnClick, bool showArrow, bool followTransform)
    {
        var frame = Copy(m_RectangleBase);
        frame.FindBelow<Animation>()!.SceneObject.Parent!.Active = showArrow;
        AdjustRect(target, frame.RectTransform);
        BindFrame(frame, key, hideOnClick);
        m_RectangleList[key] = new LightRect(frame.RectTransform, target, followTransform);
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
        var tip = m_TipsList[key] = Copy(m_TipsBase);
        tip.Get<Text>("animation/ContentDetail/TF").Value = content;
        tip.Child($"animation/cont_arrows/arrow_{arrow}").Active = true;
        tip.RectTransform.LayoutNow();

        var place = Spotlight.SeenFrom(rectTransform, target);
        tip.RectTransform.AnchoredPosition = place.Center + away * (place.Size + tip.RectTransform.Size + new Vector2(FrameMargin)) / 2;
    }

    SceneObject Copy(SceneObject template)
    {
        if (!Showed) Show();
        rectTransform.LayoutNow();
        return SCommon.CloneSceneObject(template)!;
    }

    /// <summary>The finger goes to a corner where the screen has room for it.</summary>
    void AdjustRect(RectTransform target, RectTransform frame)
    {
        var place = Spotlight.SeenFrom(rectTransform, target);
        (frame.AnchoredPosition, frame.Size) = (place.Center, place.Size + new Vector2(FrameMargin));

        var block = frame.SceneObject.FindBelow<Animation>(inactive: true)!.SceneObject.Parent!;
        var room = rectTransform.Rect.Max - place.Center - frame.Size / 2 - block.RectTransform.Size;
        var corner = frame.SceneObject.Child((room.X > 0 ? "Right" : "Left") + (room.Y > 0 ? "Top" : "Bottom"));
        if (block.Parent != corner) block.SetParent(corner, keepPlace: false);
    }

    void CheckHide()
    {
        if (m_RectangleList.Count == 0 && m_TipsList.Count == 0) Hide();
    }
}

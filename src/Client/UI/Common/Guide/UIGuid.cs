namespace UI;

/// <summary>
/// The tutorial's overlay. Points at one target, can darken everything else, and passes the click on. Uses real time, since a fight
/// below it may be paused. The player can't get stuck: the guide gives up if its target doesn't appear, and the back key ends it.
/// </summary>
public sealed partial class UIGuid : UIBase
{
    const float SearchTimeoutSeconds = 5;

    /// <summary>In seconds. Longer frames only count as this much.</summary>
    const float MaxFrameTime = .1f;

    [PopupField("content")] SceneObject guideParent;

    UIGuidData? uiData;
    UIGuidItem uiGuidItemData;
    StepRun run = new();

    /// <summary>Playback id of the voice; 0 if there is none. It may continue after its step.</summary>
    int voice;

    /// <summary>Receives the clicks outside the target, unless the guide is light.</summary>
    SceneObject clickCatcher = null!;

    public override string assetPath => "Guide/UIGuide";
    public override WindowTraits Traits => WindowTraits.StaysUp | WindowTraits.Points;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override ESortingOrder SortingOrder { get; set; } = (ESortingOrder)30035;
    public override int SortingLayer => CustomSortingLayer.Dialog;
    public override bool UseDefaultUIRoot => false;
    public override bool SyncLoad => true;

    /// <summary>While a message box covers the guide, the back key doesn't affect it.</summary>
    public override bool MissIfPop => IsLoaded && !clickCatcher.Active;

    /// <summary>Whether the mouse is over the line beside the target, or where the line was when the guide ended.</summary>
    public bool IsLineUnderPointer => dialogBg.SceneObject.Active && UIHelper.IsUnderPointer(dialogBg);

    /// <summary>The node that the finger points at.</summary>
    public SceneObject? Target => run.targetGo.Alive;

    /// <summary>
    /// Whether the guide neither darkens the screen nor has to be followed. Presses outside the target aren't blocked, and usually end it.
    /// </summary>
    bool IsLight => uiGuidItemData is { HideBGMask: true, isEnforce: false };

    /// <summary>Whether something has opened on top of the UIBase window that contains the target.</summary>
    bool IsCovered => (run.isUncovered && PopupManager.I.AnyMasked) || WndMgr.IsDarkened(uiGuidItemData.UIName ?? "");

    bool IsWaiting => run.curStartDelay < uiGuidItemData.startDelay;
    EventTriggerListener? TargetTrigger => Target.Alive?.Find<EventTriggerListener>();

    /// <summary>Unless <paramref name="forceGuid"/> is set, the guide is dropped if another window is open. Overlays don't count.</summary>
    public static void StartGuid(UIGuidData data, bool forceGuid = false)
    {
        if (forceGuid || UIHelper.CheckUIOpenCountExceptUIMain()) WndMgr.Show<UIGuid>(data);
    }

    public static bool HaveWakeGuid() => WndMgr.IsUIShow<UIGuid>();

    /// <summary>Reports the end of the step, so that anything paused for it can continue.</summary>
    public override void Pop() => EventMgr.FireEvent(TEventType.GuideStepBeforeEnd);

    protected override void OnLoad()
    {
        clickCatcher = sceneObject.Child("SkelnUIMask");
        clickCatcher.OnClick(OnBackgroundClick);
        guideTr.SceneObject.AddListener(EventTriggerType.BeginDrag, (_, pointer) => OnTargetDrag(pointer));
    }

    protected override void OnShown()
    {
        run = new();
        guideParent.Active = false;
        clickCatcher.Active = true;
        uiData = InitData as UIGuidData;
        if (uiData?.guidItems is not [var first, ..])
        {
            CloseSelf();
            return;
        }

        UpdateEnable = true;
        uiGuidItemData = first;
        clickCatcher.Get<SkelnUIMaskLayer>().BlockClick = !IsLight;
        foreach (string name in first.BeforeEvents ?? []) FireNamedEvent(name);
        if (Showed) DoShowUIGuid(0);
    }

    protected override void OnHidden(bool isClearAll)
    {
        if (voice > 0) GameAudio.StopAudio(voice);
        voice = 0;
        run = new();
    }

    protected override void Update(float deltaTime)
    {
        if (run.isHandHeld && Input.PointerUp)
            OnHandReleased();
        else if (IsLight && Input.PointerDown && !UIHelper.IsUnderPointer(guideTr))
            OnOutsidePress();
        else if (ShouldClose())
            GiveUp();
        else if (run.secondsOnScreen == null && UIMsgBox.CheckMsgBoxState())
            clickCatcher.Active = false; // The player must answer the message box first.
        else if (Showed)
            DoShowUIGuid(Math.Min(Clock.RealDelta, MaxFrameTime));
    }

    /// <summary>True if the guide would cover a question, if something covers its target, or if the step has become pointless.</summary>
    bool ShouldClose()
    {
        if (PopupManager.I.AnyRequiresAnswer) return true;
        if (run.secondsOnScreen != null && IsCovered) return true;

        return uiGuidItemData.ContinueWhile?.Invoke() == false;
    }

    void DoShowUIGuid(float seconds)
    {
        var step = uiGuidItemData;
        run.curStartDelay += seconds;
        if (IsWaiting) return;

        if (step.guidDialog != null)
            SayFirst(uiData!, step.guidDialog);
        else if (step.swip.swip || FindTarget())
            Present(seconds);
        else
            KeepSearching(seconds);
    }

    void SayFirst(UIGuidData data, UIDialogData line)
    {
        data.guidItems[0] = uiGuidItemData with { guidDialog = null };
        CloseSelf();
        GuideHelper.Say(line, () => WndMgr.Show<UIGuid>(data));
    }

    bool FindTarget()
    {
        if (Target.Alive?.IsActiveInScene == true) return true;

        string window = uiGuidItemData.UIName ?? "";
        string path = uiGuidItemData.UIItem ?? "";
        if (run.searched == 0) Unfold(path);

        var popup = window != "" && MenuOepnUtils.WindowClass(window) is { } type ? PopupManager.I.FindPopupFromPool(type) : null;

        // UIBase windows are below all layers, so the finger waits until there is no layer.
        var uncovered = PopupManager.I.AnyLayer ? null : WndMgr.Get_UIAndProxy(window);
        var found = popup?.SceneObject.Alive?.FindChild(path) ?? uncovered?.GetChild(path);
        run.targetGo = found.Alive is { IsActiveInScene: true, IsRect: true } ? found : null;
        run.isUncovered = popup == null && !PopupManager.I.AnyMasked;
        return run.targetGo != null;
    }

    void KeepSearching(float seconds)
    {
        guideParent.Active = false;
        run.secondsOnScreen = null;
        if (WndMgr.Get_UIAndProxy(uiGuidItemData.UIName ?? "")?.IsLoading != true) run.searched += seconds;
        if (run.searched <= SearchTimeoutSeconds) return;

        D.Warning($"The guide gave up: {uiGuidItemData.UIName} has not shown {uiGuidItemData.UIItem}.");
        GiveUp();
    }

    void GiveUp()
    {
        EventMgr.FireEvent(TEventType.GuideStepBeforeEnd);
        CloseSelf();
    }

    void Present(float seconds)
    {
        var step = uiGuidItemData;
        if (run.secondsOnScreen == null)
        {
            clickCatcher.Active = true;
            ApplyStep(step);
            voice = GuideHelper.PlayVoice(step.audioID);
            if (run.targetGo != null) EventMgr.FireEvent(TEventType.GuideTargetShown, run.targetGo);
        }

        float seen = (run.secondsOnScreen ?? 0) + seconds;
        run.secondsOnScreen = seen;
        if (step.swip.swip)
            DrawSwipe(step.swip, seen);
        else
            DrawTarget(step, run.targetGo!.RectTransform, seen);

        bool closesByItself = step.closeDelay >= 1 && (step.swip.swip || TargetTrigger != null);
        if (closesByItself && seen >= step.closeDelay) CloseSelf();
    }

    void Advance(UIGuidData data)
    {
        // The click may have started another guide.
        if (InitData != data) return;

        data.guidItems.Remove(uiGuidItemData);
        if (data.guidItems.Count > 0)
            WndMgr.Show<UIGuid>(data);
        else if (Showed)
            CloseSelf();
    }

    static void FireNamedEvent(string? name)
    {
        if (GuideHelper.IsFilled(name)) EventMgr.FireByName(name);
    }

    /// <summary>Opens the part of the main screen that contains a hidden button.</summary>
    static void Unfold(string button)
    {
        if (button == HudHeroSkills.FirstButton) FoldHudButtons(false);
        if (button == HudSidebar.EventsButton) UIMainPopup.I?.Sidebar.OnSwitchSiderBarStatus(isFold: false);
    }

    static void FoldHudButtons(bool folded)
    {
        UIMainPopup.I?.showSingle = folded;
        UIMainPopup.I?.RefreshBtns();
    }

    /// <summary>Progress of a step.</summary>
    sealed class StepRun
    {
        public SceneObject? targetGo;

        /// <summary>Seconds since the step began, to be compared with its start delay.</summary>
        public float curStartDelay;

        /// <summary>How many seconds the guide has been looking for the target.</summary>
        public float searched;

        /// <summary>Seconds since the step became visible or the player was reminded of the target; null while it is invisible.</summary>
        public float? secondsOnScreen;

        /// <summary>Whether the player has clicked outside a target that can't be skipped.</summary>
        public bool isReminded;

        /// <summary>Whether the current press began on the hand.</summary>
        public bool isHandHeld;

        /// <summary>Whether the target is in a UIBase window and no popup covered that window when the target was found.</summary>
        public bool isUncovered;
    }
}

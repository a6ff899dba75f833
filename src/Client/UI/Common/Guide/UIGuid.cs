namespace UI;

/// <summary>
/// The tutorial's overlay: dims all but one target, points at it and passes the click on. It counts real time, because a fight stands
/// still beneath it, and it never locks the player in: it gives up on a target that doesn't come, and the back key ends it.
/// </summary>
public sealed partial class UIGuid : UIBase
{
    const float PatienceSeconds = 5;

    /// <summary>A frame that took longer counts as this many seconds.</summary>
    const float LongestFrame = .1f;

    [PopupField("content")] SceneObject guideParent;

    UIGuidData? uiData;
    UIGuidItem uiGuidItemData;
    StepRun run = new();

    /// <summary>The line that is being spoken; 0 for none. It may outlast its step.</summary>
    int voice;

    /// <summary>Catches the clicks beside the target.</summary>
    SceneObject catcher = null!;

    public override string assetPath => "Guide/UIGuide";
    public override WindowTraits Traits => WindowTraits.StaysUp | WindowTraits.Points;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override ESortingOrder SortingOrder { get; set; } = (ESortingOrder)30035;
    public override int SortingLayer => CustomSortingLayer.Dialog;
    public override bool UseDefaultUIRoot => false;
    public override bool SyncLoad => true;

    /// <summary>The back key leaves it alone while a question lies over it.</summary>
    public override bool MissIfPop => IsLoaded && !catcher.Active;

    /// <summary>The mouse is on the line beside the target. Also true for a line that has just gone from beneath it.</summary>
    public bool IsLineUnderPointer => dialogBg.SceneObject.Active && UIHelper.IsUnderPointer(dialogBg);

    /// <summary>What the finger points at.</summary>
    public SceneObject? Target => run.targetGo.Alive;

    /// <summary>Nothing is darkened or must be followed: a press beside the target ends the guide, and counts where it falls.</summary>
    bool IsLight => uiGuidItemData is { HideBGMask: true, isEnforce: false };

    /// <summary>Something has opened over the target since the finger came.</summary>
    bool IsCovered => (run.isInTheOpen && PopupManager.I.AnyMasked) || WndMgr.IsDarkened(uiGuidItemData.UIName ?? "");

    bool IsWaiting => run.curStartDelay < uiGuidItemData.startDelay;
    EventTriggerListener? TargetTrigger => Target.Alive?.Find<EventTriggerListener>();

    /// <summary>Unless it is forced, a guide is dropped while any window covers the main screen.</summary>
    public static void StartGuid(UIGuidData data, bool forceGuid = false)
    {
        if (forceGuid || UIHelper.CheckUIOpenCountExceptUIMain()) WndMgr.Show<UIGuid>(data);
    }

    public static bool HaveWakeGuid() => WndMgr.IsUIShow<UIGuid>();

    /// <summary>Whoever paused for the step must hear that it is over.</summary>
    public override void Pop() => EventMgr.FireEvent(TEventType.GuideStepBeforeEnd);

    protected override void OnLoad()
    {
        catcher = sceneObject.Child("SkelnUIMask");
        catcher.OnClick(OnBackgroundClick);
        guideTr.SceneObject.AddListener(EventTriggerType.BeginDrag, (_, pointer) => OnTargetDrag(pointer));
    }

    protected override void OnShown()
    {
        run = new();
        guideParent.Active = false;
        catcher.Active = true;
        uiData = InitData as UIGuidData;
        if (uiData?.guidItems is not [var first, ..])
        {
            CloseSelf();
            return;
        }

        UpdateEnable = true;
        uiGuidItemData = first;
        catcher.Get<SkelnUIMaskLayer>().BlockClick = !IsLight;
        foreach (string name in first.BeforeEvents ?? []) FireNamed(name);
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
            LiftHand();
        else if (IsLight && Input.PointerDown && !UIHelper.IsUnderPointer(guideTr))
            PressBeside();
        else if (MustGiveWay())
            GiveUp();
        else if (run.onScreen == null && UIMsgBox.CheckMsgBoxState())
            catcher.Active = false; // The player answers that first.
        else if (Showed)
            DoShowUIGuid(Math.Min(Clock.RealDelta, LongestFrame));
    }

    /// <summary>True when a question would lie beneath the guide, something covers the target, or the step has lost its sense.</summary>
    bool MustGiveWay()
    {
        if (PopupManager.I.AnyToAnswer) return true;
        if (run.onScreen != null && IsCovered) return true;

        return uiGuidItemData.LastsWhile?.Invoke() == false;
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

        // An older window lies under every layer, so the finger waits until that has gone.
        var uncovered = PopupManager.I.AnyLayer ? null : WndMgr.Get_UIAndProxy(window);
        var found = popup?.SceneObject.Alive?.FindChild(path) ?? uncovered?.GetChild(path);
        run.targetGo = found.Alive is { IsActiveInScene: true, IsRect: true } ? found : null;
        run.isInTheOpen = popup == null && !PopupManager.I.AnyMasked;
        return run.targetGo != null;
    }

    void KeepSearching(float seconds)
    {
        guideParent.Active = false;
        run.onScreen = null;
        if (WndMgr.Get_UIAndProxy(uiGuidItemData.UIName ?? "")?.IsLoading != true) run.searched += seconds;
        if (run.searched <= PatienceSeconds) return;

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
        if (run.onScreen == null)
        {
            catcher.Active = true;
            Dress(step);
            voice = GuideHelper.PlayVoice(step.audioID);
            if (run.targetGo != null) EventMgr.FireEvent(TEventType.GuideTargetShown, run.targetGo);
        }

        float seen = (run.onScreen ?? 0) + seconds;
        run.onScreen = seen;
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

    static void FireNamed(string? name)
    {
        if (GuideHelper.IsFilled(name)) EventMgr.FireByName(name);
    }

    /// <summary>Opens the part of the main screen that hides a button.</summary>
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

    /// <summary>How far one step has come.</summary>
    sealed class StepRun
    {
        public SceneObject? targetGo;

        /// <summary>Seconds since the step began, which count towards its start delay.</summary>
        public float curStartDelay;

        /// <summary>Seconds for which the target has been looked for.</summary>
        public float searched;

        /// <summary>Seconds since the step came on screen; null before that.</summary>
        public float? onScreen;

        /// <summary>The player has clicked beside a target that he can't pass.</summary>
        public bool isReminded;

        /// <summary>The press has begun on the hand.</summary>
        public bool isHandHeld;

        /// <summary>The target stands in an older window, and nothing lay over that when the finger came.</summary>
        public bool isInTheOpen;
    }
}

namespace Guide;

/// <summary>
/// Plays a first-time chapter step by step. Nothing starts it at present, and the table has no rows for it. Most features stay locked until
/// <see cref="IsGuideDone"/> is true.
/// </summary>
public sealed class GuideMgr : SessionIns<GuideMgr>
{
    /// <summary>The row before which the guide character introduces herself.</summary>
    const int OpeningRow = 1001;

    List<GuideBase_Q5>? guideChapter;
    int guideIndex;

    /// <summary>True as soon as the server has sent the player's stage, as long as nothing starts the chapter.</summary>
    public bool IsGuideDone { get => field || !IsEnabled; set; }

    public GuideBase_Q5? GuideInfo { get; private set; }

    static bool IsEnabled => Q5R8Config.I.IsOpenFTE;

    /// <summary>Starts the chapter from its first step.</summary>
    public void InitGuideInfo()
    {
        if (!IsEnabled) return;

        Reset();
        GuideConfig.Init();
        guideChapter = GuideConfig.OriginalGuideList;
        GuideHelper.SendBIMsg(1, 1);
        UpdateCurrGuideInfo();
    }

    /// <summary>Continues with the next step, or ends the chapter.</summary>
    public void UpdateCurrGuideInfo()
    {
        if (guideChapter is null or []) return;

        GuideInfo = NextStep(guideChapter);
        if (GuideInfo != null)
        {
            StartGuide();
            return;
        }

        IsGuideDone = true;
        guideChapter = null;
        GuideConfig.Deinit();
    }

    /// <summary>Starts the current step, with any dialogue that belongs to it.</summary>
    public void StartGuide()
    {
        if (GuideInfo is not { } step) return;

        if (step.Meta.DialogueTxt == "")
            step.StartGuide();
        else if (step.Meta.Id == OpeningRow)
            Introduce(step);
        else
            SayAndBegin(step);
    }

    /// <summary>Called when the player has performed an action of this kind.</summary>
    public void UpdateGuideInfo(object? obj, GuideTypeEnum guideType)
    {
        if (!IsGuideDone && GuideInfo?.GuideType == guideType) GuideInfo.UpdateGuide(obj);
    }

    /// <summary>Whether the current step allows the player to drop what they are dragging there.</summary>
    public bool GuideConditionOK(object? drop, object? pick) => IsGuideDone || GuideInfo?.ConditionOK(drop, pick) != false;

    /// <summary>Clears the overlay; the step stays the current one.</summary>
    public void StopGuide()
    {
        if (!IsGuideDone) GuideInfo?.StopGuide();
    }

    public void Reset()
    {
        GuideInfo?.Dispose();
        IsGuideDone = false;
        guideIndex = 0;
        GuideInfo = null;
    }

    public void DeInit()
    {
        Reset();
        GuideConfig.Deinit();
        GuideInstance.I.Dispose();
    }

    protected override void OnSessionEnd() => DeInit();

    static UIDialogData Introduction(string key, int voice, bool flyingHand) =>
        new() { content = key, audioID = voice, DialogRoleID = 1, posOffset = new(0, -100, 0), showHelpAni = flyingHand };

    /// <summary>Returns the step named by the current one or, if there is none, the next of the chapter. Null at the end.</summary>
    GuideBase_Q5? NextStep(List<GuideBase_Q5> chapter)
    {
        if (GuideInfo == null) return chapter.ElementAtOrDefault(guideIndex);

        var named = GuideInfo.IsHaveNextGuide ? GuideHelper.GenGuideAction(GuideInfo.NextMeta!) : null;
        if (named != null) return named;

        guideIndex++;
        return chapter.ElementAtOrDefault(guideIndex);
    }

    /// <summary>Lets the guide character introduce herself in two lines, and then starts the step.</summary>
    void Introduce(GuideBase_Q5 step)
    {
        GuideInstance.I.ShowFinger(false);
        GuideHelper.Say(Introduction("DIZI_New_1", voice: 40, flyingHand: true), GoOn);

        void GoOn() => GuideHelper.Say(Introduction("DIZI_New_2", voice: 41, flyingHand: false), () => SayAndBegin(step));
    }

    /// <summary>Shows the dialogue of the step, which starts at the same time or afterwards, depending on its row.</summary>
    void SayAndBegin(GuideBase_Q5 step)
    {
        var line = GuideHelper.DialogOf(step.Meta);
        line.posOffset = GuideHelper.ToPoint(step.Meta.DialogueOffset);
        if (step.Meta.DialogueShowType == 1)
        {
            GuideHelper.Say(line, Begin);
            return;
        }

        // A caption stays beside the step and doesn't block anything.
        line.showHelpText = false;
        PopupManager.I.ShowPanel<UIDialog>(line);
        PopupManager.I.SetPanelMaskDisableing(true);
        Begin();

        void Begin()
        {
            if (GuideInfo != step) return;

            step.StartGuide();
            if (step.Meta.Id == OpeningRow) (step as ClickUIGuideInfo)?.ShowFingerTween();
        }
    }
}

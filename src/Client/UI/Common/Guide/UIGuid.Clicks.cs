namespace UI;

// What a click on the target, on the hand or beside them does.
public sealed partial class UIGuid
{
    /// <summary>
    /// Many click the hand itself. That counts as a click on what it points at, unless something beneath it answers; while a target is
    /// forced, nothing does.
    /// </summary>
    bool IsHandUnderPointer => IsOnHand(Input.Pointer) && (!IsLight || !AnswersUnderPointer);

    static bool AnswersUnderPointer =>
        UIHelper.IsPointerOverUIObject().Exists(hit => Receivers.Nearest<IClickHandler>(hit) != null);

    /// <summary>
    /// Called when something is pressed beside the target that asks at once whether the screen is free. A light guide would end only in
    /// its next frame.
    /// </summary>
    public static void MakeWay()
    {
        if (HaveWakeGuid() && WndMgr.Get<UIGuid>() is { IsLight: true } guide && !UIHelper.IsUnderPointer(guide.guideTr))
            guide.OnBackgroundClick();
    }

    /// <summary>Presses what the finger points at, in its middle.</summary>
    protected internal override void OnEnter()
    {
        if (run.onScreen == null || Target == null) return;

        var place = Target.RectTransform;
        var middle = RectTransformHelper.PixelOf(place, place.Rect.Center);
        OnTargetClick(new PointerData { Position = middle, PressPosition = middle });
    }

    void PressBeside()
    {
        run.isHandHeld = IsHandUnderPointer;
        if (!run.isHandHeld) OnBackgroundClick();
    }

    void LiftHand()
    {
        run.isHandHeld = false;
        if (IsHandUnderPointer) OnEnter();
    }

    void OnBackgroundClick()
    {
        if (IsWaiting) return;

        if (uiGuidItemData.isEnforce)
        {
            InsistOnTarget();
            return;
        }

        // A target that can't be clicked is only being explained: any click turns the page.
        bool explains = Target != null && TargetTrigger == null;
        var data = uiData!;
        EventMgr.FireEvent(TEventType.GuideStepBeforeEnd);
        if (explains)
            Advance(data);
        else
            CloseSelf();
    }

    void InsistOnTarget()
    {
        if (run.onScreen == null) return;

        if (IsHandUnderPointer)
        {
            OnEnter();
            return;
        }

        // The finger comes once more, and all else goes dark, to show where a click counts.
        run.onScreen = 0;
        run.isReminded = true;
        objGuidMask.Active = true;
    }

    void OnTargetClick(PointerData pointer)
    {
        var data = uiData!;
        var step = uiGuidItemData;
        var trigger = TargetTrigger;
        EventMgr.FireEvent(TEventType.GuideStepBeforeEnd);
        if (trigger != null)
        {
            trigger.onClick?.Invoke(trigger.SceneObject, pointer);
            FireNamed(step.OverEvent);
            if (step.UIItem == HudHeroSkills.FirstButton) FoldHudButtons(true);
        }

        Advance(data);
    }

    /// <summary>Ends the step before the drag goes on, so that what lies beneath can take it over.</summary>
    void OnTargetDrag(PointerData pointer)
    {
        OnTargetClick(pointer);
        EventMgr.FireEvent(TEventType.GuideTargetDragged, pointer.PressPosition);
    }
}

namespace UI;

// Handles clicks on the target, on the hand and outside them.
public sealed partial class UIGuid
{
    /// <summary>
    /// Whether a click would hit the hand. Many players click the hand itself, which counts as a click on the target unless something below
    /// the hand reacts to clicks. That is only possible with a light guide, since others block all clicks.
    /// </summary>
    bool IsHandUnderPointer => IsOnHand(Input.Pointer) && (!IsLight || !IsClickableUnderPointer);

    static bool IsClickableUnderPointer =>
        UIHelper.IsPointerOverUIObject().Exists(hit => Receivers.Nearest<IClickHandler>(hit) != null);

    /// <summary>Makes a light guide react to a press outside its target immediately, instead of later in the frame.</summary>
    public static void EndLightGuide()
    {
        if (HaveWakeGuid() && WndMgr.Get<UIGuid>() is { IsLight: true } guide && !UIHelper.IsUnderPointer(guide.guideTr))
            guide.OnBackgroundClick();
    }

    /// <summary>Clicks the centre of the target.</summary>
    protected internal override void OnEnter()
    {
        if (run.secondsOnScreen == null || Target == null) return;

        var place = Target.RectTransform;
        var middle = RectTransformHelper.PixelOf(place, place.Rect.Center);
        OnTargetClick(new PointerData { Position = middle, PressPosition = middle });
    }

    void OnOutsidePress()
    {
        run.isHandHeld = IsHandUnderPointer;
        if (!run.isHandHeld) OnBackgroundClick();
    }

    void OnHandReleased()
    {
        run.isHandHeld = false;
        if (IsHandUnderPointer) OnEnter();
    }

    void OnBackgroundClick()
    {
        if (IsWaiting) return;

        if (uiGuidItemData.isEnforce)
        {
            RemindOfTarget();
            return;
        }

        // A target that can't be clicked is only being explained, so any click continues.
        bool explains = Target != null && TargetTrigger == null;
        var data = uiData!;
        EventMgr.FireEvent(TEventType.GuideStepBeforeEnd);
        if (explains)
            Advance(data);
        else
            CloseSelf();
    }

    void RemindOfTarget()
    {
        if (run.secondsOnScreen == null) return;

        if (IsHandUnderPointer)
        {
            OnEnter();
            return;
        }

        // Show the finger again and darken everything else, to make clear where to click.
        run.secondsOnScreen = 0;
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
            FireNamedEvent(step.OverEvent);
            if (step.UIItem == HudHeroSkills.FirstButton) FoldHudButtons(true);
        }

        Advance(data);
    }

    /// <summary>Ends the step before the drag continues, so that the object below can take it over.</summary>
    void OnTargetDrag(PointerData pointer)
    {
        OnTargetClick(pointer);
        EventMgr.FireEvent(TEventType.GuideTargetDragged, pointer.PressPosition);
    }
}

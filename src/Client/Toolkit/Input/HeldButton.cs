namespace Skeln;

/// <summary>
/// Makes a button repeat its action while it is held, each time after the previous request has been answered. Only one button repeats at a
/// time. The press may outlive the button, if each step rebuilds the page.
/// </summary>
public static class HeldButton
{
    /// <summary>Minimum number of seconds between a step that sends a request and the next one.</summary>
    const float Pause = .2f;

    static Action<bool>? step;
    static Func<bool>? until;
    static Type[] pendingAnswers = [];
    static float nextStepTime;

    extension(SceneObject? button)
    {
        /// <param name="step">
        /// Called with false for the first step of a press and true for the others. A step that sends no request is repeated in the next
        /// frame.
        /// </param>
        /// <param name="until">Checked before each further step. If it returns true, the repetition ends although the button is still
        /// held.</param>
        public void OnHold(Action<bool> step, Func<bool> until)
        {
            button.SetListener(EventTriggerType.LongPressBegin, (_, _) => Begin(step, until)).Alive?.IsAutoEndLongPress = false;
            button.SetListener(EventTriggerType.LongPressEnd, (_, _) => End());
        }
    }

    static void Begin(Action<bool> heldStep, Func<bool> heldUntil)
    {
        step = heldStep;
        until = heldUntil;
        FrameUpdateMgr.RegisterRenderingUpdate(typeof(HeldButton), _ => GoOn());
        Step(isAgain: false);
    }

    static void End()
    {
        step = null;
        FrameUpdateMgr.UnregisterRenderingUpdate(typeof(HeldButton));
    }

    static void GoOn()
    {
        if (!Input.PointerHeld)
        {
            End();
            return;
        }

        bool isWaiting = Clock.RealTime < nextStepTime || Array.Exists(pendingAnswers, MessageMgr.IsAnswerPending);
        if (isWaiting) return;

        if (until!())
            End();
        else
            Step(isAgain: true);
    }

    static void Step(bool isAgain)
    {
        pendingAnswers = MessageMgr.CaptureRequests(() => step!(isAgain));
        if (pendingAnswers is not []) nextStepTime = Clock.RealTime + Pause;
    }
}

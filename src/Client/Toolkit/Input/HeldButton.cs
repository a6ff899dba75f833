namespace Skeln;

/// <summary>
/// A button that goes on for as long as it is held, each step when the last has been answered. There is one pointer, so only one is held at
/// a time. The press may outlive the button, where each step shows a fresh page.
/// </summary>
public static class HeldButton
{
    /// <summary>In seconds, between two steps.</summary>
    const float Pause = .2f;

    static Action<bool>? step;
    static Func<bool>? until;
    static Type[] owed = [];
    static float nextStep;

    extension(SceneObject? button)
    {
        /// <param name="step">
        /// Told whether the press has done it before. One that asks the server for nothing is tried again in the next frame.
        /// </param>
        /// <param name="until">What ends it before the button is let go. It is asked after each answer.</param>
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

        bool isWaiting = Clock.RealTime < nextStep || Array.Exists(owed, MessageMgr.Owes);
        if (isWaiting) return;

        if (until!())
            End();
        else
            Step(isAgain: true);
    }

    static void Step(bool isAgain)
    {
        owed = MessageMgr.AskedBy(() => step!(isAgain));
        if (owed is not []) nextStep = Clock.RealTime + Pause;
    }
}

namespace DeepUI;

// A hook may close its own popup or open another of the same class. Afterwards, check whether the popup still serves the request.
public abstract partial class PopupController
{
    /// <summary>Takes a request out of its stack. <paramref name="onComplete"/> runs when its popup has closed.</summary>
    protected virtual void ClosePopup(List<Context> stack, Context context, Action? onComplete, bool stopPropagation)
    {
        CompleteLeaving(context);
        stack.Remove(context);
        CancelLoading(context);
        if (!AnyPopup) OnEmptyStateChange?.Invoke(true);

        if (!PopupPool.TryGetValue(context.ClassType, out var popup) || popup.Context != context)
        {
            Finish();
            return;
        }

        popup.SetOrderDistance(ActionPlanDistance);
        popup.SetCloseFunction(null);
        popup.Run(PopupHook.CloseStart);
        if (popup.Context != context)
        {
            Finish(); // The hook has reopened the popup for another request.
            return;
        }

        Leave(popup, static (animation, done) => animation.Close(done), () =>
        {
            if (popup.Context == context) CompleteClose(stack, context, popup);
            Finish();
        });

        void Finish()
        {
            onComplete?.Invoke();
            if (!stopPropagation) CheckPopupStackForLoad(stack, _ => { });
            UpdateOverlay();
        }
    }

    /// <summary>
    /// Hides a request, which stays in its stack. <paramref name="onComplete"/> is called with false if no popup was serving it.
    /// </summary>
    protected void HidePopup(Context context, Action<bool> onComplete)
    {
        context.WillShow = 0;
        bool isHiding = context.WillHide != 0;
        CompleteLeaving(context);
        if (isHiding)
        {
            onComplete(true);
            return;
        }

        CancelLoading(context);
        if (!PopupPool.TryGetValue(context.ClassType, out var popup) || popup.Context != context)
        {
            onComplete(false);
            return;
        }

        context.WillHide = Clock.RealTime + LockSeconds;
        popup.Run(PopupHook.HideStart);
        Leave(popup, static (animation, done) => animation.Hide(done), () =>
        {
            Deactivate(popup);
            context.WillHide = 0;

            // Run the hook before the callback, which may display this same popup for the next request.
            popup.Run(PopupHook.HideComplete);
            onComplete(true);
        });
    }

    /// <summary>Called when the request is fully displayed. Its last hook may already have closed it again.</summary>
    protected virtual void OnDisplayed(Context context) { }

    protected void ActivePopupNode(BasePopup popup)
    {
        popup.SetActive(true);
        if (!activePopups.Contains(popup)) activePopups.Add(popup);
    }

    protected void SetCloseFunction(List<Context> stack, BasePopup popup) =>
        popup.SetCloseFunction((context, stopPropagation) => ClosePopup(stack, context, null, stopPropagation));

    /// <summary>Plays a transition and then calls <paramref name="then"/>, immediately if there is nothing to play.</summary>
    static void Animate(BasePopup popup, Action<IPopupAnimation, Action<BasePopup>> transition, Action then)
    {
        if (!popup.IsActive || popup.Animation is not { } animation)
        {
            then();
            return;
        }

        popup.PauseSystemEvents();
        transition(animation, _ => then());
    }

    void Deactivate(BasePopup popup)
    {
        activePopups.Remove(popup);
        popup.SetActive(false);
        popup.ResumeSystemEvents();
    }

    /// <summary>If the popup of the request's class is still being hidden or closed, completes that immediately.</summary>
    void CompleteLeaving(Context context) => FindPopupFromPool(context.ClassType)?.FinishLeaving?.Invoke();

    /// <summary>
    /// Hides or closes the popup. <paramref name="then"/> runs after the animation or, if that is sooner, when
    /// <see cref="BasePopup.FinishLeaving"/> is called.
    /// </summary>
    static void Leave(BasePopup popup, Action<IPopupAnimation, Action<BasePopup>> transition, Action then)
    {
        popup.FinishLeaving = () =>
        {
            popup.FinishLeaving = null;
            then();
        };
        Animate(popup, transition, () => popup.FinishLeaving?.Invoke());
    }

    void DisplayPopup(List<Context> stack, Context context, BasePopup popup, Action<bool> onComplete)
    {
        bool opens = !context.Exposure;
        SetCloseFunction(stack, popup);

        // Do this for a re-show, too: closing a later request of the same class has removed the declared events.
        popup.BeforeOpen();
        popup.Run(opens ? PopupHook.OpenStart : PopupHook.ShowStart);
        if (popup.Context != context || !stack.Contains(context))
        {
            onComplete(false);
            return;
        }

        Animate(popup, Enter, () =>
        {
            if (popup.Context != context) return;

            if (opens && AnyPopup) OnEmptyStateChange?.Invoke(false);
            context.WillShow = 0;
            context.Exposure = true;
            popup.ResumeSystemEvents();
            popup.Run(opens ? PopupHook.OpenComplete : PopupHook.ShowComplete);
            OnDisplayed(context);
            onComplete(true);
        });

        void Enter(IPopupAnimation animation, Action<BasePopup> done)
        {
            if (opens)
                animation.Open(done);
            else
                animation.Show(done);
        }
    }

    void CompleteClose(List<Context> stack, Context context, BasePopup popup)
    {
        activePopups.Remove(popup);
        popup.Leave();
        popup.Run(PopupHook.CloseComplete);
        if (popup.Context != context) return;

        popup.AfterClose();
        popup.ResumeSystemEvents();
        if (popup.DisposeOnClose && !stack.Exists(other => other.ClassType == context.ClassType))
            Dispose(popup);
    }
}

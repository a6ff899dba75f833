namespace DeepUI;

/// <summary>
/// The full-screen level. The new top popup appears before the old one is hidden, so that nothing shows through. If both are of the same
/// class, only one of the requests is kept.
/// </summary>
public sealed class PopupLayerController : PopupController
{
    protected override void ShowTop(List<Context> stack, Context? covered, Action<bool> onComplete)
    {
        var context = stack[^1];
        if (covered != null && PopupPool.TryGetValue(covered.ClassType, out var coveredPopup))
        {
            coveredPopup.popupEffect.Alive?.ResetSorting();
            coveredPopup.SetOrderDistance(SubsidiaryPlanDistance);
        }

        if (covered?.ClassType != context.ClassType)
            LoadPopup(stack, context, Cover);
        else if (IsLoading(covered))
            stack.Remove(context);
        else
            ClosePopup(stack, covered, () => CheckPopupStackForLoad(stack, Cover), stopPropagation: true);

        void Cover(bool displayed)
        {
            if (displayed && stack.Contains(context)) HideCovered(stack, context);
            onComplete(displayed);
        }
    }

    internal override void UpdateCoveredPopups()
    {
        base.UpdateCoveredPopups();
        if (PopupStack is [.., var top] && IsOnDisplay(top)) UpdateUIRoot(top);
    }

    protected override void OnDisplayed(Context context)
    {
        if (PopupStack.LastOrDefault() != context) return;

        // A detail also makes the list beside it visible again.
        if (Columns.IsDetail(context))
            UpdateCoveredPopups();
        else
            UpdateUIRoot(context);
    }

    protected override void ClosePopup(List<Context> stack, Context context, Action? onComplete, bool stopPropagation)
    {
        // Complete pending transitions first, since they may change the stack that the rest depends on.
        foreach (var leaving in PopupPool.Values.ToArray()) leaving.FinishLeaving?.Invoke();

        var beneath = RequestBelow(stack, context);
        if (beneath is { Exposure: true })
            UpdateUIRoot(beneath);
        else if (stack.TrueForAll(other => other == context))
            UIMgr.ShowUIRoot();

        if (beneath != null && PopupToRestore(beneath, context) is { } popup)
        {
            RestorePopup(stack, beneath, popup);
            base.ClosePopup(stack, context, onComplete + (() => CompleteBack(popup)), stopPropagation: true);
        }
        else
        {
            base.ClosePopup(stack, context, onComplete, stopPropagation: beneath == null);
        }
    }

    /// <summary>
    /// Returns the popup to show again before the one above it closes. Null if it can only be displayed afterwards, because the request has
    /// never been opened or uses the same popup as the one that is closing.
    /// </summary>
    BasePopup? PopupToRestore(Context beneath, Context closing) =>
        beneath.Exposure && beneath.ClassType != closing.ClassType ? FindPopupFromPool(beneath.ClassType) : null;

    /// <summary>
    /// Returns the request that will be on top after the closing one; null if that isn't on top itself or covers nothing.
    /// </summary>
    Context? RequestBelow(List<Context> stack, Context closing) =>
        stack == PopupStack && stack is [.., var beneath, var top] && top == closing ? beneath : null;

    /// <summary>Shows the view behind the top layer only if the layer is see-through or stands beside a main tab.</summary>
    void UpdateUIRoot(Context top)
    {
        bool isSeen = FindPopupFromPool(top.ClassType)?.IsSeeThrough == true || Columns.IsBesideTab(top);
        OnEmptyStateChange?.Invoke(isSeen);
        if (isSeen)
            UIMgr.ShowUIRoot();
        else
            UIMgr.HideUIRoot();
    }

    /// <summary>
    /// Hides what a request covers. Usually that is a single popup, but if another one was covered while it was still loading, then the
    /// popup below that is visible too.
    /// </summary>
    void HideCovered(List<Context> stack, Context cover)
    {
        foreach (var context in stack[..stack.IndexOf(cover)])
        {
            if ((IsLoading(context) || IsOnDisplay(context)) && !Columns.KeepsVisible(this, context, cover))
                HidePopup(context, _ => { });
        }
    }

    void RestorePopup(List<Context> stack, Context context, BasePopup popup)
    {
        popup.Context = context;
        popup.Animation?.End();
        popup.Run(PopupHook.DataReady);
        ActivePopupNode(popup);
        SetCloseFunction(stack, popup);
        popup.BeforeOpen();
        popup.Run(PopupHook.ShowStart);
        popup.Run(PopupHook.ShowComplete);
    }

    void CompleteBack(BasePopup popup)
    {
        if (!popup.IsActive) return;

        popup.SetOrderDistance(ActionPlanDistance);
        popup.SortEffectRenderer(popup.SceneObject);
        popup.Run(PopupHook.BackComplete);
        if (popup.Context is { } shown) OnDisplayed(shown);
    }
}

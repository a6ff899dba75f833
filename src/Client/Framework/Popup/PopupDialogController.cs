namespace DeepUI;

/// <summary>The panel and dialog levels. The old top popup is hidden before the new one appears, unless both stay visible.</summary>
public sealed class PopupDialogController : PopupController
{
    protected override void ShowTop(List<Context> stack, Context? covered, Action<bool> onComplete)
    {
        if (covered == null || Columns.KeepsVisible(this, covered, stack[^1]))
            LoadPopup(stack, stack[^1], onComplete);
        else
            HidePopup(covered, _ => CheckPopupStackForLoad(stack, onComplete));
    }
}

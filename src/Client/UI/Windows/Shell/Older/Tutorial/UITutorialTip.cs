namespace Dizi.UI;

/// <summary>Dims the screen, optionally except for one control, and shows a text.</summary>
public static class UITutorialTip
{
    static SceneObject? tip;
    static (SceneObject Control, SceneObject? Parent, int Index)? lifted;

    public static SceneObject Show(Canvas parentCanvas, string content, SceneObject? highlightGo = null)
    {
        Close();
        tip = tip.Alive ?? ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5Dizi("Tutorial/TutorTip"))!;
        tip.SetParent(parentCanvas.SceneObject, keepPlace: false);
        tip.SiblingIndex = int.MaxValue;
        tip.Active = true;
        tip.Get<Text>("Tip/Text").Value = content;
        if (highlightGo == null) return tip;

        lifted = (highlightGo, highlightGo.Parent, highlightGo.SiblingIndex);
        highlightGo.SetParent(tip);
        return tip;
    }

    /// <summary>Closes the tip, and moves the control back to its original parent.</summary>
    public static void Close()
    {
        if (lifted is var (control, parent, index) && control != null && parent != null)
        {
            control.SetParent(parent);
            control.SiblingIndex = index;
        }

        lifted = null;
        tip.Alive?.Active = false;
    }
}

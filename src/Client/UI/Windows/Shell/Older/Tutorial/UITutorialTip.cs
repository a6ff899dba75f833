namespace Dizi.UI;

/// <summary>Dims a screen, except for one control, and says something about it.</summary>
public static class UITutorialTip
{
    static SceneObject? _Tip;
    static (SceneObject Control, SceneObject? Parent, int Index)? lifted;

    public static SceneObject Show(Canvas parentCanvas, string content, SceneObject? highlightGo = null)
    {
        Close();
        _Tip = _Tip.Alive ?? ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5Dizi("Tutorial/TutorTip"))!;
        _Tip.SetParent(parentCanvas.SceneObject, keepPlace: false);
        (_Tip.SiblingIndex, _Tip.Active) = (int.MaxValue, true);
        _Tip.Get<Text>("Tip/Text").Value = content;
        if (highlightGo == null) return _Tip;

        lifted = (highlightGo, highlightGo.Parent, highlightGo.SiblingIndex);
        highlightGo.SetParent(_Tip);
        return _Tip;
    }

    /// <summary>Puts the control back where it was.</summary>
    public static void Close()
    {
        if (lifted is var (control, parent, index) && control != null && parent != null)
        {
            control.SetParent(parent);
            control.SiblingIndex = index;
        }

        lifted = null;
        _Tip.Alive?.Active = false;
    }
}

namespace UI;

/// <summary>A value before and after an upgrade.</summary>
public class UpgradeTextWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("LeftText", mandatory: false)] Text? left;
    [PopupField("RightText", mandatory: false)] Text? right;

    public void SetData(string leftTitle, string rightTitle)
    {
        left.Alive?.Value = leftTitle;
        right.Alive?.Value = rightTitle;
    }
}

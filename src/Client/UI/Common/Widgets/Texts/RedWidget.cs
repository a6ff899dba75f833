namespace UI;

/// <summary>A red dot, plain or with a number.</summary>
public class RedWidget(SceneObject? root) : UIWidgetBase(root)
{
    /// <summary>The dot that has room for a number.</summary>
    [PopupField("BG", mandatory: false)] SceneObject? redImg;
    [PopupField("BG/Text", mandatory: false)] Text? redText;

    /// <summary>The plain dot.</summary>
    Image? redImg2;

    public void SetData(int redCount, bool showCount = true)
    {
        SetRootVisible(redCount > 0);
        if (redCount < 1) return;

        redText.Alive?.Value = showCount ? $"{redCount}" : "";
        redImg.Alive?.Active = showCount;
        redImg2.Alive?.SceneObject.Active = !showCount;
    }

    public void SetData(bool showRedPoint) => SetData(showRedPoint ? 1 : 0, showCount: false);

    protected override void OnInit() => redImg2 = FindFirst<Image>("BG1", "Red");
}

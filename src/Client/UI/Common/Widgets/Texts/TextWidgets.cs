namespace UI;

/// <summary>One label.</summary>
public class TextWidget(SceneObject? root) : UIWidgetBase(root)
{
    protected Text? desc;

    public virtual void SetData(string str) => SetDesc(str);

    public void SetDesc(string descStr) => desc.Alive?.Value = descStr;

    protected override void OnInit() => desc = FirstOf<Text>("Text", "Title");
}

/// <summary>A value and what it gains.</summary>
public class PowerTextWidget(SceneObject? root) : UIWidgetBase(root)
{
    Text? text1, text2;

    public void SetData(string title1, string title2)
    {
        text1.Alive?.Value = title1;
        text2.Alive?.Value = title2;
    }

    protected override void OnInit()
    {
        text1 = FirstOf<Text>("Text", "Text1");
        text2 = FirstOf<Text>("Text/Add", "Text2");
    }
}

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

    protected override void OnInit() => redImg2 = FirstOf<Image>("BG1", "Red");
}

/// <summary>A progress bar with a text on it, which turns gold when it is full.</summary>
public class SliderBarWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("", mandatory: false)] protected Slider? slider;
    [PopupField("Text", mandatory: false)] protected Text? title;

    protected Image? fill;

    public void SetData(float value, string title, bool isFull = false)
    {
        SetData(value);
        SetTitle(title);
        SetFillImgr(isFull);
    }

    public void SetData(float value) => slider.Alive?.Value = value;

    public void SetTitle(string titleStr) => title.Alive?.Value = titleStr;

    public void SetFillImgr(bool isFull) => UIHelper.SetImage(fill, isFull ? UIHelper.FullBarKey : UIHelper.BarKey, "Common");

    protected override void OnInit() => fill = FirstOf<Image>("fill/fill_rect", "fill");
}

namespace UI;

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

    protected override void OnInit() => fill = FindFirst<Image>("fill/fill_rect", "fill");
}

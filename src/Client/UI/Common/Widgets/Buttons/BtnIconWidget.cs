namespace UI;

/// <summary>A button with a caption and a picture.</summary>
public class BtnIconWidget(SceneObject? root) : BaseBtnWidget(root)
{
    protected Image? icon;
    protected Text? desc;

    public void SetData(string str, bool showIcon)
    {
        SetData(str);
        icon.Alive?.Enabled = showIcon;
    }

    /// <summary>If the key is -1, the picture stays the same.</summary>
    public void SetData(string str, int displayKey = -1, string forder = "Common", bool useNaticeSize = false)
    {
        BtnDescWidget.SetCaption(desc, str);
        if (displayKey != -1) UIHelper.SetImage(icon, displayKey, forder, useNaticeSize);
    }

    public void ShowShortage(Func<bool> lacking) => ShortageColor.Show(desc, lacking);

    /// <summary>Makes a picture with its own listener click the button too.</summary>
    public void SetImgClick()
    {
        clickListen = GetComponent<EventTriggerListener>("Img");
        clickListen.Alive?.onClick = OnClickBtn;
    }

    protected override void OnInit()
    {
        icon = FindFirst<Image>("Img", "Icon", "Text/Icon");
        desc = FindFirst<Text>("Text", "UniformText/txt1");
    }
}

namespace UI;

public sealed class IconTextData
{
    public string desc = "", iconDisplaykey = "", folder = "";
}

/// <summary>A label with a picture at "Icon".</summary>
public class IconTextWidget(SceneObject? root) : TextWidget(root)
{
    [PopupField("Icon", mandatory: false)] protected Image? icon;

    public void SetData(IconTextData? data)
    {
        if (data != null) SetData(data.desc, data.iconDisplaykey, data.folder);
    }

    public void SetData(string desc, int key, string folder = "Common") => SetData(desc, $"{key}", folder);

    public void SetData(string desc, string key, string folder = "Common")
    {
        SetDesc(desc);
        SetIcon(key, folder);
    }

    public void SetIcon(int key, string folder = "Common") => SetIcon($"{key}", folder);

    public void SetIcon(string key, string folder = "Common") => UIHelper.SetImage(icon, key, folder);

    protected override void OnInit() => desc = FirstOf<Text>("Text", "Title", "Icon/Text");
}

/// <summary>A label with a picture at "Img".</summary>
public class IconDescWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Text", mandatory: false)] protected Text? desc;

    protected Image? icon;

    public void SetData(int iconDisplayerKey, string str, string folder = "Common", bool useNaticeSize = false)
    {
        UIHelper.SetImage(icon, iconDisplayerKey, folder, useNaticeSize);
        desc.Alive?.Value = str;
    }

    /// <summary>Shows the text in red while there is less than is needed.</summary>
    public void SetDescColor(long now, long max) => LackColor.Show(desc, now < max);

    public SceneObject? GetIcon() => icon.Alive?.SceneObject;

    protected override void OnInit() => icon = GetComponent<Image>("Img");
}

/// <summary>A label with a picture at "Img", or at an "Icon" below the label.</summary>
public class FlagTextWidget(SceneObject? root) : IconDescWidget(root)
{
    protected override void OnInit() => icon = FirstOf<Image>("Img", "Text/Icon");
}

/// <summary>The nodes of a plain item cell, for subclasses to fill.</summary>
public class ItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Icon", mandatory: false)] protected Image? m_icon;
    [PopupField("BG", mandatory: false)] protected Image? m_quality;
    [PopupField("Name", mandatory: false)] protected Text? m_name;
    [PopupField("Num", mandatory: false)] protected Text? m_num;

    /// <summary>Called first, for a subclass to bind its own nodes.</summary>
    protected virtual void InitUI() { }

    protected override void OnInit() => InitUI();
}

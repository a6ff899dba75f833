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

    protected override void OnInit() => desc = FindFirst<Text>("Text", "Title", "Icon/Text");
}

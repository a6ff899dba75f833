namespace UI;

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

    /// <summary>Shows the text in red if the player has less than needed.</summary>
    public void SetDescColor(long now, long max) => ShortageColor.Show(desc, now < max);

    public SceneObject? GetIcon() => icon.Alive?.SceneObject;

    protected override void OnInit() => icon = GetComponent<Image>("Img");
}

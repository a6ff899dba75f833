namespace UI;

/// <summary>A button with a caption.</summary>
public class BtnDescWidget(SceneObject? root) : BaseBtnWidget(root)
{
    protected Text? desc;

    /// <param name="link">Underlines the caption.</param>
    public void SetData(string str, bool link = false)
    {
        SetCaption(desc, str);
        if (desc.Alive?.SceneObject.Find<ShortageColor>() != null) ShortageColor.Show(desc, lacking: false);
        if (link) UIHelper.CreateLink(desc);
    }

    /// <summary>Shows the price of a pack, in red if the player can't afford it, or that the pack is sold out.</summary>
    public void SetPrice(GiftItemData pack, string? caption = null)
    {
        SetData(caption ?? pack.GetPriceStr());
        ShortageColor.Show(desc, () => pack.IsTooExpensive);
    }

    public void SetDescVisible(bool visible) => desc.Alive?.SceneObject.Active = visible;

    /// <summary>
    /// Sets a label's text. If the label belongs to a caption with a key, the key is removed, or its text would return the next time it is
    /// shown.
    /// </summary>
    internal static void SetCaption(Text? label, string text)
    {
        label.Alive?.SceneObject.Parent.Alive?.Find<UniformText>()?.Text = text;
        label.Alive?.Value = text;
    }

    protected override void OnInit() => desc = FindFirst<Text>("Text", "UniformText/txt1");
}

namespace UI;

/// <summary>A price. If it is discounted, the full price is shown crossed out.</summary>
public sealed class PricecTextWidget(SceneObject? root) : IconTextWidget(root)
{
    [PopupField("Discount/Text", mandatory: false)] Text? fullPrice;

    /// <param name="checkMoney">Whether to show the price in red if the player can't afford it.</param>
    public void SetData(VMData price, bool checkMoney, VMData? full = null)
    {
        SetDesc($"{price.Count}");
        SetIcon(price.DisplayKey);
        if (full != null) fullPrice.Alive?.Value = $"{full.Count}";
        if (checkMoney) ShortageColor.Show(desc, () => !ShopMgr.I.CheckCostEnough(price));
    }

    protected override void OnInit()
    {
        desc = FindFirst<Text>("Layout/Text", "Text");
        icon = FindFirst<Image>("Layout/Icon", "Icon");
    }
}

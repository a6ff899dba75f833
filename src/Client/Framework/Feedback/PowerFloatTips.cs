namespace UI;

/// <summary>The banner that shows the player's new power and counts up the difference.</summary>
public sealed class PowerFloatTips : Ins<PowerFloatTips>
{
    public void Init() => TipsWindow.Get<UIPowerFloatTips>();

    public void FloatPower(long oldValue, long newValue) => TipsWindow.Get<UIPowerFloatTips>().FloatTips(oldValue, newValue);
}

public sealed class UIPowerFloatTips : TipsWindow
{
    [PopupField("ValueChangeTips")] ValueChangeTips valueChangeTips;

    public override string assetPath => "Interchangeable/UIValueChangeTips";

    public override int SortingLayer => CustomSortingLayer.Dialog;

    public void FloatTips(long oldValue, long newValue) => valueChangeTips.PlayUpText(oldValue, newValue);

    // The sparks are only drawn by a camera, so this banner can't be an overlay. It uses the highest sorting layer instead.
    protected override void OnInit() { }
}

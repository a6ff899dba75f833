namespace UI;

/// <summary>A shield that is paid for with energy, in the city shield's window.</summary>
public sealed class UIEnergyShieldItem : UIWidgetBase
{
    /// <summary>In milliseconds.</summary>
    readonly int duration;

    float lastClickTime;

    [PopupField("Have/HaveText")] Text energyText;
    [PopupField("YellowBtn/Text")] Text priceText;

    public UIEnergyShieldItem(SceneObject root, int milliseconds) : base(root)
    {
        duration = milliseconds;
        root.Get<Text>("Text").Value = Shields.NameOf(duration);
        root.Child("YellowBtn").OnClick(OnClick);
    }

    public void Refresh()
    {
        var gauge = LEnergyGauge.I;
        int price = gauge.GetShieldCostGauge(duration);
        int energy = Math.Min(gauge.CurrGaugeValue, gauge.MaxGaugeValue);
        energyText.Value = LocalizationMgr.Format("Castle_Protection_Energy", energy, gauge.MaxGaugeValue);
        priceText.Value = energy < price ? UIHelper.Colored($"{price}", "bad") : $"{price}";
    }

    void OnClick()
    {
        if (UIHelper.CheckClick(ref lastClickTime))
            Shields.Activate(duration, () => LEnergyGauge.I.ActivateShield(duration), asksToProlong: true);
    }
}

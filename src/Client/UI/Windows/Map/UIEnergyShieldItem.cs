namespace UI;

/// <summary>A shield that is paid for with energy, in the city shield's window.</summary>
public sealed class UIEnergyShieldItem : UIWidgetBase
{
    /// <summary>Duration of the shield in milliseconds.</summary>
    readonly int time;

    float lastClickTime;

    [PopupField("Have/HaveText")] Text energyText;
    [PopupField("YellowBtn/Text")] Text priceText;

    public UIEnergyShieldItem(SceneObject root, int milliseconds) : base(root)
    {
        time = milliseconds;
        root.Get<Text>("Text").Value = Shields.NameOf(time);
        root.Child("YellowBtn").OnClick(OnClick);
    }

    public void Refresh()
    {
        var gauge = LEnergyGauge.I;
        int price = gauge.GetShieldCostGauge(time);
        int energy = Math.Min(gauge.CurrGaugeValue, gauge.MaxGaugeValue);
        energyText.Value = LocalizationMgr.Format("Castle_Protection_Energy", energy, gauge.MaxGaugeValue);
        priceText.Value = energy < price ? UIHelper.Colored($"{price}", "bad") : $"{price}";
    }

    void OnClick()
    {
        if (UIHelper.CheckClick(ref lastClickTime))
            Shields.Activate(time, () => LEnergyGauge.I.ActivateShield(time), asksToProlong: true);
    }
}

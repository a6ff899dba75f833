namespace UI;

/// <summary>Lets the player link their account to a sign-in channel, or switch to another account.</summary>
[Popup("Player/UIBinded")]
public sealed class UIBinded : HistoricPopup
{
    const string Tip = "Root/BindTipPanel/";

    [PopupField(Tip + "BtnGreen")] BtnDescWidget btnDescWidgetBinded;
    [PopupField(Tip + "BtnGold")] BtnDescWidget btnDescWidgetSwitch;

    public override bool PopBackEnabled => true;

    public override bool DisposeOnClose => true;

    protected override void OnShown()
    {
        btnDescWidgetBinded.SetBtnClickCallBack(() => Choose(isBinded: true));
        btnDescWidgetSwitch.SetBtnClickCallBack(() => Choose(isBinded: false));
    }

    static void Choose(bool isBinded)
    {
        SetMgr.I.isBinded = isBinded;
        PopupManager.I.ShowPanel<UISwitchAccount>();
    }
}

namespace UI;

/// <summary>Tells the player that they can't afford something.</summary>
[Popup(MessageBoxView.Template)]
public sealed class UIGoldLack : HistoricPopup
{
    [PopupField(MessageBoxView.Board)] MessageBoxView view;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override void OnLoad()
    {
        view.Show(LocalizationMgr.Get("MENU_cd_not_enough_title"), LocalizationMgr.Get("MENU_cd_not_enough_desc"));
        view.AddButton(view.Gold, LocalizationMgr.Get("MENU_buy_cap"), FloatTips.FloatNotOpenYet);
    }
}

namespace UI;

public sealed class UIAllianceMobilizePopData : PopupData
{
    public string title = "", desc1 = "", desc2 = "";

    /// <summary>The line under the button.</summary>
    public string desc3 = "";

    public List<ToggleItemData> toggleData = [];

    /// <summary>Price for each task that isn't kept.</summary>
    public VMData? cost;

    public Action? clickTipCallBack;

    /// <summary>Called with the ticked and unticked qualities once the player has agreed to pay.</summary>
    public Action<List<ToggleItemData>>? clickCostCallBack;
}

/// <summary>
/// Asks which qualities of tasks to keep, and charges for each task of the others. Changes the ticks in the caller's list.
/// </summary>
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceActionTip")]
public sealed class UIAllianceMobilizePop : BasePopup
{
    [PopupField("Root/TopBar/Title/TitleText")] Text title;
    [PopupField("Root/Title1")] Text desc1;
    [PopupField("Root/Title2")] Text desc2;
    [PopupField("Root/Title3")] Text countText;
    [PopupField("Root/ButtomText")] Text desc3;
    [PopupField("Root/Content")] ToggleWidget toggles;
    [PopupField("Root/Button")] BtnCostWidget costBtn;

    public override bool PopBackEnabled => true;

    UIAllianceMobilizePopData Choice => (UIAllianceMobilizePopData)Data!;

    protected override void OnStart() => sceneObject.Child("Root/TopBar/TipBtn").OnClick(() => Choice.clickTipCallBack?.Invoke());

    protected override void OnDataReady()
    {
        title.Value = Choice.title;
        desc1.Value = Choice.desc1;
        desc2.Value = Choice.desc2;
        desc3.Value = Choice.desc3;
        toggles.SetData(Choice.toggleData);
        RefreshCost();
    }

    [PopupEvent(TEventType.QuestRandomSelect)]
    void RefreshCost()
    {
        int count = Choice.toggleData.Where(toggle => !toggle.isSelect).Sum(toggle => toggle.count);
        countText.Value = LocalizationMgr.Format("Alliance_Challenge_Refresh_Text3", count);
        if (Choice.cost is not { Cfg: { } currency, Count: var unit }) return;

        long price = count * unit;
        costBtn.SetBtnClickCallBack(() => OnClickBuy(price), unless: () => count == 0 ? "Alliance_Challenge_Select_Quests" : null);
        costBtn.SetData(new VMData(currency.Id, price));
    }

    void OnClickBuy(long price) => UIHelper.OpenConfirmPop(
        Buy, title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"),
        content: LocalizationMgr.Format("Buying_Confirm_Tips_Content", price), openComfirmBtn: true);

    void Buy()
    {
        // The window may have been closed while the question was open.
        if (Data is not UIAllianceMobilizePopData choice) return;

        Close();
        choice.clickCostCallBack?.Invoke(choice.toggleData);
    }
}

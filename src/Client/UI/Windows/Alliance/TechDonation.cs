namespace UI;

/// <summary>Donation progress, with two buttons to donate: for diamonds, or for gold and one of the player's donation points.</summary>
public sealed class TechDonation(SceneObject root) : TechPage(root)
{
    [PopupField("Slider")] SliderBarWidget bar;
    [PopupField("Reward/Title")] Text rewardTitle;
    [PopupField("Reward/Contribute/Text")] Text contributeText;
    [PopupField("Reward/Stone/Text")] Text stoneText;
    [PopupField("RightTime/Text")] Text fullPoints;
    [PopupField("RightTime/Text1")] Text points;
    [PopupField("RightTime/Text2")] Text timeUntilFull;
    [PopupField("ButtonLeft")] BtnCostWidget diamondBtn;
    [PopupField("ButtonRight")] BtnCostWidget coinBtn;

    static bool HasPoints
    {
        get
        {
            PlayerAssetsMgr.I.GetAllianceTechShowAction(out long available, out _);
            return available > 0;
        }
    }

    bool CanDonate =>
        Window.IsShow && rootObj.Active && HasPoints && PlayerAssetsMgr.I.HaveAssets(Tech.techCfg.UpgradeCost01) == "";

    public override void Refresh()
    {
        var row = Tech.techCfg;
        bar.SetData(Tech.GetExpPercent(), $"{Tech.curExp}/{row.NeedExp}");
        rewardTitle.Value = LocalizationMgr.Get("Union_Tech_Reward_Title");
        contributeText.Value = $"{row.GetContribution}";
        stoneText.Value = $"{row.GetExp}";

        coinBtn.SetBtnClickCallBack(Donate, unless: () => HasPoints ? null : "Union_Tech_Donate_Toast");
        coinBtn.SetData(new VMData(row.UpgradeCost01[0].Id, row.UpgradeCost01[0].Val));
        diamondBtn.SetBtnClickCallBack(DonateDiamonds);
        diamondBtn.SetData(new VMData(row.UpgradeCost02[0].Id, row.UpgradeCost02[0].Val));

        ShowTime();
    }

    /// <summary>Shows the donation points, which regenerate one at a time.</summary>
    public override void ShowTime()
    {
        PlayerAssetsMgr.I.GetAllianceTechShowAction(out long available, out long maxPoints);
        string amount = LocalizationMgr.Format("Shop_Text_a1", $"{available}/{maxPoints}");
        bool isFull = available >= maxPoints;
        fullPoints.SceneObject.Active = isFull;
        fullPoints.Value = amount;

        points.SceneObject.Active = !isFull;
        points.Value = amount;
        timeUntilFull.SceneObject.Active = !isFull;
        timeUntilFull.Value =
            LocalizationMgr.Format("Union_Tech_Donate_Times", UIHelper.GetFormatTime(PlayerAssetsMgr.I.RestoreTechActionTotalTime));
    }

    protected override void OnLoad()
    {
        Explain("Reward/Contribute/Icon", "Alliance_Tech_desc_01");
        Explain("Reward/Stone/Icon", "Alliance_Tech_desc_02");
        coinBtn.SetClickOffsetTime(0);
        diamondBtn.SetClickOffsetTime(0);
        coinBtn.rootObj.OnHold(_ => coinBtn.Press(), until: () => !CanDonate);
    }

    void Explain(string icon, string key)
    {
        var node = rootObj.Child(icon);
        node.OnClick(() => UIBubbleTipsMgr.I.ShowTip("", LocalizationMgr.Get(key), 0, node.Transform));
    }

    void Donate() => AllianceTechMgr.I.ReqAllianceTechDonate(Tech.groupId, DonateTypeCoin);

    void DonateDiamonds() => UIHelper.OpenConfirmPop(
        () => AllianceTechMgr.I.ReqAllianceTechDonate(Tech.groupId, DonateTypeDiamond),
        title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"),
        content: LocalizationMgr.Format("Buying_Confirm_Tips_Content", Tech.techCfg.UpgradeCost02[0].Val),
        openComfirmBtn: true);
}

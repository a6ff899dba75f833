namespace UI;

/// <summary>Gifts that the king can give to players, and how many of each are left.</summary>
[Beside(typeof(UIThroneWarKingManage))]
[Popup("KingWar/UIThroneAllianceGift")]
public sealed class UIThroneWarGiftList : BasePopup
{
    readonly Dictionary<int, UIThroneWarGiftInfo> giftInfoDic = [];

    [PopupText("Root/Title/TitleText", "KingWar_Reward_Mail_Title")] Text title;
    [PopupField("Root/Title/Tip")] SceneObject tipButton;
    [PopupField("Root/Title/Record")] SceneObject recordButton;
    [PopupField("Root/ScrollView/View/Content")] SceneObject content;
    [PopupField("Root/Model/Item")] SceneObject template;

    protected override void OnStart()
    {
        tipButton.OnClick(() => UIActivityRules.Explain("KingWar_Reward_Mail_Title", "KingWar_Reward_Tips"));
        recordButton.OnClick(() => PopupManager.I.ShowDialog<UIThroneWarGiftRecordList>());
        foreach (var gift in CH<CKingWarRreward>.RawList())
        {
            var row = template.Clone(content);
            row.Active = true;
            giftInfoDic[gift.Id] = new(row, gift);
        }
    }

    protected override void OnOpenStart()
    {
        LThroneWar.I.ReqKingWarGiftCount();
        foreach (var row in giftInfoDic.Values) row.Turn(showsRewards: false);
        ShowCounts();
    }

    [PopupEvent(TEventType.ThroneWarLeftGiftCountUpdate)]
    [PopupEvent(TEventType.ThroneWarDistributeGiftUpdate)]
    void ShowCounts()
    {
        foreach (var (id, row) in giftInfoDic) row.Show(ThroneWarGameData.I.GetThroneWarGiftCount(id));
    }
}

/// <summary>A type of gift. The magnifier button flips the card to show the contents.</summary>
public sealed class UIThroneWarGiftInfo(SceneObject root, CKingWarRreward gift) : UIWidgetBase(root)
{
    [PopupField("Title")] Text title;
    [PopupField("BG1")] RawImage background;
    [PopupField("Chest")] SceneObject chest;
    [PopupField("Chest/Desc")] Text countText;
    [PopupField("Chest/Icon")] RawImage icon;
    [PopupField("DescScroll")] ScrollViewPro rewards;
    [PopupField("Tip")] SceneObject detailButton;
    [PopupField("Button")] SceneObject sendButton;
    [PopupText("Button/Text", "MAIL_send")] Text sendText;

    bool isShowDetailInfo;
    int count;

    string? ReasonNotToSend =>
        count < 1 ? "ERRCODE_kingwargiftempty"
        : IsKing ? null
        : "ERRCODE_kingwarpermissiondenied";

    static bool IsKing => ThroneWarGameData.I.ThroneWarCityInfo is { IsThroneWarKing: true };

    public void Show(int left)
    {
        count = left;
        countText.Value = $"{count}/{gift.RewardNum}";
    }

    public void Turn(bool showsRewards)
    {
        isShowDetailInfo = showsRewards;
        chest.Active = !showsRewards;
        rewards.SceneObject.Active = showsRewards;
        if (showsRewards) rewards.refresh_list();
        sendButton.Active = IsKing && !showsRewards;
    }

    protected override void OnInit()
    {
        List<TypIDVal> rewardList = CH<CReward>.I(gift.RewardID)?.Rewards() ?? [];
        rewards.SetRows(rewardList, (cell, reward) => new ItemNewWidget(cell).SetData(reward));

        title.Value = LocalizationMgr.Get(gift.Name);
        UIHelper.SetRawImage(icon, gift.Icon, "KingWar");
        UIHelper.SetRawImage(background, gift.BackImg, "KingWar");
        detailButton.OnClick(() => Turn(!isShowDetailInfo));
        sendButton.OnClick(Send, unless: () => Reason.WhilePending<KingWarDistributeGiftAck>() ?? ReasonNotToSend);
    }

    void Send() => PopupManager.I.ShowPanel<UIThroneWarSelectRole>(new UIThroneWarSelectRoleData
    {
        selectRoleType = UIThroneWarSelectRoleData.SelectRoleTypeEnum.GIFT,
        typeId = gift.Id,
        maxCount = count,
    });
}

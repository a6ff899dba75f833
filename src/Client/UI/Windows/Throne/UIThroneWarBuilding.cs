using Occupation = UI.BuildingOccupyStateEnum;

namespace UI;

/// <summary>The throne: who holds it, who is king, and what the phase of the war allows.</summary>
[Popup("KingWar/UIKingWar")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIThroneWarBuilding : BasePopup
{
    const string Sheet = "Root/BG/", Alliance = Sheet + "Content/Alliance/", King = Sheet + "Content/Player/", Buttons = Sheet + "Button/";

    [PopupField(Sheet + "Top/InfoBtn")] SceneObject infoButton;
    [PopupField(Sheet + "Content/Icon/Img")] Image picture;
    [PopupField(Sheet + "Content/Icon/Buttom")] SceneObject powerBlock;
    [PopupField(Sheet + "Content/Icon/Buttom/Attack/Num")] Text power;
    [PopupField(Alliance + "Name")] Text allianceName;
    [PopupField(Alliance + "AllianceIconLine")] SceneObject noAlliance;
    [PopupField(Alliance + "IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(King + "Name")] Text kingName;
    [PopupField(King + "Head_q5")] SceneObject kingHead;
    [PopupField(Sheet + "Time/OnlyTime")] SceneObject held;
    [PopupField(Sheet + "Time/OnlyTime/Text")] Text heldText;
    [PopupField(Sheet + "Time/MemberTime")] SceneObject garrison;
    [PopupField(Sheet + "Time/MemberTime/Time/Text")] Text garrisonTitle;
    [PopupField(Sheet + "Time/MemberTime/Member/Text")] Text garrisonCount;
    [PopupField(Buttons + "RankBtn")] SceneObject rankButton;
    [PopupField(Buttons + "AttackBtn")] SceneObject attackButton;
    [PopupField(Buttons + "AssistanceBtn")] SceneObject helpButton;
    [PopupField(Buttons + "ManageBtn")] SceneObject manageButton;

    ThroneCityInfo? throneCityInfo;

    public override bool PopBackEnabled => true;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    protected override void OnStart()
    {
        kingHead.OnClick(ShowKing);
        infoButton.OnClick(() => UIActivityRules.Explain("KingWar_Activity_Building_Name", "KingWar_Activity_Tips"));
        rankButton.OnClick(() => PopupManager.I.ShowDialog<UIActivityThroneWarRank>());

        // It closes whether the player may fight there or not.
        attackButton.OnClick(Attack, unless: () =>
            throneCityInfo is { } throne && LThroneWar.ReasonAgainst(throne) is { } words ? new Reason(words, () => Close()) : null);
        helpButton.OnClick(() => PopupManager.I.ShowPanel<UIThroneWarTroopList>(throneCityInfo));
        manageButton.OnClick(() => PopupManager.I.ShowPanel<UIThroneWarKingManage>());
    }

    protected override void OnOpenStart()
    {
        throneCityInfo = Data as ThroneCityInfo;
        if (throneCityInfo != null) Show(throneCityInfo);
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (throneCityInfo is not { entityID: > 0 and var id } || entity.ID != id || entity.ThroneCity is not { } throne)
            return;

        throneCityInfo = throne;
        Show(throne);
    }

    void Show(ThroneCityInfo throne)
    {
        if (throne.BuildingCfg is { DisplayKey: not 0 } row)
            UIHelper.SetImage(picture, row.DisplayKey, "ThroneWar");

        bool isTaken = throne.IsHaveAllianceOccupy || throne.IsHaveAllianceOccupying;
        powerBlock.Active = isTaken;
        power.Value = UIStringUtils.ExchangeValue(throne.power);
        flag.Active = isTaken;
        noAlliance.Active = !isTaken;
        if (isTaken) UIHelper.SetAllianceFlag(flag, throne.currOccupy?.flag ?? 0);
        allianceName.Value = isTaken
            ? LThroneWar.NameOf(throne.currOccupy?.name, throne.currOccupy?.nickName)
            : LocalizationMgr.Get("Player_infos_file_null");

        kingHead.Active = throne.IsHaveKing;
        kingName.Value = LThroneWar.KingOf(throne);
        if (throne.IsHaveKing) new PlayerIconWidget(kingHead).InitData(throne.king.head);

        ShowFight(throne);
        ShowButtons(throne);
    }

    void ShowFight(ThroneCityInfo throne)
    {
        bool isFoughtFor = throne.BuildingOccupyState is Occupation.Battle or Occupation.SelfOccupy or Occupation.OtherOccupy;
        garrison.Active = isFoughtFor && throne.IsDefendedByUs;
        held.Active = isFoughtFor && !throne.IsDefendedByUs;
        heldText.Value = LocalizationMgr.Get("KingWar_Occupy_Desc");
        garrisonTitle.Value = LocalizationMgr.Get("Union_War_Para5");
        garrisonCount.Value = $"{throne.troops.Count}/{throne.BuildingCfg?.NumberLimit ?? 0}";
    }

    void ShowButtons(ThroneCityInfo throne)
    {
        bool isBattle = throne.actStatus == ThroneActStatusBattle;
        manageButton.Active = !isBattle;
        rankButton.Active = isBattle;
        helpButton.Active = isBattle && throne.IsDefendedByUs;
        attackButton.Active = isBattle && !throne.IsDefendedByUs;
    }

    void ShowKing()
    {
        if (throneCityInfo is { IsHaveKing: true } throne) UIOtherPlayerData.Open(throne.king.ID);
    }

    /// <summary>Whoever may not fight for it has read why.</summary>
    void Attack()
    {
        var throne = throneCityInfo;
        Close();
        if (throne != null && LThroneWar.I.IsCanAttack(throne))
            MarchOrders.Give(new MarchArgs { targetId = throne.entityID, act = throne.BuildingMarchAct });
    }
}

/// <summary>The gifts that the king gives to players, and how many of each are left.</summary>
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
        ShowCounts();
    }

    [PopupEvent(TEventType.ThroneWarLeftGiftCountUpdate)]
    [PopupEvent(TEventType.ThroneWarDistributeGiftUpdate)]
    void ShowCounts()
    {
        foreach (var (id, row) in giftInfoDic) row.Show(ThroneWarGameData.I.GetThroneWarGiftCount(id));
    }
}

/// <summary>A kind of gift. The lens turns its card over to what is in it.</summary>
public sealed class UIThroneWarGiftInfo : UIWidgetBase
{
    readonly CKingWarRreward gift;

    [PopupField("Title")] Text title;
    [PopupField("BG1")] RawImage background;
    [PopupField("Chest")] SceneObject chest;
    [PopupField("Chest/Desc")] Text countText;
    [PopupField("Chest/Icon")] RawImage icon;
    [PopupField("DescScroll")] ScrollViewPro rewards;
    [PopupField("Tip")] SceneObject lens;
    [PopupField("Button")] SceneObject sendButton;
    [PopupText("Button/Text", "MAIL_send")] Text sendText;

    bool isShowDetailInfo;
    int count;

    public UIThroneWarGiftInfo(SceneObject root, CKingWarRreward gift) : base(root)
    {
        this.gift = gift;
        List<TypIDVal> rewardList = CH<CReward>.I(gift.RewardID)?.Rewards() ?? [];
        rewards!.SetRows(rewardList, (cell, reward) => new ItemNewWidget(cell).SetData(reward));

        title!.Value = LocalizationMgr.Get(gift.Name);
        UIHelper.SetRawImage(icon, gift.Icon, "KingWar");
        UIHelper.SetRawImage(background, gift.BackImg, "KingWar");
        lens!.OnClick(() => Turn(!isShowDetailInfo));
        sendButton.OnClick(Send, unless: () =>
            count < 1 ? "ERRCODE_kingwargiftempty"
            : IsKing ? null
            : "ERRCODE_kingwarpermissiondenied");
    }

    static bool IsKing => ThroneWarGameData.I.ThroneWarCityInfo is { IsThroneWarKing: true };

    public void Show(int count)
    {
        this.count = count;
        countText.Value = $"{count}/{gift.RewardNum}";
        Turn(showsRewards: false);
    }

    void Turn(bool showsRewards)
    {
        isShowDetailInfo = showsRewards;
        chest.Active = !showsRewards;
        rewards.SceneObject.Active = showsRewards;
        if (showsRewards) rewards.refresh_list();
        sendButton.Active = IsKing && !showsRewards;
    }

    void Send() => PopupManager.I.ShowPanel<UIThroneWarSelectRole>(new UIThroneWarSelectRoleData
    {
        selectRoleType = UIThroneWarSelectRoleData.SelectRoleTypeEnum.GIFT,
        typeId = gift.Id,
        maxCount = count,
    });
}

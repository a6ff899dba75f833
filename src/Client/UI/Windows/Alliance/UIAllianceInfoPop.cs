using G4;

namespace UI;

/// <summary>Which set of buttons the window shows at the bottom. None and Invite aren't used.</summary>
public enum UIAllianceInfoPopEnum { None, Alliance, Invite, View }

public sealed class UIAllianceInfoPopData : PopupData
{
    public UnionInfo? UnionInfoData;
    public UIAllianceInfoPopEnum state;

    /// <summary>The window that opened this one.</summary>
    public HistoricPopup? src;

    /// <summary>Called when the window closes. Never set.</summary>
    public Action? callBack;
}

/// <summary>Details of an alliance, which the player can join from here.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIAllianceList_q5), typeof(UIAllianceListPop_q5), typeof(UIRanking))]
[Popup("Alliance/AllianceInformation_q5_New")]
public sealed class UIAllianceInfoPop : HistoricPopup
{
    const float ReadingPause = 1;
    const float ScrollSpeed = 100;

    [PopupField("Root/Top/" + LAllianceMgr.IconAllianceSymbol)] SceneObject flag;
    [PopupField("Root/Top/AllianceName/Text")] Text allianceName;
    [PopupField("Root/Top/AllianceName/Text")] AutoScroll nameScroll;
    [PopupField("Root/Top/Power")] Text power;
    [PopupField("Root/Top/Member")] Text members;
    [PopupField("Root/Top/Level")] Text castleNeeded;
    [PopupField("Root/Top/ApplyCondition")] Text joinRule;
    [PopupField("Root/Top/Head/Head_q5")] PlayerIconWidget leaderHead;
    [PopupField("Root/Top/Head/OwnerTitle")] Text leaderLine;
    [PopupField("Root/Input/Num/InputTxtScroll/Viewport/Content/ShowTxt")] Text manifesto;
    [PopupField("Root/Input/Num/InputTxtScroll/Viewport/Content/ShowTxt")] TextTranslate translation;
    [PopupField("Root/Message2")] SceneObject joinButtons;
    [PopupField("Root/Btn/Btn1")] BtnDescWidget boardButton;
    [PopupField("Root/Btn/Btn2")] BtnDescWidget joinButton;

    public override bool PopBackEnabled => true;

    UIAllianceInfoPopData Request => (UIAllianceInfoPopData)Data!;

    UnionInfo Alliance => Request.UnionInfoData!;

    /// <summary>The reason why the player can't join; null if they can. Invited players may join at any castle level.</summary>
    string? ReasonNotToJoin
    {
        get
        {
            if (MenuOepnUtils.GetLockReason("UnlockUnionBtn") is { } reason) return reason;
            if (LPlayer.I.GetMainCityLevel() < Alliance.limitLv && !IsInvited) return "Union_Level_Limit_Toast";
            if (LPlayer.I.IsPlayerInUnion()) return "Union_Already_Have_Tip";

            return Alliance.num >= Alliance.maxNum ? "ERRCODE_unionmemberreachedmaxnum" : null;
        }
    }

    bool IsInvited => LAllianceBeInvitedRecord.I.Invitations.Exists(invitation => invitation.ID == Alliance.ID);

    string LeaderName => Alliance.leaderHead?.name ?? Alliance.leaderName;

    /// <summary>Loads and shows an alliance by its id, unless the player has left the current window before it arrives.</summary>
    public static void Open(long allianceId, HistoricPopup? opener = null)
    {
        var isStillThere = MainTabs.Watch(PopupManager.I.Top);
        Ask(allianceId, alliance =>
        {
            if (!isStillThere()) return;

            PopupManager.I.ShowPanel<UIAllianceInfoPop>(new UIAllianceInfoPopData
            {
                UnionInfoData = alliance.ToUnionInfo(),
                state = UIAllianceInfoPopEnum.View,
                src = opener,
            });
        });
    }

    /// <summary>Requests an alliance's details. A new request replaces the previous one.</summary>
    static void Ask(long allianceId, Action<AllianceInfo> callback)
    {
        object asker = typeof(UIAllianceInfoPop);
        EventMgr.RegisterEvent(TEventType.AllianceInfoDetail, (AllianceInfo alliance) =>
        {
            if (alliance.Id != allianceId) return;

            EventMgr.UnregisterEvent(asker);
            callback(alliance);
        }, asker);
        LAllianceMgr.I.UnionReq(allianceId);
    }

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Message2/Btn1").OnClick(Join, unless: () => ReasonNotToJoin);
        sceneObject.Child("Root/Message2/Btn2").OnClick(ShowBoard);
        sceneObject.Child("Root/Top/Icon").OnClick(RequestMembers);
        sceneObject.Child("Root/Top/BtnMail").OnClick(WriteToLeader);
        sceneObject.Child("Root/TitlPanel/translate").OnClick(() => translation.Translate());
        boardButton.SetBtnClickCallBack(ShowBoard);
        joinButton.SetBtnClickCallBack(Join, unless: () => ReasonNotToJoin);
    }

    protected override void OnShown()
    {
        ShowAlliance();
        ShowLeader();
        manifesto.Value = Alliance.manifesto == ""
            ? LocalizationMgr.Get("Alliance_Notice_No_Content")
            : UIHelper.PlainName(Alliance.manifesto);

        joinButtons.Active = Request.state == UIAllianceInfoPopEnum.Alliance;
        boardButton.rootObj.Active = Request.state == UIAllianceInfoPopEnum.View;
        joinButton.rootObj.Active = Request.state == UIAllianceInfoPopEnum.View;

        ScrollLongName();
    }

    protected override void OnHidden() => Request.callBack?.Invoke();

    void ShowAlliance()
    {
        UIHelper.SetAllianceFlag(flag, Alliance.flag);
        allianceName.Value = LAllianceMgr.FullName(Alliance);
        power.Value = $"{LocalizationMgr.Get("SOCIAL_alliance_power")} : {UIStringUtils.ExchangeCostValue(Alliance.power)}";
        members.Value = LocalizationMgr.Format("UNION_member_num", Alliance.num, Alliance.maxNum);
        castleNeeded.Value = $"{LocalizationMgr.Get("Union_Level_Limit_Title")} : {Alliance.limitLv}";
        joinRule.Value = LAllianceMgr.JoinRule(Alliance.needApply);
    }

    void ShowLeader()
    {
        string name = LeaderName == "" ? $"Player{Alliance.leaderID}" : LeaderName;
        leaderHead.InitData(Alliance.leaderHead);
        leaderLine.Value = LocalizationMgr.Format("UNION_leader", UIHelper.PlainName(name));
    }

    /// <summary>Scrolls a name that is too long, after a pause for reading its beginning.</summary>
    void ScrollLongName()
    {
        nameScroll.Reset();
        nameScroll.speed = 0;
        Every(ReadingPause, SetSpeed);

        void SetSpeed()
        {
            bool isTooLong = allianceName.PreferredWidth > nameScroll.viewport!.Size.X;
            nameScroll.speed = isTooLong ? ScrollSpeed : 0;
        }
    }

    void Join()
    {
        // If the window was opened from a ranking, the player stays there.
        bool showsHome = Request.src is not UIRanking;
        if (LAllianceMgr.I.JoinUnionReq(Alliance.ID, showsHome)) Close();
    }

    void ShowBoard() => PopupManager.I.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = Alliance.ID });

    void WriteToLeader() => UIWriteMail.WriteTo(new UIWriteMail.Receiver { id = Alliance.leaderID, name = LeaderName });

    void RequestMembers()
    {
        if (Alliance.ID == LPlayer.I.UnionID)
        {
            ShowMembers(null);
            return;
        }

        var askedIn = Context;
        Ask(Alliance.ID, alliance =>
        {
            // The player may have opened the message board in the meantime.
            if (PopupManager.I.Top == askedIn) ShowMembers(alliance);
        });
    }

    void ShowMembers(AllianceInfo? alliance)
    {
        Close();
        PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData { allianceInfo = alliance });
    }
}

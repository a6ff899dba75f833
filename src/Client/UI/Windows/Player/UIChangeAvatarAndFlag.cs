namespace UI;

public sealed class ChangeAvatarAndFlagData : PopupData
{
    public const int AvatarTab = 1, HeroTab = 2, FlagTab = 3;

    public int TabTag = AvatarTab;
}

/// <summary>Changes the player's portrait, profile hero and flag. Closes when the server has confirmed a change.</summary>
[Beside(typeof(UIPlayerMain))]
[Popup("Player/UiPlayerFlag")]
public sealed class UIChangeAvatarAndFlag : HistoricPopup
{
    [PopupField("Root/Content")] SceneObject content;
    [PopupField("Root/Content/Avatar")] ProfileHeads heads;
    [PopupField("Root/Content/Hero")] ProfileFigures figures;
    [PopupField("Root/Content/Flag")] ProfileFlags flags;
    [PopupField("Root/Content")] PictureUpload upload;
    [PopupField("Root/Content/Buttom/ID/Flag")] Image ownFlag;
    [PopupField("Root/Content/Buttom/BG1/ButtomText")] Text description;

    /// <summary>Whether this window has sent a change. Answers only close it in that case.</summary>
    bool hasSentChange;

    public override bool PopBackEnabled => true;
    public override bool DisposeOnClose => true;

    public void OnFigureSelected(UIListViewItemFigure figure) => figures.Choose(figure.HeroData!);

    internal void CloseOnAnswer() => hasSentChange = true;

    internal void Describe(string head) => description.Value = head;

    internal void ShowFlag(CNationFlag flag) => UIHelper.SetImage(ownFlag, flag.DisplayKey, "Flag");

    protected override void OnLoad()
    {
        content.Child("Buttom/OKBtn").OnClick(Confirm);
        ShowPlayer();
    }

    protected override void OnPreShown()
    {
        int open = (Data as ChangeAvatarAndFlagData)?.TabTag ?? ChangeAvatarAndFlagData.AvatarTab;
        var tab = content.Get<SkelnTab>($"tabs/tab{open}");
        content.Get<SkelnTabGroup>("tabs").mDefaultTab = tab;
        tab.On = true;
    }

    [PopupEvent(TEventType.PlayerChangeAvatar)]
    [PopupEvent(TEventType.PlayerChangeNationalFlag)]
    [PopupEvent(TEventType.PlayerChangeCustomHeadIcon)]
    [PopupEvent(TEventType.PlayerChangeHeroSkeletal)]
    void OnChanged()
    {
        if (hasSentChange)
        {
            Hide();
            return;
        }

        heads.MarkCurrent();
        flags.MarkCurrent();
    }

    void ShowPlayer()
    {
        var alliance = LAllianceMgr.I;
        var allianceFlag = content.Child("Buttom/Alliance/IconAllianceSymbol_q5");
        bool isMember = LPlayer.I.IsPlayerInUnion();
        allianceFlag.Active = isMember;
        if (isMember) UIHelper.SetAllianceFlag(allianceFlag, alliance.GetUnionFlag());
        content.Get<Text>("Buttom/Alliance/AllianceNameTitle").Value = isMember
            ? UIHelper.Tagged(alliance.GetUnionNickName(), alliance.GetUnionName(), isApart: true)
            : LocalizationMgr.Get("Player_infos_no_alliance");
        content.Get<Text>("Buttom/ID/Name").Value = LPlayer.I.PlayerName;
    }

    /// <summary>Sends all changes, or none if the selected portrait is locked.</summary>
    void Confirm()
    {
        if (heads.IsChoiceLocked)
        {
            FloatTips.FloatNotOpenYet();
            return;
        }

        bool isNewHead = heads.Send();
        bool isNewFlag = flags.Send();
        bool isNewFigure = figures.Send();
        hasSentChange = isNewHead || isNewFlag || isNewFigure;
        if (!hasSentChange) Hide();
    }
}

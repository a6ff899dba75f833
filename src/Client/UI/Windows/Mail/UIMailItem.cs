using MailItem = Logic.MailBoxCacheController.MailItem;

namespace UI;

/// <summary>A row of the mail list: a letter, or a folder that opens and shuts.</summary>
public sealed class UIMailItem : Component
{
    /// <summary>The folders.</summary>
    internal const int Gathering = 1, Monsters = 2;

    public SceneObject mArrow = null!, readed = null!, canread = null!, rewardObj = null!, playerHead = null!, chosenMark = null!,
        tick = null!;
    public Image icon = null!;
    public Text tittle = null!, mTime = null!;

    PlayerIconWidget? playerIconWidget;
    Action<int>? clickHandler;
    Action<MailData>? showHandler;
    MailItem? entry;
    int treeItemIndex;

    public void SetClickCallBack(Action<int> clickHandler, Action<MailData> showDeailHandler) =>
        (this.clickHandler, showHandler) = (clickHandler, showDeailHandler);

    public void SetItemData(int treeItemIndex, MailItem mailItem, bool expand)
    {
        this.treeItemIndex = treeItemIndex;
        entry = mailItem;
        SceneObject.OnClick(ClickMail);

        var mail = mailItem.mails[0];
        bool isFolder = mailItem.foldType > 0;
        bool isRead = mailItem.mails.TrueForAll(letter => letter.isRead);
        tittle.Value = isFolder ? FolderTitle(mailItem.foldType) : EmojiPacks.Draw(MailFormatter.TitleInList(mail));
        mTime.Value = mail.formatTime;
        UIHelper.SetImage(icon, mail.icon, "Mail", asyncMode: false);
        readed.Active = isRead;
        canread.Active = !isRead;
        rewardObj.Active = !isFolder && mail.HasGiftsWaiting;

        mArrow.Active = isFolder;
        mArrow.Transform.LocalRotation = expand ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);

        ShowWriter(isFolder || !mail.IsFromPlayer ? null : mail);
        MarkIfOpen();
    }

    /// <summary>It stands open beside the list.</summary>
    public void MarkIfOpen() =>
        chosenMark.Active = entry is { foldType: 0 } && UIMail.StandsBeside(entry.mails[0]);

    /// <summary>A tap on the portrait opens the profile instead of the letter.</summary>
    void ShowWriter(MailData? mail)
    {
        playerHead.Active = mail != null;
        if (mail == null) return;

        playerHead.OnClick(() => UIOtherPlayerData.Open(mail.from.id, overPanels: true));
        playerIconWidget ??= new(playerHead);
        playerIconWidget.InitData(mail.title.icon);
    }

    void ClickMail()
    {
        if (entry is not { } item) return;

        if (item.foldType == 0)
        {
            showHandler?.Invoke(item.mails[0]);
            return;
        }

        item.mIsExpand = !item.mIsExpand;
        clickHandler?.Invoke(treeItemIndex);
    }

    static string FolderTitle(int foldType) => foldType switch
    {
        Gathering => LocalizationMgr.Get("Mail_Folder_Name_Gather"),
        Monsters => LocalizationMgr.Get("Mail_Folder_Name_PVE"),
        _ => "",
    };
}

/// <summary>A report in an open folder, with what it brought.</summary>
public sealed class UIMailChildItem : Component
{
    public SceneObject readed = null!, canread = null!, rewardObj = null!, noRewardObj = null!, gatherBg = null!, fightBg = null!,
        BG_Win = null!, BG_Lose = null!, chosenMark = null!, tick = null!;
    public Text mLV = null!, mVictor = null!, mTime = null!;
    public UIGrid rewardGrid = null!;
    public Color Color_Win, Color_Lose;

    MailData? report;

    public void InitData(MailItem mailItem, MailData mail, Action<MailData> showDeailHandler)
    {
        report = mail;
        SceneObject.OnClick(() => showDeailHandler(mail));
        readed.Active = mail.isRead;
        canread.Active = !mail.isRead;
        mTime.Value = mail.formatTime;
        MailFormatter.FormatTitle(mail.title, out string title, out string subhead);
        mLV.Value = subhead != "" ? SkelnRichText.WithoutLinks(subhead) : title;

        bool isFight = mailItem.foldType == UIMailItem.Monsters;
        gatherBg.Active = mailItem.foldType == UIMailItem.Gathering;
        fightBg.Active = isFight;
        ShowResult(isFight, hasWon: mail.content.items.Exists(module => module.battleInfo?.win == true));
        ShowGains(mail.content.items.SelectMany(GainsOf));
        MarkIfOpen();
    }

    /// <inheritdoc cref="UIMailItem.MarkIfOpen"/>
    public void MarkIfOpen() => chosenMark.Active = report != null && UIMail.StandsBeside(report);

    void ShowResult(bool isFight, bool hasWon)
    {
        BG_Win.Active = hasWon;
        BG_Lose.Active = isFight && !hasWon;
        mVictor.SceneObject.Active = isFight;
        mVictor.Value = LocalizationMgr.Get(hasWon ? "MAIL_mail_battle_headline_succeed01" : "MAIL_mail_battle_headline_defeated01");
        mVictor.Color = hasWon ? Color_Win : Color_Lose;
    }

    void ShowGains(IEnumerable<TypIDVal> gains)
    {
        rewardGrid.Clear();
        foreach (var gain in gains)
            rewardGrid.AddItem<CommonItem>().InitData(new CommonItem.ItemData(gain), null, null);
        rewardObj.Active = rewardGrid.ItemList.Count > 0;
        noRewardObj.Active = !rewardObj.Active;
    }

    static IEnumerable<TypIDVal> GainsOf(MailModule module) =>
    [
        .. module.gather?.got ?? [],
        .. module.plunder?.AttackerRss ?? [],
        .. module.plunder?.DefenderRss ?? [],
        .. module.battleReward?.AttackerRss ?? [],
        .. module.battleReward?.DefenderRss ?? [],
        .. module.firstBloodReward?.AttackerRss ?? [],
        .. module.firstBloodReward?.DefenderRss ?? [],
    ];
}

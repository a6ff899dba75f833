using MailItem = Logic.MailBoxCacheController.MailItem;

namespace UI;

/// <summary>A row of the mail list: a letter, or a folder that can be expanded.</summary>
public sealed class UIMailItem : Component
{
    /// <summary>The kinds of folders.</summary>
    internal const int Gathering = 1, Monsters = 2;

    public SceneObject mArrow, readed, canread, rewardObj;
    public SceneObject playerHead, chosenMark, tick;
    public Image icon;
    public Text tittle, mTime;

    PlayerIconWidget? playerIconWidget;
    Action<int>? clickHandler;
    Action<MailData>? showHandler;
    MailItem? entry;
    int treeItemIndex;

    /// <param name="onFold">Called with the folder's index in the list, not counting the reports in folders.</param>
    public void SetClickCallBack(Action<int> onFold, Action<MailData> onOpen)
    {
        clickHandler = onFold;
        showHandler = onOpen;
    }

    public void SetItemData(int place, MailItem mailItem, bool expand)
    {
        treeItemIndex = place;
        entry = mailItem;
        SceneObject.OnClick(ClickMail);

        var mail = mailItem.mails[0];
        bool isFolder = mailItem.IsFolder;
        bool isRead = mailItem.mails.TrueForAll(letter => letter.isRead);
        tittle.Value = isFolder ? FolderTitle(mailItem.foldType) : EmojiPacks.Draw(MailFormatter.GetListTitle(mail));
        mTime.Value = mail.formatTime;
        UIHelper.SetImage(icon, mail.icon, "Mail", asyncMode: false);
        readed.Active = isRead;
        canread.Active = !isRead;
        rewardObj.Active = !isFolder && mail.HasUnclaimedGifts;

        mArrow.Active = isFolder;
        mArrow.Transform.LocalRotation = expand ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);

        bool hasWriter = !isFolder && mail.IsFromPlayer;
        ShowSender(hasWriter ? mail : null);
        MarkIfOpen();
    }

    /// <summary>Marks the row while its letter is open beside the list.</summary>
    public void MarkIfOpen() =>
        chosenMark.Active = entry is { IsFolder: false } && UIMail.IsOpenBesideList(entry.mails[0]);

    /// <summary>Shows the sender. Clicking the portrait opens their profile instead of the letter.</summary>
    void ShowSender(MailData? mail)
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

        if (item.IsFolder)
            clickHandler?.Invoke(treeItemIndex);
        else
            showHandler?.Invoke(item.mails[0]);
    }

    static string FolderTitle(int foldType) => foldType switch
    {
        Gathering => LocalizationMgr.Get("Mail_Folder_Name_Gather"),
        Monsters => LocalizationMgr.Get("Mail_Folder_Name_PVE"),
        _ => "",
    };
}

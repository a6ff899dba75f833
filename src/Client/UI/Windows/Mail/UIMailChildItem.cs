using MailItem = Logic.MailBoxCacheController.MailItem;

namespace UI;

/// <summary>A report in an expanded folder, with its rewards.</summary>
public sealed class UIMailChildItem : Component
{
    public SceneObject readed, canread, chosenMark, tick;
    public SceneObject rewardObj, noRewardObj, gatherBg, fightBg, BG_Win, BG_Lose;
    public Text mLV, mVictor, mTime;
    public UIGrid rewardGrid;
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
        bool hasWon = mail.content.items.Exists(module => module.battleInfo?.win == true);
        gatherBg.Active = mailItem.foldType == UIMailItem.Gathering;
        fightBg.Active = isFight;
        ShowResult(isFight, hasWon);
        ShowGains(mail.content.items.SelectMany(GainsOf));
        MarkIfOpen();
    }

    /// <inheritdoc cref="UIMailItem.MarkIfOpen"/>
    public void MarkIfOpen() => chosenMark.Active = report != null && UIMail.IsOpenBesideList(report);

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
            rewardGrid.AddItem<CommonItem>().InitData(new CommonItem.ItemData(gain));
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

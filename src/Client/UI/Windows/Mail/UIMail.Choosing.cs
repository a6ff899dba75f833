namespace UI;

// Selects several letters and deletes them together.
public sealed partial class UIMail
{
    readonly HashSet<long> chosen = [];

    [PopupField(Main + "content/grid_btn1")] SceneObject defaultButtons;
    [PopupField(Main + "content/grid_btn2")] SceneObject choosingButtons;
    [PopupField(Main + "content/grid_btn2/btn3")] SceneObject deleteChosenButton;
    [PopupField(Main + "content/Choose")] SceneObject chooseButton;

    bool IsChoosing => choosingButtons.Active;

    void BindChoosing()
    {
        chooseButton.OnClick(() => SetChoosing(!IsChoosing));
        choosingButtons.Child("btn1").OnClick(() => SetChoosing(false));
        choosingButtons.Child("btn2").OnClick(ChooseAll);
        deleteChosenButton.OnClick(DeleteChosen, unless: () => chosen.Count > 0 ? null : "Mail_nothing_to_delete");
    }

    void SetChoosing(bool isOn)
    {
        chosen.Clear();
        choosingButtons.Active = isOn;
        defaultButtons.Active = !isOn;
        list.RefreshAllShownItem();
    }

    void OnLetterClick(MailData letter)
    {
        if (!IsChoosing)
        {
            OpenMail(letter);
            return;
        }

        if (!chosen.Remove(letter.mailID)) chosen.Add(letter.mailID);
        list.RefreshAllShownItem();
    }

    /// <param name="letter">Null for a folder, which has no tick itself. Its reports do.</param>
    void ShowTick(SceneObject tick, MailData? letter)
    {
        tick.Active = IsChoosing && letter != null;
        tick.Child("Check").Active = letter != null && chosen.Contains(letter.mailID);
    }

    void ChooseAll()
    {
        foreach (var letter in boxes.SelectMany(box => box.Mails))
            if (!letter.HasUnclaimedGifts) chosen.Add(letter.mailID);

        // Expand all folders, so that everything to be deleted is visible.
        foreach (var entry in entries) entry.mIsExpand = true;
        RefreshList(toTop: false);
    }

    void DeleteChosen()
    {
        MailData[] letters = [.. boxes.SelectMany(box => box.Mails).Where(letter => chosen.Contains(letter.mailID))];
        long[] leaving = [.. letters.Where(letter => !letter.HasUnclaimedGifts).Select(letter => letter.mailID)];
        if (leaving.Length < letters.Length) FloatTips.FloatKey("Mail_Daily_Quest_Reward_Title");
        if (leaving is not []) ConfirmDelete(leaving, () => SetChoosing(false));
    }

    static void ConfirmDelete(long[] ids, Action? done = null) => UIMsgBox.Warn(
        LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Get("MAIL_mail_pop_up_text"), () =>
        {
            Mail.DelMailReq(ids);
            done?.Invoke();
        }, EMsgBoxType.two);
}

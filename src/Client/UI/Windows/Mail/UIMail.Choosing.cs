namespace UI;

// Selects several letters and deletes them together.
public sealed partial class UIMail
{
    readonly HashSet<long> chosen = [];

    [PopupField(Main + "content/grid_btn1")] SceneObject defaultButtons;
    [PopupField(Main + "content/grid_btn2")] SceneObject selectionButtons;
    [PopupField(Main + "content/grid_btn2/btn3")] SceneObject deleteSelectedButton;
    [PopupField(Main + "content/Choose")] SceneObject selectButton;

    bool IsSelecting => selectionButtons.Active;

    void BindSelection()
    {
        selectButton.OnClick(() => SetSelectionMode(!IsSelecting));
        selectionButtons.Child("btn1").OnClick(() => SetSelectionMode(false));
        selectionButtons.Child("btn2").OnClick(SelectAll);
        deleteSelectedButton.OnClick(DeleteSelected, unless: () => chosen.Count > 0 ? null : "Mail_nothing_to_delete");
    }

    void SetSelectionMode(bool isOn)
    {
        chosen.Clear();
        selectionButtons.Active = isOn;
        defaultButtons.Active = !isOn;
        list.RefreshAllShownItem();
    }

    void OnLetterClick(MailData letter)
    {
        if (!IsSelecting)
        {
            OpenMail(letter);
            return;
        }

        if (!chosen.Remove(letter.mailID)) chosen.Add(letter.mailID);
        list.RefreshAllShownItem();
    }

    /// <param name="letter">Null for a folder, which has no tick itself. Its reports do.</param>
    void ShowCheckBox(SceneObject tick, MailData? letter)
    {
        tick.Active = IsSelecting && letter != null;
        tick.Child("Check").Active = letter != null && chosen.Contains(letter.mailID);
    }

    void SelectAll()
    {
        foreach (var letter in boxes.SelectMany(box => box.Mails))
            if (!letter.HasUnclaimedGifts) chosen.Add(letter.mailID);

        // Expand all folders, so that everything to be deleted is visible.
        foreach (var entry in entries) entry.mIsExpand = true;
        RefreshList(toTop: false);
    }

    void DeleteSelected()
    {
        MailData[] letters = [.. boxes.SelectMany(box => box.Mails).Where(letter => chosen.Contains(letter.mailID))];
        long[] leaving = [.. letters.Where(letter => !letter.HasUnclaimedGifts).Select(letter => letter.mailID)];
        if (leaving.Length < letters.Length) FloatTips.FloatKey("Mail_Daily_Quest_Reward_Title");
        if (leaving is not []) ConfirmDelete(leaving, () => SetSelectionMode(false));
    }

    static void ConfirmDelete(long[] ids, Action? done = null) => UIMsgBox.Warn(
        LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Get("MAIL_mail_pop_up_text"), () =>
        {
            Mail.DelMailReq(ids);
            done?.Invoke();
        }, EMsgBoxType.two);
}

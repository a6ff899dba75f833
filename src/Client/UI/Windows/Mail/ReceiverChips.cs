namespace UI;

/// <summary>A letter's receivers, each on a chip with a button to remove them. If there are none, shows a hint.</summary>
sealed class ReceiverChips(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("sp_name_scroll")] SceneObject chips;
    [PopupField("sp_name_scroll/scroll_rect/Viewport/PlayerList")] SceneObject row;
    [PopupField("sp_name_di/lab_name/txt_name")] Text hint;

    public string Hint { set => hint.Value = value; }

    public void Show<T>(IReadOnlyList<T> receivers, Func<T, string> nameOf, Action<T> remove)
    {
        chips.Active = receivers is not [];
        hint.SceneObject.Active = receivers is [];
        UIHelper.FillList(row, receivers, (chip, receiver) =>
        {
            chip.Get<Text>("PlayerName").Value = nameOf(receiver);
            chip.Child("BtnRemove").OnClick(() => remove(receiver));
        });
    }
}

namespace UI;

/// <summary>One of the two gifts of a VIP level. A tap on its picture shows what is in it.</summary>
public sealed class VipRewardWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title")] Text title;
    [PopupField("Button")] BtnDescWidget button;
    [PopupField("LockText")] Text lockText;

    /// <param name="contents">Null shows the picture alone.</param>
    public void ShowContents(IReadOnlyList<TypIDVal>? contents)
    {
        var cells = rootObj.Child("Rewards");
        cells.Active = contents is [_, ..];
        UIHelper.FillList(cells, contents ?? [], (cell, reward) => UIItemNewUtils.SetData(cell, reward));
    }

    /// <param name="locked">Why there is no button.</param>
    /// <param name="pack">The pack whose price the label is, if it is one.</param>
    public void SetData(
        string? name, string? label, bool canPress, bool needRed, string? locked, Action onTake, Action onLook, GiftItemData? pack = null)
    {
        title.Value = name ?? "";
        lockText.Value = locked ?? "";
        button.SetRootVisible(locked == null);
        if (pack == null)
            button.SetData(label ?? "");
        else
            button.SetPrice(pack, label);
        button.SetRedData(needRed);
        button.SetBtnClickCallBack(onTake, unless: () => canPress ? null : label);
        rootObj.Child("TipBtn").OnClick(onLook);
    }
}

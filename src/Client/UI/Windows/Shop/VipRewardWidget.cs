namespace UI;

/// <summary>One of a VIP level's two gifts. Clicking its picture shows the contents.</summary>
public sealed class VipRewardWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title")] Text title;
    [PopupField("Button")] BtnDescWidget button;
    [PopupField("LockText")] Text lockText;

    /// <param name="contents">If null, only the picture is shown.</param>
    public void ShowContents(IReadOnlyList<TypIDVal>? contents)
    {
        var cells = rootObj.Child("Rewards");
        cells.Active = contents is [_, ..];
        UIHelper.FillList(cells, contents ?? [], (cell, reward) => UIItemNewUtils.SetData(cell, reward));
    }

    /// <param name="locked">Text that replaces the button and says why there is none.</param>
    /// <param name="pack">The pack whose price is on the label; null if the label isn't a price.</param>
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

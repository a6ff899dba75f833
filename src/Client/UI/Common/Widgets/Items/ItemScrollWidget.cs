namespace UI;

/// <summary>A row of rewards of any length. Each row of its list holds an item cell named "Item".</summary>
public class ItemScrollWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("", mandatory: false)] SkelnLoopListView? loopListView;

    public void SetData(IReadOnlyList<TypIDVal>? data, string itemName = "Item")
    {
        if (data != null) Fill(data.Count, itemName, (cell, index) => cell.SetData(data[index]));
    }

    /// <param name="count">If above 0, rewards after that many show their alternative picture and no amount.</param>
    public void SetData(
        IReadOnlyList<CValTypId_isi>? data, string itemName = "Item", bool newTips = true, bool showEffect = false, int count = 0)
    {
        if (data == null) return;

        Fill(data.Count, itemName, (cell, index) =>
        {
            bool isExtra = count > 0 && index >= count;
            cell.SetData(data[index], needCount: !isExtra);
            cell.SetEffectVisible(showEffect);
            cell.SetIconOrIcon1(!isExtra);
        });
    }

    void Fill(int count, string itemName, Action<ItemNewWidget, int> fill) => loopListView.Alive?.SetItems(count, (list, index) =>
    {
        var row = list.NewListViewItem(itemName);
        if (row == null) return null;

        row.UserObjectData ??= new ItemNewWidget(row.SceneObject.Child("Item"));
        fill((ItemNewWidget)row.UserObjectData, index);
        return row;
    });
}

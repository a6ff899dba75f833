namespace UI;

/// <summary>Keeps its label red while the player doesn't have enough of an item.</summary>
public sealed class ItemColor : Component
{
    public int ItemID, needCount;

    public void InitItemID(int itemID, int count)
    {
        ItemID = itemID;
        needCount = count;
        Show();
    }

    protected override void OnEnable() => Show();

    void Show()
    {
        if (ItemID > 0)
            ShortageColor.Show(SceneObject.Find<Text>(), () => PlayerAssetsMgr.I.GetItemCountByID(ItemID) < needCount);
    }
}

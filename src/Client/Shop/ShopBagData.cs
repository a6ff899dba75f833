namespace Logic;

[Later("Shop")]
public sealed class ShopBagData(CItem row, long count, bool isShowCount)
{
    public ItemData itemData { get; } = new(row.Id, count);

    public bool GetIsShowCount() => isShowCount;
    public bool GetIsSelect() => false;
    public int GetRedPointCount() => 0;
}

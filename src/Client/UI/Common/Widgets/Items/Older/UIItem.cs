/*
 * Shows an item's picture, frame, summary and amount, either in a small window of its own or,
 * through SetItemUI, on nodes that another window already has; both ways end in Draw.
 */
namespace Public;

public sealed class UIItemData : AssetIconData<ItemData, UIItem>;

public sealed class UIItem(UIItemData data) : AssetIconWindow<ItemData, UIItem>(data)
{
    public override string assetPath => "public/sp_icon_item";

    /// <summary>Shows an item on existing nodes of a window.</summary>
    public static void SetItemUI(SceneObject itemTemplate, int itemId, long num) =>
        Draw(itemTemplate, itemId, ItemData.GetSummary(itemId), UIStringUtils.ExchangeCostValue(num));

    public void SetSelected(bool selected) => GetChild("sp_shine").Alive?.Active = selected;

    protected override ItemData Create(int id, int count) => new(id, count);

    /// <summary>
    /// Without a config row the summary is left empty. A null amount makes ShowAmount hide both
    /// labels.
    /// </summary>
    protected override void Fill(ItemData data) =>
        Draw(sceneObject, data.ConfigID, data.Cfg == null ? "" : data.Summary, ShowsAmount ? $"{data.Count}" : null);

    static void Draw(SceneObject cell, int itemId, string summary, string? amount)
    {
        var look = RewardLook.Of("item", itemId);
        look.ShowIcon(cell.Find<Image>("sp_icon"), asyncMode: true);
        // Cells name their frame node differently, so "sp_icon_di" is used where "Frame" is
        // missing.
        look.ShowFrame(cell.Find<Image>("Frame").Alive ?? cell.Find<Image>("sp_icon_di"));
        cell.FindChild("sp_icon_front")?.Active = false;
        UIHelper.SetSummary(cell, summary);
        ShowAmount(cell, amount);
    }
}

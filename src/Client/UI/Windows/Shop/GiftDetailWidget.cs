namespace UI;

/// <summary>Lists the contents of a pack, with icon, name and amount.</summary>
public sealed class GiftDetailWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("")] SkelnLoopListView loopListView;

    /// <param name="clicked">Called when a row is clicked, except on its icon.</param>
    public void SetData(List<TypIDVal> rewards, Action? clicked = null) => loopListView.SetRows(rewards, (row, reward) =>
    {
        Fill(row, reward, "Reward", "Num");
        if (clicked != null) row.OnClick(clicked);
    });

    internal static void Fill(SceneObject row, TypIDVal reward, string icon, string amount)
    {
        UIItemNewUtils.SetData(row.Child(icon), reward, needCount: false);
        row.Get<Text>("Desc").Value = RewardLook.Of(reward.typ, reward.ID).Name;
        row.Get<Text>(amount).Value = UIStringUtils.ExchangeCostValue(reward.val);
    }
}

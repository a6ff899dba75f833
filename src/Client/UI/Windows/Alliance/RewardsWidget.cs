namespace UI;

/// <summary>A row of rewards, or a text instead.</summary>
public sealed class RewardsWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Desc")] Text descText;

    ItemNewWidget[] cells = [];

    public void SetData(IReadOnlyList<TypIDVal> rewards, string desc)
    {
        UIHelper.FillSlots(cells, rewards, (cell, reward) => cell.SetData(reward));
        descText.Enabled = desc != "";
        descText.Value = desc;
    }

    protected override void OnInit() =>
        cells = [.. rootObj.Children.Where(child => child != descText.SceneObject).Select(child => new ItemNewWidget(child))];
}

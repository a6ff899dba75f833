namespace UI;

public sealed class UIMsgRewardBoxData : UIData
{
    /// <summary>Localized.</summary>
    public string tittle = "", content = "";

    public List<TypIDVal> rewards = [];
}

/// <summary>A message with rewards.</summary>
[Popup("Other/Ui_MessageRewardBox")]
public sealed class UIMsgRewardBox : BasePopup
{
    const string Board = "CentreOther/Board/Content/";
    const int CellsPerRow = 5;

    [PopupField(Board + "BG/TitleBar/Title/TitleText")] Text title;
    [PopupField(Board + "TxtInfo")] Text content;
    [PopupField(Board + "btns/button")] SceneObject btnClose;
    [PopupField(Board + "Rewards")] UIGrid itemGrid;

    protected override void OnStart() => BindClickListener(btnClose, () => Close());

    protected override void OnDataReady()
    {
        if (Data is not UIMsgRewardBoxData data) return;

        title.Value = data.tittle;
        content.Value = data.content;
        itemGrid.Clear();
        itemGrid.SceneObject.Active = data.rewards.Count > 0;

        // The grid is as wide as its columns, so a short row needs fewer of them to be centred.
        itemGrid.SceneObject.Get<LayoutGroup>().Columns = Math.Clamp(data.rewards.Count, 1, CellsPerRow);
        foreach (var reward in data.rewards)
            itemGrid.AddItem<CommonItem>().InitData(new CommonItem.ItemData(reward));
    }
}

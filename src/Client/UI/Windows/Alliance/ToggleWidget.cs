namespace UI;

/// <summary>A list of options, any number of which can be ticked.</summary>
public sealed class ToggleWidget(SceneObject root) : UIWidgetBase(root)
{
    ToggleItemWidget[] toggleGroup = [];

    public void SetData(List<ToggleItemData> toggleDatas) => UIHelper.FillSlots(toggleGroup, toggleDatas, Fill);

    protected override void OnInit() => toggleGroup = [.. rootObj.Children.Select(child => new ToggleItemWidget(child))];

    static void Fill(ToggleItemWidget toggle, ToggleItemData data)
    {
        toggle.SetData(data.desc, data.isSelect);
        toggle.SetBtnClickCallBack(() =>
        {
            data.isSelect = !data.isSelect;
            toggle.SetSelect(data.isSelect);
            EventMgr.FireEvent(TEventType.QuestRandomSelect);
        });
    }
}

public sealed class ToggleItemWidget(SceneObject root) : BaseBtnWidget(root)
{
    [PopupField("Text")] Text descText;
    [PopupField("Point")] SceneObject point;
    [PopupField("PointBlack")] SceneObject pointBlack;

    public void SetData(string desc, bool isSelect)
    {
        descText.Value = desc;
        SetSelect(isSelect);
    }

    public void SetSelect(bool isSelect)
    {
        point.Active = isSelect;
        pointBlack.Active = !isSelect;
    }
}

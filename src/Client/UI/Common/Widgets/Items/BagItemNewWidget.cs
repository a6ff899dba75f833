namespace UI;

/// <summary>An item cell that can be selected, and can show a time and a number on a red dot.</summary>
public class BagItemNewWidget(SceneObject? root) : ItemNewWidget(root)
{
    const int MaxDotCount = 99;

    [PopupField("Time/Text1", mandatory: false)] Text? timeDesc1;
    [PopupField("Select", mandatory: false)] Image? select;
    [PopupField("red/Text", mandatory: false)] Text? redPointNum;

    public virtual void SetData(ShopBagData entry)
    {
        Reset();
        SetData(entry.itemData);
        SetCountVis(entry.GetIsShowCount());
        SetSelectVisible(entry.GetIsSelect());
        SetDesc(entry.itemData.GetShowTopName());
        SetRedPointNum(entry.GetRedPointCount());
    }

    public virtual void SetRedPointNum(int num)
    {
        GetChild("red").Alive?.Active = num > 0;
        redPointNum.Alive?.Value = $"{Math.Min(num, MaxDotCount)}";
    }

    public void SetSelectVisible(bool visible) => select.Alive?.Enabled = visible;

    /// <summary>Shows the time on the long or the short label. Without a text, the tag is hidden.</summary>
    public void SetTimeDesc(string? time, bool showLong = true)
    {
        string shown = time ?? "";
        SetTimeObjVisible(shown != "");
        descText.Alive?.Value = showLong ? shown : "";
        timeDesc1.Alive?.Value = showLong ? "" : shown;
    }

    public void SetTimeObjVisible(bool visible) => descRootObj.Alive?.Active = visible;

    protected override void OnInit()
    {
        base.OnInit();
        select.Alive?.SceneObject.Active = true;
        SetSelectVisible(false);
        SetTimeDesc("");
    }
}

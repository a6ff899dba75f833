namespace UI;

/// <summary>A slot for a hero or an item. Given an item's id, it explains that item on a click.</summary>
public sealed class UIItem : Component
{
    public int Id;
    public Text? Name, Count;
    public Image? Icon, Quality;

    readonly ItemData data = new();

    public void setData(CR8Hero? data, int count)
    {
        if (data == null) return;

        Name.Alive?.Value = LocalizationMgr.Get(data.Name);
        Count.Alive?.Value = count == 0 ? "" : $"{count}";
        UIHelper.SetImage(Icon, data.Icon, "Hero");
    }

    public void setData(TypIDVal data) => new BagItemNewWidget(SceneObject).SetData(data);

    /// <summary>Only says what the tip is about.</summary>
    public void setData(int id, int count) => data.ConfigID = id;

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, OnTipClicked);

    void OnTipClicked(SceneObject go, PointerData data)
    {
        if (this.data.Cfg != null)
            UIBubbleTipsMgr.I.ShowTip(this.data.Name, this.data.Desc, this.data.GetQuality(), Transform);
    }
}

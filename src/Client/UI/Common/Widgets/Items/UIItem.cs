namespace UI;

/// <summary>A slot for a hero or an item. Given an item's id, it explains that item on a click.</summary>
public sealed class UIItem : Component
{
    public int Id;
    public Text? Name, Count;
    public Image? Icon, Quality;

    readonly ItemData data = new();

    public void setData(CR8Hero? hero, int count)
    {
        if (hero == null) return;

        Name.Alive?.Value = LocalizationMgr.Get(hero.Name);
        Count.Alive?.Value = count == 0 ? "" : $"{count}";
        UIHelper.SetImage(Icon, hero.Icon, "Hero");
    }

    public void setData(TypIDVal reward) => new BagItemNewWidget(SceneObject).SetData(reward);

    /// <summary>Only sets the item that the tip explains.</summary>
    public void setData(int id, int count) => data.ConfigID = id;

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, (_, _) => OnTipClicked());

    void OnTipClicked()
    {
        if (data.Cfg != null) UIBubbleTipsMgr.I.ShowTip(data.Name, data.Desc, data.GetQuality(), Transform);
    }
}

namespace Dizi.UI;

/// <summary>The overlay that lends soldiers their health bars. It makes no more of them than are ever needed at once.</summary>
public sealed class UILevelBlood : UIBase
{
    readonly Dictionary<BloodType, (SceneObject Template, Stack<LevelBlood> Free)> m_ListBloodPool = [];

    public enum BloodType { Self, Enemy }

    public override string assetPath => "Level/Battle_soldier_lifebar";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.MainUI;
    public override ESortingOrder SortingOrder => ESortingOrder.Map;

    /// <summary>The bar is hidden until it has a target and is shown.</summary>
    public LevelBlood GetOne(BloodType type)
    {
        var (template, free) = m_ListBloodPool[type];
        var bar = free.TryPop(out var used) ? used : template.Clone(template.Parent).Get<LevelBlood>();
        bar.Type = type;
        return bar;
    }

    public void RemoveOne(LevelBlood bar, BloodType type)
    {
        bar.Hide();
        bar.Target = null;
        m_ListBloodPool[type].Free.Push(bar);
    }

    protected override void OnLoad()
    {
        m_ListBloodPool[BloodType.Self] = (sceneObject.Child("Root/Slider_friend"), []);
        m_ListBloodPool[BloodType.Enemy] = (sceneObject.Child("Root/Slider_enemy"), []);
        foreach (var kind in m_ListBloodPool.Values) kind.Template.Active = false;
    }
}

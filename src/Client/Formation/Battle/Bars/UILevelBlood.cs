namespace Dizi.UI;

/// <summary>The overlay that lends soldiers their health bars. It makes no more of them than are ever needed at once.</summary>
public sealed class UILevelBlood : UIBase
{
    readonly Dictionary<BloodType, (SceneObject Template, Stack<LevelBlood> Free)> kinds = [];

    public enum BloodType { Self, Enemy }

    public override string assetPath => "Level/Battle_soldier_lifebar";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.MainUI;
    public override ESortingOrder SortingOrder => ESortingOrder.Map;

    /// <summary>The bar is hidden until it has a target and is shown.</summary>
    public LevelBlood GetOne(BloodType type)
    {
        var (template, free) = kinds[type];
        var bar = free.TryPop(out var used) ? used : template.Clone(template.Parent).Get<LevelBlood>();
        bar.Type = type;
        return bar;
    }

    public void RemoveOne(LevelBlood bar, BloodType type)
    {
        bar.Hide();
        bar.Target = null;
        kinds[type].Free.Push(bar);
    }

    protected override void OnLoad()
    {
        kinds[BloodType.Self] = (sceneObject.Child("Root/Slider_friend"), []);
        kinds[BloodType.Enemy] = (sceneObject.Child("Root/Slider_enemy"), []);
        foreach (var kind in kinds.Values) kind.Template.Active = false;
    }
}

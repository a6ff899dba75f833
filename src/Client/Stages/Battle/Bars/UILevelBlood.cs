using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>The overlay with health bars, and with numbers for damage and healing. The bars are pooled.</summary>
public sealed class UILevelBlood : UIBase
{
    readonly Dictionary<BloodType, (SceneObject Template, Stack<LevelBlood> Free)> listBloodPool = [];

    [PopupField("Numbers/Blow")] BlowNumbers blows;
    [PopupField("Numbers/Cure")] BlowNumbers cures;

    public enum BloodType { Self, Enemy }

    public override string assetPath => "Level/Battle_soldier_lifebar";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override ESortingOrder SortingOrder => ESortingOrder.Map;
    public override WindowTraits Traits => WindowTraits.Uncounted;

    /// <summary>Null unless the window is loaded.</summary>
    internal static UILevelBlood? Current =>
        WndMgr.Get_UIAndProxy(nameof(UILevelBlood)) is UILevelBlood { IsLoaded: true } window ? window : null;

    /// <summary>Returns a hidden bar. The caller has to set its target and show it.</summary>
    public LevelBlood GetOne(BloodType type)
    {
        var (template, free) = listBloodPool[type];
        var bar = free.TryPop(out var used) ? used : template.Clone(template.Parent).Get<LevelBlood>();
        bar.Type = type;
        return bar;
    }

    public void RemoveOne(LevelBlood bar, BloodType type)
    {
        bar.Hide();
        bar.Target = null;
        listBloodPool[type].Free.Push(bar);
    }

    /// <param name="change">Change of the unit's health: negative for damage, positive for healing.</param>
    internal void ShowChange(TActor unit, int change)
    {
        if (!IsShow || change == 0 || SceneBattleManager.I.IsBackgroundBattle) return;

        var numbers = change > 0 ? cures : blows;
        numbers.Show(unit, Math.Abs(change));
    }

    protected override void OnLoad()
    {
        listBloodPool[BloodType.Self] = (sceneObject.Child("Root/Slider_friend"), []);
        listBloodPool[BloodType.Enemy] = (sceneObject.Child("Root/Slider_enemy"), []);
        foreach (var kind in listBloodPool.Values) kind.Template.Active = false;
    }
}

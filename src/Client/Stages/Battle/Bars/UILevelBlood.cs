using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>
/// The overlay that lends soldiers their health bars, and says what blows take. It makes no more bars than are ever needed at once.
/// </summary>
public sealed class UILevelBlood : UIBase
{
    /// <summary>In a crowd more numbers would hide the fight. The lighter ones make way.</summary>
    const int MostNumbers = 3;

    /// <summary>A change by a smaller share of the unit's health isn't shown.</summary>
    const float LeastWeight = .15f;

    static readonly Vector3 numberLift = new(0, .75f, 0);

    readonly Dictionary<BloodType, (SceneObject Template, Stack<LevelBlood> Free)> listBloodPool = [];
    List<BlowNumber> blows = [], cures = [];

    public enum BloodType { Self, Enemy }

    public override string assetPath => "Level/Battle_soldier_lifebar";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override ESortingOrder SortingOrder => ESortingOrder.Map;
    public override WindowTraits Traits => WindowTraits.Uncounted;

    /// <summary>Null until the window has been loaded.</summary>
    internal static UILevelBlood? Current =>
        WndMgr.Get_UIAndProxy(nameof(UILevelBlood)) is UILevelBlood { IsLoaded: true } window ? window : null;

    /// <summary>The bar is hidden until it has a target and is shown.</summary>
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

    /// <param name="change">The change of the unit's health: below 0 for a blow, above for a cure.</param>
    internal void ShowChange(TActor unit, int change)
    {
        if (!IsShow || change == 0 || SceneBattleManager.I.IsBackgroundBattle) return;

        int amount = Math.Abs(change);
        float weight = (float)amount / Math.Max(1, unit.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        var place = unit.MoveComp.WorldPos + numberLift;
        var numbers = change > 0 ? cures : blows;
        var number = FindNumber(numbers, unit, place);

        bool addsUp = number.Joins(unit);
        bool isHeldByHeavier = !addsUp && !number.IsOver && number.Weight >= weight;
        if (isHeldByHeavier) return;

        if (addsUp)
        {
            amount += number.Amount;
            weight += number.Weight;
        }

        if (weight >= LeastWeight) number.Show(unit, place, amount, weight);
    }

    protected override void OnLoad()
    {
        listBloodPool[BloodType.Self] = (sceneObject.Child("Root/Slider_friend"), []);
        listBloodPool[BloodType.Enemy] = (sceneObject.Child("Root/Slider_enemy"), []);
        foreach (var kind in listBloodPool.Values) kind.Template.Active = false;

        blows = CopiesOf("Numbers/Blow");
        cures = CopiesOf("Numbers/Cure");
    }

    /// <summary>The unit's own number, one that another in that place would lie on, a free one, or the lightest.</summary>
    static BlowNumber FindNumber(List<BlowNumber> numbers, TActor unit, Vector3 place) =>
        numbers.Find(shown => shown.Joins(unit)).Alive
        ?? numbers.Find(shown => shown.Crowds(place)).Alive
        ?? numbers.Find(shown => shown.IsOver).Alive
        ?? numbers.MinBy(shown => shown.Weight)!;

    List<BlowNumber> CopiesOf(string path)
    {
        var template = sceneObject.Child(path);
        return [.. Enumerable.Range(0, MostNumbers).Select(_ => template.Clone(template.Parent).Get<BlowNumber>())];
    }
}

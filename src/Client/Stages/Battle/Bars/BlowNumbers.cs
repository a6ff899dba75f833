using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>Shows what blows take, or what cures give: a few numbers at a time, of which none lies on another. The heaviest win.</summary>
sealed class BlowNumbers(SceneObject template)
{
    /// <summary>In a crowd more numbers would hide the fight.</summary>
    const int Most = 3;

    /// <summary>A change by a smaller share of the unit's health isn't shown.</summary>
    const float LeastWeight = .15f;

    static readonly Vector3 lift = new(0, .75f, 0);

    readonly List<BlowNumber> numbers =
        [.. Enumerable.Range(0, Most).Select(_ => template.Clone(template.Parent).Get<BlowNumber>())];

    public void Show(TActor unit, int amount)
    {
        float weight = (float)amount / Math.Max(1, unit.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        var place = unit.MoveComp.WorldPos + lift;
        var number = numbers.Find(shown => shown.Joins(unit)).Alive;
        if (number != null)
        {
            amount += number.Amount;
            weight += number.Weight;
        }
        else
        {
            number = FindRoom(place);
            bool isHeldByHeavier = !number.IsOver && number.Weight >= weight;
            if (isHeldByHeavier) return;
        }

        if (weight >= LeastWeight) number.Show(unit, place, amount, weight);
    }

    /// <summary>The number on which another in that place would lie, else one that is free, else the lightest.</summary>
    BlowNumber FindRoom(Vector3 place) =>
        numbers.Find(shown => shown.Crowds(place)).Alive
        ?? numbers.Find(shown => shown.IsOver).Alive
        ?? numbers.MinBy(shown => shown.Weight)!;
}

using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>Shows either damage or healing, with only a few numbers at a time. Those with a higher weight have priority.</summary>
sealed class BlowNumbers(SceneObject template)
{
    /// <summary>Maximum shown at a time. In a crowd, more numbers would hide the fight.</summary>
    const int MaxCount = 3;

    /// <summary>Smaller changes, as a share of the unit's maximum health, don't get a number of their own.</summary>
    const float MinWeight = .15f;

    static readonly Vector3 lift = new(0, .75f, 0);

    readonly List<BlowNumber> numbers =
        [.. Enumerable.Range(0, MaxCount).Select(_ => template.Clone(template.Parent).Get<BlowNumber>())];

    public void Show(TActor unit, int amount)
    {
        float weight = (float)amount / Math.Max(1, unit.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        var place = unit.MoveComp.WorldPos + lift;
        var number = numbers.Find(shown => shown.CanMerge(unit)).Alive;
        if (number != null)
        {
            amount += number.Amount;
            weight += number.Weight;
        }
        else
        {
            number = FindNumberFor(place);
            bool isHeldByHeavier = !number.IsOver && number.Weight >= weight;
            if (isHeldByHeavier) return;
        }

        if (weight >= MinWeight) number.Show(unit, place, amount, weight);
    }

    /// <summary>
    /// Returns the number to reuse: one that overlaps that place, or else a free one, or else the one with the lowest weight.
    /// </summary>
    BlowNumber FindNumberFor(Vector3 place) =>
        numbers.Find(shown => shown.Overlaps(place)).Alive
        ?? numbers.Find(shown => shown.IsOver).Alive
        ?? numbers.MinBy(shown => shown.Weight)!;
}

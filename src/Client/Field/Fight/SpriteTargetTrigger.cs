using System.Diagnostics.CodeAnalysis;

namespace Game.Sprite.Fight;

/// <summary>Knows who is within reach of an actor, in the order in which they came.</summary>
public sealed class SpriteTargetTrigger(TActor actor)
{
    public List<TActor> targetList { get; } = [];

    /// <summary>In world units.</summary>
    public float Radius { get; set; }

    /// <summary>Tells whether somebody has left.</summary>
    public bool Update()
    {
        int before = targetList.Count;
        for (int i = targetList.Count - 1; i >= 0; i--)
            if (!IsInReach(targetList[i])) targetList.RemoveAt(i);

        bool hasLost = targetList.Count < before;
        foreach (var other in SpriteManager.I.Everybody)
        {
            if (IsInReach(other) && !targetList.Contains(other))
                targetList.Add(other);
        }

        return hasLost;
    }

    public void ClearAllTarget() => targetList.Clear();

    bool IsInReach([NotNullWhen(true)] TActor? other) => SpriteManager.CanBeHit(other) && SpriteManager.IsNear(actor, other, Radius);
}

using System.Diagnostics.CodeAnalysis;

namespace Game.Sprite.Fight;

/// <summary>Keeps track of the enemies in range of an actor, in the order in which they arrived.</summary>
public sealed class SpriteTargetTrigger(TActor actor)
{
    public List<TActor> targetList { get; } = [];

    /// <summary>In world units.</summary>
    public float Radius { get; set; }

    /// <summary>Updates the list. Returns true if an enemy has left the range or died.</summary>
    public bool Update()
    {
        int before = targetList.Count;
        for (int i = targetList.Count - 1; i >= 0; i--)
            if (!IsInReach(targetList[i])) targetList.RemoveAt(i);

        bool hasLost = targetList.Count < before;
        foreach (var other in SpriteManager.I.ActiveSprites)
        {
            if (IsInReach(other) && !targetList.Contains(other))
                targetList.Add(other);
        }

        return hasLost;
    }

    public void ClearAllTarget() => targetList.Clear();

    bool IsInReach([NotNullWhen(true)] TActor? other) => SpriteManager.CanBeHit(other) && SpriteManager.IsNear(actor, other, Radius);
}

using System.Diagnostics.CodeAnalysis;
using Game.Sprite.Fight;

namespace Game.Sprite;

/// <summary>
/// All actors in the merge field, in the order in which they were added. Removed ones stay in a pool with their models, to be reused.
/// </summary>
public sealed class SpriteManager : SessionIns<SpriteManager>
{
    static readonly Vector3 offStage = new(0, -1000, 0);

    /// <summary>Removed actors are set to null, since the list may be in use. <see cref="Update"/> then deletes their entries.</summary>
    readonly List<TActor?> activeSprites = [];
    readonly Dictionary<int, Stack<TActor>> idleSpriteTypeDic = [];

    /// <summary>Result of the last search for enemies. Reused, so that searching doesn't allocate anything.</summary>
    readonly List<TActor> around = [];

    public IEnumerable<TActor> Active => activeSprites.OfType<TActor>();

    /// <summary>Includes null for removed actors. Unlike <see cref="Active"/>, iterating over it doesn't allocate anything.</summary>
    internal List<TActor?> ActiveSprites => activeSprites;

    /// <summary>Number of actors in the field and in the pool.</summary>
    internal (int Active, int Idle) Counts => (Active.Count(), idleSpriteTypeDic.Values.Sum(waiting => waiting.Count));

    /// <summary>Adds an actor with its model. The caller must then call <see cref="TActor.Reset"/>.</summary>
    public T CreateSprite<T>(SpriteData data) where T : TActor, new()
    {
        var actor = IdleOf(data.ModelId).TryPop(out var idle) ? (T)idle : new T();
        actor.Init(data);
        actor.sceneObject.Name = $"{data.Id}";
        actor.sceneObject.SetParent(RootOf(data).SceneObject);
        activeSprites.Add(actor);
        actor.Startup();
        return actor;
    }

    /// <summary>Removes an actor from the field and returns it to the pool. Does nothing if it has already been removed.</summary>
    public void SetIdleSprite(TActor actor)
    {
        if (!Remove(actor)) return;

        actor.IsActive = false;
        actor.FightComp.Reset();
        actor.HitComp.Reset();
        actor.VisibleComp.Visible = false;
        actor.MoveComp.Warp(offStage);
        IdleOf(actor.Data.ModelId).Push(actor);
    }

    /// <summary>Destroys an actor instead of returning it to the pool.</summary>
    public void DestorySprite(TActor actor)
    {
        Remove(actor);
        actor.Dispose();
    }

    public List<TActor> FindActiveActorFromType(int type, int subType) =>
        [.. Active.Where(actor => actor.Data.SpriteType == type && actor.Data.SpriteSubType == subType)];

    /// <summary>Returns all enemies within the radius that can be hit. The next search overwrites the list.</summary>
    public List<TActor> FindEnemiesAround(Vector3 middle, float radius)
    {
        around.Clear();
        foreach (var actor in activeSprites)
        {
            if (CanBeHit(actor) && Vector2.DistanceSquared(actor.tran.Position.XZ, middle.XZ) <= radius * radius)
                around.Add(actor);
        }

        return around;
    }

    /// <summary>Returns all enemies that can be hit. The next search overwrites the list.</summary>
    public List<TActor> FindAllEnemies() => FindEnemiesAround(default, float.MaxValue);

    /// <summary>Returns the nearest enemy that can be hit; null if there is none.</summary>
    public TActor? FindNearTarget(Vector3 place) => FindNearest(place, CanBeHit);

    /// <summary>Returns the nearest soldier who is frozen on a tower; null if there is none.</summary>
    public TActor? FindNearestFrozen(Vector3 place) =>
        FindNearest(place, static actor => actor is { IsStanding: true, Data.IsOnTower: true, FightComp.BuffData.IsFrozen: true });

    public void Update(float seconds)
    {
        for (int i = 0; i < activeSprites.Count; i++) activeSprites[i]?.Update(seconds);
        activeSprites.RemoveAll(static actor => actor == null);
    }

    public void Dispose()
    {
        foreach (var actor in Active.Concat(idleSpriteTypeDic.Values.SelectMany(waiting => waiting)).ToList())
            actor.Dispose();
        activeSprites.Clear();
        idleSpriteTypeDic.Clear();
    }

    /// <summary>Whether the actor is a living enemy that has come through the door.</summary>
    internal static bool CanBeHit([NotNullWhen(true)] TActor? actor) =>
        actor is { Data.IsEnemy: true, IsStanding: true, MoveComp.HasPassedDoor: true };

    internal static bool IsNear(TActor actor, TActor other, float radius) =>
        Vector2.DistanceSquared(actor.tran.Position.XZ, other.tran.Position.XZ) <= radius * radius;

    protected override void OnSessionEnd() => Dispose();

    static Transform RootOf(SpriteData data)
    {
        if (data.IsHero) return GameInstance.SelfHeroSpriteRootTran;
        return data.IsEnemy ? GameInstance.EnemySpriteRootTran : GameInstance.SelfSpriteRootTran;
    }

    TActor? FindNearest(Vector3 place, Func<TActor?, bool> fits)
    {
        TActor? nearest = null;
        float minDistance = float.MaxValue;
        foreach (var actor in activeSprites)
        {
            if (!fits(actor)) continue;

            float distance = Vector2.Distance(actor!.tran.Position.XZ, place.XZ);
            if (distance >= minDistance) continue;

            minDistance = distance;
            nearest = actor;
        }

        return nearest;
    }

    bool Remove(TActor actor)
    {
        int index = activeSprites.IndexOf(actor);
        if (index >= 0) activeSprites[index] = null;
        return index >= 0;
    }

    Stack<TActor> IdleOf(int modelId) => idleSpriteTypeDic.GetOrAdd(modelId);
}

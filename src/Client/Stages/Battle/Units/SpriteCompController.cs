namespace Dizi.Game.Comp;

/// <summary>
/// A unit of either type of battle: a scene object with at most one component of each class. Their OnAdd and OnRemove methods are called in
/// the order in which the components were added.
/// </summary>
public abstract class SpriteCompController
{
    readonly List<UnitComp> comps = [];
    bool isCleared;

    protected SpriteCompController() => tran = sceneObject.Transform;

    /// <summary>Contains the model. Inactive until the unit is made visible.</summary>
    public SceneObject sceneObject { get; } = new("Wait_Sprite") { Active = false };
    public Transform tran { get; }
    public string DebugName { get; set; } = "";

    /// <summary>The actual position of the unit. During a stage's fight, its own object doesn't move.</summary>
    public abstract Vector3 WorldPos { get; }

    /// <summary>The share of its health that is left.</summary>
    public abstract float HpRatio { get; }

    /// <summary>Whether the unit fights for the player.</summary>
    public abstract bool IsOwn { get; }

    /// <summary>If there is already a component of that class, returns it.</summary>
    public T AddSpriteComp<T>() where T : UnitComp, new()
    {
        if (GetSpriteComp<T>() is { } present) return present;

        var comp = new T { owner = this };
        comps.Add(comp);
        comp.OnAdd();
        return comp;
    }

    public T? GetSpriteComp<T>() where T : UnitComp => comps.OfType<T>().FirstOrDefault();

    /// <summary>Deactivates the components until <see cref="Reset"/> is called.</summary>
    public void Clear()
    {
        foreach (var comp in comps) comp.OnRemove();
        isCleared = true;
    }

    /// <summary>Undoes <see cref="Clear"/>.</summary>
    public void Reset()
    {
        if (!isCleared) return;

        foreach (var comp in comps) comp.OnAdd();
        isCleared = false;
    }

    public virtual void Dispose()
    {
        foreach (var comp in comps) comp.Dispose();
        if (sceneObject == null) return;

        sceneObject.Active = false;
        sceneObject.Destroy();
    }
}

using Dizi.Game.Event;
using Dizi.Game.Sprite;

namespace Dizi.Game.Comp;

/// <summary>Base class of a unit's components. They exist as long as the unit, even when its data and model change.</summary>
public abstract class UnitComp : TEventDispatcher
{
    public SpriteCompController owner { get; init; } = null!;

    public virtual void OnAdd() { }
    public virtual void OnRemove() { }
    public virtual void Dispose() => OnRemove();
}

/// <summary>Base class of components that need a unit of the stages.</summary>
public abstract class SpriteComp : UnitComp
{
    public TActor actor => field ??= (TActor)owner;

    protected SpriteData Data => actor.Data;

    public T? GetSpriteComp<T>() where T : SpriteComp => actor.GetSpriteComp<T>();
}

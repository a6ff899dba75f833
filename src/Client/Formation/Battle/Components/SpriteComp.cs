using Dizi.Game.Event;
using Dizi.Game.Sprite;

namespace Dizi.Game.Comp;

/// <summary>One ability of a unit. It lives as long as the unit, through all its changes of data and model.</summary>
public abstract class SpriteComp : TEventDispatcher
{
    public TActor actor { get; init; } = null!;

    protected SpriteData Data => actor.Data;

    public T? GetSpriteComp<T>() where T : SpriteComp => actor.GetSpriteComp<T>();

    public virtual void OnAdd() { }
    public virtual void OnRemove() { }
    public virtual void Dispose() => OnRemove();
}

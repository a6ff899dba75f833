namespace Render;

/// <summary>An element that the player can hide together with all others of its type.</summary>
public interface IEntityShowFilter
{
    bool IsEntityShowFilter { set; }
}

/// <summary>The look of an entity at one distance. The model is loaded when the camera first reaches that distance.</summary>
/// <param name="isShowFilter">Whether the player can hide it.</param>
public abstract class EntityLodState<T>(T owner, int lod, bool isShowFilter)
    : ActorWrapper(owner.Id, $"{owner.Id}-LOD-{lod}"), IEntityShowFilter
    where T : Entity
{
    public override bool IsUseCache => true;

    /// <summary>Whether the player wants to see this type of entity. Only updated while this state is active.</summary>
    public bool IsEntityShowFilter
    {
        get;
        set
        {
            field = value;
            SetActive(value);
        }
    } = true;

    protected T Owner => owner;

    internal void Enter()
    {
        Load();
        if (isShowFilter) RMapEntityManager.I.AddMapEntityShowFilter(owner.EntityInfo, this);
        SetActive(IsEntityShowFilter);
        Refresh();
        OnEntered();
    }

    internal void Exit()
    {
        if (isShowFilter) RMapEntityManager.I.RemoveMapEntityShowFilter(this);
        SetActive(false);
        OnExited();
    }

    /// <summary>Whether a tap on this point of the ground hits the picture.</summary>
    public virtual bool IsHitBy(Vector3 ground) => false;

    public override void Refresh() => Position = owner.Position;

    protected virtual void OnEntered() { }
    protected virtual void OnExited() { }

    protected override void OnDestroyed()
    {
        if (isShowFilter) RMapEntityManager.I.RemoveMapEntityShowFilter(this);
    }
}

using Skeln.Map;

namespace Render;

/// <summary>Something that the player can hide with all others of its kind.</summary>
public interface IEntityShowFilter
{
    bool IsEntityShowFilter { set; }
}

/// <summary>How an entity looks at one distance. Its model is loaded when it is first seen like that.</summary>
/// <param name="isShowFilter">Whether the player may hide it.</param>
public abstract class EntityLodState<T>(T owner, int lod, bool isShowFilter)
    : ActorWrapper(owner.Id, $"{owner.Id}-LOD-{lod}"), IEntityShowFilter
    where T : Entity
{
    bool isCurrent;

    public override bool IsUseCache => true;

    /// <summary>Whether the player wants to see its kind.</summary>
    public bool IsEntityShowFilter
    {
        get;
        set
        {
            field = value;
            SetActive(isCurrent && value);
        }
    } = true;

    protected T Owner => owner;

    internal void Enter()
    {
        isCurrent = true;
        Load();
        if (isShowFilter) RMapEntityManager.I.AddMapEntityShowFilter(owner.EntityInfo, this);
        SetActive(IsEntityShowFilter);
        OnEntered();
        Refresh();
    }

    internal void Exit()
    {
        isCurrent = false;
        if (isShowFilter) RMapEntityManager.I.RemoveMapEntityShowFilter(this);
        SetActive(false);
        OnExited();
    }

    /// <summary>Whether a tap that meets the ground there meets the picture.</summary>
    public virtual bool IsHitBy(Vector3 ground) => false;

    public override void Refresh() => Position = owner.Position;

    protected bool Covers(Vector3 ground, TapArea picture)
    {
        // A picture that leans back by half a right angle hides the ground behind it to this times its height.
        const float shadow = 1.414f;
        var place = ground - owner.Position;
        bool isWithinWidth = MathF.Abs(place.X) <= picture.Width / 2;
        bool isWithinHeight = place.Z >= -picture.Feet && place.Z <= (picture.Height - picture.Feet) * shadow;
        return IsEntityShowFilter && isWithinWidth && isWithinHeight;
    }

    /// <summary>Signs keep their size on the screen.</summary>
    protected bool IsSignHitBy(Vector3 ground)
    {
        const float size = 90, feet = 25;
        float pixel = LodScale.UnitsPerPixel(MapCameraMgr.currentCameraHeight);
        return Covers(ground, new(size * pixel, size * pixel, feet * pixel));
    }

    protected virtual void OnEntered() { }
    protected virtual void OnExited() { }

    protected override void OnDestroyed()
    {
        if (isShowFilter) RMapEntityManager.I.RemoveMapEntityShowFilter(this);
    }
}

/// <summary>A picture that stands on the map, in units.</summary>
/// <param name="Feet">How far it reaches towards the camera.</param>
public readonly record struct TapArea(float Width, float Height, float Feet);

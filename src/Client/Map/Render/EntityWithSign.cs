using Skeln.Map;

namespace Render;

/// <summary>
/// Something that stands on the map and has two looks: itself from near, and a sign from higher up. A tap on either brings the camera there
/// and opens its window. The widget of its kind lies over it.
/// </summary>
/// <param name="lastNearLod">The highest level of the map at which the thing itself is seen.</param>
/// <param name="lastLod">The highest level at which its sign is seen.</param>
public abstract class EntityWithSign(long id, int lastNearLod, int lastLod = int.MaxValue) : Entity(id)
{
    protected const string Signs = "Assets/q5/Res/Map/EntityLod/";

    internal const int Near = 0, Far = 1;

    readonly EntityLodControl<EntityWithSign> lodControl = new();

    /// <summary>The template of the thing itself; "" for one that has none.</summary>
    internal abstract string NearModel { get; }

    /// <summary>The template of its sign; "" for one that has none.</summary>
    internal abstract string FarModel { get; }

    /// <summary>The thing itself as a tap meets it, so that one beside it meets the ground.</summary>
    internal virtual TapArea Body => default;

    /// <summary>The colour of its cloth; null for what has none.</summary>
    internal virtual string? Cloth => null;

    /// <summary>Whether the widget is there at once, even while the camera is so high that others wait.</summary>
    protected virtual bool HasWidgetFromAfar => false;

    protected virtual int LastLod => lastLod;

    internal override SceneObject? Picture => lodControl.CurrentState?.Actor?.ActorNode;

    internal bool IsSeenFromNear => lodControl.CurrentState != null && lodControl.Lod == Near;

    public override bool IsSwitchedOff => lodControl.CurrentState is { IsEntityShowFilter: false };

    public override bool IsHitBy(Vector3 ground) => lodControl.CurrentState?.IsHitBy(ground) ?? false;

    public override void OnClick()
    {
        GameAudio.PlayAudio(AudioID.MapUnitClick);
        RMap.LookAt(Position, () =>
        {
            // The thing may have gone while the camera flew.
            if (LMapEntityManager.I.GetEntityInfo(Id) is { } info) OpenWindow(info);
        });
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        int look = lod <= lastNearLod ? Near
            : lod <= LastLod ? Far
            : EntityLodControl<EntityWithSign>.Nothing;
        lodControl.ChangeToLod(look);
    }

    protected virtual void OpenWindow(EntityInfo info) { }

    /// <summary>Called when the thing comes to be seen from near, and each time it has something new to show there.</summary>
    internal virtual void RefreshFromNear() { }

    /// <summary>Called when the thing comes to be seen from near, once it is refreshed, and when it is no longer seen like that.</summary>
    internal virtual void ShowFromNear(bool shown) { }

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        lodControl.AddLodState(Near, new EntityLook(this, isNear: true));
        lodControl.AddLodState(Far, new EntityLook(this, isNear: false));
        UIMapWidgets.Instance.AddWidget(this, isForce: HasWidgetFromAfar);
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        lodControl.Refresh();
    }

    protected override void OnDestroy()
    {
        WndMgr.GetProxy<UIMapWidgets>()?.RemoveWidget(Id);
        lodControl.Destroy();
    }
}

/// <summary>One of the two looks: the thing itself, or its sign.</summary>
sealed class EntityLook(EntityWithSign thing, bool isNear)
    : EntityLodState<EntityWithSign>(thing, isNear ? EntityWithSign.Near : EntityWithSign.Far, isShowFilter: !isNear)
{
    public override string AssetPath => isNear ? Owner.NearModel : Owner.FarModel;

    /// <summary>Signs keep their size on the screen.</summary>
    static TapArea Sign
    {
        get
        {
            const float size = 90, feet = 25;
            float pixel = LodScale.UnitsPerPixel(MapCameraMgr.currentCameraHeight);
            return new(size * pixel, size * pixel, feet * pixel);
        }
    }

    public override bool IsHitBy(Vector3 ground)
    {
        var picture = isNear ? Owner.Body : Sign;
        return IsEntityShowFilter && picture.Covers(ground - Owner.Position);
    }

    public override void Refresh()
    {
        base.Refresh();
        Dress();
        if (isNear) Owner.RefreshFromNear();
    }

    protected override void OnLoaded() => Dress();

    protected override void OnEntered()
    {
        if (isNear) Owner.ShowFromNear(true);
        UIMapWidgets.Instance.ShowWidget(Owner);
    }

    protected override void OnExited()
    {
        if (isNear) Owner.ShowFromNear(false);
    }

    void Dress()
    {
        if (Owner.Cloth is { } cloth)
            Actor?.Model.Alive?.FindBelow<OwnerPicture>(inactive: true)?.Show(cloth);
    }
}

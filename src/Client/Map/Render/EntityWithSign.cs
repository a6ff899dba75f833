using Skeln.Map;

namespace Render;

/// <summary>
/// An entity with two looks: a model from close up, and a sign from higher up. By default, tapping either moves the camera there and opens
/// the entity's window. If there is a widget for its type, it follows the entity.
/// </summary>
/// <param name="lastNearLod">The highest level of the map at which the model is visible.</param>
/// <param name="lastLod">The highest level at which the sign is visible.</param>
public abstract class EntityWithSign(long id, int lastNearLod, int lastLod = int.MaxValue) : Entity(id)
{
    protected const string Signs = "Assets/q5/Res/Map/EntityLod/";

    internal const int Near = 0, Far = 1;

    readonly EntityLodControl<EntityWithSign> lodControl = new();

    /// <summary>The template of the model; "" if there is none.</summary>
    internal abstract string NearModel { get; }

    /// <summary>The template of the sign; "" if there is none.</summary>
    internal abstract string FarModel { get; }

    /// <summary>The area of the model that responds to taps.</summary>
    internal virtual TapArea Body => default;

    /// <summary>Suffix of its pictures in the owner's colour; null if there are none.</summary>
    internal virtual string? ClothColor => null;

    /// <summary>Whether the widget is created at once, even when the camera is so high that others have to wait.</summary>
    protected virtual bool HasFarWidget => false;

    protected virtual int LastLod => lastLod;

    internal override SceneObject? Picture => lodControl.CurrentState?.Actor?.ActorNode;

    internal bool IsNearViewShown => lodControl.CurrentState != null && lodControl.Lod == Near;

    public override bool IsHiddenByPlayer => lodControl.CurrentState is { IsEntityShowFilter: false };

    public override bool IsHitBy(Vector3 ground) => lodControl.CurrentState?.IsHitBy(ground) ?? false;

    public override void OnClick()
    {
        GameAudio.PlayAudio(AudioID.MapUnitClick);
        RMap.LookAt(Position, () =>
        {
            // The entity may have disappeared while the camera was moving.
            if (LMapEntityManager.I.GetEntityInfo(Id) is { } info) OpenWindow(info);
        });
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        int targetLod = lod <= lastNearLod ? Near
            : lod <= LastLod ? Far
            : EntityLodControl<EntityWithSign>.Nothing;
        lodControl.ChangeToLod(targetLod);
    }

    protected virtual void OpenWindow(EntityInfo info) { }

    /// <summary>Called when the entity becomes visible from close up, and on each refresh while it is.</summary>
    internal virtual void RefreshNearView() { }

    /// <summary>
    /// Called with true when the entity becomes visible from close up (after it has been refreshed), and with false when it no longer is,
    /// but not when it is destroyed.
    /// </summary>
    internal virtual void ShowNearView(bool shown) { }

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        lodControl.AddLodState(Near, new EntityLook(this, isNear: true));
        lodControl.AddLodState(Far, new EntityLook(this, isNear: false));
        UIMapWidgets.Instance.AddWidget(this, isForce: HasFarWidget);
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

/// <summary>One of the two looks: the model or the sign.</summary>
sealed class EntityLook(EntityWithSign entity, bool isNear)
    : EntityLodState<EntityWithSign>(entity, isNear ? EntityWithSign.Near : EntityWithSign.Far, isShowFilter: !isNear)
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
        ApplyClothColor();
        if (isNear) Owner.RefreshNearView();
    }

    protected override void OnLoaded() => ApplyClothColor();

    protected override void OnEntered()
    {
        if (isNear) Owner.ShowNearView(true);
        UIMapWidgets.Instance.ShowWidget(Owner);
    }

    protected override void OnExited()
    {
        if (isNear) Owner.ShowNearView(false);
    }

    void ApplyClothColor()
    {
        if (Owner.ClothColor is { } color)
            Actor?.Model.Alive?.FindBelow<OwnerPicture>(inactive: true)?.Show(color);
    }
}

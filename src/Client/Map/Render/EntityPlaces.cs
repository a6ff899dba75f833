namespace Render;

/// <summary>A place to gather from: itself from near, a sign a little higher up, and nothing from afar.</summary>
public sealed class EntityNpcGather(long id) : Entity(id)
{
    const int Near = 0, Icon = 1, LodOfIcon = 4;
    const int ClickSound = 15220030;

    readonly EntityLodControl<EntityNpcGather> lodControl = new();

    public override bool IsHitBy(Vector3 ground) => lodControl.CurrentState?.IsHitBy(ground) ?? false;

    public override void OnClick()
    {
        GameAudio.PlayAudio(ClickSound);
        RMap.LookAt(Position, () => UIGatherHelper.ShowUIGather(Id));
    }

    public override void OnLodChange(int lod, float cameraHeight) =>
        lodControl.ChangeToLod(lod < LodOfIcon ? Near : lod == LodOfIcon ? Icon : EntityLodControl<EntityNpcGather>.Nothing);

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        lodControl.AddLodState(Near, new EntityNpcGatherLod0(this));
        lodControl.AddLodState(Icon, new EntityNpcGatherLod1(this));
        UIMapWidgets.Instance.AddWidget(this, isForce: false);
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        lodControl.Refresh();
    }

    protected override void OnDestroy()
    {
        UIMapWidgets.Instance.RemoveWidget(Id);
        lodControl.Destroy();
    }
}

sealed class EntityNpcGatherLod0(EntityNpcGather place) : EntityLodState<EntityNpcGather>(place, 0, isShowFilter: true)
{
    static readonly Vector2 size = new(4.7f, 4);

    public override string AssetPath => Owner.EntityInfo?.NpcGather?.ModelPath ?? "";

    public override bool IsHitBy(Vector3 ground) => Covers(ground, size, feet: 1);
}

sealed class EntityNpcGatherLod1(EntityNpcGather place) : EntityLodState<EntityNpcGather>(place, 1, isShowFilter: true)
{
    public override string AssetPath =>
        CH<CR8Gather>.I(Owner.EntityInfo?.NpcGather?.npcGatherID ?? 0) is { LodIcon: { Length: > 0 } icon } ? $"Assets/q5/Res/Map/EntityLod/{icon}.template" : "";

    public override bool IsHitBy(Vector3 ground) => IsSignHitBy(ground);
}

/// <summary>A place that the player has saved. From near its widget marks it, from higher up a sign.</summary>
public sealed class EntityCoordsFav(long id) : Entity(id)
{
    const int Near = 0, Icon = 1, LodOfIcon = 4;

    readonly EntityLodControl<EntityCoordsFav> lodControl = new();

    public override void OnLodChange(int lod, float cameraHeight) => lodControl.ChangeToLod(lod < LodOfIcon ? Near : Icon);

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        lodControl.AddLodState(Near, new EntityCoordsFavLod0(this));
        lodControl.AddLodState(Icon, new EntityCoordsFavLod1(this));
        UIMapWidgets.Instance.AddWidget(this, isForce: false);
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        lodControl.Refresh();
    }

    protected override void OnDestroy()
    {
        UIMapWidgets.Instance.RemoveWidget(Id);
        lodControl.Destroy();
    }
}

sealed class EntityCoordsFavLod0(EntityCoordsFav place) : EntityLodState<EntityCoordsFav>(place, 0, isShowFilter: false);

sealed class EntityCoordsFavLod1(EntityCoordsFav place) : EntityLodState<EntityCoordsFav>(place, 1, isShowFilter: true)
{
    public override string AssetPath => "Assets/q5/Res/Map/EntityLod/EliteNpcTroopLod-1.template";
}

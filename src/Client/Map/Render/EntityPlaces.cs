namespace Render;

/// <summary>A place to gather from.</summary>
public sealed class EntityNpcGather(long id) : EntityWithSign(id, lastNearLod: 3, lastLod: 4)
{
    internal override string NearModel => EntityInfo?.NpcGather?.ModelPath ?? "";

    internal override string FarModel
    {
        get
        {
            int point = EntityInfo?.NpcGather?.npcGatherID ?? 0;
            string? icon = CH<CR8Gather>.I(point)?.LodIcon;
            return string.IsNullOrEmpty(icon) ? "" : $"{Signs}{icon}.template";
        }
    }

    internal override TapArea Body => new(Width: 4.7f, Height: 4, Feet: 1);

    protected override void OpenWindow(EntityInfo info) => UIGatherHelper.ShowUIGather(Id);
}

/// <summary>A place that the player has saved. From close up, only its widget marks it. Taps go to whatever is below.</summary>
public sealed class EntityCoordsFav(long id) : EntityWithSign(id, lastNearLod: 3)
{
    internal override string NearModel => "";
    internal override string FarModel => $"{Signs}EliteNpcTroopLod-1.template";

    public override bool IsHitBy(Vector3 ground) => false;
}

namespace UI;

/// <summary>
/// The level of a place to gather. While a troop of the player's gathers there, his portrait stands over it and leads to the progress.
/// </summary>
public sealed class UIMapWidgetNpcGather(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a point reaches below its foot and above it. In units of the map.</summary>
    const float PointBelow = 1.1f, PointAbove = 2;

    /// <summary>From the rim of the point to the middle of the level or the portrait. In pixels.</summary>
    const float LevelGap = 28, PortraitGap = 60;

    Text level = null!;
    SceneObject gatherer = null!;

    protected override void OnLoaded()
    {
        level = CreateElement("Level").Get<Text>("sp_level/lab_level");
        gatherer = CreateElement("GatherProgress");
        gatherer.Child("Root").OnClick(RefEntity.OnClick);
    }

    protected override void DoRefresh(EntityInfo info)
    {
        level.Value = $"{info.NpcGather?.Level}";
        bool isOwn = info.NpcGather?.OccupyState == OccupyState.Self;
        Want(gatherer, isOwn);
        if (isOwn) gatherer.Child("Root/Head_q5").GetOrAdd<SelfHeadIconCompent>();
    }

    /// <summary>Where the level stands, from the foot of the point.</summary>
    internal static float LevelHeight(float unit) => -PointBelow * unit - LevelGap;

    protected override void Arrange(float unit)
    {
        Lift(level.SceneObject.Parent!, LevelHeight(unit));
        Lift(gatherer.Child("Root"), PointAbove * unit + PortraitGap);
    }
}

/// <summary>The level of an altar.</summary>
public sealed class UIMapWidgetAltarBuilding(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far an altar reaches below its foot. In units of the map.</summary>
    const float AltarBelow = 1.6f;

    /// <summary>From the lower rim of the altar to the middle of the level. In pixels.</summary>
    const float LevelGap = 12;

    Text level = null!;

    protected override void OnLoaded() => level = CreateElement("Level").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info)
    {
        if ((info.Altar?.BuildingCfg ?? info.ClientAltar?.BuildingCfg) is { } row)
            level.Value = $"{row.Level}";
    }

    protected override void Arrange(float unit) => Lift(level.SceneObject.Parent!, -AltarBelow * unit - LevelGap);
}

/// <summary>What the player has called a saved place.</summary>
public sealed class UIMapWidgetCoordsFav(Entity entity) : UIMapWidget(entity)
{
    Text words = null!;

    /// <summary>A tap means the thing that stands there, which may have a plate of its own.</summary>
    protected override bool TakesTaps => false;

    protected override void OnLoaded() => words = CreateElement("CoordsFav").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info) => words.Value = info.CoordsFav?.desc ?? "";
}

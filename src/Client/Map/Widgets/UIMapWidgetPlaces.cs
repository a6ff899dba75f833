namespace UI;

/// <summary>
/// The level of a resource point. While one of the player's troops is gathering there, also shows the player's portrait, which opens the
/// progress.
/// </summary>
public sealed class UIMapWidgetNpcGather(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a point reaches below its foot and above it. In units of the map.</summary>
    const float PointBottom = 1.1f, PointTop = 2;

    /// <summary>Distance between the resource point and the centre of the level or portrait, in pixels.</summary>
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
        SetVisible(gatherer, isOwn);
        if (isOwn) gatherer.Child("Root/Head_q5").GetOrAdd<SelfHeadIconCompent>();
    }

    /// <summary>Returns the position of the level relative to the resource point's foot.</summary>
    internal static float LevelHeight(float unit) => -PointBottom * unit - LevelGap;

    protected override void Arrange(float unit)
    {
        SetVerticalOffset(level.SceneObject.Parent!, LevelHeight(unit));
        SetVerticalOffset(gatherer.Child("Root"), PointTop * unit + PortraitGap);
    }
}

public sealed class UIMapWidgetAltarBuilding(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far an altar reaches below its foot. In units of the map.</summary>
    const float AltarBottom = 1.6f;

    /// <summary>Distance between the altar's lower edge and the centre of the level, in pixels.</summary>
    const float LevelGap = 12;

    Text level = null!;

    protected override void OnLoaded() => level = CreateElement("Level").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info)
    {
        if ((info.Altar?.BuildingCfg ?? info.ClientAltar?.BuildingCfg) is { } row)
            level.Value = $"{row.Level}";
    }

    protected override void Arrange(float unit) => SetVerticalOffset(level.SceneObject.Parent!, -AltarBottom * unit - LevelGap);
}

/// <summary>The player's description of a saved place.</summary>
public sealed class UIMapWidgetCoordsFav(Entity entity) : UIMapWidget(entity)
{
    Text words = null!;

    /// <summary>Taps go to the entity at this position, which may have a widget of its own.</summary>
    protected override bool AcceptsTaps => false;

    protected override void OnLoaded() => words = CreateElement("CoordsFav").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info) => words.Value = info.CoordsFav?.desc ?? "";
}

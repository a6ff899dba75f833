using Skeln.Map;

namespace UI;

/// <summary>The level of a place to gather. While a troop of the player's gathers there, his portrait stands over it and leads to the progress.</summary>
public sealed class UIMapWidgetNpcGather(Entity entity) : UIMapWidget(entity)
{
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
}

/// <summary>The level of an altar.</summary>
public sealed class UIMapWidgetAltarBuilding(Entity entity) : UIMapWidget(entity)
{
    Text level = null!;

    protected override void OnLoaded() => level = CreateElement("Level").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info)
    {
        if ((info.Altar?.BuildingCfg ?? info.ClientAltar?.BuildingCfg) is { } row) level.Value = $"{row.Level}";
    }
}

/// <summary>What the player has called a saved place.</summary>
public sealed class UIMapWidgetCoordsFav(Entity entity) : UIMapWidget(entity)
{
    Text words = null!;

    protected override void OnLoaded() => words = CreateElement("CoordsFav").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info) => words.Value = info.CoordsFav?.desc ?? "";
}

namespace Render;

/// <summary>A building of a city as it stands on the map.</summary>
public abstract class RBuilding(EntityCity city, int cfgId) : ActorWrapper(city.Id, $"{city.Id}_{cfgId}")
{
    /// <summary>The kinds that stand on the map; the others are seen in the city only.</summary>
    public const int MainBuildingId = CfgBuildingId.BaseHall, WallId = CfgBuildingId.Wall;

    public int CfgId => cfgId;

    public EntityCity CityBelong => city;

    /// <summary>Effects at the building hang here.</summary>
    public SceneObject? AnchorEffect => Actor?.ActorNode;

    public override bool IsUseCache => true;
    public override bool IsAsyncLoad => false;

    protected EntityInfo? Info => city.EntityInfo;

    public override void Refresh()
    {
        Load();
        Position = city.Position;
    }
}

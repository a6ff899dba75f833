namespace Render;

/// <summary>A building of a city, as shown on the map.</summary>
public abstract class RBuilding(EntityCity city, int cfgId) : ActorWrapper(city.Id, $"{city.Id}_{cfgId}")
{
    /// <summary>The buildings that are shown on the map.</summary>
    public const int MainBuildingId = CfgBuildingId.BaseHall, WallId = CfgBuildingId.Wall;

    public int CfgId => cfgId;

    public EntityCity CityBelong => city;

    /// <summary>The object that effects at the building are attached to.</summary>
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

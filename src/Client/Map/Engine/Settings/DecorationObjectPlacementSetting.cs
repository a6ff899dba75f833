namespace Skeln.Map;

/// <summary>Settings for placing decorations in the map editor. The game itself doesn't use them.</summary>
public sealed record DecorationObjectPlacementSetting
{
    public bool useMapLargeTile { get; set; }
    public bool showObjectBounds { get; set; }

    /// <summary>How far one step moves an object.</summary>
    public float translationStep { get; set; } = 10;

    public float scaleStep { get; set; } = 10;
    public bool isGroup { get; set; } = true;
    public bool considerObstacle { get; set; }
    public bool addLOD { get; set; } = true;
    public bool alignByGrid { get; set; }
    public float alignGridSize { get; set; } = 180;
    public bool onlySelectCurrentTagObjects { get; set; }
}

namespace Skeln.Map;

/// <summary>Settings for those who place decorations while they build a map. The game itself places none.</summary>
public sealed record DecorationObjectPlacementSetting
{
    public bool useMapLargeTile { get; set; }
    public bool showObjectBounds { get; set; }

    /// <summary>How far one step moves a thing.</summary>
    public float translationStep { get; set; } = 10;

    public float scaleStep { get; set; } = 10;
    public bool isGroup { get; set; } = true;
    public bool considerObstacle { get; set; }
    public bool addLOD { get; set; } = true;
    public bool alignByGrid { get; set; }
    public float alignGridSize { get; set; } = 180;
    public bool onlySelectCurrentTagObjects { get; set; }
}

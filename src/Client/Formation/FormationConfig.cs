namespace Dizi;

/// <summary>The geometry of the formation grids.</summary>
[Later("Formation")]
public class FormationConfig : DataAsset;

namespace Dizi;

/// <summary>Cameras, battle area and sound limits of the formation game.</summary>
[Later("Formation")]
public class GamePlayConfig : DataAsset;

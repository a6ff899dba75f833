namespace Game.Data;

[Later("Data")]
public sealed class PlayerPropGameData
{
    public double GetPropValue(int propertyId, bool isReal) => 0;
}

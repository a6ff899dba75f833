namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceTechGameData
{
    public List<List<AllianceTechData?>> techLineData { get; } = [];
}

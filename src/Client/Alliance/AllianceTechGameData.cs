namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceTechGameData : SessionIns<AllianceTechGameData>
{
    public List<List<AllianceTechData?>> techLineData { get; } = [];

    public bool GetTechActiveByTechId(int techId) => false;
}

namespace Dizi.Game.Data;

[Later("Formation")]
public sealed class FormationGameData
{
    public List<long>? CurrDefensePos => null;
    public int FormationBagDefenseCount => 0;
    public bool IsFormationHero(long heroId) => false;
    public void RequestDefenseFormationInfo(bool openDefenseFormation) { }
}

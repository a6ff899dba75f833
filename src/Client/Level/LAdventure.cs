namespace Logic;

[Later("Level")]
public sealed class LAdventure : Ins<LAdventure>
{
    public void ClearAdventureAck() { }
    public void OnEnterGame() { }
    public bool IsAdventureAckBack => false;
    public void StageFinish(bool pass, int nextStage, int numKillSoldier, int numKillHero, bool isSpecial, bool isAutoFight) { }
}
